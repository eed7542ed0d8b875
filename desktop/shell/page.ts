/** The first script of every page, whichever host shows it: makes the globals that the page's own scripts find. */
import { toBase64 } from '../bridge/base64.ts';
import type { Brain } from '../bridge/brain.ts';
import { createBridge, pageGlobals, type Transport } from '../bridge/bridge.ts';
import { createListeners } from '../bridge/page-listeners.ts';

/** What Electron's preload hands over; in a Chromium the shell reads a binding instead. */
declare global {
  var pevantoTransport: Transport | undefined;
  var pevantoSend: (message: string) => void;
  var pevantoTake: (message: any) => void;
}

const record = JSON.parse(document.getElementById('record')?.textContent ?? 'null');
const bridge = createBridge(globalThis.pevantoTransport ?? overBinding());
if (!globalThis.pevantoTransport) delete (bridge.brain as Partial<Brain>).setTrayIcon; // a browser has no tray to paint for
const globals = pageGlobals(bridge, record);
for (const [name, value] of Object.entries(globals)) Object.defineProperty(globalThis, name, { value, enumerable: true });

function overBinding(): Transport {
  const send = globalThis.pevantoSend;
  tellOutline(() => send('{"name":"outline","args":[]}'));
  const waiting = new Map<number, { ok: (value: any) => void; no: (e: Error) => void }>();
  const { hear, push } = createListeners();
  let last = 0;
  globalThis.pevantoTake = ({ id, name, value, error }) => {
    if (name) return push(name, value);
    const asked = waiting.get(id);
    waiting.delete(id);
    if (error === undefined) asked?.ok(value);
    else asked?.no(new Error(error));
  };
  return {
    ask: (name, args) =>
      new Promise((ok, no) => {
        waiting.set(++last, { ok, no });
        send(JSON.stringify({ id: last, name, args: args.map(asText) }));
      }),
    tell: (name, args) => send(JSON.stringify({ name, args: args.map(asText) })),
    hear,
  };
}

/** The window is cut to what the page shows: its host must hear of whatever may have changed that. */
function tellOutline(tell: () => void) {
  let due = false;
  const soon = () => {
    if (due) return;
    due = true;
    setTimeout(() => {
      due = false;
      tell();
    }, 30);
  };
  const changes = { subtree: true, childList: true, characterData: true, attributeFilter: ['class', 'hidden'] };
  new MutationObserver(soon).observe(document, changes);
  addEventListener('resize', soon);
  addEventListener('pointerover', soon, { passive: true }); // tips are drawn by style alone
}

/** Messages are text: a recording's bytes cross as Base64. */
const asText = (value: unknown) => (value instanceof Uint8Array ? { base64: toBase64(value) } : value);
