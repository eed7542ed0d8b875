/** No request can make the service send a longer prompt than this. */
export const MAX_PROMPT_CHARS = 40_000;

/** Puts the values into the template in one literal pass: nothing in a value has a special meaning or is looked at again. */
export const fillPrompt = (template: string, values: Record<string, unknown>) =>
  template.replace(/__([A-Z]+)__/g, (placeholder, name) => (Object.hasOwn(values, name) ? String(values[name]) : placeholder));
