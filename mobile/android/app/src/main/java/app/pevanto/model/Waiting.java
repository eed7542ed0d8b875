package app.pevanto.model;

import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.function.Consumer;

/** The requests that the model's process hasn't answered yet. Each is answered once, also when that process is gone. */
public final class Waiting {

    private final Map<Integer, Consumer<String>> answers = new HashMap<>();
    private int last;

    public synchronized int add(Consumer<String> answer) {
        answers.put(++last, answer);
        return last;
    }

    public void answer(int number, String json) {
        Consumer<String> answer;
        synchronized (this) {
            answer = answers.remove(number);
        }
        if (answer != null) answer.accept(json);
    }

    /** The same answer to all. */
    public void answerAll(String json) {
        List<Integer> numbers;
        synchronized (this) {
            numbers = new ArrayList<>(answers.keySet());
        }
        for (int number : numbers) answer(number, json);
    }

    public synchronized boolean isEmpty() {
        return answers.isEmpty();
    }
}
