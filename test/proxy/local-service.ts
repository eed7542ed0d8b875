/*
 * Runs small HTTP servers on this machine for the tests. listen starts a server for a given
 * handler, and standIn builds on it with a handler that records requests and replies from a queue.
 * Tests hold the very arrays that handler uses: they push to answers before a call and read heard
 * after it.
 */
import { createServer, type IncomingHttpHeaders, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';

export async function listen(handler: RequestListener) {
  // Port 0 lets the system pick a free port, which can be read only after 'listening' has fired.
  const server = createServer(handler).listen(0, '127.0.0.1');
  await new Promise((ok) => server.once('listening', ok));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop() {
      // close alone waits for requests still open, so connections are cut as well.
      server.closeAllConnections();
      server.close();
    },
  };
}

export interface Heard {
  path: string;
  headers: IncomingHttpHeaders;
  body: any;
}
/** Stands in for an outside service: answers what it is given, in turn, and keeps what it heard. */
export async function standIn() {
  const heard: Heard[] = [];
  const answers: { status?: number; body: unknown }[] = [];
  const service = await listen(async (req, res) => {
    let text = '';
    for await (const piece of req) text += piece;
    heard.push({ path: req.url ?? '', headers: req.headers, body: JSON.parse(text || 'null') });
    // With nothing queued the reply is 200 and {}.
    const { status = 200, body } = answers.shift() ?? { body: {} };
    res.writeHead(status, { 'Content-Type': 'application/json' }).end(typeof body === 'string' ? body : JSON.stringify(body));
  });
  return { ...service, heard, answers };
}
/** The model service's form of an answer. */
export const said = (text: unknown) => ({
  body: { candidates: [{ content: { parts: [{ text: typeof text === 'string' ? text : JSON.stringify(text) }] } }] },
});
