package app.pevanto;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.provider.Settings;
import androidx.activity.OnBackPressedCallback;
import app.pevanto.files.Assets;
import app.pevanto.files.DataFolder;
import app.pevanto.files.Kept;
import app.pevanto.files.SafeFile;
import app.pevanto.model.NativeObject;
import app.pevanto.pet.Opening;
import app.pevanto.pet.PetWidget;
import app.pevanto.speech.Speech;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.util.Base64;
import java.util.LinkedHashMap;
import java.util.Map;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What the page asks of the phone, as `mobile/src/native.ts` says it. The shell runs the calls one at a time, in their order. */
@CapacitorPlugin(name = "Pevanto")
public class PevantoPlugin extends Plugin {

    private static final Map<String, String> PUBLIC_PAGES = Map.of("privacy", "privacidade.html", "terms", "termos.html");
    private static final Map<String, JSObject> untold = new LinkedHashMap<>(); // while there was no page
    private static PevantoPlugin running;

    private final OnBackPressedCallback backKey = new OnBackPressedCallback(false) {
        @Override
        public void handleOnBackPressed() {
            notifyListeners("voltar", new JSObject());
        }
    };
    private Kept kept;
    private Speech speech;

    /** An event for the page; the next page gets it when there is none now. Answers whether there is one. */
    static synchronized boolean tell(String event, JSONObject value) {
        JSObject given = asJs(value);
        if (running == null) untold.put(event, given);
        else running.notifyListeners(event, given, true);
        return running != null;
    }

    private static synchronized void tellProgress(long received, long total) {
        if (running != null) running.notifyListeners("vozProgresso", new JSObject().put("received", received).put("total", total));
    }

    @Override
    public void load() {
        kept = Kept.of(getContext());
        try {
            speech = Speech.of(getContext());
        } catch (JSONException e) {
            throw new IllegalStateException(e);
        }
        getBridge().getWebView().addJavascriptInterface(new NativeObject(getBridge().getWebView()), NativeObject.NAME);
        getActivity().getOnBackPressedDispatcher().addCallback(getActivity(), backKey);
        synchronized (PevantoPlugin.class) {
            running = this;
            untold.forEach((event, value) -> notifyListeners(event, value, true));
            untold.clear();
        }
    }

    @Override
    protected void handleOnDestroy() {
        synchronized (PevantoPlugin.class) {
            if (running == this) running = null;
        }
    }

    @Override
    protected void handleOnResume() {
        notifyListeners("retomou", new JSObject());
    }

