// The speech engine for app.pevanto.speech.Whisper.
#include <jni.h>

#include <string>
#include <vector>

#include "whisper.h"

static std::string text_of(JNIEnv *env, jstring given) {
    const char *chars = env->GetStringUTFChars(given, nullptr);
    std::string text(chars);
    env->ReleaseStringUTFChars(given, chars);
    return text;
}

// The text as UTF-8 bytes: Java's own way to make a string here takes no emoji.
extern "C" JNIEXPORT jbyteArray JNICALL Java_app_pevanto_speech_Whisper_transcribe(
    JNIEnv *env, jclass, jstring model, jstring activity, jfloatArray samples, jstring language, jint threads) {
    whisper_context *context = whisper_init_from_file_with_params(text_of(env, model).c_str(), whisper_context_default_params());
    if (!context) return nullptr;

    std::vector<float> sound(env->GetArrayLength(samples));
    env->GetFloatArrayRegion(samples, 0, (jsize) sound.size(), sound.data());
    const std::string spoken = text_of(env, language);
    const std::string vad = text_of(env, activity);
    whisper_full_params params = whisper_full_default_params(WHISPER_SAMPLING_GREEDY);
    params.language = spoken.c_str();
    params.n_threads = threads;
    params.no_timestamps = true;
    params.print_progress = false;
    params.vad = !vad.empty();
    params.vad_model_path = vad.c_str();

    jbyteArray answer = nullptr;
    if (whisper_full(context, params, sound.data(), (int) sound.size()) == 0) {
        std::string text;
        for (int i = 0; i < whisper_full_n_segments(context); i++) text.append(whisper_full_get_segment_text(context, i)).append("\n");
        answer = env->NewByteArray((jsize) text.size());
        env->SetByteArrayRegion(answer, 0, (jsize) text.size(), (const jbyte *) text.data());
    }
    whisper_free(context);
    return answer;
}
