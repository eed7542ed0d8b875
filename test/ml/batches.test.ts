/*
 * Runs the command-line checks for training data on small batches and compares their exit status,
 * their log and the files they leave. Each test gets a new temporary folder in `root` and an empty
 * `said`, which collects the logged lines. Folders and log are handed to the commands as options,
 * so expected text can be compared exactly. The English batches come first, judged for faults and
 * for sentences shared with exams; then come the Portuguese examples, the audit of whole batches
 * and the collecting of reviewed captures.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { main as findLeaks } from '../../ml/ingles/sobreposicao.ts';
import { main as judge } from '../../ml/ingles/validar.ts';
import { main as audit } from '../../ml/radar/auditar-lotes.ts';
import { main as join_ } from '../../ml/radar/juntar_reais.ts';
import { main as judgeExamples } from '../../scripts/regua/validar-exemplos.ts';

let root = '';
let said: string[] = [];
const log = (line: string) => void said.push(line);
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'pevanto-lotes-'));
  said = [];
});
afterEach(() => rmSync(root, { recursive: true }));

/**
 * Objects become one JSON line each, while strings are written as they stand, which is how a test
 * puts in blank lines or broken JSON. Folders in `name` are made on the way.
 */
function write(name: string, lines: (object | string)[]): string {
  const file = join(root, name);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, lines.map((line) => `${typeof line === 'string' ? line : JSON.stringify(line)}\n`).join(''));
  return file;
}

// ---- English batches

const item = { task: 'Feed the hens', verb: 'feed', action: { t: 'feed', where: 'msg' }, object: null, person: null, deadline: null };
/**
 * Accepted as it stands, which the first row of the table below proves; a fault in another row
 * therefore comes from that row's change alone.
 */
const sent = { msg: "I'll feed the hens", ctx: [], promise: true, items: [item], shape: 'explicit', style: 'clean', ambiguous: false };
const chat = { ...sent, msg: 'ok', promise: false, items: [], shape: 'smalltalk' };
/**
 * The text holds `feed hens` twice, so two equal tasks can each claim a place of their own.
 */
const dump = { text: 'feed hens, feed hens', items: [] as object[], style: 'clean', persona: 'farmer' };
const hens = { t: 'feed hens', type: 'today', task: 'Feed the hens' };

/**
 * The file lies beside `lotes`, not in it, so it isn't among the batches it is compared with.
 * Fault lines begin with the name and a colon, which are cut off; the summary has a space after
 * the name and so drops out.
 */
const judged = (name: string, lines: (object | string)[]) => {
  const status = judge([write(name, lines)], { lotes: join(root, 'lotes'), provas: join(root, 'provas'), log });
  return { status, faults: said.filter((line) => line.startsWith(`${name}:`)).map((line) => line.slice(name.length + 1)) };
};

// Each row holds a label, the change laid over `sent` and the complete list of faults in order.
// One change can cause two: a blank message also loses the span `feed`. With five context strings
// the context counts as having no lines, so `where: 0` points nowhere and the range reads `0..-1`.
test.each<[string, object, string[]]>([
  ['a right one', {}, []],
  ['no message', { msg: ' ' }, ['msg: empty', 'items[0].action: span "feed" is not in msg exactly like that']],
  [
    'too long a conversation',
    { ctx: Array(5).fill('A: b'), items: [{ ...item, object: { t: 'b', where: 0 } }] },
    ['ctx: 0 to 4 strings', 'items[0].object: "where" must be "msg" or a ctx line number (0..-1)'],
  ],
  ['no promise, yet a task', { promise: false }, ['items on a line that is not a promise']],
  ['unknown names', { shape: 'odd', style: 'odd' }, ['shape: "odd" is not in the list', 'style: "odd"']],
  ['the author', { msg: 'Me? I feed', items: [{ ...item, person: { t: 'Me', where: 'msg' } }] }, ['items[0].person: never the author']],
  ['a speaker', { ctx: ['Ana: hens?'], items: [{ ...item, person: { t: 'Ana', where: 0 } }] }, []],
  ['a loose span', { items: [{ ...item, action: { t: 'feed ', where: 'msg' } }] }, ['items[0].action: span starts or ends with a space']],
  ['a verb as written', { items: [{ ...item, verb: 'Feeds' }] }, ['items[0].verb: base form, lowercase']],
])('an English message with %s', (_, change, faults) => {
  // The batch has a single line, so the faults carry the number 1, and one fault is enough for
  // status 1.
  expect(judged('radar-1.jsonl', [{ ...sent, ...change }])).toEqual({
    status: faults.length ? 1 : 0,
    faults: faults.map((fault) => `1: ${fault}`),
  });
});

