import { afterEach, expect, test } from 'vitest';
import { type Speech, withoutServices } from '../../../desktop/requests/services.ts';
import { createWorld, tidyUp } from './world.ts';

afterEach(tidyUp);

test('feedback goes to the form, cut to its length, and is counted when it arrived', async () => {
  const sent: any[] = [];
  let status = 200;
  const w = createWorld({
    post: async (address, body) => {
      if (!status) throw new Error('ENOTFOUND');
      sent.push([address, body]);
      return { status, text: '' };
    },
  });
  w.settings.writeSettingsFile({ feedback_url: ' https://forms.example/f/1 ' });
  expect(await w.ask['send-feedback']('a'.repeat(6000))).toEqual({ ok: true, status: 200 });
  const body = { message: 'a'.repeat(5000), version: '1.2.3', platform: 'linux', _subject: 'Pevanto — feedback' };
  expect(sent).toEqual([['https://forms.example/f/1', body]]);
  status = 422;
  expect(await w.ask['send-feedback']('olá')).toEqual({ ok: false, status: 422 });
  status = 0;
  expect(await w.ask['send-feedback']('olá')).toEqual({ ok: false, error: 'ENOTFOUND' });
  expect(w.counts).toEqual({ feedback_sent: 1 });
});

test('steps come from the service, and the day changes only once they are accepted', async () => {
  let splitTask = async (_: object) => [{ text: 'abrir o arquivo', timebox_min: 5 }];
  const w = createWorld({ services: { cloud: { ...withoutServices.cloud, splitTask: (task) => splitTask(task) } } });
  const id = w.add('relatório');
  expect(await w.ask['task-split-suggest'](id)).toEqual({ ok: true, steps: [{ text: 'abrir o arquivo', timebox_min: 5 }] });
  expect(w.tasks()).toEqual(['relatório']);
  splitTask = () => Promise.reject(new Error('demorou demais'));
  expect(await w.ask['task-split-suggest'](id)).toEqual({ ok: false, error: 'não consegui quebrar agora — confira a conexão' });
  expect(w.logs).toEqual([
    ['split suggested', { steps: 1 }],
    ['split ERRO', 'demorou demais'],
  ]);
});

test('speech: what is pushed, counted and logged, and never the words', async () => {
  const speech: Speech = {
    ...withoutServices.speech,
    status: () => ({ supported: true, modelReady: true, modelBytes: 488 * 1024 * 1024, downloading: null, transcribing: false }),
    downloadModel: async ({ onProgress }: any) => {
      onProgress({ received: 1, total: 2 });
      return { ok: true };
    },
    transcribe: async () => ({ ok: true, text: 'ligar pro banco', audioSeconds: 7, tookMs: 1234 }),
  };
  const w = createWorld({ services: { speech } });
  expect(await w.ask['voice-download']()).toEqual({ ok: true });
  expect(await w.ask['voice-transcribe'](new Uint8Array())).toMatchObject({ ok: true, text: 'ligar pro banco' });
  speech.transcribe = () => Promise.reject(new Error('ENOSPC'));
  expect(await w.ask['voice-transcribe'](new Uint8Array())).toMatchObject({ ok: false, error: 'não consegui transcrever essa fala' });
  expect(w.done).toEqual([['push', 'voice-progress', { received: 1, total: 2 }]]);
  expect(w.counts).toEqual({ voice_model_ready: 1, voice_used: 1, voice_seconds: 7, voice_errors: 1 });
  expect(w.logs.slice(0, 2)).toEqual([
    ['voz: modelo baixado', { mb: 488 }],
    ['voz transcrita', { audio_s: 7, levou_s: 1.2, caracteres: 15 }],
  ]);
});
