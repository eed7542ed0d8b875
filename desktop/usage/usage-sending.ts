/** Sends the counts of closed days, where the person lets it happen; from a clone only when a developer asks for it. */
import { getLang } from '../../panel/i18n.ts';
import type { Post } from '../cloud/post.ts';
import { getProxyUrl } from '../cloud/service-address.ts';
import { errorText, messageOf } from '../files/error-text.ts';
import type { Settings } from '../files/settings-file.ts';
import { tryTo } from '../files/try-to.ts';
import { FROM_RADAR } from '../promises/promises.ts';
import type { Context } from '../requests/context.ts';
import { DAY } from '../time/durations.ts';
import type { PostReport, SendOptions } from './sending.ts';

/**
 * Two gates come first, the kind of installation and the person's setting; past them the state of
 * this moment is gathered and handed with the closed days to sendClosedDays. What comes back is
 * the list of confirmed days, and just those are forgotten. reportOver turns a failed post into an
 * ordinary answer, so the sending stops at that day and still writes what it had achieved.
 */
const TIMEOUT_MS = 15_000;

export type Sources = Pick<
  Context,
  'day' | 'ledger' | 'settings' | 'calendars' | 'radar' | 'speech' | 'dumps' | 'post' | 'log' | 'clock' | 'app'
>;

export function createUsageSending(
  c: Sources,
  sendClosedDays: (options: SendOptions) => Promise<{ sent: string[] }>,
  env: Record<string, string | undefined> = process.env,
) {
  return async function enviarSinais(): Promise<void> {
    try {
      const settings = c.settings.read();
      // Exactly '1' opens this gate, and even then the person's setting below still decides.
      if (!c.app.installed && env.PEVANTO_SEND_DEV_DATA !== '1') return;
      if (!c.settings.usageCountsOn(settings)) return;
      const { sent } = await sendClosedDays({
        proxyUrl: getProxyUrl(settings),
        anonId: c.app.anonId(),
        version: c.app.version,
        platform: c.app.platform,
        closedDays: c.day.getClosedDays(),
        gauges: gaugesNow(c),
        flags: flagsNow(c, settings),
        log: c.log,
        postImpl: reportOver(c.post),
        now: c.clock(),
      });
      if (sent.length) c.day.forgetClosedDays(sent);
    } catch (error) {
      // An error while gathering ends here too, before a row has left; the caller's promise still
      // resolves.
      c.log('signals ERRO', errorText(error));
    }
  };
}

export function reportOver(post: Post): PostReport {
  return async (proxyUrl, report) => {
    const address = `${proxyUrl}/api/signals`;
    if (!tryTo(() => new URL(address))) return { error: 'bad url' };
    try {
      const { status, text } = await post(address, report, TIMEOUT_MS, 'timeout');
      // The status comes last, so a body with its own httpStatus can't replace it. An HTML page
      // with status 502 gives no stored: true, so the sending logs http-502 and keeps the day.
      return { ...tryTo(() => JSON.parse(text)), httpStatus: status };
    } catch (error) {
      return { error: messageOf(error) === 'timeout' ? 'timeout' : 'network' };
    }
  };
}

function gaugesNow({ day, ledger, calendars, clock }: Sources) {
  const { commitments } = ledger.snapshot();
  // Without a dump the gauge is undefined, and rowsToSend drops it as not finite; a dump 30 hours
  // ago gives 1.
  const dumped = day.getCapturedAt();
  return {
    commitments_total: commitments.length,
    commitments_from_radar: commitments.filter((c) => c.origin === FROM_RADAR).length,
    commitments_open: ledger.openCommitments().length,
    days_since_dump: dumped ? Math.floor((clock() - dumped) / DAY) : undefined, // 0 would be today
    inbox_open: day.getInbox().length,
    calendars_count: calendars.readCalendars().filter((feed) => feed.enabled).length,
    accounts_count: calendars.accounts().filter((account) => account.enabled).length,
  };
}

/**
 * These are the settings as they stand at the sending, and rowsToSend puts them on every row, also
 * on one for a day long closed.
 */
function flagsNow({ settings: { consentOn }, calendars, radar, speech, dumps }: Sources, settings: Settings) {
  return {
    radar_on: radar.isOn(settings),
    calendar_on: [...calendars.readCalendars(), ...calendars.accounts()].some((calendar) => calendar.enabled),
    share_on: settings.share_data === true,
    focus_on: consentOn(settings, 'focus_guard_consent'),
    lang_en: getLang() === 'en',
    voice_ready: speech.status().modelReady,
    model_local: dumps.available(),
  };
}
