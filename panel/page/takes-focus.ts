/** As a `ref`: the keyboard goes on here when the button that was pressed is gone. */
export const takesFocus = (element: HTMLElement | null) => {
  if (document.activeElement === document.body) element?.focus();
};
