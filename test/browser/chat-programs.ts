/**
 * The chat and mail programs that the radar reads, each as its own page is built: what is named, what can have the focus,
 * where the hour stands. All but the old Outlook are web pages, also on the desktop.
 * On Windows: open them beside a console and run commitment-radar.ps1 with -SelfTest, which says what it can't find there,
 * then with -InspectShape and the conversation in front, which tells who owns each row.
 */
interface ChatProgram {
  process: string;
  title: string;
  rows?: string[]; // the last one appears once the message is sent
  around?: string; // the element that holds them
  box: string;
  hint?: string; // some boxes give it as their text while they are empty
  send?: string; // a mail's button
  unlike?: Record<string, string>; // how a browser other than Chromium calls an element
  conversation: string;
  context: string[];
  missing?: string; // before the message is sent
}
export const SENT = 'vou te mandar às 10:30 a planilha';
const SHOWN = 'vou te mandar às <b>10:30</b> a planilha';
const own = `You: ${SENT} 10:02`;

const whatsApp = (who: string, text: string, hour: string, side = 'left') => `
  <div role="row"><div class="${side}" tabindex="-1">
    <span aria-label="${who}:"></span>${text}<span>${hour}</span>
  </div></div>`;
const quoted = `<div role="button" tabindex="0" aria-label="Mensagem citada"><p>Gilda</p><p>me manda a planilha?</p></div>`;
const whatsAppRows = [
  whatsApp('Gilda', '<p>me manda a planilha? <img alt="😂" src="data:,"></p>', '10:00'),
  whatsApp('Você', `${quoted}<p>${SHOWN}</p>`, '10:02', 'right'),
];

const teams = (above: string, text: string, side = 'left') => `
  <div><div class="${side}" role="group" tabindex="0"><div>${above}</div><div>${text}</div></div></div>`;

const slack = (who: string, text: string, hour: string) => `
  <div role="listitem"><div role="document" aria-roledescription="message">
    ${who && `<button>${who}</button>`} <a href="#" aria-label="Hoje às ${hour}:31"><span>${hour}</span></a><p>${text}</p>
  </div></div>`;

const discord = (who: string, text: string, hour: string) => `
  <li><div role="article" aria-roledescription="Message" tabindex="-1">
    <h3 aria-label="${who} Today at ${hour} AM">
      <span role="button" tabindex="0">${who}</span>
      <time aria-label="Today at ${hour} AM"><i aria-hidden="true"> — </i>Today at ${hour} AM</time>
    </h3><p>${text}</p>
  </div></li>`;

const linkedIn = (who: string, text: string, hour: string) => `
  <li><div tabindex="0">
    <span class="for-the-ear">${who} enviou a seguinte mensagem às ${hour}</span>
    <a href="#">${who}</a> <span>•</span> <time>${hour}</time><p>${text}</p>
  </div></li>`;

export const CHAT_PROGRAMS: Record<string, ChatProgram> = {
  WhatsApp: {
    process: 'WhatsApp.Root',
    title: 'WhatsApp',
    around: '<div role="application">',
    rows: whatsAppRows,
    box: 'Digite uma mensagem para Gilda',
    conversation: 'Gilda',
    context: ['Them: me manda a planilha? 10:00', own],
  },
  'WhatsApp, a group in Chrome': {
    process: 'chrome',
    title: '(2) WhatsApp - Google Chrome',
    around: '<div role="application">',
    rows: [
      whatsApp('Berta', '<div role="button" tabindex="0">Berta</div><p>quem compra pão?</p>', '10:00'),
      whatsApp('Teo', '<p>Segue:</p><p>a lista</p>', '10:01'),
      whatsApp('Você', `<p>${SHOWN}</p>`, '10:02', 'right'),
    ],
    box: 'Digite uma mensagem para o grupo Família',
    conversation: 'Família',
    context: ['Berta: quem compra pão? 10:00', 'Teo: Segue: a lista 10:01', own],
  },
  'WhatsApp in Firefox': {
    process: 'firefox',
    title: 'WhatsApp — Mozilla Firefox',
    around: '<div role="application">',
    rows: whatsAppRows,
    box: 'Digite uma mensagem para Gilda',
    unlike: { row: 'Pane' },
    conversation: 'Gilda',
    context: ['Them: me manda a planilha? 10:00', own],
  },
  Teams: {
    process: 'ms-teams',
    title: 'Chat | Gilda Lemos | Microsoft Teams',
    around: '<div tabindex="0">',
    rows: [
      teams('<span>Gilda Lemos</span> <time>Ontem 10:00</time>', 'me manda a <b>planilha</b>?'),
      teams('', 'ainda hoje?<ul><li>com anexo</li></ul>'),
      teams('<time>10:02</time>', SHOWN, 'right'),
    ],
    box: 'Digite uma mensagem',
    hint: 'Digite uma nova mensagem',
    conversation: '',
    context: ['Gilda Lemos: me manda a planilha? 10:00', 'Gilda Lemos: ainda hoje? com anexo', own],
  },
  Slack: {
    process: 'slack',
    title: 'general (Canal) - Lab - Slack',
    around: '<div role="list" tabindex="0">',
    rows: [slack('Gilda Lemos', 'me manda a planilha?', '10:00'), slack('', 'ainda hoje?', '10:01'), slack('Rui Prado', SHOWN, '10:02')],
    box: 'Mensagem para general',
    conversation: 'general',
    context: ['Gilda Lemos: me manda a planilha? 10:00', 'Gilda Lemos: ainda hoje? 10:01', own],
  },
  'Slack, the first message': {
    process: 'slack',
    title: 'Gilda Lemos (Mensagem direta) - Lab - Slack',
    around: '<div role="list" tabindex="0">',
    rows: [slack('Rui Prado', SHOWN, '10:02')],
    box: 'Mensagem para Gilda Lemos',
    conversation: 'Gilda Lemos',
    context: [own],
    missing: 'slack: rows',
  },
  Discord: {
    process: 'Discord',
    title: '• Discord | #research | Lab',
    around: '<ol>',
    rows: [discord('Gilda', 'me manda a planilha?', '10:00'), discord('Rui', SHOWN, '10:02')],
    box: 'Message #research',
    hint: '\ufeff',
    conversation: '#research',
    context: ['Gilda: me manda a planilha? 10:00', own],
  },
  'LinkedIn in Edge': {
    process: 'msedge',
    title: '(1) Mensagens | LinkedIn - Pessoal - Microsoft\u200b Edge',
    around: '<ul>',
    rows: [linkedIn('Gilda Lemos', 'me manda a planilha?', '10:00'), linkedIn('Rui Prado', SHOWN, '10:02')],
    box: 'Escreva uma mensagem…',
    conversation: '',
    context: ['Gilda Lemos: me manda a planilha? 10:00', own],
  },
  'the new Outlook': {
    process: 'olk',
    title: 'Email - Gilda Lemos - Outlook',
    box: 'Message body, press Alt+F10 to exit',
    send: 'Enviar',
    conversation: '',
    context: [],
  },
  'Gmail in Chrome': {
    process: 'chrome',
    title: 'Entrada (3) - gilda@site.test - Gmail - Google Chrome',
    box: 'Corpo da mensagem',
    send: 'Enviar (Ctrl-Enter)',
    conversation: '',
    context: [],
  },
};
