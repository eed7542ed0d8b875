package app.pevanto.model;

import ai.onnxruntime.OnnxTensor;
import ai.onnxruntime.OnnxValue;
import ai.onnxruntime.OrtEnvironment;
import ai.onnxruntime.OrtException;
import ai.onnxruntime.OrtSession;
import java.nio.FloatBuffer;
import java.nio.LongBuffer;
import java.util.HashMap;
import java.util.LinkedHashSet;
import java.util.Map;
import java.util.Set;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The language model, asked and answering in the page's JSON. */
final class OnnxModel {

    private final OrtEnvironment environment = OrtEnvironment.getEnvironment();
    private final OrtSession session;

    OnnxModel(byte[] model) throws OrtException {
        environment.setTelemetry(false); // nothing tells its maker of it
        try (OrtSession.SessionOptions options = new OrtSession.SessionOptions()) {
            options.setIntraOpNumThreads(2); // the phone stays quick
            session = environment.createSession(model, options);
        }
    }

    JSONObject info() throws OrtException, JSONException {
        return new JSONObject()
            .put("pronto", true)
            .put("entradas", new JSONArray(session.getInputNames()))
            .put("saidas", new JSONArray(session.getOutputNames()));
    }

    /** `{feed: {input: numbers}, dims, saidas}` → `{output: {dims, data}}` */
    JSONObject run(JSONObject request) throws OrtException, JSONException {
        JSONObject feed = request.getJSONObject("feed");
        long[] dims = numbersOf(request.getJSONArray("dims"));
        Map<String, OnnxTensor> inputs = new HashMap<>();
        try {
            for (String name : session.getInputNames()) {
                if (feed.has(name)) inputs.put(
                    name,
                    OnnxTensor.createTensor(environment, LongBuffer.wrap(numbersOf(feed.getJSONArray(name))), dims)
                );
            }
            JSONObject answer = new JSONObject();
            try (OrtSession.Result outputs = session.run(inputs, textsOf(request.getJSONArray("saidas")))) {
                for (Map.Entry<String, OnnxValue> output : outputs)
                    answer.put(output.getKey(), tensorAsJson((OnnxTensor) output.getValue()));
            }
            return answer;
        } finally {
            for (OnnxTensor input : inputs.values()) input.close();
        }
    }

    private static JSONObject tensorAsJson(OnnxTensor tensor) throws JSONException {
        JSONArray dims = new JSONArray();
        for (long size : tensor.getInfo().getShape()) dims.put(size);
        JSONArray data = new JSONArray();
        FloatBuffer values = tensor.getFloatBuffer();
        while (values.hasRemaining()) data.put((Object) values.get()); // written as a double it would be twice as long
        return new JSONObject().put("dims", dims).put("data", data);
    }

    private static long[] numbersOf(JSONArray list) throws JSONException {
        long[] numbers = new long[list.length()];
        for (int i = 0; i < numbers.length; i++) numbers[i] = list.getLong(i);
        return numbers;
    }

    private static Set<String> textsOf(JSONArray list) throws JSONException {
        Set<String> texts = new LinkedHashSet<>();
        for (int i = 0; i < list.length(); i++) texts.add(list.getString(i));
        return texts;
    }
}
