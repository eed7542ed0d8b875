/**
 * One press, one decision. After a decision the next thing to decide lies under the same pointer and the same key: the second
 * click of a double click and an Enter held down press nothing more.
 */

/** What may be pressed on and on, once a press began there: choices that only mark something, arrows that move a step, text. */
const ON_AND_ON = 'label, textarea, [role="radio"], [aria-pressed], .move';

export function guardPresses(): void {
  let began = false;
  const hear = (event: Event, again: boolean) => {
    const may = Boolean((event.target as Element).closest?.(ON_AND_ON));
    if (!again) began = may;
    else if (!began || !may) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  };
  addEventListener('click', (event) => hear(event, event.detail > 1), true);
  addEventListener('keydown', (event) => event.key === 'Enter' && hear(event, event.repeat), true);
}
