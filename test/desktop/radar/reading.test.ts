import { expect, test } from 'vitest';
import { setLang } from '../../../panel/i18n.ts';
import { aRadar } from './a-radar.ts';

test('a promise waits in the inbox with its deadline, its person and its commitment; the page hears of it', async () => {
  const r = aRadar({ pt: { 'te mando a planilha amanhã': 'Mandar a planilha (amanhã)' } });
  r.pet.visible = false;
  await r.say('te mando a planilha amanhã', { context: ['Gilda: cadê a planilha?'] });
  const [item] = r.day.getInbox();
  expect(item).toMatchObject({
    text: 'Mandar a planilha para Gilda',
    due: '2026-03-11',
    person: 'Gilda',
    captureOrigin: 'commitment-radar',
  });
  expect(r.day.getTasks()).toEqual([]);
  const [promise] = r.promises();
  expect(JSON.stringify(promise)).not.toContain('cadê'); // what others write is read, never kept
  expect(promise).toMatchObject({
    taskId: item!.id,
    person: 'Gilda',
    source: 'Gilda',
    channel: 'whatsapp',
    dueText: 'amanhã',
    evidence: 'te mando a planilha amanhã',
    reviewStatus: 'pending',
    confidence: 0.9,
  });
  const notice = { id: promise!.id, kind: 'creation', text: item!.text, person: 'Gilda' };
  expect(r.pushed).toEqual([
    ['data-changed', undefined],
    ['commitment-detected', notice],
  ]);
  expect(r.app.pendingWhileHidden).toBe(1);
  expect(r.counted).toEqual({ radar_created: 1, inbox_added: 1 });
  expect(r.last('radar local')).toMatchObject({ promessa: true, confianca: 100, conversa: 'n', palavrasDaTarefa: 3, tarefas: 1 });
  expect(JSON.stringify(r.logged)).not.toMatch(/planilha|Gilda/i);
});

test('the same promise again adds nothing, and gives the first its person when that one had none', async () => {
  const r = aRadar({ pt: { 'mando hoje': 'Mandar o orçamento para Teo' } });
  await r.say('mando hoje', { conversation: '', title: 'WhatsApp', otherSide: '' });
  expect(r.promises()[0]).toMatchObject({ person: '', source: 'WhatsApp' });
  await r.say('mando hoje');
  expect(r.inbox()).toEqual(['Mandar o orçamento para Teo']);
  expect(r.promises()).toMatchObject([{ person: 'Gilda', source: 'Gilda' }]);
  expect(r.last('radar promise result')).toMatchObject({ added: 0, quemCompletado: 1 });
  expect(r.pushed).toHaveLength(2);
});

test('a day that was said of the next one is named, as the task is read again on other days', async () => {
  const r = aRadar({ pt: { 'dou sim': 'Dar', 'dou sim | Iara: me dá carona amanhã?': 'Dar carona amanhã (às 7)' } });
  await r.say('dou sim', { context: ['Iara: me dá carona amanhã?'] });
  expect(r.inbox()).toEqual(['Dar carona quarta']);
});

test.each([
  ['Projeto Faro', '', 'Iara', 'Projeto Faro'], // a group: for whoever asked
  ['Iara (trabalho)', 'Iara', 'Iara (trabalho)', ''], // a chat of two keeps its own name
])('asked by Iara in «%s», it is for %s', async (conversation, otherSide, person, group) => {
  const request = 'Iara: Teo, revisa o orçamento?';
  const r = aRadar({ pt: { 'vejo sim': 'Ver', [`vejo sim | ${request}`]: 'Revisar o orçamento' } });
  await r.say('vejo sim', { conversation, otherSide, context: [request] });
  expect(r.day.getInbox()).toMatchObject([{ text: 'Revisar o orçamento', person, project: group || 'Geral' }]);
  expect(r.promises()).toMatchObject([{ person, source: group || person }]);
  expect(r.last('radar promise result')).toMatchObject({ comQuemPediu: true, emGrupo: group !== '' });
});

