/*
 * Drives the panel in a browser through pouring out thoughts by typing, by speaking and by talking
 * to the pet, and checks both what the page shows and what the day has stored. A test builds a day
 * over real stores, replaces single answers through day.instead where something should fail, wait
 * or be made up, and opens the page on it. Because day.asked keeps the requests, a test can also
 * show that something was sent once or not at all. The last test replaces nothing in the speech
 * itself: it downloads a model from a local server and has a real program transcribe.
 */
import { createHash } from 'node:crypto';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, onTestFinished, test } from 'vitest';
import { createVoice, whisperFolder } from '../../desktop/speech/voice.ts';
import { tidyUp } from '../desktop/requests/world.ts';
import { listen } from '../proxy/local-service.ts';
// @ts-expect-error a plain script
import { writeSayingModel } from '../speech-test-model.mjs';
import { MODEL, toDespejar } from './despejar-scenes.ts';
import { openPanel, type PanelPage, said } from './panel.ts';
import { type RealDay, realDay } from './real-day.ts';

afterEach(tidyUp);

const gone = () => {
  throw new Error('gone');
};
const toHoje = (page: PanelPage) => page.click('.modes button:nth-child(1)');
const box = (page: PanelPage) => page.inputValue('.cap-text');
/**
 * Entries in asked begin with the request's name, which is all that is compared here.
 */
const count = (day: RealDay, name: string) => day.asked.filter(([asked]) => asked === name).length;

/**
 * Leaves the page on the Despejar tab. The options come last, so a test can set its own time or
 * other settings.
 */
async function despejar(day = realDay(), options = {}) {
  const page = await openPanel({ host: day.host, pixel: true, ...options });
  await toDespejar(page);
  return page;
}

// ---------------------------------------------------------------- typed

test('what is typed reaches the day, and the box is empty again', async () => {
  const day = realDay();
  const page = await despejar(day);
  await page.click('.cap-go');
  await page.fill('.cap-text', '  \n ');
  // Pressed once on an empty box and once on mere blanks: neither may send a request.
  await page.click('.cap-go');
  expect(count(day, 'capture')).toBe(0);

  // Typed at the keyboard without a click into the box, so this also shows that the focus is there
  // after a press that sent nothing.
  await page.keyboard.type('pagar o condomínio\nligar pro contador');
  await toDespejar(page); // they were there already, and type on
  await page.keyboard.type('\ncomprar ração');
  await page.click('.cap-go');
  await page.waitForSelector('.done-view');
  expect(await page.locator('.tally div').allTextContents()).toEqual(['3pra hoje', '0guardadas', '0com data']);
  expect(day.world.tasks()).toEqual(['pagar o condomínio', 'ligar pro contador', 'comprar ração']);
  // Enter alone leaves the finished view, so its button must have the focus.
  await page.keyboard.press('Enter');
  expect(await page.locator('.glance-row').count()).toBe(3);
  await toDespejar(page);
  expect(await box(page)).toBe('');

  await page.keyboard.type('regar as plantas');
  await page.click('.cap-go');
  await page.waitForSelector('.done-view');
  // Going to the tab again from the finished view must give an empty, focused box; the next words
  // are typed without a click.
  await toDespejar(page);
  await page.keyboard.type('mais uma coisa');
  expect(await box(page)).toBe('mais uma coisa');
});

test('whatever breaks, the words stay, also over a restart, and go through the next time', async () => {
  const day = realDay();
  const page = await despejar(day);
  const lost = () => ({ ok: false, count: 0, error: 'disco cheio' });
  // The three ways to fail are an exception, an answer that says so, and no answer at all. The
  // page has to treat them alike.
  for (const [i, broken] of [gone, lost, () => null].entries()) {
    day.instead('capture', broken);
    await page.fill('.cap-text', `pagar o condomínio ${i}`);
    await page.click('.cap-go');
    expect(await page.textContent('[role=alert]')).toBe('Não consegui organizar agora. Sua anotação continua aqui; tente novamente.');
    // The reload throws away all that the page had in memory, so the words found afterwards were
    // kept somewhere more lasting.
    await page.reload();
    await page.click('.pet-hit');
    await toDespejar(page);
    expect(await box(page)).toBe(`pagar o condomínio ${i}`);
  }
  // null puts the real answer back. The box still holds the words of the last round, i = 2, and
  // they are the one task stored: none of the failed rounds left anything behind.
  day.instead('capture', null);
  await page.click('.cap-go');
  await page.waitForSelector('.done-view');
  expect(day.world.tasks()).toEqual(['pagar o condomínio 2']);
});

