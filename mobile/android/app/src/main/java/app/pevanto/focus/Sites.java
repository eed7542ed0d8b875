package app.pevanto.focus;

import java.util.Map;

/** The apps of the sites that can be marked as distracting, by the names that the settings give them. */
public final class Sites {

    private static final Map<String, String> BY_APP = Map.ofEntries(
        Map.entry("com.google.android.youtube", "youtube"),
        Map.entry("com.instagram.android", "instagram"),
        Map.entry("com.instagram.lite", "instagram"),
        Map.entry("com.zhiliaoapp.musically", "tiktok"),
        Map.entry("com.zhiliaoapp.musically.go", "tiktok"),
        Map.entry("com.ss.android.ugc.trill", "tiktok"),
        Map.entry("com.reddit.frontpage", "reddit"),
        Map.entry("com.twitter.android", "x"),
        Map.entry("com.facebook.katana", "facebook"),
        Map.entry("com.facebook.lite", "facebook"),
        Map.entry("tv.twitch.android.app", "twitch"),
        Map.entry("com.kwai.video", "kwai"),
        Map.entry("com.pinterest", "pinterest"),
        Map.entry("com.linkedin.android", "linkedin")
    );
    private static final Map<String, String> LABELS = Map.ofEntries(
        Map.entry("youtube", "YouTube"),
        Map.entry("instagram", "Instagram"),
        Map.entry("tiktok", "TikTok"),
        Map.entry("reddit", "Reddit"),
        Map.entry("x", "X (Twitter)"),
        Map.entry("facebook", "Facebook"),
        Map.entry("twitch", "Twitch"),
        Map.entry("kwai", "Kwai"),
        Map.entry("pinterest", "Pinterest"),
        Map.entry("linkedin", "LinkedIn")
    );

    private Sites() {}

    /** "" for any other app. */
    public static String of(String app) {
        return BY_APP.getOrDefault(app, "");
    }

    public static String label(String site) {
        return LABELS.getOrDefault(site, site);
    }
}
