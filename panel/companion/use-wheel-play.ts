/** While the panel is open, the mouse wheel over the pet plays with it. */
import { type RefObject, useEffect, useState } from 'react';
import { read, write } from '../page/storage.ts';
import type { PlayPulse } from '../pets/contract.ts';

const NOTCH = 100; // px that one step of a common wheel scrolls
const TURN = 24; // the turn it gives, half of the strongest
const PAUSE = 160; // a touch pad sends dozens of small steps: they count as one gesture
const PLAYING = 700;
const HINT = 4200;

const PX_PER_UNIT = [1, 34, 300]; // by the event's deltaMode: pixels, lines, pages

export function useWheelPlay(pet: RefObject<HTMLElement | null>, armed: boolean) {
  const [pulse, setPulse] = useState<PlayPulse | null>(null);
  const [playing, setPlaying] = useState(false);
  useEffect(() => {
    const element = pet.current;
    if (!armed || !element) return;
    let rolled = 0;
    let last = Number.NEGATIVE_INFINITY;
    let end: ReturnType<typeof setTimeout>;
    const play = (event: WheelEvent) => {
      event.preventDefault();
      const delta = Math.abs(event.deltaX) > Math.abs(event.deltaY) ? event.deltaX : event.deltaY;
      rolled += delta * (PX_PER_UNIT[event.deltaMode] ?? 1);
      if (!rolled || event.timeStamp - last < PAUSE) return;
      last = event.timeStamp;
      setPulse({ turn: (rolled / NOTCH) * TURN });
      rolled = 0;
      setPlaying(true);
      clearTimeout(end);
      end = setTimeout(() => setPlaying(false), PLAYING);
    };
    // React's own wheel listeners are passive and could not keep the page from scrolling.
    element.addEventListener('wheel', play, { passive: false });
    return () => {
      element.removeEventListener('wheel', play);
      clearTimeout(end);
      setPlaying(false);
    };
  }, [pet, armed]);
  return { pulse, playing, hint: useHint(armed) };
}

/** Said once: the first time that the panel stays open long enough to read it. */
function useHint(armed: boolean): boolean {
  const [hint, setHint] = useState(false);
  useEffect(() => {
    if (!armed || read('zalmir.wheelHintSeen', '1') !== null) return;
    setHint(true);
    const end = setTimeout(() => {
      setHint(false);
      write('zalmir.wheelHintSeen', '1');
    }, HINT);
    return () => {
      clearTimeout(end);
      setHint(false);
    };
  }, [armed]);
  return hint;
}