test('a saved dump is done even when the page gets no fresh day: it asks for that again, and never sends the words twice', async () => {
  const day = realDay();
  const page = await despejar(day);
  // The capture itself works and only fetching the day afterwards fails. The finished view can
  // then tell no more than the number saved, hence one figure in place of three.
  day.instead('get-data', gone);
  await page.fill('.cap-text', 'pagar o condomínio\ncomprar ração');
  await page.click('.cap-go');
  await page.waitForSelector('.done-view');
  expect(await page.locator('.tally div').allTextContents()).toEqual(['2pra hoje']);
  day.instead('get-data', null);
  // Nothing is pressed here: the page has to ask again by itself until the other figures arrive.
  await page.waitForSelector('.tally div:nth-child(3)');
  await page.click('.done-view button');
  // Two tasks and a single capture: asking again was for the day and not for the words.
  expect([await page.locator('.glance-row').count(), count(day, 'capture')]).toEqual([2, 1]);
});

test('whoever leaves while it is organised hears how it ended', async () => {
  const day = realDay();
  const page = await despejar(day);
  for (const [answer, notice, left] of [
    [{ ok: false, count: 0 }, 'Não consegui organizar agora. Seu texto está no Despejar.', 'comprar ração'],
    [{ ok: true, count: 1 }, 'Fora da cabeça.', ''],
  ] as const) {
    // The handler hands its resolver out through this variable, so the test decides when the
    // organising ends, here after the person has left the tab for the second time.
    let end = (_: unknown) => {};
    day.instead('capture', () => new Promise((done) => (end = done)));
    await page.fill('.cap-text', 'comprar ração');
    await page.click('.cap-go');
    await toHoje(page);
    await toDespejar(page);
    // Coming back while the answer is pending must show the work still going on, not a box that
    // could be sent a second time.
    expect(await page.locator('.cap-veil').count()).toBe(1);
    await toHoje(page);
    end(answer);
    await said(page, notice);
    await toDespejar(page);
    expect(await box(page)).toBe(left);
  }
});

// ---------------------------------------------------------------- spoken

/** Every microphone that the page was ever given, and a way to hold back the answer to the permission question. */
const watchMicrophones = (page: PanelPage) =>
  page.evaluate(() => {
    const world = globalThis as any;
    world.tracks = [];
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    // Wraps the browser's own function and waits for world.permission first. While that is
    // undefined the await passes at once; a test that puts a promise there holds the answer back.
    // Tracks are noted as soon as they are given, so even one that arrives too late can be
    // checked.
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      await world.permission;
      const stream = await ask(wanted);
      world.tracks.push(...stream.getTracks());
      return stream;
    };
  });
const microphones = (page: PanelPage) => page.evaluate(() => (globalThis as any).tracks.map((track: any) => track.readyState));

/**
 * A day with its model ready, where the given function takes the place of the transcription.
 */
const speaking = (transcribe: (wav: Uint8Array) => unknown) => {
  const day = realDay();
  day.instead('voice-status', () => MODEL);
  day.instead('voice-transcribe', transcribe);
  return day;
};
const speak = async (page: PanelPage, ms = 300) => {
  await page.click('.voice-mic');
  await page.waitForSelector('.live');
  // Real time, since the recorder needs actual sound whatever the page's clock says.
  await page.waitForTimeout(ms);
};
const ready = (page: PanelPage) => page.click('.voice-line .accent');

