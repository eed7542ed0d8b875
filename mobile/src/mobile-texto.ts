/**
 * The screens keep one text an idea and speak of a computer: on the phone the same keys say what the phone does. Loaded right
 * after the page's texts, before any screen reads them.
 */
import { fill, type Texts, type Values } from '../../panel/texts.ts';

/** A whole sentence of the screens → the phone's own. Without a Portuguese text only the English one differs. */
export const FRASES: Record<string, { pt?: string; en: string }> = {
  'Eu leio aqui no seu PC as mensagens que você manda no WhatsApp, Teams e afins. Quando você promete algo, pergunto antes de virar tarefa.':
    {
      pt: 'Quando você promete algo no WhatsApp, Telegram ou Teams, eu pergunto se vira tarefa. Leio aqui no celular. Para ligar, o Android abre a Acessibilidade: toque em Pevanto e ligue.',
      en: 'When you promise something on WhatsApp, Telegram or Teams, I ask if it becomes a task. I read it here on the phone, and I only understand Portuguese for now. To turn it on, Android opens Accessibility: tap Pevanto and switch it on.',
    },
  '— no Windows, observa a mensagem que você envia em aplicativos de comunicação compatíveis e procura promessas que podem virar trabalho seu. Não captura teclas, ignora senhas e vem ligado; desligue quando quiser.':
    {
      pt: '— no Android, pelo serviço de Acessibilidade, observa a mensagem que você envia no WhatsApp, Telegram, Teams e afins e procura promessas que podem virar trabalho seu. Só nesses aplicativos, ignora senhas e vem ligado; desligue quando quiser.',
      en: '— on Android, through the Accessibility service, it reads the message you send on WhatsApp, Telegram, Teams and the like, and looks for promises that may become work for you. It understands messages written in Portuguese only, for now, so in English it starts off. Only in those apps; it ignores passwords.',
    },
  'um helper do Windows confere só se a janela da frente é de um navegador num site marcado e descarta o título na hora. Não lê endereço nem conteúdo da página, não captura teclas, não tira screenshot e não olha a sua rede. No computador fica só quantas vezes você respondeu, e o diagnóstico anota o site e os minutos quando o aviso aparece.':
    {
      pt: 'o serviço de Acessibilidade confere só qual aplicativo está na frente (YouTube, Instagram…) e conta o tempo. Não lê o que aparece na tela, não captura teclas, não tira screenshot e não olha a sua rede. No celular fica só quantas vezes você respondeu.',
      en: 'the Accessibility service only checks which app is in front (YouTube, Instagram…) and counts the time. It does not read what is on screen, does not capture keys, takes no screenshot and does not look at your network. The phone keeps only how many times you answered.',
    },
  'O microfone está bloqueado. No Windows: Configurações → Privacidade → Microfone, e permita apps da área de trabalho.': {
    pt: 'O microfone está bloqueado. Permita o microfone para o Pevanto nas configurações do Android.',
    en: "The microphone is blocked. Allow the microphone for Pevanto in Android's settings.",
  },
  'clique em mim para ver Hoje e Despejar. arraste para me mudar de lugar. deixe o mouse parado em mim para ver os atalhos.': {
    pt: 'aqui embaixo eu mostro o que chegou. Seu Hoje e o Despejar ficam nas abas lá em cima.',
    en: 'down here I show what arrived. Your Today and Dump are in the tabs at the top.',
  },
  'eu sou {a} {b}. fico onde você me deixar e mostro quantas coisas estão abertas, sem abrir a lista inteira.': {
    pt: 'eu sou {a} {b}. moro aqui embaixo, no widget da tela inicial e, se você quiser, flutuando por cima dos outros aplicativos.',
    en: "I'm {b}. I live down here, in the home-screen widget and, if you want, floating over your other apps.",
  },
  'também guardo aquilo que apareceu em outro app. e posso sumir um tempo, numa apresentação por exemplo.': {
    pt: 'quando você promete algo numa conversa, eu anoto e pergunto antes de virar tarefa. Segure o pet flutuante e eu sumo por 1 hora.',
    en: "I can float over your other apps and tell you when YouTube or Instagram are eating your time. Hold the floating pet and I'll disappear for 1 hour.",
  },
  'o botão “?” mostra tudo isso, com os atalhos que funcionaram de verdade neste computador.': {
    pt: 'o botão ? mostra o que eu sei fazer.',
    en: 'the ? button shows what I can do.',
  },
  'Para entender o que “isso” ou “ela” significam, o radar lê as últimas 4 linhas visíveis (incluindo mensagens de outras pessoas), usa naquele instante e descarta: delas só pode ficar, no texto da tarefa, o que pediram ou perguntaram a você e do que se trata, e o diagnóstico anota apenas quantas linhas foram usadas. Funciona sem internet. Sem screenshot. A sua própria mensagem fica salva, como evidência da tarefa, e a decisão continua sua em':
    {
      pt: 'No celular, o radar lê só a mensagem que você envia, na hora do envio; as outras linhas da conversa ficam de fora. Um rascunho apagado não é lido. Funciona sem internet. Sem screenshot. Só a sua própria mensagem fica salva, como evidência da tarefa, e a decisão continua sua em',
      en: 'On the phone, the radar reads only the message you send, when you send it; the other lines of the chat stay out. A deleted draft is not read. Works offline. No screenshots. Only your own message is saved, as evidence for the task, and the decision stays yours in',
    },
  'min rolando os sites marcados, o pet pergunta se aquilo é trabalho, pausa ou se você quer ver sua lista. Vem ligado; desligue quando quiser.':
    {
      pt: 'min mexendo nos aplicativos marcados, o pet pergunta se aquilo é trabalho, pausa ou se você quer ver sua lista. Vem ligado; desligue quando quiser.',
      en: 'min using the marked apps, the pet asks whether it is work, a break, or if you want to see your list. On by default; turn it off whenever you want.',
    },
  'Quais sites contam': {
    pt: 'Quais aplicativos contam',
    en: 'Which apps count',
  },
  'Nenhum site marcado: o aviso não procura nada.': {
    pt: 'Nenhum aplicativo marcado: o aviso não procura nada.',
    en: 'No apps marked: the warning watches nothing.',
  },
  'Música tocando em outra aba ou um vídeo rodando sem você encostar em nada não contam, e trocar de aba não zera a conta.': {
    pt: 'Um vídeo rodando sem você encostar na tela não conta, e pular de um aplicativo marcado para outro não zera a conta.',
    en: "A video playing while you don't touch the screen does not count, and hopping from one marked app to another does not reset it.",
  },
  'A Luna acompanha a fase real da Lua usando somente a data do computador. Clique no pet para abrir; arraste para deixá-lo em outra posição.':
    {
      pt: 'A Luna acompanha a fase real da Lua usando somente a data do celular.',
      en: "Luna follows the real phase of the Moon using only the phone's date.",
    },
  'Só muda o visual neste computador. O Pixel é mais leve: usa menos memória e dispensa a placa de vídeo. Trocar reabre o pet em um segundo.':
    {
      pt: 'Só muda o visual neste celular. O Pixel é o desenho original, em pixel art.',
      en: 'Only changes the look on this phone. Pixel is the original pixel-art drawing.',
    },
  'O radar vem ligado (dá pra desligar em Privacidade) e observa mensagens que você envia em aplicativos compatíveis, mais as últimas linhas visíveis da conversa para entender o contexto; nunca o histórico inteiro.':
    {
      pt: 'O radar vem ligado (dá pra desligar em Privacidade) e lê só a mensagem que você envia nos aplicativos de conversa; nunca o resto da conversa.',
      en: 'The radar reads only the message you send in chat apps, never the rest of the chat. It understands Portuguese only for now, so in English it starts off (turn it on in Privacy).',
    },
  'radar ligado': {
    pt: 'radar de promessas',
    en: 'promise radar',
  },
  'Dicas ao passar o mouse': {
    pt: 'Dicas',
    en: 'Tips',
  },
  'buscar e atalhos (Ctrl+K)': {
    pt: 'buscar',
    en: 'search',
  },
  'buscar e atalhos': {
    pt: 'buscar',
    en: 'search',
  },
  'Outro programa está usando o microfone. Feche-o e tente de novo.': {
    pt: 'Outro aplicativo está usando o microfone. Feche-o e tente de novo.',
    en: 'Another app is using the microphone. Close it and try again.',
  },
  'Seus sites': {
    pt: 'Seus aplicativos',
    en: 'Your apps',
  },
  'abrir {a}; arraste para mover': {
    pt: '{a}',
    en: '{a}',
  },
  'Não consegui organizar agora. Sua anotação continua aqui; tente novamente.': {
    pt: 'Não consegui salvar agora. Sua anotação continua aqui; tente de novo.',
    en: "Couldn't save it now. Your note is still here; try again.",
  },
  'Escreva ou fale sem preparar nem ordenar. Eu organizo; quem escolhe é você.': {
    en: 'Type or speak, one thing per line. Each one becomes a task; you choose what is for today.',
  },
  'O que tá na sua cabeça hoje? Joga tudo do seu jeito, bagunçado. Ex.: terminar o relatório até as 18h, responder os emails parados…': {
    en: "What's on your mind today? One thing per line.\nfinish the report by 6pm\nanswer the emails piling up",
  },
  'organiza pra mim': {
    en: 'add to my list',
  },
  'lendo suas notas…': {
    en: 'saving your lines…',
  },
  'achando os projetos…': {
    en: 'saving your lines…',
  },
  'tirando um próximo passo de cada…': {
    en: 'saving your lines…',
  },
  'guardando o que tá com os outros…': {
    en: 'saving your lines…',
  },
  'Organizei o que você falou. O áudio já foi apagado.': {
    en: 'I wrote down what you said. The audio is already deleted.',
  },
  'Seu dia ainda não foi montado. Me conta o que você precisa fazer hoje — bagunçado, do seu jeito. Eu organizo numa lista, e você faz na ordem que quiser.':
    {
      en: "Your day isn't set up yet. Tell me what you need to do today, one thing per line. It becomes your list, and you do it in any order you like.",
    },
  'Tudo: suas tarefas, o que você despeja, as mensagens que o radar lê e o aviso de distração. Quem lê é o Osterlo, aqui mesmo.': {
    en: 'Everything: your tasks, what you dump, the messages the radar reads and the distraction warning. Nothing is read anywhere else.',
  },
  'Quando você promete algo no WhatsApp, Telegram, Teams e afins, eu anoto e pergunto aqui antes de virar tarefa. Precisa estar ligado em Ajustes → No celular.':
    {
      en: 'When you promise something on WhatsApp, Telegram, Teams and the like, I note it and ask here before it becomes a task. I only understand Portuguese for now, so in English the radar starts off: turn it on in Settings → Privacy, and in Settings → On the phone.',
    },
  'Quando o Pevanto perceber uma promessa ou uma possível entrega, ele mostra aqui o que entendeu.': {
    en: 'What the promise radar finds shows up here. It reads Portuguese only for now, so in English it starts off (Settings → Privacy).',
  },
  'Radar ligado. Quando você prometer algo numa conversa, eu pergunto aqui.': {
    en: "Radar on. When you promise something in a chat (in Portuguese, for now), I'll ask here.",
  },
};

