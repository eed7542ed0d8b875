import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'esbuild';
import { afterAll, expect, test } from 'vitest';
import { criarDespejoNeural } from '../../desktop/osterlo/despejo/despejo-neural.ts';
import { lerMensagem } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import { runtimePadrao } from '../../desktop/osterlo/sessao.ts';
import { PHONE_DEFINES, phoneModules } from '../../mobile/scripts/www.mjs';
import type { NativeObject } from '../../mobile/src/native.ts';
import { writeSmallModel } from '../small-model.ts';
import { emptyDisk, modules, start } from './phone.ts';

const dir = writeSmallModel(mkdtempSync(join(tmpdir(), 'phone-model-')), 'pt');
afterAll(() => rmSync(dir, { recursive: true }));

/** The native side with a real model behind it; it answers in its own time, the later question first. */
function nativeModel(world: any, { without = '' } = {}): NativeObject {
  // The session is opened once and shared; a question that comes early waits for it.
  const opened = runtimePadrao().then(async (ort) => ({ ort, session: await ort.InferenceSession.create(join(dir, 'osterlo.onnx'), {}) }));
  async function answer(tipo: number, json: string) {
    const { ort, session } = await opened;
    // Kind 1 asks for the names of the model's inputs and outputs; any other kind runs it.
    if (tipo === 1) return { pronto: true, entradas: session.inputNames, saidas: session.outputNames };
    const { feed, dims, saidas } = JSON.parse(json);
    // JSON carries plain numbers, while int64 tensors need BigInt values, so each list is
    // converted. The dims are the same for every input.
    const tensors = Object.entries(feed).map(([name, data]) => [
      name,
      new ort.Tensor('int64', BigInt64Array.from(data as number[], BigInt), dims),
    ]);
    const outputs = await session.run(Object.fromEntries(tensors), saidas);
    // Spread into a plain array, because JSON would write a Float32Array as an object with its
    // indexes as keys.
    return Object.fromEntries(Object.entries(outputs).map(([name, o]) => [name, { dims: o.dims, data: [...(o.data as Float32Array)] }]));
  }
  return {
    modeloExiste: () => '{"existe":true}',
    // An empty text means that the asset is missing. Every name ends with '', so without the '-' a
    // call that leaves nothing out would hide all the files.
    asset: (name) => (name.endsWith(without || '-') ? '' : readFileSync(join(dir, name.replace('osterlo/', '')), 'utf8')),
    // Returns at once, as the bridge does; the id ties the later answer to its question.
    pedir: (id, tipo, json) => void answer(tipo, json).then((given) => world.__pevantoModelo(id, JSON.stringify(given))),
    resultado() {},
    pronto() {},
  };
}

test('dumps are read as on the desktop, by the model on the other side of the bridge', async () => {
  const { modelo } = await modules();
  const world: any = {};
  const model = modelo.createModel({ native: () => nativeModel(world), world });
  const text = 'ligar pro banco até amanhã 9h, Nuno vai trazer cadeiras e pagar a conta de luz umas 2 horas';
  const desktop = await criarDespejoNeural(dir);
  // Both dumps are under way together, so answers given to the wrong question would show up in the
  // results.
  const [phone, again] = await Promise.all([model.despejar(text, '2027-03-10'), model.despejar('comprar pao', '2027-03-10')]);
  // The phone takes the day as text, the desktop as a Date; local noon keeps it on the same day.
  expect(phone).toEqual(await desktop.despejar(text, { hoje: new Date('2027-03-10T12:00') }));
  expect([phone.hoje.length > 1, again.hoje.length]).toEqual([true, 1]);
  await desktop.fechar();

  const app = await start(emptyDisk(), { model });
  // degraded false proves that the model read this dump and not the simple rules, which would also
  // be able to give tasks.
  expect(await app.ask.capture('ligar pro banco, comprar pao')).toMatchObject({ ok: true, count: 2, degraded: false });
  expect(app.ask['despejo-local']()).toBe(true);
  await app.ask['set-language']('en');
  // The model was written for Portuguese, so after the switch to English dumps are no longer read
  // by it.
  expect(app.ask['despejo-local']()).toBe(false);
});

test('a model that is not there, has no description of dumps or never answers', async () => {
  const { modelo } = await modules();
  const world: any = {};
  const none = modelo.createModel({ native: () => undefined });
  expect(none.disponivel()).toBe(false);
  await expect(none.despejar('x', '')).rejects.toThrow('osterlo: faltou tokenizer.json');
  // Without cabeca.json the model counts as not available, even though the other files are there.
  expect(modelo.createModel({ native: () => nativeModel(world, { without: 'cabeca.json' }) }).disponivel()).toBe(false);
  // The question is taken and never answered; limitMs turns the endless wait into an error after 5
  // ms.
  const silent = { ...nativeModel(world), pedir() {} };
  await expect(modelo.createModel({ native: () => silent, world, limitMs: 5 }).despejar('x', '')).rejects.toThrow('osterlo: sem resposta');
});

test('the radar page answers what the desktop reads in the same message', async () => {
  // Bundled in memory as one self-running script, with the phone's replacements for modules and
  // constants.
  const { outputFiles } = await build({
    entryPoints: ['mobile/src/radar.ts'],
    bundle: true,
    write: false,
    format: 'iife',
    define: PHONE_DEFINES,
    plugins: [phoneModules],
  });
  // Calls the listener at once, as if the page had already loaded.
  const world: any = { addEventListener: (_: string, loaded: () => void) => loaded() };
  const answers = new Map<string, (json: string) => void>();
  let ready = false;
  world.PevantoNativo = {
    ...nativeModel(world),
    resultado: (id: string, json: string) => answers.get(id)?.(json),
    pronto: () => {
      ready = true;
    },
  };
  // The parameters hide the real globals, so the page finds its bridge on world. PevantoNativo has
  // to be set before this runs.
  new Function('globalThis', 'addEventListener', outputFiles[0]!.text)(world, world.addEventListener);
  expect(ready).toBe(true);
  const ask = (id: string, request: string) =>
    new Promise<any>((done) => {
      // The handler is stored before the question is put, so even an immediate answer finds it.
      answers.set(id, (json) => done(JSON.parse(json)));
      world.lerRadar(id, request);
    });

  const reader = await criarLeitor(dir);
  const message = 'vou mandar o relatorio amanha cedo. prometo ligar pro banco';
  const { promessas } = await lerMensagem(reader.ler, message, [], { lingua: 'pt' });
  const answer = await ask('1', JSON.stringify({ mensagem: message, contexto: 'none' }));
  // The desktop's promises are cut down to the two fields that the radar sends.
  expect(answer).toMatchObject({ ok: true, promessa: true, tarefas: promessas.map(({ tarefa, frase }) => ({ tarefa, frase })) });
  expect([answer.tarefas.length, answer.tarefa]).toEqual([2, promessas[0]!.tarefa]);
  // A request that is not JSON still gets a proper answer, with no promise in it.
  expect(await ask('2', 'kkkk')).toMatchObject({ ok: true, promessa: false, tarefa: '', tarefas: [] });
  await reader.fechar();
});
