/** The home page. */
import { PEVANTO_RELEASES } from '../../panel/release-notes.ts';
import { bar } from '../demo/views.ts';
import { plain, type Say } from '../language.ts';
import { newest } from '../releases.ts';
import { DOWNLOAD } from '../settings.ts';
import { icon, pet } from './art.ts';
import { desk } from './desk.ts';
import { footer, fullHeader, type PageParts, type PageTools } from './frame.ts';
import { caption, dayPanel, distractionScene, downloads, invitation, meetingScene, promiseQuestion, rowLabel } from './pieces.ts';

/**
 * Builds the parts of the home page by handing the same PageTools to seven section functions and
 * joining their markup in reading order. The first section holds the working demo, with the desk
 * inside it and its controls around it; the later ones explain the app with still scenes and fixed
 * text. The newest release feeds the news pill, and the publisher's settings decide how the
 * contact section looks and whether it appears. All sections end up in one document, so an id used
 * in one can't be used again in another.
 */
export function home(page: PageTools): PageParts {
  const { t, to, languages } = page;
  // Same shape as the footer links of the features page, but with that page in the place of home,
  // since a page doesn't list itself.
  const links = `
    <a href="${to.features}">${t('O que ele faz', 'What it does')}</a>
    <a href="${to.news}">${t('Novidades', "What's new")}</a>
    <a href="${to.privacy}">${t('Privacidade', 'Privacy')}</a>
    <a href="${to.terms}">${t('Termos', 'Terms')}</a>
    ${languages}`;
  // No person sees, reaches or hears this link: whatever follows it is a robot.
  const trap = `<span class="systems">Windows 10/11 (64-bit) · Linux (AppImage)</span>
    <a class="trap" href="${DOWNLOAD}?os=win&amp;hp=1&amp;f=pevanto-setup.exe" rel="nofollow" tabindex="-1" aria-hidden="true">pevanto-setup.exe</a>`;
  // Leads to the download block in the hero, so its anchor uses the same translated word as that
  // block's id. Changing one of them alone would leave a button that goes nowhere.
  const float = `<div class="float" id="float"><a class="btn primary" id="float-a" href="#${t('baixar', 'download')}">${t('Baixar grátis', 'Download free')}</a></div>`;
  // Here social differs from description: search results can use the long text, shared links get
  // the short one. Reordering the array in main reorders the page, and a section that returns an
  // empty string leaves only a line break behind. The trap goes in as the footer's third argument;
  // its tabindex keeps it out of the keyboard's path and aria-hidden away from screen readers, so
  // it needs both. The floating button is added after the footer element, which keeps it outside
  // both main and footer.
  return {
    title: t('Pevanto — seu companheiro de mesa pra TDAH', 'Pevanto — your desk companion for ADHD'),
    description: t(
      'Um app grátis pra Windows e Linux: o pet no canto da tela guarda as tarefas de hoje, a próxima reunião e o que você prometeu nas conversas.',
      'A free app for Windows and Linux: the pet in the corner of your screen holds today’s tasks, your next meeting and what you promised in chats.',
    ),
    social: t(
      'No máximo 6 tarefas por dia, na ordem que você escolher. Grátis, Windows e Linux.',
      '6 tasks a day at most, in the order you choose. Free, for Windows and Linux.',
    ),
    drawings: true,
    downloads: true,
    scripts: ['luna64', 'zalmir-gl', 'luna-gl', 'pets3d', 'home'],
    header: fullHeader(page),
    main: `<main id="conteudo">${[hero, radar, local, daily, questions, call, talk].map((section) => section(page)).join('\n')}</main>`,
    footer: footer(page, links, trap) + float,
  };
}

/**
 * Sentences are cut around their marked words, and each piece carries its own spaces and
 * punctuation. The heading ends in "TDAH" plus "." in Portuguese, but "ADHD" plus " brain." in
 * English; without the leading space the words would run together. The block with the translated
 * id is the target of the header's pill and of the floating button. The step text, label and
 * pressed pet button describe the state in which desk draws the demo, so they have to change with
 * it. The d-cap line is a polite live region: text written there later is read out.
 */
