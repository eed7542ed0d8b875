/** As a `ref`: what just opened scrolls itself into view, no further than needed. */
export const intoView = (element: Element | null) => element?.scrollIntoView({ block: 'nearest' });
