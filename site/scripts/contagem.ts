/**
 * Counts what a visit did on this page, in numbers that belong to nobody: no cookie, no id, nothing typed.
 * Off on copies of the site, and for whoever asks not to be tracked.
 */
import { noTracking } from '../no-tracking.ts';
import type {} from '../page-globals.ts';
import { COUNTS, HOST } from '../settings.ts';

/**
 * Gathers counters in one row and posts it as JSON when the page is hidden or left. count() fills
 * in what is known at the start and adds the listeners; counterOf() names each click, and other
 * scripts report through two globals. send() starts a new row after each post, so a visitor who
 * comes back to the tab sends only what happened since.
 */
const PAGES = 'index recursos novidades privacidade termos privacy terms en_index en_features en_whats_new'.split(' ');
const MOST_SECONDS = 3600;
const LAST_STEP = 8;
const SEEN = 'pevanto-site-visto';

const page = pageKey(location.pathname);
// count() runs before hasNumber and PLACES further down have their values. That works because only
// later events read them; using either directly in its body would throw.
if (location.hostname === HOST && !noTracking() && PAGES.includes(page)) count();

/**
 * "/en/whats-new.html" becomes "en_whats_new", "/en/" becomes "en_index" and "/" becomes "index".
 * A path outside PAGES isn't counted.
 */
function pageKey(path: string): string {
  const key = path
    .replace(/^\/+/, '')
    .replace(/\.html$/, '')
    .replace(/\/+$/, '')
    .toLowerCase();
  if (!key) return 'index';
  return (key === 'en' ? 'en_index' : key.replace(/^en\//, 'en_')).replaceAll('-', '_');
}

function count(): void {
  let row: Record<string, number | boolean> = {};
  let visibleMs = 0;
  let since: number | null = null;
  let deepest = 0;
  // Looks up row at each call, so the global keeps working after send() has put a new object in
  // its place.
  const add = (name: string, n = 1) => {
    row[name] = Number(row[name] ?? 0) + n;
  };
  globalThis.pevantoConta = add;
  globalThis.pevantoPasso = (step) => {
    // Only the furthest step stays: 3 after 5 changes nothing, and 12 is kept as 8.
    const reached = Math.min(LAST_STEP, Math.trunc(step));
    if (reached > Number(row.site_demo_step_max ?? 0)) row.site_demo_step_max = reached;
  };

  add(`site_view_${page}`);
  row[`site_ref_${cameFrom(document.referrer)}`] = true;
  row.site_mobile = globalThis.matchMedia?.('(max-width: 700px)').matches ?? false;
  row.site_lang_en = !/^(pt|$)/i.test(navigator.language ?? '');
  try {
    // Read before it is written, or each first visit would look like a return. Storage can throw
    // where the browser blocks it.
    row.site_returning = localStorage.getItem(SEEN) === '1';
    localStorage.setItem(SEEN, '1');
  } catch {
    // not known
  }
  try {
    row.site_theme_luna = localStorage.getItem('pevanto-site-pet') === 'luna';
  } catch {
    // not known
  }

  const measureScroll = () => {
    const { scrollHeight } = document.documentElement;
    const way = scrollHeight - innerHeight;
    // With 2000 px to scroll, 1000 gives 50. A page that fits the window counts as 100, and the
    // maximum survives scrolling back up.
    deepest = Math.min(100, Math.max(deepest, way > 0 ? Math.round((100 * scrollY) / way) : 100));
  };
  const send = () => {
    // Leaving a page can fire both visibilitychange and pagehide. Without the early return, the
    // second call would measure the scroll again and post a row with nothing else in it.
    if (since !== null) visibleMs += Date.now() - since;
    else if (!visibleMs && !hasNumber(row)) return; // already told when the page was hidden
    since = null;
    measureScroll();
    if (visibleMs >= 1000) row.site_seconds = Math.min(MOST_SECONDS, Math.round(visibleMs / 1000));
    if (deepest > 0) row.site_scroll = deepest;
    if (!hasNumber(row)) return;
    const body = JSON.stringify({ counters: row });
    try {
      // keepalive lets the request outlive the page, and text/plain spares it a CORS preflight.
      // The inner catch takes a failed request, the outer one a call that throws at once.
      fetch(COUNTS, { method: 'POST', headers: { 'Content-Type': 'text/plain' }, body, keepalive: true }).catch(() => {});
    } catch {
      // a count is never worth an error
    }
    row = {};
    visibleMs = deepest = 0;
  };

  if (!document.hidden) since = Date.now();
  addEventListener('scroll', measureScroll, { passive: true });
  // Listens in the capture phase, so a click still counts when a handler further in stops it from
  // bubbling.
  document.addEventListener(
    'click',
    ({ target }) => {
      const name = counterOf((target as Element | null)?.closest?.('a, button, summary'));
      if (name) add(name);
    },
    true,
  );
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) send();
    else since = Date.now();
  });
  addEventListener('pagehide', send);
}