test('turned off while a message is being read, nothing comes of it', async () => {
  const r = aRadar({
    pt: {
      get 'te mando hoje'() {
        r.kept.settings.radar_consent = false;
        return 'Mandar a ata';
      },
    },
  });
  await r.say('te mando hoje');
  expect([r.asked, r.inbox(), r.promises(), r.pushed]).toEqual([['pt'], [], [], []]);
});

test('a page that has gone costs no promise', async () => {
  const r = aRadar({ pt: { 'mandei a ata, te ligo': 'Ligar' } });
  r.app.push = () => {
    throw new Error('destroyed');
  };
  await r.say('mandei a ata, te ligo');
  expect([r.inbox().length, r.retry.summary().waiting, r.counted.radar_errors]).toEqual([1, 0, undefined]);
});

test('news about an older promise is proposed before the message is read for new ones', async () => {
  const message = 'mandei a planilha, te ligo amanhã';
  const r = aRadar({ pt: { 'te mando a planilha': 'Mandar a planilha', [message]: 'Ligar (amanhã)' } });
  await r.say('te mando a planilha');
  await r.say(message);
  expect(r.ledger.reviews().find(({ kind }) => kind === 'transition')).toMatchObject({
    eventType: 'DELIVERY',
    text: 'Mandar a planilha para Gilda',
  });
  expect(r.inbox()).toHaveLength(2);
});

test.each([
  ['A planilha era pra hoje, posso mandar quinta?', 'quinta', '2026-03-12'],
  ['a planilha fica para terça.', 'terça', '2026-03-17'], // said on a Tuesday
  ['preciso de mais prazo pra planilha', undefined, undefined],
])('«%s» proposes the new deadline: %s', async (message, dueText, due) => {
  const r = aRadar({ pt: { 'te mando a planilha amanhã': 'Mandar a planilha (amanhã)' } });
  await r.say('te mando a planilha amanhã');
  await r.say('a planilha fica para sexta');
  await r.say(message);
  const changes = r.ledger.reviews().filter(({ kind }) => kind === 'transition');
  expect(changes).toMatchObject([dueText ? { eventType: 'DEADLINE_CHANGE', dueText, due } : { dueText: 'sexta', due: '2026-03-13' }]);
});

test('a promise put off day after day stays one, with the day last named', async () => {
  const r = aRadar({ pt: { 'te mando a planilha amanhã': 'Mandar a planilha (amanhã)' } });
  for (let day = 0; day < 3; day++, r.time.now += 24 * 60 * 60_000) await r.say('te mando a planilha amanhã');
  await r.say('te mando a planilha amanhã', { conversation: 'Teo', otherSide: 'Teo' });
  expect(r.day.getInbox().map(({ person, due }) => [person, due])).toEqual([
    ['Gilda', '2026-03-11'],
    ['Teo', '2026-03-14'],
  ]);
  const changes = r.ledger.reviews().filter(({ kind }) => kind === 'transition');
  expect(changes).toMatchObject([{ text: 'Mandar a planilha para Gilda', dueText: 'amanhã', due: '2026-03-13' }]);
});

test('what somebody else does now waits on them', async () => {
  const r = aRadar({ pt: { 'te mando a planilha': 'Mandar a planilha' } });
  await r.say('te mando a planilha');
  await r.say('o Teo ficou de mandar a planilha');
  expect(r.ledger.reviews()[0]).toMatchObject({ eventType: 'DELEGATION', status: 'waiting_on_them' });
});

test('a promise that only says what an open one says is not made twice', async () => {
  const message = 'estou preparando a planilha do orçamento';
  const r = aRadar({ pt: { 'te mando a planilha': 'Preparar a planilha do orçamento', [message]: 'Preparar a planilha' } });
  await r.say('te mando a planilha');
  await r.say(message);
  expect([r.inbox().length, r.last('radar local').jaAberta, r.ledger.reviews().length]).toEqual([1, 1, 2]);
});

