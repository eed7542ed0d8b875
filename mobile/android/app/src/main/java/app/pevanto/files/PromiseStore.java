package app.pevanto.files;

import java.io.File;
import java.io.IOException;
import java.util.Collection;
import java.util.UUID;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The promises that were found, each kept until the page says that it is safe in the inbox. */
public final class PromiseStore {

    private final File file;

    public PromiseStore(File file) {
        this.file = file;
    }

    public synchronized void add(JSONObject promise) throws IOException, JSONException {
        JSONArray kept = all();
        SafeFile.write(file, kept.put(promise.put("id", UUID.randomUUID().toString())).toString());
    }

    public synchronized JSONArray all() throws IOException {
        if (!file.exists()) return new JSONArray();
        String text = SafeFile.read(file);
        try {
            return new JSONArray(text);
        } catch (JSONException damaged) {
            SafeFile.write(new File(file.getPath() + ".ruim"), text);
            return new JSONArray();
        }
    }

    public synchronized void confirm(Collection<String> ids) throws IOException, JSONException {
        JSONArray kept = all();
        JSONArray rest = new JSONArray();
        for (int i = 0; i < kept.length(); i++) {
            if (!ids.contains(kept.getJSONObject(i).getString("id"))) rest.put(kept.get(i));
        }
        if (rest.length() < kept.length()) SafeFile.write(file, rest.toString());
    }
}