const hero = ({ t, to }: PageTools) => `
  <section class="hero wrap">
    <div>
      ${newsPill(t, to.news)}
      <h1>${t('Um companheiro de mesa pro seu cérebro com', 'A desk companion for your')} <em class="lit">${t('TDAH', 'ADHD')}</em>${t('.', ' brain.')}</h1>
      <p class="lead">${t('Um app grátis pra Windows e Linux. O pet no canto da tela guarda as tarefas de hoje,', "A free app for Windows and Linux. The pet in the corner of your screen holds today's tasks,")} <b>${t('no máximo 6', '6 at most')}</b>${t(', a próxima reunião e o que você prometeu nas conversas.', ', your next meeting and what you promised in chats.')}</p>
      <div id="${t('baixar', 'download')}">
        ${downloads(t, 'Linux (AppImage)', ['dl-win', 'dl-linux'])}
        <p class="meta" id="meta">${t('grátis · sem conta · leva 1 minuto', 'free · no account · takes 1 minute')}</p>
      </div>
    </div>

    <div class="demo">
      <div class="demo-top">
        <div>
          <p class="kicker" id="d-label">${t('CLIQUE NO PET E NAS TAREFAS', 'CLICK THE PET AND THE TASKS')}</p>
          <div class="demo-strip"><span id="d-dots" aria-hidden="true"><i></i><i></i><i></i><i></i><i></i><i></i><i></i></span><button class="text-link" id="d-replay" hidden>${t('ver de novo', 'watch again')}</button></div>
        </div>
        <div class="pet-switch" role="group" aria-label="${t('Mascote e tema da página: Pevanto é o dia, Luna é a noite', 'Pet and page theme: Pevanto is day, Luna is night')}">
          <button data-pet="pevanto" aria-pressed="true"><span aria-hidden="true">☀</span> Pevanto</button>
          <button data-pet="luna" aria-pressed="false"><span aria-hidden="true">☾</span> Luna</button>
        </div>
        <p id="d-step">${t('Sua lista de hoje. Clique numa tarefa pra marcar como feita.', 'Your list for today. Click a task to mark it done.')}</p>
      </div>

      ${desk(t)}
      <p class="sr" id="d-cap" aria-live="polite">${t('Demonstração pronta.', 'Demo ready.')}</p>
    </div>
  </section>`;

/**
 * Gets the address rather than the whole page, as the release is all it needs besides the
 * language.
 */
function newsPill(t: Say, news: string): string {
  const release = newest(PEVANTO_RELEASES, t);
  // Must come before the release is taken apart, which would throw on a missing one. The hero then
  // simply starts with its heading.
  if (!release) return '';
  const { version, title } = release;
  // Shows the full version, so "1.4.2" reads "NEW · V1.4.2", where the features page cuts it to
  // "1.4". The number and the title have spans and ids of their own, apart from the translated
  // word before them. The title passes through plain first; the version goes in as it is.
  return `<a class="new" id="new" href="${news}"><span>${t('NOVO · V', 'NEW · V')}<span id="new-v">${version}</span></span><span id="new-title">${plain(title)}</span></a>`;
}

/**
 * Without a lead the last expression yields the empty string, so no empty paragraph is left to
 * take up space. The texts are placed as markup and may contain tags.
 */
const intro = (kicker: string, title: string, lead = '') => `<div class="intro">
      <p class="kicker">${kicker}</p>
      <h2>${title}</h2>
      ${lead && `<p class="lead">${lead}</p>`}
    </div>`;

const radar = ({ t }: PageTools) => `
  <section class="section wrap" id="radar">
    ${intro(t('RADAR DE COMPROMISSOS · WINDOWS', 'PROMISE RADAR · WINDOWS'), t('Prometeu numa conversa? Ele não deixa sumir.', "Promised something in a chat? It won't let it slip."), t('Você manda a mensagem, o pet percebe a promessa e pergunta. Nada entra no seu dia sem a sua resposta.', 'You send the message, the pet notices the promise and asks. Nothing gets into your day without your answer.'))}
    <ol class="scenes stages">
      <li>
        <div class="scene app" aria-hidden="true">
          <p class="msg">${t('Conseguiu ver o orçamento com o fornecedor?', 'Did you check the quote with the supplier?')}</p>
          <p class="msg out">${t('Ainda não! Vejo hoje e te falo.', "Not yet! I'll check today and tell you.")}</p>
        </div>
        <p class="caption">${t('Você promete no WhatsApp, Teams, Slack ou Discord.', 'You promise on WhatsApp, Teams, Slack or Discord.')}</p>
      </li>
      <li>
        <div class="scene with-pet app" aria-hidden="true">
          ${promiseQuestion(t, t('Ver o orçamento com o fornecedor', 'Check the quote with the supplier'), 'Irvo')}
          ${pet(3, 'small')}
        </div>
        <p class="caption">${t('O pet pergunta. Você decide.', 'The pet asks. You decide.')}</p>
      </li>
      <li>
        <div class="scene app" aria-hidden="true">
          ${dayPanel(t, 4, [
            { text: t('Responder a contadora', 'Reply to the accountant'), tint: '#4fb0a6', done: true },
            {
              text: t('Ver o orçamento com o fornecedor', 'Check the quote with the supplier'),
              tint: '#aaa8e8',
              label: `<span class="fresh">${t('NOVA', 'NEW')}</span>`,
            },
          ])}
        </div>
        <p class="caption">${t('Entra na lista de hoje, sem sumir.', "It goes on today's list, and it stays there.")}</p>
      </li>
    </ol>
  </section>`;

