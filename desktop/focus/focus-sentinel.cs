// What the distraction warning's helper does. Windows PowerShell compiles it at the start: C# 5, in plain ASCII.
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>
/// Prints one JSON line about the window in front, waits two seconds and repeats until the parent
/// process has ended. SiteInFront asks Windows for the window's process and title; SiteOf cuts the
/// browser's name off the title and tries the pattern of each marked site on what remains. The
/// title itself isn't printed. The last process id and name are kept in static fields between
/// rounds.
/// </summary>
public static class FocusSentinel {
  static readonly List<string> Browsers = new List<string>(
    "chrome msedge firefox brave opera vivaldi arc chromium librewolf zen".Split(' '));

  const string Dash = @"\s[-\u2013\u2014]\s";
  static readonly Regex Invisible = new Regex(@"[\u200B-\u200F\u202A-\u202E\u2060\uFEFF]");
  const string Names = "Google Chrome|Mozilla Firefox|Brave|Opera|Vivaldi|Arc|Chromium|LibreWolf|Zen Browser";
  const string Private = @"(?:\s?\([^()]+\)|\sPrivate Browsing)?"; // "(Incognito)" and the like, in any language
  /// <summary>
  /// Matches the browser's name at the end of a title, with one more dashed part allowed after it,
  /// as in "YouTube - Google Chrome - Ana". The edge group tells SiteOf that a profile name may
  /// stand before the browser's.
  /// </summary>
  static readonly Regex Browser = new Regex(
    Dash + @"(?:Navega..o privativa do )?(?:(?<edge>Microsoft\s?Edge)|" + Names + ")" + Private + "(?:" + Dash + @"[^-]+)?$");
  /// <summary>
  /// Takes an unread count off the front: "(3) YouTube" and "(99+) YouTube" both become "YouTube".
  /// </summary>
  static readonly Regex Unread = new Regex(@"^\(\d+\+?\)\s*");
  static readonly Regex MorePages = new Regex(@"\s(?:and \d+ more pages?|e mais \d+ p\u00E1ginas?)$");

  // How a page of each site is titled; case counts, since people search for "youtube".
  static readonly Dictionary<string, Regex> Titles = new Dictionary<string, Regex> {
    { "youtube", Ends("YouTube") },
    { "instagram", Ends(@"Instagram(?: photos? and videos?)?|(?:Fotos? e v\u00EDdeos? do )Instagram") },
    { "tiktok", Ends("TikTok", "TikTok - ") },
    { "reddit", Ends(@"Reddit|r/\w+", "r/|Reddit - ") },
    { "x", new Regex(@"(?:^|\s/ )X$") },
    { "facebook", Ends("Facebook") },
    { "twitch", Ends("Twitch") },
    { "kwai", Ends("Kwai", "Kwai - ") },
    { "pinterest", Ends("Pinterest") },
    { "linkedin", Ends("LinkedIn") },
  };
  /// <summary>
  /// A name must be the whole title or follow a spaced separator at its end: "Cats - YouTube"
  /// matches, "Cats on YouTube" doesn't. The default for begins is a pattern that can't match, so
  /// such sites are known by their ending alone.
  /// </summary>
  static Regex Ends(string names, string begins = "(?!)") {
    return new Regex(@"^(?:" + begins + @")|(?:^|\s[-\u2013\u2014|\u2022\u00B7:]\s)(?:" + names + ")$");
  }

  public static string SiteOf(string process, string title, string marked) {
    if (!IsBrowser(process)) return "";
    // Zero-width characters inside a browser's name would defeat the pattern, and the ordinal
    // search for " - " below needs plain spaces.
    string page = Invisible.Replace(title ?? "", "").Replace('\u00A0', ' ').Trim();
    Match browser = Browser.Match(page);
    if (browser.Success) page = page.Substring(0, browser.Index);
    var pages = new List<string> { page };
    // The whole page title is tried first, then the one without its last part, since that part may
    // be a profile or belong to the title.
    int profile = page.LastIndexOf(" - ", StringComparison.Ordinal);
    if (browser.Groups["edge"].Success && profile > 0) pages.Add(page.Substring(0, profile)); // "Instagram - Personal - Microsoft Edge"
    foreach (string one in pages) {
      string shown = MorePages.Replace(Unread.Replace(one, ""), "");
      foreach (string site in marked.Split(',')) {
        if (Titles.ContainsKey(site) && Titles[site].IsMatch(shown)) return site;
      }
    }
    return "";
  }

  public static void Watch(int parentPid, string sites) {
    using (Process parent = Process.GetProcessById(parentPid)) {
      do {
        string site = SiteInFront(sites);
        string kind = site == "" ? "other" : "potential-detour";
        // Built without escaping, which holds because site is either empty or a key of Titles and
        // the idle time is a number.
        Console.WriteLine("{\"kind\":\"" + kind + "\",\"site\":\"" + site + "\",\"idleSeconds\":" + IdleSeconds() + "}");
      } while (!parent.WaitForExit(2000));
    }
  }

  static uint named; // the process last in front, and its name: Windows is asked for it once
  static string process;

  static string SiteInFront(string marked) {
    IntPtr window = GetForegroundWindow();
    uint pid;
    GetWindowThreadProcessId(window, out pid);
    // The id is stored after the name was read, so a failed lookup is tried again in the next
    // round.
    if (pid != named) {
      try {
        using (Process owner = Process.GetProcessById((int)pid)) process = owner.ProcessName;
      } catch (Exception) { return ""; } // it has just ended
      named = pid;
    }
    if (!IsBrowser(process)) return "";
    var title = new StringBuilder(1024);
    GetWindowText(window, title, title.Capacity);
    return SiteOf(process, title.ToString(), marked);
  }

  static bool IsBrowser(string process) {
    return Browsers.Contains((process ?? "").ToLowerInvariant());
  }

  static uint IdleSeconds() {
    var last = new LastInput { Size = (uint)Marshal.SizeOf(typeof(LastInput)) };
    // TickCount is signed and wraps around; unsigned subtraction still gives the true distance.
    // From 4294967000 to 704 is 1000 ms, so 1 second. If Windows gives no answer, 0 means active.
    return GetLastInputInfo(ref last) ? unchecked((uint)Environment.TickCount - last.Time) / 1000 : 0;
  }

  /// <summary>
  /// Windows reads this by memory layout, so the order of the fields matters, and Size must be
  /// filled in before the call.
  /// </summary>
  [StructLayout(LayoutKind.Sequential)]
  struct LastInput { public uint Size; public uint Time; }
  [DllImport("user32.dll")] static extern IntPtr GetForegroundWindow();
  [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out uint pid);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)] static extern int GetWindowText(IntPtr window, StringBuilder text, int length);
  [DllImport("user32.dll")] static extern bool GetLastInputInfo(ref LastInput last);
}
