/** POST /api/signals: one closed day of anonymous counts. Nothing but known names with numbers or yes/no is stored. */
import { type Database, databaseSettings, insertRow, networkReason, type Stored } from '../lib/database.ts';
import { type Fields, isRecord, postEndpoint, textOf } from '../lib/http.ts';
import { createRateLimiter } from '../lib/rate-limit.ts';

const limiter = createRateLimiter({ maxRequests: 30 });
export const names = (list: string) => list.trim().split(/\s+/);

export const COUNTERS = names(`
  tasks_today tasks_done tasks_pending tasks_parked max_roll_days commitments_total commitments_from_radar commitments_open
  radar_observed radar_candidates radar_created triage_kept triage_parked triage_dropped triage_done split_used see_all_used
  days_since_dump

  tasks_completed tasks_carried radar_kept radar_retried_ok radar_expired radar_errors ai_errors calendar_failing_max
  radar_helper_restarts data_problems

  inbox_added inbox_today inbox_parked inbox_dropped inbox_done inbox_expired today_capped inbox_open

  priority_used voice_used voice_errors voice_model_ready

  focus_warned focus_work focus_break focus_return focus_ignored

  app_started pet_visible_min panel_opened pet_hidden ring_used dump_used dump_degraded capture_hotkey_used update_available
  update_downloaded update_errors update_idle_install update_boot_install renderer_crashed renderer_errors radar_from_whatsapp
  radar_from_email radar_from_chat

  done_box done_row done_menu done_focus day_complete tab_hoje tab_despejar tab_revisar tab_ajustes palette_used sprint_started
  sprint_finished tour_done tour_skipped ring_hide ring_dump ring_mic ring_focus ring_today ring_join ring_gear radar_from_discord
  radar_ok_whatsapp radar_no_whatsapp radar_ok_email radar_no_email radar_ok_chat radar_no_chat radar_ok_discord radar_no_discord
  radar_judged radar_judge_promise radar_judge_right radar_judge_vague radar_judge_due radar_judge_score

  app_open_min feedback_sent voice_seconds sec_appearance sec_calendar sec_feedback sec_help sec_phone sec_privacy sec_release
  look_pevanto_3d look_pevanto_pixel look_luna_3d look_luna_pixel radar_from_telegram radar_from_sms radar_from_social
  radar_ok_telegram radar_no_telegram radar_ok_sms radar_no_sms radar_ok_social radar_no_social radar_notice_ok radar_notice_off
  bubble_tapped bubble_moved bubble_hidden a11y_connected widget_added widget_removed widget_tapped widget_asked model_crashed
  radar_reader_crashed a11y_consent_yes a11y_consent_no radar_unconfirmed voice_crashed radar_local_en radar_contexto
  radar_vocativo radar_edited dump_local dump_local_en radar_varias radar_from_any radar_ok_any radar_no_any

  calendars_count accounts_count
`);
export const FLAGS = names(`
  radar_on calendar_on share_on day_closed focus_on lang_en a11y_on bubble_on widget_on voice_ready model_local
`);

export interface CounterRow {
  anon_id: string | null;
  app_version: string | null;
  platform: string | null;
  day: string | null;
  counters: Record<string, number | boolean>;
}

const amount = (value: unknown) => (value === undefined || typeof value === 'object' ? (value === null ? 0 : Number.NaN) : Number(value));

/** What is known stays: numbers up to each name's highest value, and yes/no. */
export function knownCounts(raw: unknown, highest: Iterable<readonly [string, number]>, flags: string[]): CounterRow['counters'] {
  const kept: CounterRow['counters'] = {};
  if (!isRecord(raw)) return kept;
  for (const [name, most] of highest) {
    const value = Object.hasOwn(raw, name) ? amount(raw[name]) : Number.NaN;
    if (value >= 0 && value <= most) kept[name] = Math.round(value);
  }
  for (const name of flags) if (Object.hasOwn(raw, name) && typeof raw[name] === 'boolean') kept[name] = raw[name];
  return kept;
}
const HIGHEST = COUNTERS.map((name) => [name, 100_000] as const);
export const cleanCounters = (raw: unknown) => knownCounts(raw, HIGHEST, FLAGS);

const shaped = (value: unknown, shape: RegExp) => (shape.test(textOf(value)) ? textOf(value) : null);
export const counterRow = ({ anonId, version, platform, day, counters }: Fields): CounterRow => ({
  anon_id: shaped(anonId, /^[0-9a-f-]{36}$/i),
  app_version: shaped(version, /^\d+\.\d+\.\d+$/),
  platform: shaped(platform, /^(win32|linux|darwin|android)$/),
  day: shaped(day, /^\d{4}-\d{2}-\d{2}$/),
  counters: cleanCounters(counters),
});

export async function storeSignals({ row, ...database }: { row: CounterRow } & Database): Promise<Stored> {
  try {
    const answer = await insertRow('signals', row, database);
    if (answer.ok) return { stored: true };
    console.error('signals insert failed', answer.status);
    return { stored: false, reason: `http-${answer.status}` };
  } catch (error) {
    return { stored: false, reason: networkReason(error) };
  }
}

const endpoint = postEndpoint(limiter, async (fields) => {
  const database = databaseSettings();
  if (!database) return { ok: true, stored: false, reason: 'not-configured' };
  return { ok: true, ...(await storeSignals({ row: counterRow(fields), ...database })) };
});

const signalsHandler = Object.assign(endpoint, {
  _cleanCounters: cleanCounters,
  _storeSignals: storeSignals,
  _resetRateLimitForTests: limiter.reset,
});
export default signalsHandler;
