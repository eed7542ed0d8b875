import { expect, test } from 'vitest';
import {
  cleanHttpUrl,
  googleMeetingUrl,
  icalMeetingUrl,
  looksLikeMeetingUrl,
  microsoftMeetingUrl,
} from '../../../desktop/calendars/meeting-link.ts';

test.each([
  [' HTTPS://Meet.Google.com/abc). ', 'https://meet.google.com/abc'],
  ['https://site.test/?a=1&amp;b=2', 'https://site.test/?a=1&b=2'],
  ['javascript:alert(1)', ''],
  ['file:///etc/passwd', ''],
  ['https://me:secret@meet.google.com/abc', ''],
  [`https://site.test/${'a'.repeat(4096)}`, ''],
  [undefined, ''],
])('cleaned: %s', (value, expected) => {
  expect(cleanHttpUrl(value)).toBe(expected);
});

test.each([
  ['https://zoom.us/j/1', true],
  ['https://notzoom.us/j/1', false],
  ['https://zoom.us.evil.test/j/1', false],
  ['https://discord.com/channels/1/2', true],
  ['https://discord.com/invite/1', false],
  ['https://app.slack.com/huddle/T1/C1', true],
  ['https://app.slack.com/client/T1', false],
])('%s is a meeting: %s', (url, expected) => {
  expect(looksLikeMeetingUrl(url)).toBe(expected);
});

test('structured fields may name any vendor, free text only a known one', () => {
  const vendor = 'https://video.vendor.test/room';
  const entryPoints = [
    { entryPointType: 'phone', uri: 'https://phone.test' },
    { entryPointType: 'video', uri: vendor },
  ];
  expect(googleMeetingUrl({ conferenceData: { entryPoints }, location: 'https://zoom.us/j/1' })).toBe(vendor);
  expect(googleMeetingUrl({ description: `pay <a href="${vendor}">here</a> or https://zoom.us/j/1` })).toBe('https://zoom.us/j/1');
  expect(microsoftMeetingUrl({ onlineMeetingUrl: vendor })).toBe(vendor);
  expect(microsoftMeetingUrl({ location: { displayName: vendor }, bodyPreview: null })).toBe('');
  expect(icalMeetingUrl({ url: vendor, description: 'https://docs.test/x' })).toBe('');
});