/**
 * The three typed lines have three outcomes: "call the bank at 2pm" becomes a row labelled "BEFORE
 * 2PM", "about 2 hours" becomes the label "2 H", and the line about next Friday leaves today's
 * rows for the extra markup given to dayPanel as its last argument. Nothing is computed, so a
 * changed line needs its result changed too. The id "local" is the target of a link in the
 * questions. The proof block itself is not aria-hidden, unlike the scenes of the radar section.
 */
const local = ({ t, to }: PageTools) => `
  <section class="room wrap" id="local">
    ${intro(t('OSTERLO · UM MODELO PEQUENO E LOCAL', 'OSTERLO · A SMALL LOCAL MODEL'), t('O Osterlo mora no seu computador. O que você escreve fica nele.', 'Osterlo lives on your computer. What you write stays there.'), t('É um modelo pequeno, treinado no jeito como as pessoas escrevem de verdade. Ele lê seus despejos e as conversas do radar aí mesmo, sem internet.', "It's a small model, trained on how people really write. It reads your dumps and the radar's chats right there, offline."))}
    <div class="proof app">
      <p class="dump">${t('ligar pro banco às 14h', 'call the bank at 2pm')}<br>${t('terminar o relatório, umas 2 horas', 'finish the report, about 2 hours')}<br>${t('sexta que vem levar o carro na revisão', 'next friday take the car in for service')}</p>
      <p class="osterlo">${icon('spark', 17)} ${t('Osterlo · neste PC · sem internet', 'Osterlo · on this PC · offline')}</p>
      ${dayPanel(
        t,
        2,
        [
          { text: t('Ligar pro banco', 'Call the bank'), tint: '#6aa0e0', label: rowLabel(t('ANTES DAS 14H', 'BEFORE 2PM')) },
          { text: t('Terminar o relatório', 'Finish the report'), tint: '#e07a9a', label: rowLabel('2 H') },
        ],
        `<p class="later"><span>${t('Levar o carro na revisão', 'Take the car in for service')}</span><span>${t('volta sozinha na sexta', 'comes back on Friday')}</span></p>`,
      )}
    </div>
    <ul class="facts">
      <li><b>${t('Funciona com o Wi-Fi desligado.', 'Works with the Wi-Fi off.')}</b> ${t('Pode desligar e testar: ele lê do mesmo jeito.', 'Turn it off and try: it reads just the same.')}</li>
      <li><b>${t('Leve:', 'Light:')}</b> ${t('acorda quando você despeja ou manda uma mensagem, e dorme depois de 3 minutos parado.', 'it wakes for a dump or a sent message, and sleeps after 3 idle minutes.')}</li>
      <li><b>${t('Sua voz também fica aqui:', 'Your voice stays here too:')}</b> ${t('a fala vira texto no próprio computador, e o áudio é apagado em seguida.', 'speech becomes text on your own computer, and the audio is deleted right after.')}</li>
    </ul>
    <div class="room-notes">
      <span>${t('Pra montar o seu dia, a internet só entra se você conectar o Google Agenda ou um link iCal.', 'To put your day together, the internet is used only if you connect Google Calendar or an iCal link.')}</span>
      <a href="${to.privacy}">${t('O que vai pra onde →', 'What goes where →')}</a>
      <span class="credit">${t('O Osterlo foi treinado com textos escritos pra isso, e aprendeu o sentido das palavras em textos públicos. Nenhuma conversa de verdade entrou no treino.', 'Osterlo was trained on texts written for it, and learned what words mean from public texts. No real conversation went into it.')}</span>
    </div>
  </section>`;

/**
 * The first scene writes its rows out by hand instead of using dayPanel, because it shows the
 * choosing: two rows are marked and one is not. Its numbers are typed: bar gets 6 and the text
 * under the list says 6 for today and 9 saved, 15 in all, of which three are drawn. The limit of 6
 * is also written in this caption, the hero, a question and the page's descriptions, so a new
 * limit has to be changed in each. The other two scenes are the same pieces the features page
 * uses, with captions of their own.
 */