test('two seconds of speech arrive as a 16 kHz mono WAV; the words go under those typed', async () => {
  let wav = Buffer.alloc(0);
  const day = speaking((bytes) => {
    // Object.values gives the bytes in order, whether they arrive as a byte array or as an object
    // keyed by index.
    wav = Buffer.from(Object.values(bytes));
    return { ok: true, text: 'ligar pra vó' };
  });
  const page = await despejar(day);
  await watchMicrophones(page);
  await page.fill('.cap-text', 'abc  \n\n');
  // Taken before the microphone is opened, so the measured time is longer than the recording and
  // can serve as its upper limit.
  const began = Date.now();
  await speak(page, 2000);
  // While something is being said the dump can't be sent, or the spoken words would miss it.
  expect(await page.isDisabled('.cap-go')).toBe(true);
  await ready(page);
  const seconds = (Date.now() - began) / 1000;
  await page.waitForSelector('.voice-hint');
  // The blanks and empty lines after abc are dropped and the spoken words start on the next line.
  // The single microphone given has been switched off.
  expect([await box(page), await microphones(page)]).toEqual(['abc\nligar pra vó', ['ended']]);

  // Bytes 4 to 7 are left out because they hold the size, which is checked further down.
  expect(wav.toString('latin1', 0, 4) + wav.toString('latin1', 8, 16)).toBe('RIFFWAVEfmt ');
  // In the WAV header these are the format (1 is PCM), the channels, the bytes per sample frame
  // and the bits per sample.
  expect([20, 22, 32, 34].map((at) => wav.readUInt16LE(at))).toEqual([1, 1, 2, 16]);
  // The sizes leave out 8 and 44 bytes of header. A second takes 16,000 samples of 2 bytes, so
  // 32,000 bytes.
  expect([4, 24, 28, 40].map((at) => wav.readUInt32LE(at))).toEqual([wav.length - 8, 16_000, 32_000, wav.length - 44]);
  // At 32,000 bytes a second the two seconds spoken may lose up to 0.3 to starting and stopping,
  // but they can't be longer than the time that passed.
  expect((wav.length - 44) / 32_000).toBeGreaterThan(1.7);
  expect((wav.length - 44) / 32_000).toBeLessThan(seconds);
  // slice copies the samples into a buffer that starts at 0. A Buffer may begin at an odd place in
  // shared memory, where Int16Array would refuse to start.
  const samples = new Int16Array(wav.buffer.slice(wav.byteOffset + 44, wav.byteOffset + wav.length));
  expect(Math.max(...samples)).toBeGreaterThan(1000); // the stand-in microphone beeps
});

test('after five minutes it is written down by itself; after a dump there is more to say', async () => {
  const day = speaking(() => ({ ok: true, text: 'ligar pra vó' }));
  const page = await despejar(day, { now: '2026-03-10T13:00:00Z' });
  await speak(page);
  await page.clock.fastForward(65_000);
  expect(await page.textContent('.voice-line .grow')).toBe('gravando 1:05');
  // 65 and 236 seconds make 301, just past the five minutes, and nobody presses a button to
  // finish.
  await page.clock.fastForward(236_000);
  await page.waitForSelector('.voice-hint');
  await page.click('.cap-go');
  await page.waitForSelector('.done-view');
  // The request to speak arrives while the finished view is still open and has to lead straight
  // into a new recording.
  await page.evaluate(() => dispatchEvent(new Event('pevanto-test-voice-press')));
  await page.waitForSelector('.live');
});

test('leaving at any moment leaves no microphone on, and sends nothing that was not finished', async () => {
  const day = speaking(() => ({ ok: true, text: 'tarde' }));
  const page = await despejar(day);
  await watchMicrophones(page);
  const hold = () =>
    page.evaluate(() => {
      const world = globalThis as any;
      // The permission question stays open until allow resolves it, which gives the test time to
      // leave in between.
      world.permission = new Promise((done) => (world.allow = done));
    });
  const allow = () => page.evaluate(() => (globalThis as any).allow());

  // Two ways to leave, by another tab and by closing the panel, each tried at two moments: while
  // permission is pending and while recording.
  for (const leave of [toHoje, (p: PanelPage) => p.click('.modes .x')]) {
    await hold();
    await page.click('.voice-mic');
    await leave(page);
    // The microphone is granted after the person has gone. Nobody is there to stop it, so the page
    // must do so as soon as it gets it.
    await allow();
    await page.waitForTimeout(300);
    // Closing removes the panel and changing tabs doesn't, so the pet is pressed only in the first
    // case.
    if (!(await page.locator('.panel').count())) await page.click('.pet-hit');
    await toDespejar(page);
    await speak(page);
    await leave(page);
    await page.waitForTimeout(100);
    if (!(await page.locator('.panel').count())) await page.click('.pet-hit');
    await toDespejar(page);
    expect(await page.locator('.live').count()).toBe(0);
  }
  // Two ways by two moments make four microphones, all ended, and no sound was sent to be
  // transcribed.
  expect([await microphones(page), count(day, 'voice-transcribe')]).toEqual([['ended', 'ended', 'ended', 'ended'], 0]);

  // a recorder that can't start
  await page.evaluate(() => {
    (globalThis as any).MediaRecorder = class {
      constructor() {
        throw new Error('no codec');
      }
    };
  });
  await page.click('.voice-mic');
  expect(await page.textContent('.voice [role=alert]')).toBe('Não consegui usar o microfone agora.');
  expect((await microphones(page)).at(-1)).toBe('ended');
});

