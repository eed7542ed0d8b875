package app.pevanto.model;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertTrue;

import java.util.ArrayList;
import java.util.List;
import org.junit.Test;

public class WaitingTest {

    @Test
    public void eachRequestIsAnsweredOnceInAnyOrderAlsoWhenTheProcessEnds() {
        Waiting waiting = new Waiting();
        List<String> answers = new ArrayList<>();
        int first = waiting.add(json -> answers.add("first " + json));
        int second = waiting.add(json -> answers.add("second " + json));
        waiting.add(json -> {
            answers.add("third " + json);
            waiting.add(again -> answers.add("asked again " + again));
        });
        waiting.answer(second, "a");
        waiting.answer(first, "b");
        waiting.answer(first, "c");
        waiting.answer(99, "d");
        waiting.answerAll("gone");
        assertEquals(List.of("second a", "first b", "third gone"), answers);
        waiting.answerAll("gone too");
        assertEquals("asked again gone too", answers.get(3));
        assertTrue(waiting.isEmpty());
    }
}
