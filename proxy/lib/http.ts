/** What the function host gives an endpoint, and the frame that all POST endpoints share. */

export interface ServiceRequest {
  method?: string;
  url?: string;
  headers: Record<string, string | string[] | undefined>;
  query?: Record<string, string | string[] | undefined>;
  /** As the host parsed it, or the promise of that: a refused caller's body need not be read. */
  body?: unknown;
  socket?: { remoteAddress?: string };
}
export interface ServiceResponse {
  setHeader(name: string, value: string): unknown;
  status(code: number): ServiceResponse;
  json(body: unknown): unknown;
  end(text?: string): unknown;
}
export type Endpoint = (req: ServiceRequest, res: ServiceResponse) => Promise<void>;
/** Whether it refused the request, and answered so. */
interface Limiter {
  rejected(req: ServiceRequest, res: ServiceResponse): boolean;
}
export type Fields = Record<string, unknown>;

/** A refusal: its reason never repeats anything of the request. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    reason: string,
  ) {
    super(reason);
  }
}

export const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value);
export function textOf(value: unknown): string {
  try {
    return String(value ?? '');
  } catch {
    return ''; // {"toString": 1} can't be read as one
  }
}
export const fieldsOf = (body: unknown): Fields => (isRecord(body) ? body : {});

/** Cross-origin headers, preflight, method and rate limit; then the endpoint's own work, whose answer is sent with 200. */
export const postEndpoint =
  (limiter: Limiter, work: (fields: Fields) => Promise<object>, read = fieldsOf): Endpoint =>
  async (req, res) => {
    res.setHeader('Access-Control-Allow-Origin', '*');
    res.setHeader('Access-Control-Allow-Headers', 'Content-Type');
    if (req.method === 'OPTIONS') return void res.status(204).end();
    if (req.method !== 'POST') return void res.status(405).json({ error: 'POST only' });
    if (limiter.rejected(req, res)) return;
    try {
      res.status(200).json(await work(read(await req.body)));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      res.status(error.status).json({ error: error.message });
    }
  };