test('words that come after the tab was left are in its box; those that could not be written down are kept and tried again', async () => {
  let end = (_: unknown) => {};
  const day = speaking(() => new Promise((done) => (end = done)));
  const page = await despejar(day);
  // Waits until the request has arrived, because only then does end belong to it. Called earlier,
  // it would resolve the promise before, and the new one would stay open.
  const asked = async (times: number) => expect.poll(() => count(day, 'voice-transcribe')).toBe(times);
  await speak(page);
  await ready(page);
  await asked(1);
  await toHoje(page);
  // The words arrive while another tab is open, and have to be in the box on return.
  end({ ok: true, text: 'ligar pra vó' });
  await toDespejar(page);
  await page.waitForSelector('.voice-hint');
  expect(await box(page)).toBe('ligar pra vó');

  await speak(page);
  await ready(page);
  await asked(2);
  end({ ok: false, error: 'a transcrição demorou demais', reason: 'saida-tempo' });
  await page.waitForSelector('.voice-error');
  await toHoje(page);
  await toDespejar(page);
  // Nothing is spoken again before this third request, so the sound of the failed one was kept,
  // also across a change of tab.
  await page.click('text=tentar de novo');
  await asked(3);
  end({ ok: true, text: 'comprar pão' });
  await page.waitForSelector('.voice-hint');
  expect(await box(page)).toBe('ligar pra vó\ncomprar pão');
});

test('why there is no microphone is said in plain words, and what was typed stays', async () => {
  const page = await despejar(speaking(() => null));
  await page.fill('.cap-text', 'comprar pão');
  for (const [name, sentence] of [
    ['NotAllowedError', /^O microfone está bloqueado/],
    ['NotFoundError', /^Não achei um microfone/],
    ['NotReadableError', /^Outro programa está usando/],
  ] as const) {
    await page.evaluate((name) => {
      // Each round makes the browser refuse with another error name, and the name picks the
      // sentence.
      navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', name));
    }, name);
    await page.click('.voice-mic');
    await expect.poll(() => page.textContent('.voice [role=alert]')).toMatch(sentence);
  }
  expect(await box(page)).toBe('comprar pão');
});

test('the model is downloaded after a yes; a download that began earlier is followed to its end', async () => {
  const day = realDay();
  let status: object = { ...MODEL, modelReady: false };
  // The function reads the variable at each request, so assigning to status later is enough to
  // change the answer.
  day.instead('voice-status', () => status);
  const page = await despejar(day);
  await page.click('.voice-mic');
  expect(await page.textContent('.voice-card')).toContain('baixa um modelo de voz de 488 MB, uma vez só.');
  day.instead('voice-download', () => ({ ok: false, error: 'falta espaço no disco para o modelo de voz' }));
  await page.click('.voice-card .accent');
  expect(await page.textContent('.voice [role=alert]')).toBe('falta espaço no disco para o modelo de voz');

  // After the reload the page learns of a running download from the status alone: 1 of 4 is 25%,
  // and the pushed 3 of 4 makes 75%.
  status = { ...MODEL, modelReady: false, downloading: { received: 1, total: 4 } };
  await page.reload();
  await page.click('.pet-hit');
  await toDespejar(page);
  expect(await page.textContent('.voice-card b')).toBe('25%');
  await page.push('voice-progress', { received: 3, total: 4 });
  expect(await page.textContent('.voice-card b')).toBe('75%');
  // No message announces the end, so the page has to find it by asking for the status again.
  status = MODEL;
  await page.waitForSelector('.voice-hint');
  expect(await page.textContent('.voice-hint')).toBe('Pronto. Agora é só tocar em falar.');
});