test('the tasks of an English dump each have a place of their own', () => {
  // The first line passes, as its text has room for both tasks. The second has the words only
  // once, so its second task, `items[1]`, is the one reported. The third has 191 words, and the
  // fourth shows that one task can have two faults.
  const { faults } = judged('dump-1.jsonl', [
    { ...dump, items: [hens, hens] },
    { ...dump, text: 'feed hens!', items: [hens, hens] },
    { ...dump, text: Array(191).fill('hen').join(' ') },
    { ...dump, text: 'x', items: [{ ...hens, type: 'later' }] },
  ]);
  expect(faults).toEqual([
    '2: items[1].t: "feed hens" overlaps another task',
    '3: text: longer than ~150 words',
    '4: items[0].type: "later"',
    '4: items[0].t: "feed hens" is not in the text exactly like that',
  ]);
});

test('sentences repeat neither in a batch nor from elsewhere, and exams are never shown', () => {
  write('lotes/radar-0.jsonl', [{ ...sent, msg: 'I feed the goats' }]);
  write('provas/exam.jsonl', [{ ...sent, msg: 'I feed the geese' }]);
  const lines = [chat, chat, '', sent, sent, { ...sent, msg: 'i FEED, the goats' }, { ...sent, msg: 'I feed the geese' }, '{'];
  const { faults } = judged('radar-1.jsonl', lines);
  expect(faults.slice(0, 1)).toEqual(['5: repeats line 4 of this batch']);
  expect(faults).toContain('7: repeats a sentence of an exam: write another one');
  expect(faults.join()).toContain('6: repeats a sentence of radar-0.jsonl');
  expect(said.at(-2)).toBe('radar-1.jsonl (radar): 7 lines, 4 with errors, 3 repeated');
  // The log may say that a line repeats an exam, but never quote the sentence, or the exam would
  // leak to whoever writes the next batch.
  expect(said.join()).not.toContain('geese');
});

test('what an exam holds leaves the batches', () => {
  const words = (count: number) => Array.from({ length: count }, (_, i) => `w${i}`).join(' ');
  // The first line leaks through its context, although the exam's sentence lacks the speaker and
  // the question mark. The second is in the exam word for word but too short to count. The last
  // two both lie within the exam's sixty words, `w0` to `w59`: eight words in a row are reported,
  // seven are not.
  const batch = write('lotes/radar-1.jsonl', [
    { msg: 'Will do', ctx: ['Ana: could you feed the hens tonight?'] },
    { msg: 'four words are fine' },
    { msg: words(8) },
    { msg: words(7) },
  ]);
  write('provas/exam.jsonl', [{ msg: 'Could you feed the hens tonight' }, { msg: 'four words are fine' }, { msg: words(60) }]);
  // The folder `none` is never made, so the command also has to cope with sources that don't
  // exist.
  const check = (...args: string[]) =>
    findLeaks(args, {
      lotes: join(root, 'lotes'),
      provas: join(root, 'provas'),
      emails: join(root, 'none'),
      textos: join(root, 'none'),
      log,
    });
  expect(check()).toBe(1);
  expect(said).toEqual([
    'exam.jsonl:1 is also in radar-1.jsonl',
    'exam.jsonl:3 contains a sentence of radar-1.jsonl',
    'exam.jsonl: 2 sentences also in a training batch',
  ]);
  // Cleaning ends with status 0 although it found leaks, because they are gone afterwards; the
  // plain check that follows confirms it.
  expect(check('--limpar')).toBe(0);
  expect(said.at(-1)).toBe('radar-1.jsonl: removed 2 line(s)');
  // Only the leaking lines go; the others keep their order and their text.
  expect(readFileSync(batch, 'utf8')).toBe(`{"msg":"four words are fine"}\n{"msg":"${words(7)}"}\n`);
  expect(check()).toBe(0);
});

