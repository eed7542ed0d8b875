import { expect, test } from 'vitest';
import {
  _completeFromConversation as complete,
  normalizeMessage,
  withoutCurrentOutgoingMessage,
} from '../../../desktop/radar/commitment-radar.ts';

test('a message is one line of at most 2000 characters', () => {
  expect(normalizeMessage('  vou levar \n  hoje\u00a0 ')).toBe('vou levar hoje');
  expect(normalizeMessage('x'.repeat(2500))).toHaveLength(2000);
  expect(normalizeMessage(7)).toBe('');
});

test.each([
  // a short start: only the newest row, only the person's own, only a few letters more
  ['eu mand', ['Teo: e aí?', 'You: eu mando 09:15'], 'eu mando'],
  ['Ok, vej', ['Você: ok, vejo 09:15'], 'ok, vejo'],
  ['te ligo', ['You: te ligo logo'], 'te ligo logo'],
  ['te ligo', ['You: te ligo depois'], 'te ligo'],
  ['eu mand', ['You: eu mando', ''], 'eu mando'],
  ['eu mand', ['You: eu mando', 'Teo: valeu'], 'eu mand'],
  ['eu mand', ['Them: eu mando'], 'eu mand'],
  ['eu mand', ['eu mando'], 'eu mand'],
  ['eu', ['You: eu vou'], 'eu'],
  ['^^^^', ['You: vamos'], '^^^^'], // nothing to compare by
  // a long one: the longest row that goes on with it, in the row's own form
  ['vou levar o bolo pr', ['You: vou levar o bolo pra festa', 'Teo: ótimo'], 'vou levar o bolo pra festa'],
  ['vou levar o bolo pr', ['Teo: vou levar o bolo pra festa'], 'vou levar o bolo pr'],
  ['vou levar o bolo pr', ['vou levar o bolo pra', 'You: vou levar o bolo pra festa 10:00'], 'vou levar o bolo pra festa'],
  ['vou levar o bolo pr', ['You: vou levar o bolo pra Ana', 'You: vou levar o bolo pra Bia'], 'vou levar o bolo pra Bia'],
  ['vou levar o bo', ['You: vou levar o bolo e os copos pra festa', 'You: vou levar o bolo 10:02', 'Teo: ok'], 'vou levar o bolo'],
  ['vou mandar o relatorio', ['You: Vou mandar o relatório amanhã'], 'Vou mandar o relatório amanhã'],
  ['vou mandar o relatorio', null, 'vou mandar o relatorio'],
  // whole already, beside an older one that went on
  [
    'vou mandar o relatorio',
    ['You: vou mandar o relatório de vendas sexta', 'You: vou mandar o relatório 10:02'],
    'vou mandar o relatorio',
  ],
  ['vou mandar o relatorio', ['You: vou mandar o relatório sexta', 'You: vou mandar o relatório', 'Teo: ok'], 'vou mandar o relatorio'],
])('%s, beside %j → %s', (draft, rows, expected) => {
  expect(complete(draft, rows)).toBe(expected);
});

test('the message is no context of its own', () => {
  const said = 'vou mandar o relatorio amanha';
  expect(withoutCurrentOutgoingMessage(['Teo: e aí?', 'You: Vou mandar o relatório amanhã 10:05'], said)).toEqual(['Teo: e aí?']);
  const rows = Array.from({ length: 12 }, (_, i) => `Teo: linha ${i}`);
  expect(withoutCurrentOutgoingMessage(rows, said)).toEqual(rows.slice(-8));
  expect(withoutCurrentOutgoingMessage('rows', said)).toEqual([]);
});
