/**
 * Draws a ring of four coloured strokes as inline SVG, hidden from screen readers because the
 * button's text names it.
 */
export function GoogleMark() {
  return (
    <svg width="17" height="17" viewBox="0 0 24 24" fill="none" strokeWidth="4.2" aria-hidden="true">
      <path stroke="#ea4335" d="M5 7.6A8.3 8.3 0 0 1 17.6 6" />
      <path stroke="#fbbc05" d="M5 16.4a8.3 8.3 0 0 1 0-8.8" />
      <path stroke="#34a853" d="M17.4 18.3A8.3 8.3 0 0 1 5 16.4" />
      <path stroke="#4285f4" d="M12.4 12h7.9a8.3 8.3 0 0 1-2.9 6.3" />
    </svg>
  );
}
