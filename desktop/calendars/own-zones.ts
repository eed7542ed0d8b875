/**
 * Meetings in time zones that a calendar names in its own way, such as "/mozilla.org/20050126_1/Europe/Berlin" or "Berlin":
 * by the known name at the end, otherwise by the calendar's own definition.
 */
import { DAY, HOUR, MINUTE, SECOND } from '../time/durations.ts';
import { endOf, occurrences, ruleOf } from './repeats.ts';
import { instantOf, isZoneName, type Zone } from './zones.ts';

const DATE = /^(DTSTART|RECURRENCE-ID|EXDATE)((?:;.*)?):(\d{8}T\d{6})[ \t]*$/gim;
const NAMED = /;TZID=("[^"]*"|[^;]*)/i;
/** The parser knows these. */
const OF_WINDOWS = /Standard Time$/;
const SINCE_LAST_CHANGE = 800 * DAY;

/** What a definition's clocks showed from an instant on, or before any. */
interface Change {
  at: number;
  ahead: number;
}

/** Reads the zones of one calendar; `to` is the last instant that matters. */
export function createOwnZones(definitions: string[], to: number) {
  const byName = new Map(definitions.map((definition) => [nameIn(definition), definition]));
  const [first = ''] = byName.keys();
  const known = new Map<string, Zone>();

  function zoneOf(name: string): Zone {
    const definition = byName.get(name);
    const zone = known.get(name) ?? knownEnd(name) ?? (definition && clockOf(definition, to)) ?? name;
    known.set(name, zone);
    return zone;
  }

  /** An event's text as the parser understands it, and the zone whose clock a series keeps, if only this calendar knows that one. */
  return function inKnownZones(event: string): { text: string; zone?: Zone } {
    let own: Zone | undefined;
    const text = event.replace(DATE, (_, field: string, parameters: string, date: string) => {
      const name = (NAMED.exec(parameters)?.[1] ?? first).replaceAll('"', '');
      const zone = zoneOf(name);
      if (typeof zone === 'string') return zone ? `${field};TZID="${zone}":${date}` : `${field}:${date}`;
      const at = instantOf(wallOf(date), zone);
      if (Number.isNaN(at)) return ''; // the 32nd
      if (field.toUpperCase() === 'DTSTART') own = zone;
      return `${field}:${written(at)}`;
    });
    return { text, zone: own };
  };
}

const nameIn = (definition: string) => /^TZID.*?:(.+)/im.exec(definition)?.[1]?.replaceAll('"', '').trim() ?? '';

function knownEnd(name: string): string | undefined {
  if (OF_WINDOWS.test(name)) return name;
  const parts = name.split('/').slice(-3); // "America/Argentina/Ushuaia"
  return parts.map((_, i) => parts.slice(i).join('/')).find(isZoneName);
}

const wallOf = (date: string) => Date.parse(date.replace(/(....)(..)(..)T(..)(..)(..)/, '$1-$2-$3T$4:$5:$6Z'));
const written = (at: number) => new Date(at).toISOString().replace(/[-:]|\.\d+/g, '');

/** Undefined for a definition without an offset. */
function clockOf(definition: string, to: number): Zone | undefined {
  const changes = definition
    .split(/^BEGIN:(?:STANDARD|DAYLIGHT)/im)
    .slice(1)
    .flatMap((part) => changesOf(part, to))
    .sort((a, b) => a.at - b.at);
  const [earliest] = changes;
  return earliest && ((at) => at + (changes.findLast((change) => change.at <= at) ?? earliest).ahead);
}

function changesOf(part: string, to: number): Change[] {
  const fieldOf = (name: string) => new RegExp(`^${name}\\b.*?:(.*)`, 'im').exec(part)?.[1]?.trim() ?? '';
  const [before, ahead] = [offsetOf(fieldOf('TZOFFSETFROM')), offsetOf(fieldOf('TZOFFSETTO'))];
  const start = wallOf(fieldOf('DTSTART')) - before;
  if (Number.isNaN(start + ahead)) return [];
  const rule = ruleOf(fieldOf('RRULE'));
  const zone: Zone = (at) => at + before;
  const last = Math.min(to, endOf(rule.until, zone));
  return [start, ...occurrences(rule, start, zone, last - SINCE_LAST_CHANGE, last)].map((at) => ({ at, ahead }));
}

/** "+0530", for old times also with seconds. */
function offsetOf(text: string): number {
  const [, sign, hours, minutes, seconds = 0] = /^([+-])(\d\d)(\d\d)(\d\d)?$/.exec(text) ?? [];
  const length = Number(hours) * HOUR + Number(minutes) * MINUTE + Number(seconds) * SECOND;
  return sign === '-' ? -length : length;
}