test.each(['day', 'ledger'] as const)('a promise whose %s cannot be saved is not lost', async (store) => {
  const r = aRadar({ pt: { blz: 'Revisar a ata' } });
  r.breakNextSave(store);
  await r.say('blz');
  expect([r.inbox(), r.promises(), r.retry.summary().waiting, r.pushed]).toEqual([[], [], 1, []]);
  r.time.now += 2 * 60_000;
  await r.drain(Date.now() + 2 * 60_000);
  expect([r.inbox().length, r.promises().length, r.retry.summary().waiting]).toEqual([1, 1, 0]);
  expect(r.counted).toMatchObject({ radar_errors: 1, radar_kept: 1, radar_retried_ok: 1 });
});

test('a promise read late counts its days from when it was sent', async () => {
  const readings: Record<string, any> = { 'te ligo amanhã': new Error('osterlo: sem resposta') };
  const r = aRadar({ pt: readings });
  await r.say('te ligo amanhã');
  readings['te ligo amanhã'] = 'Ligar (amanhã)';
  r.time.now += 24 * 60 * 60_000;
  await r.drain(Date.now() + 2 * 60_000);
  expect(r.day.getInbox()[0]!.due).toBe('2026-03-11');
});

test.each([
  ['pt', 'I will send you the report', true, ['en'], { lingua: 'en' }, 'Send the report'],
  ['pt', 'I will send you the report', false, ['pt'], {}, 'Send the report'],
  ['en', 'I will send you the report', true, ['en'], {}, 'Send the report'],
])('%s program, «%s», English model: %s', async (lang, message, english, read, logged, task) => {
  const readings = { [message]: 'Send the report' };
  const r = aRadar({ pt: readings, en: english ? readings : undefined });
  setLang(lang);
  await r.say(message);
  expect(r.asked).toEqual(read);
  expect(r.last('radar local')).toMatchObject(logged);
  expect(r.inbox()).toEqual([task]);
});

test('without the model of the program’s language a message is not read, and nothing leaves the computer', async () => {
  const r = aRadar({ en: {} });
  for (const message of ['te mando hoje', 'mandei ontem', 'blz']) await r.say(message);
  expect([r.asked, r.sent, r.inbox()]).toEqual([[], [], []]);
  expect(r.logged.filter(([phrase]) => phrase === 'radar sem modelo local: mensagem nao lida')).toHaveLength(2);
});

test('a developer may have promises read by the cloud, which learns no name', async () => {
  const r = aRadar({
    app: { args: ['--commitment-radar'], env: { PEVANTO_RADAR_ONLINE: '1' } },
    cloud: () => ({
      tasks: [{ text: 'Mandar ||| a [PESSOA_1]' }, { text: 'Esperar', ownership: 'them' }, { text: 'Pedir', kind: 'delegated' }],
      source: 'pessoa_1',
      judge: { promise: true, right: false, score: 7.4 },
    }),
  });
  await r.say('mando ||| pra Gilda hoje', { context: ['Gilda: e aí?'] });
  expect(r.sent).toMatchObject([
    { clip: 'mando | | | pra [PESSOA_1] hoje', recipient: '[PESSOA_1]', context: ['[PESSOA_1]: e aí?'], mode: 'commitment-radar' },
  ]);
  expect(r.inbox()).toEqual(['Mandar ||| a Gilda']);
  expect(r.counted).toMatchObject({ radar_judged: 1, radar_judge_promise: 1, radar_judge_score: 7 });

  for (let i = 0; i < 20; i++) await r.say(`te mando ${i}`);
  expect([r.sent.length, r.retry.summary().waiting]).toEqual([20, 1]); // over budget: later, not never
  expect(r.last('radar candidate error')).toMatchObject({ error: 'model-budget' });
});
