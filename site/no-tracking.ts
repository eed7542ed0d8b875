/** The browser asks not to be followed. */
export function noTracking(): boolean {
  const { globalPrivacyControl, doNotTrack } = navigator as Navigator & { globalPrivacyControl?: boolean };
  return Boolean(globalPrivacyControl) || doNotTrack === '1' || (globalThis as { doNotTrack?: string }).doNotTrack === '1';
}