    /** A press on the widget or the floating pet. */
    @Override
    protected void handleOnNewIntent(Intent intent) {
        String screen = intent.getStringExtra(Opening.SCREEN);
        boolean isOld = (intent.getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (screen == null || isOld) return;
        String counted = intent.getStringExtra(Opening.COUNTED);
        if (counted != null) kept.counts.add(counted);
        intent.removeExtra(Opening.SCREEN); // Android gives it again when it makes the page anew
        notifyListeners("abrir", new JSObject().put("tela", screen), true);
    }

    @PluginMethod
    public void estado(PluginCall call) {
        answer(call, () -> PhoneState.read(getContext(), kept));
    }

    /** A page is starting: until it is ready the back key is Android's. */
    @PluginMethod
    public void lerArquivos(PluginCall call) {
        letPageHearBackKey(false);
        speech.forgetUnfinished();
        answer(call, () -> {
            DataFolder.Contents contents = kept.data.read();
            return new JSObject().put("arquivos", new JSONObject(contents.texts)).put("ilegiveis", new JSONArray(contents.unreadable));
        });
    }

    @PluginMethod
    public void gravar(PluginCall call) {
        finish(call, () -> {
            kept.data.write(call.getString("caminho"), call.getString("texto"));
            kept.choices.readAgain();
        });
    }

    @PluginMethod
    public void apagar(PluginCall call) {
        finish(call, () -> {
            kept.data.delete(call.getString("caminho"));
            kept.choices.readAgain();
        });
    }

    @PluginMethod
    public void pegarPromessas(PluginCall call) {
        answer(call, () -> new JSObject().put("lista", kept.promises.all()));
    }

    @PluginMethod
    public void confirmarPromessas(PluginCall call) {
        finish(call, () -> kept.promises.confirm(call.getArray("ids").toList()));
    }

    @PluginMethod
    public void tirarContagens(PluginCall call) {
        answer(call, () -> new JSObject().put("dias", kept.counts.take()));
    }

    @PluginMethod
    public void atualizarResumo(PluginCall call) {
        finish(call, () -> {
            kept.shown.setSummary(call.getObject("resumo"), isTrue(call, "radar"));
            redraw();
        });
    }

    @PluginMethod
    public void imagemDoPet(PluginCall call) {
        finish(call, () -> {
            SafeFile.write(kept.shown.picture, Base64.getDecoder().decode(call.getString("png", "")));
            redraw();
        });
    }

    @PluginMethod
    public void pronta(PluginCall call) {
        finish(call, () -> letPageHearBackKey(true));
    }

    @PluginMethod
    public void escolhaDoFoco(PluginCall call) {
        finish(call, () -> {
            SeeingService service = SeeingService.running();
            if (service != null) service.answerFocus(call.getString("decisao", ""));
        });
    }

    @PluginMethod
    public void sessaoDeFoco(PluginCall call) {
        finish(call, () -> {
            SeeingService service = SeeingService.running();
            if (service != null) service.setFocusSession(isTrue(call, "ativa"));
        });
    }

    @PluginMethod
    public void abrirPagina(PluginCall call) {
        finish(call, () -> {
            String page = PUBLIC_PAGES.get(call.getString("pagina", ""));
            if (page == null) throw new IllegalArgumentException("pagina");
            open(Assets.published(getContext()).getString("site") + "/" + page);
        });
    }

    @PluginMethod
    public void abrirReuniao(PluginCall call) {
        answer(call, () -> {
            try {
                open(call.getString("url", ""));
                return new JSObject().put("ok", true);
            } catch (ActivityNotFoundException | IllegalArgumentException e) {
                return new JSObject().put("ok", false).put("error", "não consegui abrir o link da reunião");
            }
        });
    }

    /** The page has asked the person before. */
    @PluginMethod
    public void abrirAcessibilidade(PluginCall call) {
        finish(call, () -> getActivity().startActivity(new Intent(Settings.ACTION_ACCESSIBILITY_SETTINGS)));
    }

    /** To the back, where the page still finishes its writes. */
    @PluginMethod
    public void sair(PluginCall call) {
        finish(call, () -> getActivity().moveTaskToBack(true));
    }

    @PluginMethod
    public void bolha(PluginCall call) {
        finish(call, () -> {
            kept.shown.setFloating(isTrue(call, "ligada"));
            redraw();
        });
    }

    @PluginMethod
    public void adicionarWidget(PluginCall call) {
        kept.counts.add("widget_asked");
        answer(call, () -> new JSObject().put("ok", PetWidget.place(getContext())));
    }

    @PluginMethod
    public void vozEstado(PluginCall call) {
        answer(call, () -> speech.status());
    }

    @PluginMethod
    public void vozBaixar(PluginCall call) {
        start(call, () ->
            speech.download(PevantoPlugin::tellProgress, result -> call.resolve(asJs(result)))
        );
    }

    @PluginMethod
    public void vozCancelar(PluginCall call) {
        answer(call, () -> new JSObject().put("ok", speech.cancelDownload()));
    }

    @PluginMethod
    public void vozApagar(PluginCall call) {
        answer(call, () -> speech.removeModel());
    }

    @PluginMethod
    public void vozPedaco(PluginCall call) {
        finish(call, () -> speech.add(call.getString("id"), call.getString("dados", "")));
    }

    @PluginMethod
    public void vozDescartar(PluginCall call) {
        finish(call, () -> speech.forget(call.getString("id")));
    }

    @PluginMethod
    public void vozTranscrever(PluginCall call) {
        start(call, () -> speech.transcribe(call.getString("id"), call.getString("idioma", "pt"), heard -> call.resolve(asJs(heard))));
    }

    private interface Work {
        void run() throws Exception;
    }

    private interface Answer {
        JSONObject get() throws Exception;
    }

    /** The work answers by itself. Whatever fails is told to the page: thrown, it would end the app. */
    private static void start(PluginCall call, Work work) {
        try {
            work.run();
        } catch (Exception e) {
            call.reject(String.valueOf(e.getMessage()));
        }
    }

    private static void finish(PluginCall call, Work work) {
        start(call, () -> {
            work.run();
            call.resolve();
        });
    }

    private static void answer(PluginCall call, Answer answer) {
        start(call, () -> call.resolve(asJs(answer.get())));
    }

    private static boolean isTrue(PluginCall call, String name) {
        return Boolean.TRUE.equals(call.getBoolean(name));
    }

    private static JSObject asJs(JSONObject value) {
        try {
            return value == null ? new JSObject() : JSObject.fromJSONObject(value);
        } catch (JSONException e) {
            throw new IllegalArgumentException(e);
        }
    }

    private void letPageHearBackKey(boolean hears) {
        getActivity().runOnUiThread(() -> backKey.setEnabled(hears));
    }

    private void redraw() {
        PetWidget.refresh(getContext());
        SeeingService.refreshPet();
    }

    private void open(String url) {
        Uri address = Uri.parse(url).normalizeScheme(); // "HTTPS" opens nothing
        if (!"https".equals(address.getScheme()) && !"http".equals(address.getScheme())) throw new IllegalArgumentException("url");
        getActivity().startActivity(new Intent(Intent.ACTION_VIEW, address));
    }
}