/**
 * Yes-or-no facts alone aren't worth a post; at least one number has to be there.
 */
const hasNumber = (row: object) => Object.values(row).some((value) => typeof value === 'number');

/** Only the kind of place, never the address. */
function cameFrom(referrer: string): 'direct' | 'search' | 'social' | 'other' {
  if (!referrer || referrer.startsWith(`${location.origin}/`) || referrer === location.origin) return 'direct';
  if (/(google|bing|duckduckgo|yahoo|ecosia|search)\./i.test(referrer)) return 'search';
  const social = /facebook|instagram|twitter|linkedin|reddit|whatsapp|telegram|youtube|tiktok|threads|bsky|discord/i;
  // Anchored to the start of the address, since names this short also turn up at the end of longer
  // hosts.
  const short = /^https?:\/\/(www\.)?(x\.com|t\.co|wa\.me|t\.me)(\/|$)/i;
  return social.test(referrer) || short.test(referrer) ? 'social' : 'other';
}

/** The first rule that fits decides. */
function counterOf(element: Element | null | undefined): string {
  if (!element) return '';
  const address = element.getAttribute('href') ?? '';
  const { id } = element;
  if (/[?&]hp=1(&|$)/.test(address)) return ''; // the robots' trap
  if (/pevanto-setup\.exe|\/api\/download\?os=win\b/.test(address)) return 'site_dl_win';
  if (/\.AppImage|\/api\/download\?os=linux\b/i.test(address)) return 'site_dl_linux';
  if (/\.apk/i.test(address)) return 'site_dl_android';
  if (id === 'float-a') return 'site_cta_float';
  if (id === 'new') return 'site_new_click';
  if (element.matches('summary')) {
    // A summary toggles its details after the click handlers have run, so open still has the
    // earlier state here.
    const details = element.parentElement as HTMLDetailsElement;
    if (details.open) return ''; // this click closes it
    return details.matches('#contato, .talk') ? 'site_contact_open' : 'site_faq_open';
  }
  const kind = element.getAttribute('data-pet');
  if (kind === 'luna' || kind === 'pevanto') return `site_pet_${kind}`;
  if (id === 'd-replay') return 'site_demo_replay';
  // Inside the demo the named parts come first and site_demo_other takes the rest, so a new part
  // needs its rule above that line.
  if (element.closest('#desk')) {
    if (id === 'd-pet') return 'site_demo_pet';
    if (element.hasAttribute('data-chk')) return 'site_demo_task';
    return element.hasAttribute('data-v') ? 'site_demo_tab' : 'site_demo_other';
  }
  if (element.closest('.lang')) return 'site_lang_switch';
  return PLACES.find(([place]) => place.test(address))?.[1] ?? '';
}

/**
 * Each pattern is tied to the end of the address: "/en/features.html" fits, while "/#baixar" fits
 * none and goes uncounted.
 */
const PLACES: [RegExp, string][] = [
  [/(recursos|features)(\.html)?$/, 'site_link_recursos'],
  [/(novidades|whats-new)(\.html)?$/, 'site_link_novidades'],
  [/(privacidade|privacy)(\.html)?$/, 'site_link_privacy'],
  [/(termos|terms)(\.html)?$/, 'site_link_terms'],
  [/^\/(en\/)?$|index(\.html)?$/, 'site_link_home'],
];
