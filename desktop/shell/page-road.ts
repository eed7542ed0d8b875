/**
 * The page's files and messages over the DevTools pipe: no port is open, no other page or user can reach them, and the
 * page keeps one address (and with it its storage) for ever.
 */
import type { DevToolsMessage } from './devtools.ts';
import { pageFile } from './page-files.ts';

/** Never looked up: every request to it is answered here. */
export const ORIGIN = 'https://pevanto.invalid';

/** The page shows something else now; its first script says so. */
const OUTLINE = 'outline';

interface PageRoadOptions {
  send: (method: string, params?: object) => Promise<any>; // to the page's own session
  root: string; // the folder with the page's files
  record: () => unknown; // the page's data, made anew at each load
  answer: (name: string, args: unknown[]) => unknown;
  outlineChanged: () => void;
}

export function createPageRoad({ send, root, record, answer, outlineChanged }: PageRoadOptions) {
  const own = new Set<number>(); // script contexts of the program's own page

  const take = (message: object, contextId?: number) =>
    send('Runtime.evaluate', { expression: `globalThis.pevantoTake?.(${JSON.stringify(message)})`, contextId });

  /** Only the page's own files; a way out of the page leads nowhere, and the page stays. */
  function serve({ requestId, request, resourceType }: any) {
    const address = new URL(request.url);
    if (address.origin !== ORIGIN) {
      if (resourceType === 'Document') return send('Fetch.fulfillRequest', { requestId, responseCode: 204 });
      return send('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' });
    }
    const { status, headers, body } = pageFile(root, address.pathname, record);
    const responseHeaders = Object.entries(headers).map(([name, value]) => ({ name, value }));
    return send('Fetch.fulfillRequest', { requestId, responseCode: status, responseHeaders, body: body.toString('base64') });
  }

  async function hearPage({ payload, executionContextId: context }: any) {
    if (!own.has(context)) return;
    const { id, name, args } = JSON.parse(payload);
    if (name === OUTLINE) return outlineChanged();
    try {
      const value = await answer(name, args.map(withBytes));
      if (id) await take({ id, value }, context);
    } catch (e) {
      if (id) await take({ id, error: (e as Error).message }, context);
      else console.error(e);
    }
  }

  return {
    open: () =>
      Promise.all([
        send('Runtime.enable'),
        send('Runtime.addBinding', { name: 'pevantoSend' }),
        send('Fetch.enable', { patterns: [{ urlPattern: '*' }] }),
      ]),
    push: (name: string, value?: unknown) => take({ name, value }),
    /** Whether the page that is open is the program's own. */
    isOpen: () => own.size > 0,
    hear({ method, params }: DevToolsMessage) {
      const gone = () => {}; // the page left before it was answered
      if (method === 'Fetch.requestPaused') serve(params).catch(gone);
      else if (method === 'Runtime.bindingCalled') hearPage(params).catch(gone);
      else if (method === 'Runtime.executionContextsCleared') own.clear();
      else if (method === 'Runtime.executionContextCreated' && params.context.origin === ORIGIN) own.add(params.context.id);
    },
  };
}

export type PageRoad = ReturnType<typeof createPageRoad>;

const withBytes = (value: any) => (typeof value?.base64 === 'string' ? new Uint8Array(Buffer.from(value.base64, 'base64')) : value);
