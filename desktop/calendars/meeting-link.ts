/**
 * Which link of an invitation may be offered as "entrar". Anyone can write a description: a link found in free text
 * must be a known meeting provider's; only the fields that the calendar service fills itself may name any other.
 */
type Rule = (host: string, path: string) => boolean;
const host =
  (name: string, within = ''): Rule =>
  (h, path) =>
    h === name && path.includes(within);
const domain =
  (name: string): Rule =>
  (h) =>
    h === name || h.endsWith(`.${name}`);

const MEETING_PROVIDERS: Rule[] = [
  host('meet.google.com'),
  domain('zoom.us'),
  host('teams.microsoft.com'),
  host('teams.live.com'),
  domain('webex.com'),
  host('meet.jit.si'),
  domain('whereby.com'),
  domain('around.co'),
  host('discord.com', '/channels/'),
  host('app.slack.com', '/huddle/'),
];

const textOf = (value: unknown) => (value === undefined || value === null ? '' : String(value)).replace(/&amp;/gi, '&');

/** The link as it may be opened, or "" when it may not. */
export function cleanHttpUrl(value: unknown): string {
  const text = textOf(value).trim();
  if (!text || text.length > 4096) return '';
  try {
    const url = new URL(text.replace(/[),.;!?]+$/, ''));
    return /^https?:$/.test(url.protocol) && !url.username && !url.password ? url.href : '';
  } catch {
    return '';
  }
}

export function looksLikeMeetingUrl(value: unknown): boolean {
  const clean = cleanHttpUrl(value);
  if (!clean) return false;
  const { hostname, pathname } = new URL(clean);
  return MEETING_PROVIDERS.some((matches) => matches(hostname.toLowerCase(), pathname.toLowerCase()));
}

export const urlsFromText = (value: unknown): string[] =>
  (textOf(value).match(/https?:\/\/[^\s<>"']+/gi) ?? []).map(cleanHttpUrl).filter(Boolean);

const firstStructured = (values: unknown[]) => values.map(cleanHttpUrl).find(Boolean) ?? '';
const firstMeetingInText = (values: unknown[]) => values.flatMap(urlsFromText).find(looksLikeMeetingUrl) ?? '';

export function googleMeetingUrl(event: any): string {
  const entries = Array.isArray(event?.conferenceData?.entryPoints) ? event.conferenceData.entryPoints : [];
  const entryPoints = entries.filter((e: any) => e?.entryPointType === 'video' || e?.entryPointType === 'more').map((e: any) => e.uri);
  return firstStructured([event?.hangoutLink, ...entryPoints]) || firstMeetingInText([event?.location, event?.description]);
}

export const microsoftMeetingUrl = (event: any): string =>
  firstStructured([event?.onlineMeeting?.joinUrl, event?.onlineMeetingUrl]) ||
  firstMeetingInText([event?.location?.displayName, event?.bodyPreview]);

export const icalMeetingUrl = (event: any): string => firstMeetingInText([event?.url, event?.location, event?.description]);