// ---- Portuguese examples

const tarefa = { tarefa: 'Ordenhar a cabra', verbo: 'Ordenhar', acao: { t: 'ordenho', onde: 'msg' }, objeto: { t: 'cabra', onde: 0 } };
/**
 * The leading space matters: it puts `ordenho` at 1 to 8 instead of 0 to 7, so the test notices if
 * places were counted in a trimmed message.
 */
const exemplo = { msg: ' ordenho já 🐐', ctx: ['Zé: e a cabra?'], promessa: true, itens: [tarefa], jeito: 'x', estilo: 'torto' };

test('pasted examples are judged one by one, and what stands in a proof is none', () => {
  const output = join(root, 'out.jsonl');
  // Ten entries count, broken JSON included, but not the code fence. The first is approved, even
  // with a comma behind it, the second repeats it, the third is too much like the ruler, and the
  // other seven have one fault each, in the order of the report lines below.
  const pasted = write('pasted.txt', [
    '```json',
    `${JSON.stringify(exemplo)},`,
    exemplo,
    {
      ...exemplo,
      msg: 'vou pintar o portão hoje, eu ainda',
      ctx: [],
      itens: [{ ...tarefa, acao: { t: 'pintar', onde: 'msg' }, objeto: null }],
    },
    { ...exemplo, itens: [] },
    { ...exemplo, ctx: ['Você: outra coisa', 'a cabra'], itens: [{ ...tarefa, objeto: null }] },
    { ...exemplo, itens: [{ ...tarefa, objeto: { t: 'Cabra', onde: 0 } }] },
    { ...exemplo, itens: [{ ...tarefa, objeto: { t: 'cabra', onde: '0' } }] },
    { ...exemplo, itens: [{ ...tarefa, verbo: 'ordenho' }] },
    { ...exemplo, itens: [{ ...tarefa, acao: null }] },
    '{"msg": ',
  ]);
  expect(judgeExamples([pasted, output], { log })).toBe(0);
  const [written] = readFileSync(output, 'utf8')
    .trimEnd()
    .split('\n')
    .map((line) => JSON.parse(line));
  // What the judge adds: the verb in lowercase, the missing fields filled in, and the place of
  // each span with its end excluded. In `Zé: e a cabra?` the word `cabra` begins at 8 and has five
  // letters, hence 8 to 13.
  expect(written).toEqual({
    ...exemplo,
    itens: [
      {
        ...tarefa,
        verbo: 'ordenhar',
        acao: { t: 'ordenho', onde: 'msg', ini: 1, fim: 8 },
        objeto: { t: 'cabra', onde: 0, ini: 8, fim: 13 },
        pessoa: null,
        prazo: null,
      },
    ],
    ambigua: false,
  });
  const report = said.join('\n');
  for (const line of [
    'linhas JSON encontradas:   10',
    'aprovadas:                 1 (10%)',
    'repetidas removidas:       1',
    'parecidas com a régua:     1 (removidas',
    '1  promessa sem item',
    '1  cortada: a linha "Você:" não começa com a mensagem',
    '1  objeto: trecho não existe onde a IA disse',
    '1  objeto: "onde" inválido',
    '1  verbo não está no infinitivo',
    '1  acao faltando',
    '1  JSON inválido',
    'com o objeto/pessoa vindo do contexto: 1',
  ])
    expect(report).toContain(line);
});

