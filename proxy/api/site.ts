/** POST /api/site: what one visit did on one page of the product's site, as numbers that belong to nobody. */
import { names } from '../lib/counts.ts';
import { databaseSettings } from '../lib/database.ts';
import { type Fields, fieldsOf, postEndpoint } from '../lib/http.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';
import { type CounterRow, knownCounts, storeSignals } from './signals.ts';

const limiter = createRateLimiter({ maxRequests: 60 });
/**
 * Text beyond this many characters is cut before parsing; an object cut short is no longer valid
 * JSON, so read returns no fields.
 */
const MAX_TEXT = 4000;

export const PAGES = names('index recursos novidades privacidade termos privacy terms en_index en_features en_whats_new');
/** Name → the highest value accepted. */
export const COUNTERS: Record<string, number> = {
  ...Object.fromEntries(PAGES.map((page) => [`site_view_${page}`, 1])),
  site_seconds: 3600,
  site_scroll: 100,
  site_dl_win: 20,
  site_dl_linux: 20,
  site_dl_android: 20,
  site_cta_float: 20,
  site_new_click: 20,
  site_link_recursos: 20,
  site_link_novidades: 20,
  site_link_privacy: 20,
  site_link_terms: 20,
  site_link_home: 20,
  site_lang_switch: 20,
  site_demo_step_max: 8,
  site_demo_pet: 200,
  site_demo_task: 200,
  site_demo_tab: 200,
  site_demo_other: 200,
  site_demo_replay: 20,
  site_pet_luna: 20,
  site_pet_pevanto: 20,
  site_faq_open: 50,
  site_contact_open: 20,
  site_feedback_sent: 5,
};
export const FLAGS = names(`
  site_mobile site_lang_en site_returning site_theme_luna site_ref_search site_ref_social site_ref_direct site_ref_other
`);

/**
 * Object.entries gives the pairs of name and limit that knownCounts expects: a site_scroll of 100
 * is kept, 101 is dropped.
 */
export const cleanSiteCounters = (raw: unknown): CounterRow['counters'] => knownCounts(raw, Object.entries(COUNTERS), FLAGS);

const BRAZIL = new Intl.DateTimeFormat('en-CA', { timeZone: 'America/Sao_Paulo', year: 'numeric', month: '2-digit', day: '2-digit' });
/** The visitors' day: an evening in Brazil is already the next day in UTC. */
export function dayInBrazil(moment: Date | number = Date.now()): string {
  // At 01:30 UTC on the 11th it is 22:30 on the 10th in São Paulo, so the 10th is returned. The
  // next line falls back to the UTC day if the locale's format is not year-month-day.
  const day = BRAZIL.format(moment);
  return /^\d{4}-\d{2}-\d{2}$/.test(day) ? day : new Date(moment).toISOString().slice(0, 10);
}

async function keepVisit({ counters: raw }: Fields) {
  const counters = cleanSiteCounters(raw);
  // Tested after cleaning, so a visit with only unknown names or refused values adds no row; a
  // kept 0 or false is enough for one.
  if (!Object.keys(counters).length) return { ok: true, stored: false, reason: 'empty' };
  const database = databaseSettings();
  if (!database) return { ok: true, stored: false, reason: 'not-configured' };
  // Only the counters come from the request; the day is the server's clock read in Brazil's time
  // zone, and the platform is fixed.
  const row: CounterRow = { anon_id: null, app_version: null, platform: 'site', day: dayInBrazil(), counters };
  return { ok: true, ...(await storeSignals({ row, ...database })) };
}

/** A closing page can send plain text only. */
function read(body: unknown): Fields {
  try {
    return fieldsOf(typeof body === 'string' ? JSON.parse(body.slice(0, MAX_TEXT)) : body);
  } catch {
    // postEndpoint rethrows whatever is not a Refusal, so a SyntaxError must end here; the empty
    // fields then make keepVisit answer with the reason "empty".
    return {};
  }
}

const siteHandler = Object.assign(postEndpoint(limiter, keepVisit, read), {
  _clean: cleanSiteCounters,
  _dayInBrazil: dayInBrazil,
  _resetRateLimitForTests: limiter.reset,
});
export default siteHandler;
