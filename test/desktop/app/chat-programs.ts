/**
 * What each chat and mail program shows Windows, as far as browsers, toolkits and the programs' own pages tell: a row a
 * line, its parts indented. `*` can have the focus, `>` stands on the right, a label that ends in ":" takes no room.
 * On a Windows machine: open the program beside a console and run commitment-radar.ps1 with -SelfTest, which names what it
 * can't find there, then with -InspectShape, which tells who owns each row.
 */
export const SENT = 'vou te mandar às 10:30';

interface ChatProgram {
  process: string;
  title: string;
  box: string;
  hint?: string; // what the box gives as its text while it is empty
  send?: string; // a mail's button
  rows?: string; // the last one appears once the message is sent
  conversation: string;
  context: string[];
  missing?: string; // before the message is sent
}
const own = `You: ${SENT} 10:02`;
const WHATSAPP = `
DataItem
  Group*
    Group Gilda:
    Text me manda a planilha?
    Text 10:00
>DataItem
  Group*
    Group Você:
    Button Mensagem citada
      Text Gilda
      Text me manda a planilha?
    Text vou te mandar às
    Text 10:30
    Text 10:02`;

export const CHAT_PROGRAMS: Record<string, ChatProgram> = {
  WhatsApp: {
    process: 'WhatsApp.Root',
    title: 'WhatsApp',
    box: 'Edit Digite uma mensagem para Gilda',
    rows: WHATSAPP,
    conversation: 'Gilda',
    context: ['Them: me manda a planilha? 10:00', own],
  },
  'WhatsApp, a group in Chrome': {
    process: 'chrome',
    title: '(2) WhatsApp - Google Chrome',
    box: 'Edit Digite uma mensagem para o grupo Família',
    rows: `
DataItem
  Group Berta:
  Button Berta
    Text Berta
  Text quem compra pão?
  Text 10:00
  Button 👍 2 reações
    Text 2
DataItem
  Group Berta:
  Text Segue:
  Text a lista
  Text 10:01
>DataItem
  Group Você:
  Text vou te mandar às
  Text 10:30
  Text 10:02`,
    conversation: 'Família',
    context: ['Berta: quem compra pão? 10:00', 'Berta: Segue: a lista 10:01', own],
  },
  'WhatsApp in Firefox': {
    process: 'firefox',
    title: 'WhatsApp — Mozilla Firefox',
    box: 'Edit Digite uma mensagem para Gilda',
    rows: WHATSAPP.replaceAll('DataItem', 'Pane'),
    conversation: 'Gilda',
    context: ['Them: me manda a planilha? 10:00', own],
  },
  Teams: {
    process: 'ms-teams',
    title: 'Chat | Gilda Lemos | Microsoft Teams',
    box: 'Edit Mensagem',
    hint: 'Digite uma nova mensagem',
    rows: `
Group*
  Text Gilda Lemos
  Text Ontem 10:00
  Text me manda a
  Text planilha
  Text ?
Group*
  Text ainda hoje?
  ListItem
    Text com anexo
>Group*
  Text 10:02
  Text vou te mandar às
  Text 10:30`,
    conversation: '',
    context: ['Gilda Lemos: me manda a planilha? 10:00', 'Gilda Lemos: ainda hoje? com anexo', own],
  },
  Slack: {
    process: 'slack',
    title: 'general (Canal) - Lab - Slack',
    box: 'Edit Mensagem para general',
    rows: `
ListItem
  Document
    Button Gilda Lemos
      Text Gilda Lemos
    Hyperlink Hoje às 10:00:31
      Text 10:00
    Text me manda a planilha?
ListItem
  Document
    Hyperlink Hoje às 10:01:12
      Text 10:01
    Text ainda hoje?
ListItem
  Document
    Button Rui Prado
      Text Rui Prado
    Hyperlink Hoje às 10:02:05
      Text 10:02
    Text vou te mandar às
    Text 10:30`,
    conversation: 'general',
    context: ['Gilda Lemos: me manda a planilha? 10:00', 'Gilda Lemos: ainda hoje? 10:01', own],
  },
  'Slack, the first message': {
    process: 'slack',
    title: 'Gilda Lemos (Mensagem direta) - Lab - Slack',
    box: 'Edit Mensagem para Gilda Lemos',
    rows: `
ListItem
  Button Rui Prado
    Text Rui Prado
  Text 10:02
  Text vou te mandar às
  Text 10:30`,
    conversation: 'Gilda Lemos',
    context: [own],
    missing: 'slack: rows',
  },
  Discord: {
    process: 'Discord',
    title: '• Discord | #research | Lab',
    box: 'Edit Message #research',
    rows: `
ListItem
  Group* Gilda me manda a planilha? Today at 10:00 AM
    Text Gilda Today at 10:00 AM
      Button Gilda
        Text Gilda
      Text Today at 10:00 AM
        Text Today at 10:00 AM
    Text me manda a planilha?
ListItem
  Group* Rui ${SENT} Today at 10:02 AM
    Text Rui Today at 10:02 AM
      Button Rui
        Text Rui
      Text Today at 10:02 AM
        Text Today at 10:02 AM
    Text vou te mandar às
    Text 10:30`,
    conversation: '#research',
    context: ['Gilda: me manda a planilha? 10:00', own],
  },
  'LinkedIn in Edge': {
    process: 'msedge',
    title: '(1) Mensagens | LinkedIn - Pessoal - Microsoft\u200b Edge',
    box: 'Edit Escreva uma mensagem…',
    rows: `
ListItem
  Hyperlink Ver perfil de Gilda Lemos
  Text Gilda Lemos enviou as seguintes mensagens às 10:00
  Hyperlink Gilda Lemos
    Text Gilda Lemos
  Text 10:00
  Text me manda a planilha?
ListItem
  Hyperlink Rui Prado
    Text Rui Prado
  Text 10:02
  Text vou te mandar às
  Text 10:30`,
    conversation: '',
    context: ['Gilda Lemos: me manda a planilha? 10:00', own],
  },
  'Outlook, the old one': {
    process: 'OUTLOOK',
    title: 'Proposta - Mensagem (HTML)',
    box: 'Document Proposta - Mensagem',
    send: 'Enviar',
    conversation: '',
    context: [],
  },
  'Outlook, the new one': {
    process: 'olk',
    title: 'Email - Gilda Lemos - Outlook',
    box: 'Edit Message body, press Alt+F10 to exit',
    send: 'Send',
    conversation: '',
    context: [],
  },
  Gmail: {
    process: 'chrome',
    title: 'Entrada (3) - gilda@site.test - Gmail - Google Chrome',
    box: 'Edit Corpo da mensagem',
    send: 'Enviar (Ctrl-Enter)',
    conversation: '',
    context: [],
  },
};
