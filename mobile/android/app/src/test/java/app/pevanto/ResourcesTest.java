package app.pevanto;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertTrue;

import java.io.File;
import java.nio.file.Files;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.Set;
import java.util.TreeMap;
import java.util.TreeSet;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import java.util.stream.Collectors;
import javax.xml.parsers.DocumentBuilderFactory;
import org.junit.Test;
import org.w3c.dom.Document;
import org.w3c.dom.Element;
import org.w3c.dom.Node;
import org.w3c.dom.NodeList;

/** What Android's own build would say about the files that aren't Java. */
public class ResourcesTest {

    private static final File MAIN = new File("src/main");
    private static final Set<String> FROM_GRADLE = Set.of("string/app_name", "bool/speech");

    private static Document parse(File file) throws Exception {
        return DocumentBuilderFactory.newInstance().newDocumentBuilder().parse(file);
    }

    private static List<Element> elements(Document document, String name) {
        NodeList nodes = document.getElementsByTagName(name);
        List<Element> elements = new ArrayList<>();
        for (int i = 0; i < nodes.getLength(); i++) elements.add((Element) nodes.item(i));
        return elements;
    }

    private static List<File> files() {
        List<File> files = new ArrayList<>(List.of(new File(MAIN, "AndroidManifest.xml")));
        for (File room : new File(MAIN, "res").listFiles()) files.addAll(List.of(room.listFiles()));
        return files;
    }

    @Test
    public void everythingThatIsNamedIsThere() throws Exception {
        Set<String> known = new TreeSet<>(FROM_GRADLE);
        Set<String> named = new TreeSet<>();
        for (File file : files()) {
            String room = file.getParentFile().getName();
            if (!room.startsWith("values")) known.add(room.split("-")[0] + "/" + file.getName().split("\\.")[0]);
            if (!file.getName().endsWith(".xml")) continue;
            Document document = parse(file);
            if (room.startsWith("values")) for (
                Node node = document.getDocumentElement().getFirstChild();
                node != null;
                node = node.getNextSibling()
            ) if (node instanceof Element) known.add(node.getNodeName() + "/" + ((Element) node).getAttribute("name"));
            Matcher reference = Pattern.compile("@(\\w+/[\\w.]+)").matcher(Files.readString(file.toPath()));
            while (reference.find()) named.add(reference.group(1));
        }
        named.removeAll(known);
        assertEquals(Set.of(), named);
    }

    @Test
    public void bothLanguagesSayTheSameThings() throws Exception {
        assertEquals(placeholders("values"), placeholders("values-pt"));
    }

    private static Map<String, String> placeholders(String room) throws Exception {
        Document texts = parse(new File(MAIN, "res/" + room + "/strings.xml"));
        Map<String, String> found = new TreeMap<>();
        for (String kind : new String[] { "string", "item" })
            for (Element text : elements(texts, kind)) {
                String name =
                    ((Element) text.getParentNode()).getAttribute("name") + text.getAttribute("name") + text.getAttribute("quantity");
                Matcher placeholder = Pattern.compile("%(?:\\d\\$)?\\w").matcher(text.getTextContent());
                found.put(
                    name,
                    placeholder
                        .results()
                        .map(one -> one.group())
                        .sorted()
                        .collect(Collectors.joining(" "))
                );
            }
        return found;
    }

    @Test
    public void theManifestAsksForNothingElseAndLetsNothingOut() throws Exception {
        Document manifest = parse(new File(MAIN, "AndroidManifest.xml"));
        Set<String> permissions = new TreeSet<>();
        for (Element permission : elements(manifest, "uses-permission")) permissions.add(permission.getAttribute("android:name"));
        assertEquals(
            Set.of("android.permission.INTERNET", "android.permission.RECORD_AUDIO", "android.permission.MODIFY_AUDIO_SETTINGS"),
            permissions
        );
        assertEquals("false", elements(manifest, "application").get(0).getAttribute("android:allowBackup"));
        for (String kind : new String[] { "activity", "service", "receiver" })
            for (Element part : elements(manifest, kind)) {
                String name = part.getAttribute("android:name");
                assertTrue(name, new File(MAIN, "java/app/pevanto" + name.replace('.', '/') + ".java").isFile());
            }
    }
}
