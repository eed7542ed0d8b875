/**
 * Small controls that the design tool shows over a page in its preview frame.
 * The tool opens and closes the panel by window messages, and writes each change into the page's own file.
 */
import './tweaks-panel.css';
import { type PointerEvent, type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';

declare global {
  const TWEAK_DEFAULTS: any; // in the page's file, between EDITMODE-BEGIN and EDITMODE-END
  interface Window {
    __applyTweaks?: (tweaks: any) => void;
  }
}

/**
 * Without a frame around the page, window.parent is the window itself, so the message comes back
 * here; the panel's listener ignores the types sent by this module.
 */
const tell = (type: string, more = {}) => window.parent.postMessage({ type, ...more }, '*');

/**
 * The defaults count at the first render only. A change may be one key with its value or a partial
 * object, and both become one edits object: set('size', 4) gives { size: 4 }. That object then
 * goes to the state, the tool and the window's listeners.
 */
export function useTweaks<T extends object>(defaults: T) {
  const [values, setValues] = useState(defaults);
  const set = useCallback(<K extends keyof T>(change: K | Partial<T>, value?: T[K]) => {
    const edits = typeof change === 'object' ? change : { [change]: value };
    // Merging into the latest state lets two calls before one render both count: from { a: 1, b: 1
    // }, set('a', 2) and set('b', 3) end at { a: 2, b: 3 }.
    setValues((before) => ({ ...before, ...edits }));
    tell('__edit_mode_set_keys', { edits });
    // Listeners run at once, perhaps before React has drawn the new values, and get just the
    // changed keys.
    window.dispatchEvent(new CustomEvent('tweakchange', { detail: edits }));
  }, []);
  return [values, set] as const;
}

export function TweaksPanel({ title, children }: { title: string; children: ReactNode }) {
  const [open, setOpen] = useState(false);
  const [place, setPlace] = useState({ left: 16, bottom: 16 });
  const panel = useRef<HTMLElement>(null);
  useEffect(() => {
    const listen = ({ data, source }: MessageEvent) => {
      if (source !== window.parent) return;
      if (data?.type === '__activate_edit_mode') setOpen(true);
      if (data?.type === '__deactivate_edit_mode') setOpen(false);
    };
    // Listen first, announce second: the tool may answer the announcement with an activation,
    // which would be lost without a listener.
    window.addEventListener('message', listen);
    tell('__edit_mode_available');
    return () => window.removeEventListener('message', listen);
  }, []);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // at each render. The place is kept while the panel is closed.
  if (!open) return null;

  const drag = (event: PointerEvent) => {
    // Bit 1 is the primary button. Capture is taken only when the press lands on the header
    // itself, so a press on the close button doesn't drag.
    if (!(event.buttons & 1) || !event.currentTarget.hasPointerCapture(event.pointerId)) return;
    const { offsetWidth, offsetHeight } = panel.current!;
    // The outer max decides when the panel is larger than the window: inside(50, -40) is 0, which
    // keeps the left or bottom edge in view.
    const inside = (value: number, room: number) => Math.max(0, Math.min(value, room));
    // The bottom distance grows upwards while movementY grows downwards, hence the minus: a move
    // of 5 down takes bottom from 16 to 11.
    setPlace(({ left, bottom }) => ({
      left: inside(left + event.movementX, innerWidth - offsetWidth),
      bottom: inside(bottom - event.movementY, innerHeight - offsetHeight),
    }));
  };
  const close = () => {
    // Closing from the page has to be reported; when the tool itself closes the panel, nothing is
    // sent back.
    setOpen(false);
    tell('__edit_mode_dismissed');
  };
  return createPortal(
    <aside className="tweaks" ref={panel} style={place} aria-label={title}>
      <header
        onPointerDown={(event) => event.target === event.currentTarget && event.currentTarget.setPointerCapture(event.pointerId)}
        onPointerMove={drag}
      >
        {title}
        <button type="button" aria-label="close" onClick={close}>
          ×
        </button>
      </header>
      <div>{children}</div>
    </aside>,
    document.body,
  );
}

interface Control<T> {
  label: string;
  value: T;
  onChange: (value: T) => void;
}

export const TweakSection = ({ label }: { label: string }) => <h4>{label}</h4>;

export const TweakSlider = ({
  label,
  value,
  min,
  max,
  step = 1,
  unit = '',
  onChange,
}: Control<number> & { min: number; max: number; step?: number; unit?: string }) => (
  <label>
    {label}
    <span>
      {value}
      {unit}
    </span>
    <input type="range" {...{ min, max, step, value }} onChange={(event) => onChange(event.target.valueAsNumber)} />
  </label>
);

export const TweakToggle = ({ label, value, onChange }: Control<boolean>) => (
  <label>
    {label}
    <input type="checkbox" checked={value} onChange={(event) => onChange(event.target.checked)} />
  </label>
);

export const TweakSelect = ({
  label,
  value,
  options,
  onChange,
}: Control<string> & { options: readonly (readonly [value: string, label: string])[] }) => (
  <label>
    {label}
    <select value={value} onChange={(event) => onChange(event.target.value)}>
      {options.map(([key, text]) => (
        <option key={key} value={key}>
          {text}
        </option>
      ))}
    </select>
  </label>
);

/** One button a choice. */
function Choice<T>({ label, value, options, onChange, show }: Control<T> & { options: readonly T[]; show: (option: T) => ReactNode }) {
  // Options are compared as text, so two separate lists with the same colours match: ['#fff',
  // '#000'] becomes '#fff,#000'. The same text is the React key, so options must differ in it.
  return (
    <fieldset>
      <legend>{label}</legend>
      {options.map((option) => (
        <button
          type="button"
          key={String(option)}
          aria-label={String(option)}
          aria-pressed={String(option) === String(value)}
          onClick={() => onChange(option)}
        >
          {show(option)}
        </button>
      ))}
    </fieldset>
  );
}

export const TweakRadio = <T extends string>(props: Control<T> & { options: readonly T[] }) => (
  <Choice {...props} show={(option) => option} />
);

/** Each option is a colour, or a list of colours on one card. */
export const TweakColor = <T extends string | readonly string[]>(props: Control<T> & { options: readonly T[] }) => (
  <Choice
    {...props}
    show={(option) => [option].flat().map((colour) => <i key={String(colour)} style={{ background: String(colour) }} />)}
  />
);