// ---------------------------------------------------------------- to the pet

const fromRing = async (page: PanelPage) => {
  // The ring's buttons are reached by hovering over the pet first.
  await page.hover('.pet-hit');
  await page.click('[aria-label="falar agora (eu anoto)"]');
};

test('what is said to the pet goes into the day; when that fails it waits in Despejar under the words typed', async () => {
  const day = speaking(() => ({ ok: true, text: 'ligar pra vó' }));
  const page = await despejar(day);
  await page.fill('.cap-text', 'comprar pão');
  // The good round comes first, so the failing one meets a day that has a task already and a box
  // whose typed words were left alone by the first.
  for (const [broken, notice] of [
    [false, 'Organizei o que você falou. O áudio já foi apagado.'],
    [true, 'Não consegui organizar agora. Seu texto está no Despejar.'],
  ] as const) {
    day.instead('capture', broken ? gone : null);
    await page.click('.modes .x');
    await fromRing(page);
    await page.waitForSelector('.voice-bubble .live');
    await page.waitForTimeout(300);
    await ready(page);
    await said(page, notice);
    // The next round starts by closing the panel, so it is opened here. After the failure nothing
    // is pressed: the page itself has to show the box that is read below.
    if (!broken) await page.click('.pet-hit');
  }
  expect(day.world.tasks()).toEqual(['ligar pra vó']);
  expect(await box(page)).toBe('comprar pão\nligar pra vó');
});

test('without the model, speaking to the pet leads to its download, once', async () => {
  const day = realDay();
  day.instead('voice-status', () => ({ ...MODEL, modelReady: false }));
  const page = await openPanel({ host: day.host, pixel: true, open: false });
  await fromRing(page);
  await page.waitForSelector('.voice-card');
  await toHoje(page);
  // The offer was the answer to one attempt to speak. Coming back to the tab shows the plain
  // microphone button again.
  await toDespejar(page);
  await page.waitForSelector('.voice-mic');
  expect(await page.locator('.voice-card').count()).toBe(0);
});

test('without a speech program, speaking to the pet leads to the box and says why', async () => {
  const day = realDay();
  day.instead('voice-status', () => ({ ...MODEL, supported: false, modelReady: false }));
  const page = await openPanel({ host: day.host, pixel: true, open: false });
  await fromRing(page);
  expect(await page.textContent('.undo-toast')).toContain('Esta cópia não sabe ouvir. Escreva aqui');
  // The person is told to write, so the focus has to be in the box without a click.
  await page.waitForFunction(() => document.activeElement?.classList.contains('cap-text'));
});

const binDir = whisperFolder({ project: process.cwd() });
// Runs only where the speech program lies in its folder, and is skipped elsewhere. The long limit
// leaves room for a real transcription.
test.runIf(existsSync(join(binDir, 'whisper-cli')))(
  'offered, fetched, spoken: a task by the real speech program',
  { timeout: 120_000 },
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'voz-'));
    onTestFinished(() => rmSync(folder, { recursive: true }));
    writeSayingModel(join(folder, 'published'), [' Ligar', ' pro', ' dentista']);
    const published = readFileSync(join(folder, 'published'));
    const hub = await listen((_req, res) => void res.end(published));
    onTestFinished(hub.stop);
    const sha256 = createHash('sha256').update(published).digest('hex');
    // Length and digest are worked out from the very bytes that the local server hands out, so the
    // download matches what is announced for it.
    const speech = createVoice({ folder, binDir, model: { file: 'm.bin', url: hub.url, bytes: published.length, sha256 } });
    const day = realDay({ services: { speech } });
    // The sound is turned back into a byte array here before it goes to the real program.
    day.instead('voice-transcribe', (wav) => speech.transcribe(Uint8Array.from(Object.values(wav))));
    const page = await despejar(day);
    await page.click('.voice-mic');
    await page.click('.voice-card .accent');
    await page.waitForSelector('.voice-hint');
    await speak(page, 1000);
    await ready(page);
    // The program does its work in earnest here, which can take far longer than a made-up answer.
    await page.waitForSelector('.voice-hint', { timeout: 60_000 });
    await page.click('.cap-go');
    await page.waitForSelector('.done-view');
    expect(day.world.tasks()).toEqual(['Ligar pro dentista']);
  },
);
