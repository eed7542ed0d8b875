/**
 * A click on a download button first asks Cloudflare Turnstile whether this is a person, and takes its word along.
 * Nothing of it is loaded before such a click, and whatever fails, the download goes ahead.
 */
import { pageLang } from '../language.ts';
import { noTracking } from '../no-tracking.ts';

/**
 * Holds back a plain click on a download link, asks the link's own endpoint for a site key, loads
 * Turnstile, renders its widget and then goes to the link with the token added. start() runs this
 * chain for one click, and go() is its single way out, with or without a token. Site keys, the
 * script's promise and the widget's container are shared between clicks; the timer and the gone
 * flag belong to one.
 */
interface Turnstile {
  render(container: HTMLElement, options: Record<string, unknown>): string;
  remove(id: string): void;
}
const world = globalThis as typeof globalThis & { turnstile?: Turnstile; __pevantoTurnstile?: () => void };

const WAIT_MS = 8000;
const WAIT_PUZZLE_MS = 45_000;
const BUSY_MS = 1500; // a download doesn't leave the page
/**
 * The onload name has to equal the global that loadTurnstile() sets, or its promise never
 * resolves.
 */
const SCRIPT = 'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit&onload=__pevantoTurnstile';
const english = pageLang() === 'en';
const checking = english ? 'checking…' : 'verificando…';

document.addEventListener('click', (event) => {
  // Clicks with a modifier key or another button stay with the browser, so opening the link in a
  // new tab still works, without a token.
  if (event.defaultPrevented || event.button !== 0 || event.metaKey || event.ctrlKey || event.shiftKey || event.altKey) return;
  const link = (event.target as Element | null)?.closest?.<HTMLAnchorElement>('a[href]');
  if (!link || !/\/api\/download\?os=(win|linux)\b/.test(link.href) || /[?&]hp=1(&|$)/.test(link.href)) return;
  // Stopped even while the link is busy, so a second click neither follows it nor starts another
  // check.
  event.preventDefault();
  if (link.ariaBusy !== 'true') start(link);
});
// A page restored by the back button can return with a link still marked busy.
addEventListener('pageshow', () => {
  for (const link of document.querySelectorAll<HTMLAnchorElement>('a[aria-busy="true"]')) setBusy(link, false);
});

async function start(link: HTMLAnchorElement): Promise<void> {
  const { href } = link;
  let gone = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let removeWidget: (() => void) | undefined;
  const go = (token = '') => {
    // Token, error and timer can all arrive; the first one decides and the others do nothing.
    if (gone) return;
    gone = true;
    clearTimeout(timer);
    removeWidget?.();
    location.href = token ? `${href}&t=${encodeURIComponent(token)}` : href;
    setTimeout(() => setBusy(link, false), BUSY_MS);
  };
  // Replaces the running timer instead of adding to it: once a puzzle shows, the visitor has 45
  // seconds from that moment, whatever was left of the first 8.
  const goAfter = (ms: number) => {
    if (gone) return;
    clearTimeout(timer);
    timer = setTimeout(go, ms);
  };

  setBusy(link, true);
  if (noTracking()) return go();
  // Set before the first await, so a key request or script that hangs still ends in a download.
  goAfter(WAIT_MS);
  try {
    const sitekey = await siteKey(href.split('?')[0]!);
    if (!sitekey) return go();
    const turnstile = await loadTurnstile();
    if (gone) return;
    const id = turnstile.render(widgetContainer(), {
      sitekey,
      action: 'download',
      appearance: 'interaction-only',
      language: english ? 'en' : 'pt-br',
      callback: go,
      'error-callback': () => {
        go();
        return true; // handled: no retry, no log
      },
      'timeout-callback': () => go(),
      'unsupported-callback': () => go(),
      'before-interactive-callback': () => goAfter(WAIT_PUZZLE_MS),
    });
    removeWidget = () => {
      // Put off to a later task, so the widget isn't removed from inside its own callback.
      setTimeout(() => {
        try {
          turnstile.remove(id);
        } catch {
          // gone already
        }
      });
    };
    // If go() already ran during render(), removeWidget was still undefined then, so the widget is
    // removed now.
    if (gone) removeWidget();
  } catch {
    go();
  }
}

const keys = new Map<string, Promise<string>>();
function siteKey(gate: string): Promise<string> {
  // The map holds promises, so clicks that come close together share one request. An answer that
  // isn't ok gives an empty key and stays stored; only a failed request or unreadable JSON is
  // forgotten.
  let key = keys.get(gate);
  if (!key) {
    key = fetch(`${gate}?config=1`, { credentials: 'omit' })
      .then(async (answer) => {
        const { siteKey } = answer.ok ? await answer.json() : { siteKey: '' };
        return typeof siteKey === 'string' ? siteKey : '';
      })
      .catch(() => {
        keys.delete(gate); // the next click asks again
        return '';
      });
    keys.set(gate, key);
  }
  return key;
}

let loading: Promise<Turnstile> | undefined;
function loadTurnstile(): Promise<Turnstile> {
  if (world.turnstile) return Promise.resolve(world.turnstile);
  loading ??= new Promise((ready, fail) => {
    // Set before the script is added, because the script calls it as soon as it has loaded.
    world.__pevantoTurnstile = () => ready(world.turnstile!);
    const script = Object.assign(document.createElement('script'), { src: SCRIPT, async: true });
    script.onerror = () => {
      loading = undefined;
      script.remove();
      fail(new Error('blocked'));
    };
    document.head.append(script);
  });
  return loading;
}

let container: HTMLElement | undefined;
/** Always in view: Turnstile shows its box there when it wants a click. */
function widgetContainer(): HTMLElement {
  if (!container) {
    container = document.createElement('div');
    container.className = 'check-human';
    document.body.append(container);
  }
  return container;
}

/** On the page from the start: screen readers tell only of changes in what they already know. */
const announcer = Object.assign(document.createElement('p'), { className: 'sr', role: 'status' });
if (document.body) document.body.append(announcer);
else addEventListener('DOMContentLoaded', () => document.body.append(announcer));

/**
 * Keeps the link's own nodes, not a copy, so the original label goes back exactly as it was.
 */
const contents = new WeakMap<HTMLElement, Node[]>();
function setBusy(link: HTMLAnchorElement, busy: boolean): void {
  const before = contents.get(link);
  if (busy) {
    // Must not run twice in a row, or the busy label would be stored as the original; the
    // aria-busy test in the click handler prevents that.
    contents.set(link, [...link.childNodes]);
    const icon = link.querySelector('svg')?.cloneNode(true);
    link.style.minWidth = `${link.offsetWidth}px`; // the shorter label must not shrink it
    link.ariaBusy = link.ariaDisabled = 'true';
    link.replaceChildren(...(icon ? [icon] : []), ` ${checking}`);
    announcer.textContent = checking;
  } else if (before) {
    contents.delete(link);
    link.style.minWidth = '';
    link.removeAttribute('aria-busy');
    link.removeAttribute('aria-disabled');
    link.replaceChildren(...before);
    announcer.textContent = '';
  }
}
