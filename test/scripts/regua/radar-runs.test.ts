/*
 * Calls the main functions of the command-line scripts in this process and checks what they print,
 * write and return. folder, said and prompts are shared state renewed before each test: scripts
 * write into the folder that env points to, log fills said, and the fake fetch fills prompts. A
 * test that reaches for the cloud first calls answer to fix the reply, and may call it again to
 * change it midway.
 */
import { mkdtempSync, readFileSync, rmSync, statSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { main as evaluate } from '../../../scripts/eval-radar.ts';
import { cobertura } from '../../../scripts/regua/cobertura.ts';
import { main as compare } from '../../../scripts/regua/comparar-gemini.ts';
import { main as exportAll } from '../../../scripts/regua/exportar.ts';
import { main as ruler } from '../../../scripts/regua/regua.ts';

let folder = '';
let said: string[] = [];
let prompts: string[] = [];
const log = (line: string) => void said.push(line);
/**
 * A function, because folder is known only once beforeEach has run.
 */
const env = () => ({ GEMINI_KEY_FILE: join(folder, 'key'), PEVANTO_COMMITMENTS: join(folder, 'commitments.json'), TMPDIR: folder });

/** A cloud model that answers every message alike. */
function answer(tasks: object[], status = 200) {
  vi.stubEnv('GEMINI_API_KEY', '');
  vi.stubEnv('GEMINI_API_URL', 'https://model.test');
  // Fixed counts for each call make the sums checkable: 141 calls come to 1410 tokens in and 282
  // out.
  const usageMetadata = { promptTokenCount: 10, candidatesTokenCount: 2 };
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    // Noted before the reply is built, so refused calls are counted too.
    prompts.push(JSON.parse(body).contents[0].parts[0].text);
    const candidates = [{ content: { parts: [{ text: JSON.stringify({ tasks }) }] } }];
    return new Response(JSON.stringify({ candidates, usageMetadata }), { status });
  });
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'pevanto-regua-'));
  said = [];
  prompts = [];
  writeFileSync(join(folder, 'key'), ' a-key\n');
  const capture = { origin: 'commitment-radar', reviewStatus: 'accepted', evidence: 'vou enviar a ata pra Olívia', person: 'Olívia' };
  // Just the first two entries may be used, one accepted and one rejected. The pending one, the
  // import and the null must be passed over without an error.
  const commitments = [
    { ...capture, text: 'Enviar a ata' },
    { ...capture, reviewStatus: 'rejected', evidence: 'bom dia', text: 'Bom dia' },
    { ...capture, reviewStatus: 'pending' },
    { ...capture, origin: 'import' },
    null,
  ];
  writeFileSync(join(folder, 'commitments.json'), JSON.stringify({ commitments }));
});
afterEach(() => rmSync(folder, { recursive: true }));

test('without options the ruler stays on this computer', async () => {
  const file = join(folder, 'summary.json');
  await ruler(['--json', file], { env: env(), log });
  const { filtro, ia, reais, porJeito } = JSON.parse(readFileSync(file, 'utf8'));
  // vp + fn must come to the 85 clear promises and fp + vn to the 54 others, whatever the filter
  // decides on each. The empty ia and null reais show that neither part ran.
  expect([filtro.vp + filtro.fn, filtro.fp + filtro.vn, ia, reais]).toEqual([85, 54, [], null]);
  expect(porJeito.conversa).toEqual({ total: 12, certos: 12 });
  expect(said[0]).toBe('\nRÉGUA DO RADAR · português · 139 mensagens (+ 6 ambíguas à parte)\n');
  expect(said.at(-2)).toBe(`\nsalvo em ${file}`);
});

test('the cloud reads real captures without a name, and their text stays outside the project', async () => {
  answer([
    { text: 'Enviar a ata para [PESSOA_1]', ownership: 'me' },
    { text: 'Ler', ownership: 'them' },
  ]);
  await ruler(['--ia', '--reais'], { env: env(), log });
  expect(prompts.join()).not.toContain('Olívia');
  expect(said.join('\n')).not.toContain('vou enviar a ata');
  expect(said.join('\n')).toContain('das 1 que você aceitou: a IA criou tarefa em 1 (100%); parecida com a SUA versão em 1 (100%)');
  const { todos, discordancias } = JSON.parse(readFileSync(join(folder, 'regua-reais.json'), 'utf8'));
  // The placeholder in the answer has been turned back into the name, though the prompts never
  // held it, and the task owned by 'them' is gone.
  expect(todos[0]).toMatchObject({ promessa: true, cobertura: 1, ia: 'Enviar a ata para Olívia' });
  // The fake gives the same task for 'bom dia', which the user had rejected, so that one is a
  // disagreement.
  expect(discordancias).toEqual([expect.objectContaining({ msg: 'bom dia', criou: true })]);
});