/** In every other sentence, one after the other. */
export const TROCAS: [text: string, becomes: string][] = [
  ['aqui no seu computador', 'aqui no seu celular'],
  ['no seu computador', 'no seu celular'],
  ['neste computador', 'neste celular'],
  ['do computador', 'do celular'],
  ['no computador', 'no celular'],
  ['aqui no computador', 'aqui no celular'],
  ['seu computador', 'seu celular'],
  ['o computador', 'o celular'],
  ['seu PC', 'seu celular'],
  ['this computer', 'this phone'],
  ['your computer', 'your phone'],
  ['your PC', 'your phone'],
  ['the computer', 'the phone'],
];

/**
 * Replaces `tr` and `trn` on the object it is given, so whoever holds that object gets the phone's
 * wording, while a function taken out of it earlier keeps the old one. The original `tr` is saved
 * first because `swapped` needs it: calling `texts.tr` there would reach the replacement, which
 * calls `swapped` again without end. It is also called detached, so it must not rely on `this`.
 * `swapped` translates first and then runs the pairs of `TROCAS` over the result, Portuguese and
 * English alike, whatever the language. They match literally and by case: "neste computador"
 * becomes "neste celular".
 */
export function paraCelular(texts: Texts): void {
  const { tr } = texts;
  const swapped = (text: unknown) => TROCAS.reduce((now, [from, to]) => now.replaceAll(from, to), tr(text));
  // the values last: they are the person's own words
  texts.tr = (text, values?: Values) => {
    // The key is the text exactly as the screen passes it, placeholders included, so "eu sou {a}
    // {b}. …" is found before any value is put in; a changed comma in the screen's text ends the
    // match and the sentence falls back to the swaps. The own-key check matters because a text
    // without an entry would otherwise be indexed as undefined and throw. The language is asked at
    // each call, so a switch shows at the next one. With "organiza pra mim", English gives "add to
    // my list", while Portuguese has no text in that entry and leaves `own` undefined.
    const own = Object.hasOwn(FRASES, String(text)) ? FRASES[String(text)]![texts.getLang()] : undefined;
    // A sentence from `FRASES` is used as written and never goes through `TROCAS`, so it has to
    // speak of the phone by itself. The fallback is taken only for undefined or null; an empty
    // string in an entry would count as the phone's text. `swapped` gets no values, which keeps
    // the person's words away from the replacements: with the order turned round, a task called
    // "limpar o computador" would be shown as "limpar o celular". Both ways end in the same
    // `fill`, so an entry has to use the placeholder names that the screen's call supplies.
    return fill(own ?? swapped(text), values);
  };
  // Picks the form before translating it, and the original `trn` is not called. Singular is for
  // exactly 1 after conversion, so "1" counts as one, while 0, 1.5 and anything that is not a
  // number take `many`. The chosen form goes through `swapped` alone: an entry in `FRASES` for a
  // counted sentence has no effect here, and its wording can change only through `TROCAS`. For n =
  // 3, a `many` of "{n} itens no computador" that `tr` returns as it is becomes "{n} itens no
  // celular" before filling. The caller's values are spread last, so an `n` among them replaces
  // the count.
  texts.trn = (n, one, many, values) => fill(swapped(Number(n) === 1 ? one : many), { n, ...values });
}

/**
 * Read once, while this module is being evaluated, so the page's texts must already be on the
 * global object by then; texts put there later are not picked up. The name stays optional in the
 * type because nothing in the language ensures that the other script has run. What is taken is a
 * reference to the shared object and not a copy, which is why changing its methods reaches the
 * screens.
 */
const { PEVANTO_I18N } = globalThis as { PEVANTO_I18N?: Texts };
// Importing the module is enough to change the wording; no start-up code has to call anything.
// Where the global is absent the step is skipped without an error, so the tables and `paraCelular`
// can still be imported and applied to a texts object passed in by hand. A module is evaluated
// once per page, so importing it from several places does not wrap the functions again.
if (PEVANTO_I18N) paraCelular(PEVANTO_I18N);
