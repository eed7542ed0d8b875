import { expect, test } from 'vitest';
import {
  channelGroup,
  channelOf,
  contextForReader,
  nameForReader,
  normalizeConversationName,
  personFromWindowTitle,
} from '../../../desktop/radar/commitment-radar.ts';

test.each([
  ['Discord', '#avisos - Discord', 'discord', 'discord'],
  ['msedge', '(5) Discord | #avisos | Comunidade', 'discord', 'discord'],
  ['msedge', 'WhatsApp e mais 3 páginas', 'whatsapp', 'whatsapp'],
  ['msedge', 'Entrada (12) - Gmail', 'gmail', 'email'],
  ['OUTLOOK', 'Calendário', 'outlook', 'email'],
  ['msedge', 'Chat | Microsoft Teams', 'teams', 'chat'],
  ['ms-teams', '', 'teams', 'chat'],
  ['msedge', 'Steamship', 'outro', ''],
  ['msedge', 'Gilda - Outlook - WhatsApp', 'whatsapp', 'whatsapp'],
  [undefined, null, 'outro', ''],
])('%s, «%s» → %s, counted as %s', (process, title, channel, group) => {
  expect([channelOf(process, title), channelGroup(channel)]).toEqual([channel, group]);
});

test.each([
  ['(4) Gilda - WhatsApp', 'msedge', 'Gilda'],
  ['(2) Turma do Vôlei - WhatsApp', 'WhatsApp', 'Turma do Vôlei'],
  ['Teo | LinkedIn', '', 'Teo'],
  ['Gilda · Slack', '', 'Gilda'],
  ['• Discord | Gilda - Google Chrome (Incognito)', 'chrome', 'Gilda'],
  ['(1) (2) Gilda', '', 'Gilda'],
  ['Gilda - Slack - Microsoft Edge', 'msedge', 'Gilda - Slack'],
  ['(7) WhatsApp and 2 more pages - Personal - Microsoft Edge', 'msedge', ''],
  ['(7) WhatsApp and 2 more pages - Personal - Microsoft\u200b Edge', 'msedge', ''],
  ['WhatsApp e mais 3 páginas - Pessoal - Microsoft Edge', 'msedge', ''],
  ['WhatsApp Web and 9 more pages - Work - Microsoft Edge', 'msedge', ''],
  ['Discord - Microsoft Edge', 'msedge', ''],
  ['WhatsApp - Trabalho', '', ''],
  ['Nova guia - Google Chrome', 'chrome', ''],
  ['https://a.example', '', ''],
  ['x'.repeat(61), '', ''],
])('«%s» of %s is the chat of «%s»', (title, process, expected) => {
  expect(personFromWindowTitle(title, process)).toBe(expected);
});

test('the name that a message box gives', () => {
  const names = ['Digite uma mensagem', 'WhatsApp', 'CHAT', '  Gilda   Lemos ', undefined].map(normalizeConversationName);
  expect(names).toEqual(['', '', '', 'Gilda Lemos', '']);
  expect(normalizeConversationName('x'.repeat(150))).toHaveLength(100);
});

test.each([
  ['vovó', 'Vovó'],
  ['🎾 Tênis', 'Tênis'],
  ['Gilda (trabalho) (antigo)', 'Gilda'],
  ['mozão ❤️', 'Mozão ❤️'],
  ['Ana Bela Clara Dora Eva', 'Ana Bela Clara Dora'],
  ['gilda 🎉🎉🎉🎉🎉', 'Gilda'],
  ['+55 11 90000-0000', '+55 11 90000-0000'],
  ['~ Teo', '~ Teo'],
  ['Gilda & Teo', ''],
  ['2B Design', ''],
  ['Them', ''],
  ['you', ''],
])('«%s» becomes the sender «%s»', (name, expected) => {
  expect(nameForReader(name)).toBe(expected);
});

const asked = 'Them: me passa a planilha? 10:00';
const mine = 'You: bom dia 10:01';
test.each([
  [[asked, mine], { conversation: 'vovó' }, ['Vovó: me passa a planilha? 10:00', mine], 'Vovó', 'ajustado'],
  [[asked], { conversation: 'Gilda (trabalho)' }, ['Gilda: me passa a planilha? 10:00'], 'Gilda', 'ajustado'],
  [[asked], { conversation: 'Gilda Lemos' }, ['Gilda Lemos: me passa a planilha? 10:00'], 'Gilda Lemos', 'conversa'],
  [[asked], { title: '(2) Gilda - WhatsApp', processName: 'msedge' }, ['Gilda: me passa a planilha? 10:00'], 'Gilda', 'titulo'],
  [[asked], { title: 'gilda - WhatsApp' }, ['Gilda: me passa a planilha? 10:00'], 'Gilda', 'ajustado'],
  [[asked], { title: 'WhatsApp - Microsoft Edge' }, ['me passa a planilha? 10:00'], '', 'sem-nome'],
  [['Them: Almoço: sexta às 12 11:40'], {}, [], '', 'sem-nome'], // it would pass for a row of Almoço's
  [[asked], { conversation: 'Gilda & Teo' }, ['Gilda & Teo: me passa a planilha? 10:00'], 'Gilda & Teo', 'conversa'],
  [[mine, 'sem dono'], { conversation: 'Gilda' }, [mine, 'sem dono'], '', ''],
  [
    ['Them: alguém viu? 09:58', 'Berta: Teo, revisa o orçamento? 10:00', mine],
    { conversation: 'família' },
    ['família: alguém viu? 09:58', 'Berta: Teo, revisa o orçamento? 10:00', mine],
    'família',
    'conversa',
  ],
])('%j in %j', (rows, where, context, otherSide, label) => {
  const { conversation = '' } = where as { conversation?: string };
  expect(contextForReader(rows, where)).toEqual({ context, conversation, otherSide, label });
});
