/** As a `ref`: what just opened scrolls itself into view, no further than needed. */
export const intoView = (element: Element | null) => element?.scrollIntoView({ block: 'nearest' });

/** As a `ref`: the keyboard goes on here when the button that was pressed is gone. */
export const takesFocus = (element: HTMLElement | null) => {
  if (document.activeElement === document.body) element?.focus();
};
