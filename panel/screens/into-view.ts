/** As a `ref`: what just opened scrolls itself into view, no further than needed. */
export const intoView = (element: Element | null) => element?.scrollIntoView({ block: 'nearest' });

/** As a `ref`: what somebody looked for is there, and the keyboard goes on from it. */
export function goThere(element: HTMLElement | null) {
  element?.focus({ preventScroll: true });
  intoView(element);
}
