/** The distraction warning: which sites can be marked, and when active time on them is worth a question. */
export { ACTIVE_IDLE_LIMIT_SECONDS, DEFAULT_THRESHOLD_MS, FocusDriftDetector } from './detector.ts';
export { startFocusSentinel } from './helper.ts';
export {
  DEFAULT_MINUTES,
  DEFAULT_SITES,
  MINUTE_CHOICES,
  normalizeMinutes,
  normalizeSites,
  SITE_CATALOG,
  safeSite,
  siteLabel,
} from './sites.ts';
