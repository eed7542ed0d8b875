/** The demo plays by itself once: a promise, a dump and a delivery. Any press inside the desk hands it over to the visitor. */
import { plain } from '../language.ts';
import type { Demo } from './contract.ts';
import { comArtigo, dumpedTasks, newDay, promisedTask, proposalIn } from './day.ts';
import { feito, organizeLabel, readingLabel } from './views.ts';

/**
 * `dot` is the step given to say() and counts only together with a line. The line is a function
 * because its words depend on the pet picked at that moment.
 */
interface Step {
  wait: number; // ms after the step before it
  dot?: number;
  line?: () => string;
  run?: () => void;
}

export function createStory(demo: Demo, still: boolean) {
  const { t, el } = demo;
  const [chat, composer, ask, bubble, replay] = ['win-body', 'd-input', 'd-ask', 'd-bubble', 'd-replay'].map(el) as [
    HTMLElement,
    HTMLElement,
    HTMLElement,
    HTMLElement,
    HTMLElement,
  ];
  // Kept before the story writes into the chat, for the still picture to put back.
  const chatStart = chat.innerHTML;
  const emptyComposer = composer.textContent;
  const yourTurn = () => t('Sua vez: clique no pet e nas tarefas.', 'Your turn: click the pet and the tasks.');
  const asked = t('Você consegue mandar a proposta revisada amanhã?', 'Can you send me the revised proposal tomorrow?');
  const promise = t('Consigo! Te mando cedo.', "Sure! I'll send it first thing.");
  const handedIn = t('Segue a proposta revisada!', "Here's the revised proposal!");
  const dump = t(
    'ligar pro banco às 14h\nterminar o relatório, umas 2 horas\nsexta que vem levar o carro na revisão',
    'call the bank at 2pm\nfinish the report, about 2 hours\nnext friday take the car in for service',
  );
  // Story steps and typed letters share this set, so one stopTimers() silences both. Timers that
  // have fired stay in it until then, and clearing those does nothing.
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const later = (ms: number, run: () => void) => timers.add(setTimeout(run, ms));
  const stopTimers = () => {
    for (const timer of timers) clearTimeout(timer);
    timers.clear();
  };

  /** The first letter at once, then one more at each beat. */
  function type(text: string, ms: number, write: (text: string) => void, quickest = 0) {
    // Spreads the time over the letters, but no faster than `quickest`. The English promise has 31
    // letters: 1500 / 31 gives a beat of 48 ms, and the last letter comes after 30 beats, 1440 ms.
    const beat = Math.max(quickest, Math.round(ms / text.length));
    const letter = (n: number) => {
      write(text.slice(0, n));
      // Asks again when the beat comes, so no letter is written once the visitor has taken over.
      if (n < text.length) later(beat, () => demo.playing && letter(n + 1));
    };
    letter(1);
  }
  const compose = (text: string, ms: number) => {
    composer.classList.add('typing');
    type(text, ms, (typed) => {
      composer.textContent = typed;
    });
  };
  const clearComposer = () => {
    composer.classList.remove('typing');
    composer.textContent = emptyComposer;
  };
  // The text goes in as HTML, so its signs are escaped first.
  const send = (text: string) => {
    chat.insertAdjacentHTML('beforeend', `<p class="msg out new">${plain(text)}</p>`);
    clearComposer();
  };
  /** The question stands where the next meeting was. */
  const question = (shows: boolean) => {
    // One of the two balloons shows at a time, and the places are worked out only after the
    // question is visible.
    ask.hidden = !shows;
    bubble.hidden = shows;
    if (shows) demo.placeBalloons();
  };
  // Only the look of a press: no click happens, and the step that follows makes the change itself.
  // A button that isn't there is passed over.
  const press = (button: string, pressed = true) => el('desk').querySelector(button)?.classList.toggle('pressed', pressed);
  const panelOn = (tab: 'hoje' | 'revisar') => {
    demo.setPanel(true);
    demo.goto(tab);
  };
  // Looked up at each use, since every draw makes a new button; null when the view shown has none.
  const organize = () => el('d-view').querySelector<HTMLButtonElement>('[data-act="organizar"]');

  // Each wait counts from the step before, so a longer one moves everything after it. Together
  // they make 44.9 seconds. A step that types needs a next wait longer than its typing: the
  // promise takes 1500 ms at most or so and is sent after 2200.
  const STORY: Step[] = [
    { wait: 0, dot: 1, line: () => t('Alguém te pede uma coisa numa conversa…', 'Someone asks you for something in a chat…') },
    {
      wait: 2600,
      dot: 1,
      line: () => t('…e você promete, no WhatsApp ou onde for.', '…and you promise, on WhatsApp or wherever.'),
      run: () => compose(promise, 1500),
    },
    { wait: 2200, run: () => send(promise) },
    {
      wait: 1600,
      dot: 2,
      line: () =>
        t(
          `${demo.activePet === 'luna' ? 'A' : 'O'} ${demo.petName} percebe a promessa e pergunta se entra no seu dia.`,
          `${demo.petName} notices the promise and asks if it goes into your day.`,
        ),
      run: () => question(true),
    },
    { wait: 4200, run: () => press('#d-ask .marks span') },
    {
      wait: 500,
      dot: 3,
      line: () =>
        demo.ring(
          t(
            'Você toca em “hoje”: entra na lista e acende uma luz no anel.',
            'You tap “today”: it goes on your list, and a light comes on in the ring.',
          ),
        ) || t('Você toca em “hoje”: entra na sua lista.', 'You tap “today”: it goes on your list.'),
      run: () => {
        // The question is only hidden, not redrawn, so the pressed look would still be there on a
        // replay. The buttons pressed inside the view vanish with the next draw.
        press('#d-ask .marks span', false);
        question(false);
        // Pushed before panelOn(), which draws the list from the day.
        demo.day.today.push(promisedTask(t));
        // The promise is on the list now, so Review must not offer it a second time.
        demo.day.reviewOpen = false;
        panelOn('hoje');
        demo.pet?.cheer();
      },
    },
    {
      wait: 4200,
      dot: 4,
      line: () => t('Agora um despejo: do seu jeito, bagunçado mesmo.', 'Now a dump: your way, as messy as it comes.'),
      run: () => {
        demo.goto('despejar');
        // The box exists only after goto() has drawn the view, so it can't be looked up earlier.
        const box = el('d-ta') as HTMLTextAreaElement;
        type(
          dump,
          3200,
          (typed) => {
            box.value = typed;
          },
          12,
        );
      },
    },
    {
      wait: 4400,
      dot: 5,
      line: () => t('O Osterlo lê aqui mesmo, no seu computador…', 'Osterlo reads it right here, on your computer…'),
      // The 3 matches the three lines of the dump. When the button is gone, the empty object takes
      // the changes and nothing fails.
      run: () => Object.assign(organize() ?? {}, { disabled: true, textContent: readingLabel(t, 3) }),
    },
    {
      wait: 2600,
      dot: 5,
      line: () =>
        t(
          'Pronto: duas pra hoje, e o carro volta sozinho no dia dele.',
          'Done: two for today, and the car comes back by itself on its day.',
        ),
      run: () => {
        demo.day.today.push(...dumpedTasks(t)); // already here: a visitor may take over and look
        // Written past goto(), as no tab stands for this picture. The open count therefore catches
        // up at the goto('hoje') 5 seconds later.
        el('d-view').innerHTML = feito(t, new Date());
      },
    },
    { wait: 4600, run: () => press('[data-act="ver-lista"]') },
    {
      wait: 400,
      dot: 5,
      line: () => t('Na lista, cada uma com o horário e a duração.', 'On the list, each one with its time and how long it takes.'),
      run: () => demo.goto('hoje'),
    },
    {
      wait: 4200,
      dot: 6,
      line: () => t('Mais tarde, você entrega…', 'Later, you deliver…'),
      run: () => {
        demo.setPanel(false);
        compose(handedIn, 1600);
      },
    },
    {
      wait: 2400,
      run: () => {
        send(handedIn);
        // Set one step before Review opens, because revisar() shows the delivery only while this
        // flag is on.
        demo.setEntrega(true);
      },
    },
    {
      wait: 1400,
      dot: 6,
      line: () =>
        t(
          `…e ${comArtigo(demo.petName)} percebe e pergunta, no Revisar, se já foi.`,
          `…and ${demo.petName} notices, and asks in Review if it's done.`,
        ),
      run: () => panelOn('revisar'),
    },
    { wait: 4600, run: () => press('[data-act="rev-confirm"]') },
    {
      wait: 400,
      dot: 7,
      line: () =>
        demo.ring(t('Um toque: feita, e a luz dela apaga no anel.', 'One tap: done, and its light on the ring goes out.')) ||
        t('Um toque: feita, e sai da lista.', 'One tap: done, and it leaves the list.'),
      run: () => {
        demo.setEntrega(false);
        Object.assign(proposalIn(t, demo.day) ?? {}, { done: true });
        // The counter is a field of its own, so it is set beside the task's done flag.
        demo.day.done = 1;
        demo.goto('hoje');
        demo.pet?.cheer();
      },
    },
    { wait: 4600, run: () => end(yourTurn(), 8) },
  ];

  function play() {
    // First of all, so that steps left from an earlier run can't mix with the new one.
    stopTimers();
    replay.hidden = true;
    // Without motion the replay button stays hidden, as end() never runs.
    if (still) return finalState();
    // Set before the views are drawn below, so their captions stay out of d-step.
    demo.playing = true;
    document.body.classList.add('playing');
    el('d-label').textContent = t('OLHA COMO FUNCIONA', 'SEE HOW IT WORKS');
    demo.day = newDay([]);
    demo.setEntrega(false);
    question(false);
    demo.goto('hoje');
    demo.setPanel(false);
    clearComposer();
    chat.innerHTML = `<p class="msg">${plain(asked)}</p>`;
    let at = 0;
    for (const { wait, dot, line, run } of STORY) {
      // Turns the waits into times from the start: 2600, then 4800, then 6400. All steps are set
      // at once, and the first, at 0, runs without a timer.
      at += wait;
      const step = () => {
        // run() comes first because goto() writes the view's own caption, which the story's line
        // must then replace.
        run?.();
        if (line) demo.say(line(), dot);
      };
      if (at) later(at, step);
      else step();
    }
  }

  // Serves both the last step and a visitor who cuts in. The visitor's case passes no text, so the
  // line being shown stays.
  function end(text?: string, step?: number) {
    demo.playing = false;
    stopTimers();
    document.body.classList.remove('playing');
    el('d-label').textContent = t('SUA VEZ: CLIQUE NO PET E NAS TAREFAS', 'YOUR TURN: CLICK THE PET AND THE TASKS');
    question(false);
    replay.hidden = false;
    clearComposer();
    const button = organize(); // a dump that the story was reading is the visitor's now
    // innerHTML, since the label carries an icon that the reading text had wiped out. Only a
    // disabled button is touched.
    if (button?.disabled) Object.assign(button, { disabled: false, innerHTML: organizeLabel(t) });
    if (text) demo.say(text, step);
  }

  /** For whoever asks for less motion: the story's last picture, and nothing moves. */
  function finalState() {
    demo.day = { ...newDay([{ ...promisedTask(t), done: true }, ...dumpedTasks(t)]), done: 1, reviewOpen: false };
    demo.setEntrega(false);
    chat.innerHTML = chatStart;
    panelOn('hoje');
    demo.say(yourTurn(), 8);
  }

  // Also set when nothing is playing, which is how a press made before the start keeps the story
  // from beginning.
  let touched = false;
  const handOver = () => {
    touched = true;
    if (!demo.playing) return;
    end();
    // The first task arrives 11.1 seconds in. Before that the list is empty, and the visitor gets
    // the starting tasks instead.
    if (!demo.day.today.length) demo.resetDemo(); // too early in the story for a day of its own
  };
  // Caught on the way down, before the pressed control's own listeners, so those already find the
  // story ended and a day in place.
  el('desk').addEventListener('pointerdown', handOver, true);
  el('desk').addEventListener('keydown', handOver, true);
  replay.addEventListener('click', play);
  /** Once, when the desk is first looked at, and not over what a quick visitor has begun. */
  const playWhenSeen = () => {
    if (!globalThis.IntersectionObserver) return;
    const watch = new IntersectionObserver(
      (entries) => {
        // The observer also reports once right after observe(), even when the desk is out of
        // sight. It counts as seen when half of it shows.
        if (!entries.some((entry) => entry.isIntersecting)) return;
        watch.disconnect();
        // `touched` is read after the 600 ms, so a press within that pause still cancels the
        // start.
        setTimeout(() => touched || play(), 600);
      },
      { threshold: 0.5 },
    );
    watch.observe(el('desk'));
  };
  return { playWhenSeen };
}
