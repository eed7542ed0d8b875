/** Listeners by event, and a way to fire them. */
export class Events<T extends { [K in keyof T]: unknown[] }> {
  private listeners = new Map<keyof T, ((...args: any[]) => void)[]>();
  on = <E extends keyof T>(event: E, f: (...args: T[E]) => void) => {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), f as (...args: any[]) => void]);
  };
  fire = <E extends keyof T>(event: E, ...args: T[E]) => {
    for (const f of this.listeners.get(event) ?? []) f(...args);
  };
}