test('batches made from one plan show it', () => {
  const line = {
    msg: 'deixa comigo então tá',
    ctx: ['Zé: e a cabra?'],
    promessa: true,
    itens: [{ pessoa: { t: 'zé', onde: 0 }, objeto: { t: 'na cabra', onde: 0 } }],
  };
  const habit = { msg: 'eu sempre faço isso aí', promessa: false };
  // The first two batches share their first line, while their second lines differ; that gives the
  // `1 de 2` at the end.
  audit([write('conv-1.jsonl', [line, habit, habit]), write('conv-2.jsonl', [line, line]), write('radar-1.jsonl', [sent])], { log });
  // The vocabulary is distinct words over all words: 4 in the promise and 5 in each of the two
  // equal habits make 14, of which 9 differ. Those habits are also the one pair that is almost
  // equal.
  expect(said[0]).toBe(
    'conv-1.jsonl     {"linhas":3,"promessas":1,"comCtx":1,"curtaAPedido":1,"curtaNaoPromessaComCtx":0,"objComPreposicao":1,"pessoaMinuscula":1,"habito":2,"acaoOuObjetoNoCtx":1} | mesmas 3 primeiras palavras (>2x): 0 | pares quase iguais: 1 | vocabulário: 9/14',
  );
  expect(said[2]).toContain('"promessas":1');
  expect(said.slice(3)).toEqual(['mesmo esqueleto na mesma linha em 2 lotes: 1 de 2 (lotes escritos à parte: perto de 0)']);
});

test('reviewed captures grow into one private ruler', () => {
  // `text` differs from `modelText`, which is what counts as a corrected task.
  const capture = {
    origin: 'commitment-radar',
    reviewStatus: 'accepted',
    evidence: 'ordenho já',
    text: 'Ordenhar a cabra',
    modelText: 'Ordenhar',
    createdAt: 2,
  };
  const ledger = (...commitments: object[]) => write('commitments.json', [{ commitments }]);
  const regua = join(root, 'private', 'ruler.json');
  // Two of the four become cases. The pending one is counted as left out, and the one with another
  // origin isn't mentioned at all.
  const file = ledger(
    capture,
    { ...capture, reviewStatus: 'rejected', createdAt: 1, channel: 'whatsapp' },
    { ...capture, reviewStatus: 'pending' },
    { ...capture, origin: 'import' },
  );
  expect(join_([file], { regua, log })).toBe(0);
  expect(said.at(-1)).toBe('régua real: 2 casos (2 novos) — 1 aceitos (1 com a tarefa corrigida), 1 recusados; fora: 1 ainda sem revisão');
  // Cases are in order of time, so the rejected one, with `createdAt` 1, comes first although it
  // stands second in the file. Being no promise, it has no task in `sua`.
  expect(JSON.parse(readFileSync(regua, 'utf8'))[0]).toEqual({
    msg: 'ordenho já',
    promessa: false,
    sua: '',
    modelo: 'Ordenhar',
    canal: 'whatsapp',
    quando: 1,
  });
  // The same capture, now with the model's own text, updates its case instead of adding one. The
  // rejected case is no longer in this ledger and still stays in the ruler, so there are 2.
  join_([ledger({ ...capture, text: 'Ordenhar' })], { regua, log });
  expect(said.at(-1)).toContain('2 casos (0 novos) — 1 aceitos (0 com a tarefa corrigida)');

  // A ruler that isn't a list stops the run before anything is written, so its content survives.
  writeFileSync(regua, '{}');
  expect(() => join_([file], { regua, log })).toThrow('não é uma lista');
  expect(readFileSync(regua, 'utf8')).toBe('{}');
});