const daily = ({ t, to }: PageTools) => `
  <section class="section wrap">
    ${intro(t('NO DIA A DIA', 'DAY TO DAY'), t('Feito pra não virar mais uma lista pra ignorar.', "Made so it doesn't become one more list to ignore."))}
    <div class="scenes pillars">
      <div>
        <div class="scene app" aria-hidden="true">
          <div class="panel">
            ${bar(6)}
            <div class="glance-list">
              <div class="glance-row on"><span class="check-mark"></span><i class="dot" style="--tint: #4fb0a6"></i><span class="glance-row-text">${t('Responder a contadora', 'Reply to the accountant')}</span></div>
              <div class="glance-row on"><span class="check-mark"></span><i class="dot" style="--tint: #dd7a52"></i><span class="glance-row-text">${t('Ligar pro dentista', 'Call the dentist')}</span></div>
              <div class="glance-row"><span class="check-mark"></span><i class="dot" style="--tint: #9a78c8"></i><span class="glance-row-text">${t('Pagar o boleto do cartão', 'Pay the credit card bill')}</span></div>
            </div>
            <p class="full pair"><span class="act accent">${t('6 pra hoje · 9 guardadas', '6 for today · 9 saved for later')}</span></p>
          </div>
        </div>
        ${caption(t('No máximo 6 por dia.', '6 a day, at most.'), t('Veio mais? Você marca as que ficam. O resto espera guardado, sem sumir.', 'More than that? You mark which ones stay. The rest waits, saved for later.'))}
      </div>
      <div>
        ${meetingScene(t)}
        ${caption(t('A próxima reunião sempre à vista.', 'Your next meeting, always in view.'), t('O horário fica no balão do pet. Um clique e você entrou.', "The time stays in the pet's bubble. One click and you're in."))}
      </div>
      <div>
        ${distractionScene(t)}
        ${caption(t('Um toque quando o scroll passa do ponto.', 'A nudge when the scrolling goes too far.'), t('É uma pergunta, nunca um bloqueio. No Windows, e dá pra desligar.', "It's a question, never a block. On Windows, and you can turn it off."))}
      </div>
    </div>
    <p class="after-scenes"><a class="more" href="${to.features}">${t('Ver tudo o que ele faz →', 'See everything it does →')}</a></p>
  </section>`;

/**
 * Folds without any script, as details does that by itself. The answer sits in a div because it is
 * markup with paragraphs of its own, sometimes more than one.
 */
const fold = (question: string, answer: string) => `<details><summary>${question}</summary><div class="answer">${answer}</div></details>`;
/**
 * Links and code are placed in two ways. The answer about Osterlo has the whole link inside each
 * translated text, since it stands at the end of the sentence in Portuguese and at the start in
 * English. Elsewhere the sentence is split round the tag and the pieces must still read as one in
 * both languages. The answers on data, price and Linux repeat facts told in other sections, so a
 * change in what the app does has to be carried over here.
 */
