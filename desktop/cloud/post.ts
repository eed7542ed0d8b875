/** What the program sends goes one way: to the cloud service, as usage counts, as typed feedback. */
import { request as httpsRequest } from 'node:https';

export interface Answer {
  status: number;
  text: string;
}
/** POSTs JSON; fails with the system's own error, or with `onTimeout` after so much silence. */
export type Post = (address: string, body: object, timeoutMs: number, onTimeout: string) => Promise<Answer>;

/** Always HTTPS on the default port: what is sent here is the person's own. */
export const postOverHttps: Post = (address, body, timeoutMs, onTimeout) =>
  new Promise((ok, no) => {
    const { hostname, pathname, search } = new URL(address);
    const text = JSON.stringify(body);
    const headers = { 'Content-Type': 'application/json', Accept: 'application/json', 'Content-Length': Buffer.byteLength(text) };
    const req = httpsRequest({ hostname, path: pathname + search, method: 'POST', headers, timeout: timeoutMs }, (res) => {
      const pieces: Buffer[] = [];
      res.on('data', (piece) => pieces.push(piece));
      res.on('error', no);
      res.on('end', () => ok({ status: res.statusCode ?? 0, text: Buffer.concat(pieces).toString('utf8') }));
    });
    req.on('timeout', () => req.destroy(new Error(onTimeout)));
    // a host with several addresses fails with all their errors and no words of its own
    req.on('error', (error) => no(error instanceof AggregateError ? error.errors[0] : error));
    req.end(text);
  });
