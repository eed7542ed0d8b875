/** The sites that can be marked as distracting, and how the settings about them are read. */
export const SITE_CATALOG = [
  { id: 'youtube', label: 'YouTube' },
  { id: 'instagram', label: 'Instagram' },
  { id: 'tiktok', label: 'TikTok' },
  { id: 'reddit', label: 'Reddit' },
  { id: 'x', label: 'X (Twitter)' },
  { id: 'facebook', label: 'Facebook' },
  { id: 'twitch', label: 'Twitch' },
  { id: 'kwai', label: 'Kwai' },
  { id: 'pinterest', label: 'Pinterest' },
  { id: 'linkedin', label: 'LinkedIn' },
];
export const DEFAULT_SITES = ['youtube', 'instagram', 'tiktok', 'reddit', 'x', 'facebook'];
export const MINUTE_CHOICES = [10, 20, 30, 45];
export const DEFAULT_MINUTES = 30;

/** The id of a known site, or "". */
export function safeSite(value: unknown): string {
  const id = String(value ?? '').toLowerCase();
  return SITE_CATALOG.some((site) => site.id === id) ? id : '';
}

export function siteLabel(value: unknown): string {
  return SITE_CATALOG.find((site) => site.id === safeSite(value))?.label ?? '';
}

/** The marked sites in the catalogue's order. Nobody chose yet: the usual ones; an empty list stays empty. */
export function normalizeSites(value: unknown): string[] {
  if (!Array.isArray(value)) return [...DEFAULT_SITES];
  const marked = value.map(safeSite);
  return SITE_CATALOG.map((site) => site.id).filter((id) => marked.includes(id));
}

export function normalizeMinutes(value: unknown): number {
  const minutes = Number(value);
  return MINUTE_CHOICES.includes(minutes) ? minutes : DEFAULT_MINUTES;
}