const questions = ({ t, to }: PageTools) => `
  <section class="section wrap questions">
    ${intro(t('ANTES DE BAIXAR', 'BEFORE YOU DOWNLOAD'), t('Perguntas rápidas.', 'Quick questions.'))}
    <div class="faq">
      ${fold(t('É grátis mesmo?', 'Is it really free?'), `<p>${t('É. Sem conta e sem cartão. Se quiser retribuir, conta o que achou.', "Yes. No account and no card. If you'd like to give something back, tell us what you think.")}</p>`)}
      ${fold(t('Como ele entende o que eu escrevo?', 'How does it understand what I write?'), `<p>${t('Quem lê é o <a href="#local">Osterlo, um modelo local</a>: funciona no seu computador, sem internet.', '<a href="#local">Osterlo, a local model</a>, reads it on your computer, offline.')} ${t('Ele sugere, você decide.', 'It suggests, you decide.')}</p>`)}
      ${fold(t('Meus dados vão pra onde?', 'Where does my data go?'), `<p>${t('Ficam no seu computador: tarefas, contas, despejos, voz e as conversas do radar. Pela internet, ele lê as agendas que você conectar. Só vão para a nossa nuvem e o Google, e só quando você pede, a tela do “Guardar pro pet” e o texto de uma tarefa que você quer quebrar em passos.', "It stays on your computer: tasks, accounts, dumps, voice and the radar's chats. Over the internet it reads the calendars you connect. Two things go to our cloud and to Google, and only when you ask: the screen, with “Save for the pet”, and the text of a task that you want to break into steps.")}</p><p>${t('O radar, o aviso de distração e as contagens anônimas de uso já vêm ligados, e dá pra desligar cada um. Os detalhes estão na', 'The radar, the distraction warning and the anonymous usage counts are on from the start, and you can turn each one off. The details are in the')} <a href="${to.privacy}">${t('política de privacidade', 'privacy policy')}</a>.</p>`)}
      ${fold(t('Por que não uma lista de tarefas comum?', 'Why not a regular to-do list?'), `<p>${t('Porque lista comum cresce até você parar de olhar. Aqui o dia tem no máximo 6, o pet mostra quantas faltam sem você abrir nada, e o que você prometeu nas conversas chega pra você decidir.', 'Because a regular list grows until you stop looking at it. Here a day has 6 at most, the pet shows how many are left without opening anything, and what you promised in chats arrives for you to decide.')}</p>`)}
      ${fold(t('O Windows mostrou uma tela azul. É vírus?', 'Windows showed a blue screen. Is it a virus?'), `<p>${t('Não. É o SmartScreen do Windows: ele avisa porque o app é novo e ainda não tem uma assinatura paga. Pra seguir:', "No. It's Windows SmartScreen: it warns you because the app is new and has no paid signature yet. To go on:")} <b>${t('Mais informações → Executar mesmo assim', 'More info → Run anyway')}</b>.</p>`)}
      ${fold(t('Como instalo no Linux?', 'How do I install it on Linux?'), `<p>${t('Baixe o AppImage, torne o', 'Download the AppImage, make')} <code>pevanto.AppImage</code> ${t('executável e abra. Não precisa instalar mais nada, nem o', 'executable and run it. There is nothing else to install, not even')} <code>libfuse2</code>. ${t('Ele se atualiza sozinho, como no Windows.', 'It updates itself, as on Windows.')}</p>`)}
      ${fold(t('Preciso configurar alguma coisa?', 'Do I need to set anything up?'), `<p>${t('Não: nem conta, nem chave. Se quiser ver suas reuniões, conecte o Google Agenda (ele só lê) ou cole um link iCal.', "No: no account and no keys. If you'd like to see your meetings, connect Google Calendar (read-only) or paste an iCal link.")}</p>`)}
    </div>
  </section>`;

/**
 * The ids end in -2 because the hero already has dl-win and dl-linux on this page. The features
 * page asks for the same invitation without ids.
 */
const call = ({ t }: PageTools) => `
  <section class="call wrap">
    ${invitation(t, t('Baixa, instala e despeja a bagunça.', 'Download, install and dump the mess.'), ['dl-win-2', 'dl-linux-2'])}
  </section>`;

/** There is a way to write only where somebody gets it. */
function talk({ t, publisher: { feedback, email } }: PageTools): string {
  // With neither a form address nor an email the whole section goes, including its promise that
  // everything sent is read.
  if (!feedback && !email) return '';
  // The form wins when both are set, and the email link appears only if there is no form address.
  // Past the check above, one of the two is sure to be there, so the link never lacks its address.
  return `
  <section class="talk-area wrap">
    <p>${t('Tudo o que chega por aqui é lido. — Equipe do Pevanto', 'Everything sent here is read. — The Pevanto team')}</p>
    ${feedback ? form(t, feedback) : `<a class="more" href="mailto:${email}">${t('Travou? Tem ideia? Fala comigo.', 'Stuck? Got an idea? Talk to me.')}</a>`}
  </section>`;
}
/**
 * Method and action are in the markup, so the browser can send the form by itself even if no
 * script takes it over. The receiver gets the fields under the names "message" and "email";
 * renaming them changes what arrives. A message is required and the browser stops it at 3000
 * characters. The email may stay empty, but if filled in it must look like an address. The fb-note
 * paragraph starts empty and has the status role, so text put there later is announced without
 * moving the focus.
 */
const form = (t: Say, address: string) => `<details class="talk" id="contato">
      <summary>${t('Travou? Tem ideia? Fala comigo.', 'Stuck? Got an idea? Talk to me.')}</summary>
      <form id="fb-form" method="post" action="${address}">
        <label>${t('Mensagem', 'Message')}<textarea class="field" id="fb-msg" name="message" required maxlength="3000" placeholder="${t('bug, ideia, elogio, desabafo…', 'a bug, an idea, praise, a rant…')}"></textarea></label>
        <label>${t('Seu e-mail', 'Your email')}<input class="field" id="fb-email" name="email" type="email" autocomplete="email" placeholder="${t('seu e-mail (opcional, se quiser resposta)', "your email (optional, if you'd like a reply)")}"></label>
        <div class="send"><button class="btn primary" id="fb-send">${t('enviar', 'send')}</button><p id="fb-note" role="status"></p></div>
      </form>
    </details>`;
