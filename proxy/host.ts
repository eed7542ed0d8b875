/** Runs the endpoints on one address, as the function host of the deployed service does, and the product's site beside them. */
import { createServer, type IncomingMessage, type Server } from 'node:http';
import capture from './api/capture.ts';
import download from './api/download.ts';
import plan from './api/plan.ts';
import signals from './api/signals.ts';
import site from './api/site.ts';
import split from './api/split.ts';
import { type Endpoint, Refusal, type ServiceResponse } from './lib/http.ts';
import { ADDRESS_HEADERS } from './lib/rate-limit.ts';
import { serveFile } from './static.ts';

export const ENDPOINTS: Record<string, Endpoint> = { capture, download, plan, signals, site, split };
const MAX_BODY = 16 * 2 ** 20;

interface HostOptions {
  /** Only behind a proxy that sets the forwarded-address headers itself; else any caller could invent an address. */
  trustForwarded?: boolean;
  /** The folder of the finished site; none by default. */
  siteFolder?: string;
}

async function bodyOf(req: IncomingMessage): Promise<unknown> {
  const pieces: Buffer[] = [];
  let size = 0;
  // Reading goes on past the limit without keeping the pieces, so memory stays bounded and the 413
  // comes once the body has ended. Leaving the loop early would destroy the request stream and the
  // socket that the answer needs.
  for await (const piece of req) {
    size += piece.length;
    if (size <= MAX_BODY) pieces.push(piece);
  }
  if (size > MAX_BODY) throw new Refusal(413, 'body too large');
  try {
    // The bytes are joined before decoding, because a character of several bytes may be split
    // between two pieces.
    return parseBody(Buffer.concat(pieces).toString('utf8'), req.headers['content-type']);
  } catch {
    throw new Refusal(400, 'invalid json');
  }
}

function parseBody(text: string, type = ''): unknown {
  if (!text) return undefined;
  if (type.startsWith('application/json')) return JSON.parse(text);
  if (type.startsWith('application/x-www-form-urlencoded')) return lists(new URLSearchParams(text));
  // Any other type stays text, which is how the site endpoint's read receives the body of a
  // closing page; fieldsOf alone would see no fields in it.
  return text;
}

/** A repeated key reads as a list. */
function lists(params: URLSearchParams): Record<string, string | string[]> {
  return Object.fromEntries(
    [...new Set(params.keys())].map((key) => {
      const all = params.getAll(key);
      return [key, all.length > 1 ? all : all[0]!];
    }),
  );
}

export function createHost({ trustForwarded = false, siteFolder }: HostOptions = {}): Server {
  return createServer(async (req, raw) => {
    const res: ServiceResponse = {
      setHeader: (name, value) => raw.setHeader(name, value),
      status(code) {
        // Nothing is sent until json or end, so the 200 that postEndpoint sets before its work is
        // done can still become a refusal's status or 500.
        raw.statusCode = code;
        return res;
      },
      json(body) {
        raw.setHeader('Content-Type', 'application/json; charset=utf-8');
        raw.end(JSON.stringify(body));
      },
      end: (text) => raw.end(text),
    };
    try {
      const url = new URL((req.url ?? '').replace(/^\/+/, '/'), 'http://host'); // "//x" would be another host
      const endpoint = url.pathname.startsWith('/api/') ? url.pathname.slice('/api/'.length) : '';
      if (!endpoint && siteFolder) {
        if (req.method === 'GET' || req.method === 'HEAD') return serveFile(siteFolder, url.pathname, raw);
        return void res.status(405).json({ error: 'GET only' });
      }
      if (!Object.hasOwn(ENDPOINTS, endpoint)) return void res.status(404).json({ error: 'not found' });
      // Must come before the endpoint runs: its limiter is handed this same headers object, and
      // would otherwise get whatever address the caller wrote there.
      if (!trustForwarded) for (const name of ADDRESS_HEADERS) delete req.headers[name];
      const { method, headers, socket } = req;
      const request = {
        method,
        headers,
        socket,
        query: lists(url.searchParams),
        // A getter, so the body is read only when an endpoint asks for it; postEndpoint does so
        // after its method and limit checks. It can be read once, as the stream is then used up.
        get body() {
          return bodyOf(req);
        },
      };
      await ENDPOINTS[endpoint]!(request, res);
    } catch {
      if (!raw.headersSent) res.status(500).json({ error: 'internal error' });
    }
  });
}
