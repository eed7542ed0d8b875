/** The DevTools protocol over two pipes to the browser's process: no port that others could connect to. */
import type { ChildProcess } from 'node:child_process';

/**
 * Sends commands to the browser and matches the answers to them. Each command gets a number and
 * waits under it until take reads the answer with the same number or the browser exits. A message
 * without a number is an event and goes to the listeners.
 */
export interface DevToolsMessage {
  method: string;
  params: any;
  sessionId?: string;
}

export class DevTools {
  private last = 0;
  private waiting = new Map<number, { ok: (value: any) => void; no: (e: Error) => void }>();
  private listeners = new Set<(m: DevToolsMessage) => void>();
  /**
   * Bytes of a message whose end hasn't come yet.
   */
  private rest: Buffer[] = [];

  constructor(private browser: ChildProcess) {
    const out = browser.stdio[4] as NodeJS.ReadableStream;
    out.on('data', (chunk: Buffer) => this.take(chunk));
    for (const stream of [out, this.input]) stream.on('error', () => {}); // the exit below tells of it
    browser.once('exit', () => {
      for (const w of this.waiting.values()) w.no(new Error('The browser has ended'));
      this.waiting.clear();
    });
  }

  send(method: string, params: object = {}, sessionId?: string): Promise<any> {
    const id = ++this.last;
    return new Promise((ok, no) => {
      // The exit handler may have run already, and then nothing would settle a promise added now.
      if (this.browser.exitCode !== null || this.browser.signalCode) return no(new Error('The browser has ended'));
      this.waiting.set(id, { ok, no });
      this.input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  on(f: (m: DevToolsMessage) => void) {
    this.listeners.add(f);
  }

  private get input() {
    return this.browser.stdio[3] as NodeJS.WritableStream;
  }

  /** Messages end with a zero byte, wherever the chunks are cut. */
  private take(chunk: Buffer) {
    let start = 0;
    for (let end = chunk.indexOf(0); end >= 0; start = end + 1, end = chunk.indexOf(0, start)) {
      // Joined as bytes before decoding, so a character split between chunks stays whole. A chunk
      // {"id":1 followed by } and a zero byte parses as {"id":1}.
      const message = JSON.parse(Buffer.concat([...this.rest, chunk.subarray(start, end)]).toString());
      this.rest = [];
      const asked = this.waiting.get(message.id);
      this.waiting.delete(message.id);
      // Numbers start at 1, so no answer is taken for an event.
      if (!message.id) for (const f of this.listeners) f(message);
      else if (message.error) asked?.no(new Error(message.error.message));
      else asked?.ok(message.result);
    }
    if (start < chunk.length) this.rest.push(chunk.subarray(start));
  }
}
