/** Line drawings of 24 × 24. */
const PATHS = {
  closest: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18M12 8a4 4 0 1 0 0 8 4 4 0 0 0 0-8',
  deadline: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18M12 7v5l3.5 2',
  stalled: 'M6 3h12M6 21h12M7 3c0 5 10 13 10 18M17 3c0 5-10 13-10 18',
  unblocks: 'M8.5 12h7M10 7H8a5 5 0 0 0 0 10h2M14 7h2a5 5 0 0 1 0 10h-2',
  deep: 'M12 2 18 9 12 22 6 9ZM6 9h12',
  waiting: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18M10 9v6M14 9v6',
  morning: 'M3 19h18M6 19a6 6 0 0 1 12 0M12 10V3M9 6l3-3 3 3',
  afternoon: 'M12 8a4 4 0 1 0 0 8 4 4 0 0 0 0-8M12 2v2M12 20v2M2 12h2M20 12h2M5 5l1.4 1.4M17.6 17.6 19 19M5 19l1.4-1.4M17.6 6.4 19 5',
  evening: 'M20 14A8.5 8.5 0 1 1 10 4a7 7 0 0 0 10 10Z',
  check: 'M5 12.5 10 17.5 19.5 7',
  spark: 'M12 3v4M12 17v4M3 12h4M17 12h4M5.6 5.6l2.8 2.8M15.6 15.6l2.8 2.8M5.6 18.4l2.8-2.8M15.6 8.4l2.8-2.8',
  arrow: 'M4 12h16M14 6l6 6-6 6',
};
/**
 * Taken from the table, so a new drawing extends the type by itself. The keys cover the values of
 * Reason and Block in data.ts, which can therefore be passed as names directly.
 */
export type IconName = keyof typeof PATHS;

/**
 * The viewBox stays at 24 while size changes, so the path scales with it. Screen readers skip the
 * drawing, so its meaning has to be in nearby text.
 */
export const Icon = ({ name, size = 15 }: { name: IconName; size?: number }) => (
  <svg className="icon" viewBox="0 0 24 24" width={size} height={size} aria-hidden="true">
    <path d={PATHS[name]} />
  </svg>
);