test('a refused call ends the reading, not the run', async () => {
  answer([], 503);
  await ruler(['--ia'], { env: env(), log });
  // The first refusal stops further calls, but the run still reaches its summary, where 0 of 0
  // prints as 0%.
  expect(prompts).toHaveLength(1);
  expect(said).toContain('   ERRO a IA respondeu 502 {"error":"upstream 503"}');
  expect(said).toContain('\n   tarefas completas (objeto e pessoa certos): 0 de 0 (0%)');
});

test('the proofs are handed on outside the project, then compared with the cloud', async () => {
  expect(exportAll([], { log })).toBe(1);
  expect(exportAll(['scripts/out'], { log })).toBe(1);
  expect(said.at(-1)).toBe('a pasta de saída não pode ficar dentro do projeto');
  // The path starts in the temporary folder but leads into the project through the link, so it is
  // caught only when links are resolved.
  symlinkSync(resolve('scripts'), join(folder, 'link'));
  expect(exportAll([join(folder, 'link', 'out'), '--reais'], { log, env: env() })).toBe(1);
  // Writing to an existing file does not change its mode, so one that others can read is put there
  // first to prove that it ends up as 0600.
  writeFileSync(join(folder, 'reais.json'), '', { mode: 0o644 });
  expect(exportAll([folder, '--reais'], { log, env: env() })).toBe(0);
  expect(statSync(join(folder, 'reais.json')).mode & 0o777).toBe(0o600);
  const read = (name: string) => JSON.parse(readFileSync(join(folder, name), 'utf8'));
  expect(read('regua-pt.json')).toHaveLength(145);
  expect(read('prova-v2.json')[0]).toMatchObject({ id: 'p-vou-01', ctx: [], filtro: expect.any(Boolean) });
  expect(read('reais.json')).toEqual([
    { msg: 'vou enviar a ata pra Olívia', ctx: [], promessa: true, sua: 'Enviar a ata', filtro: true },
    { msg: 'bom dia', ctx: [], promessa: false, sua: '', filtro: false },
  ]);

  // compare is given no log here, so the terminal output is silenced at its source.
  vi.spyOn(process.stdout, 'write').mockReturnValue(true);
  vi.spyOn(console, 'log').mockReturnValue();
  answer([{ text: 'Fazer' }]);
  const output = join(folder, 'cloud.json');
  expect(await compare([folder, output], { env: env() })).toBe(0);
  // The 145 messages without the 6 ambiguous ones, plus the 2 real captures, make 141 calls.
  expect(read('cloud.json')).toMatchObject({
    uso: { chamadas: 141, entrada: 1410, saida: 282, pensamento: 0 },
    segundos: expect.any(Number),
  });
  // The output file still holds the good run. After a failure on the first call it must be
  // replaced by one marked parcial with no results, and the exit code is 1.
  answer([], 500);
  expect(await compare([folder, output], { env: env() })).toBe(1);
  expect(read('cloud.json')).toMatchObject({ regua: [], reais: [], parcial: true, uso: { chamadas: 1 } });
});

test('the prompt is judged by what its tasks may not say', async () => {
  // The same banner task answers all 12 prompts: it suits 'grupo' but lacks the maquete that
  // 'objeto-trocado' demands, and a failed case makes the result 1.
  answer([{ text: 'Levar o banner', ownership: 'me' }]);
  expect(await evaluate([], { env: env(), log })).toBe(1);
  expect(prompts).toHaveLength(12);
  expect(said).toContain('  OK    grupo');
  expect(said).toContain('FALHOU  objeto-trocado');
  expect(said).toContain('        -> faltou /maquete/i');
  // A name between double underscores in a prompt would be a slot of the template left unfilled.
  expect(prompts.join()).not.toMatch(/__[A-Z]+__/);
});

// Word endings do not matter, so 'fatura' is found in 'faturas'. Of revisar, contrato and loja two
// are found, which gives 2/3. 'Ir' leaves nothing to compare, and that counts as fully covered.
test.each([
  ['Enviar a fatura', 'Enviando as faturas', 1],
  ['Revisar o contrato da loja', 'Revisão do contrato', 2 / 3],
  ['Ir', 'Nada', 1],
  ['Comprar tinta', 'Pintar', 0],
])('%s / %s', (mine, written, share) => expect(cobertura(mine, written)).toBeCloseTo(share));
