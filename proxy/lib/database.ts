/** One row into a table of the hosted database, over its REST interface. */
export interface Database {
  url: string;
  serviceKey: string;
  fetchImpl?: typeof fetch;
}
export interface Stored {
  stored: boolean;
  reason?: string;
}

export function databaseSettings(): Database | null {
  const { SUPABASE_URL: url, SUPABASE_SERVICE_KEY: serviceKey } = process.env;
  return url && serviceKey ? { url, serviceKey } : null;
}

export function insertRow(table: string, row: object, { url, serviceKey, fetchImpl = fetch }: Database): Promise<Response> {
  const headers: Record<string, string> = { apikey: serviceKey, 'Content-Type': 'application/json', Prefer: 'return=minimal' };
  // keys of the newer form are not tokens: the database refuses them as such
  if (!serviceKey.startsWith('sb_secret_')) headers.Authorization = `Bearer ${serviceKey}`;
  return fetchImpl(`${url.replace(/\/$/, '')}/rest/v1/${table}`, { method: 'POST', headers, body: JSON.stringify(row) });
}

/** What the database says of a row that it refused. Its words may repeat the row: only its code may be logged. */
export async function refusalOf(answer: Response): Promise<{ words: string; code: string }> {
  const words = await answer.text().catch(() => '');
  return { words, code: /"code"\s*:\s*"(\w{1,20})"/.exec(words)?.[1] ?? '' };
}

export function networkReason(error: any): string {
  const code = error?.code ?? error?.cause?.code;
  return `network-${code ? String(code).toLowerCase() : 'error'}`;
}
