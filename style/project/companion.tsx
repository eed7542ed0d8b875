/** What both panel drafts share: the desktop they stand on, the pet in its dock, and its reward. */
import './companion.css';
import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type Band, type Face, PET_LIST, PETS, renderSprite } from './pets.ts';
import { TweakColor, TweakRadio, TweakSelect, TweakSlider, TweakToggle, useTweaks } from './tweaks-panel.tsx';

/**
 * One state object drives both the preview and its controls: tweakControls ties each widget to a
 * key of this type, so renaming a field here means renaming it there as well.
 */
interface CompanionTweaks {
  character: string;
  accent: string;
  crackle: boolean;
  urgencyDemo: string;
  gamify: 'subtle' | 'medium' | 'full';
  reward: number;
  theme: 'light' | 'dark';
}
export const useCompanionTweaks = () => useTweaks<CompanionTweaks>(TWEAK_DEFAULTS);

/** The control of one tweak. */
export function tweakControls([tweaks, setTweak]: ReturnType<typeof useCompanionTweaks>) {
  // K is fixed by the key that is passed, so value and onChange share that field's type, and a
  // toggle cannot be wired to the character's string by mistake.
  const control = <K extends keyof CompanionTweaks>(key: K, label: string) => ({
    label,
    value: tweaks[key],
    onChange: (value: CompanionTweaks[K]) => setTweak(key, value),
  });
  return {
    character: <TweakSelect {...control('character', 'Character')} options={PET_LIST.map((key) => [key, PETS[key]!.label])} />,
    accent: <TweakColor {...control('accent', 'Energy / accent')} options={['#e8b24e', '#dd7a52', '#9a78c8', '#4fa6a0', '#d65f7a']} />,
    crackle: <TweakToggle {...control('crackle', 'Plasma crackle')} />,
    // A function, unlike its neighbours, because the caller brings the label and the list of
    // urgencies; the other entries are finished elements.
    urgency: (label: string, options: readonly (readonly [string, string])[]) => (
      <TweakSelect {...control('urgencyDemo', label)} options={options} />
    ),
    gamify: <TweakRadio {...control('gamify', 'Game layer')} options={['subtle', 'medium', 'full']} />,
    reward: <TweakSlider {...control('reward', '‘Done!’ intensity')} min={0} max={10} />,
    theme: <TweakRadio {...control('theme', 'Theme')} options={['light', 'dark']} />,
  };
}

/** The burst and the happy face after something is done; the next one starts afresh. */
export function useReward(burstMs: number, cheerMs: number) {
  const [burst, setBurst] = useState(0); // 0 for none, else which
  const [cheer, setCheer] = useState(false);
  // Kept in a ref so the ids survive renders and storing them causes none.
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const reward = () => {
    // Timers of an earlier reward must go first. With a burstMs of 900, a second reward at 600 ms
    // would otherwise be put out at 900 ms, after 300 ms instead of its own 900.
    timers.current.forEach(clearTimeout);
    // Counting up rather than setting a flag gives a repeated burst a new number, which PetDock
    // uses as a key.
    setBurst((last) => last + 1);
    setCheer(true);
    timers.current = [setTimeout(() => setBurst(0), burstMs), setTimeout(() => setCheer(false), cheerMs)];
  };
  return { burst, cheer, reward };
}

export function PixelPet({ pet, mood, px = 6 }: { pet: string; mood: Face; px?: number }) {
  const host = useRef<HTMLDivElement>(null);
  // Runs before the browser paints, so the empty div is never seen. The sprite is drawn into the
  // div outside React, which is why the JSX gives it no children.
  useLayoutEffect(() => {
    renderSprite(host.current!, pet, mood, px);
  }, [pet, mood, px]);
  return <div className="sprite" ref={host} />;
}

function RewardBurst({ intensity }: { intensity: number }) {
  // Intensity 0 still gives 4 sparks, 5 gives 15 and 10 gives 26.
  const sparks = Math.round(4 + 2.2 * intensity);
  // Even steps around the circle, stopping short of 360 so that no spark lands on the first one; 4
  // sparks stand at 0, 90, 180 and 270 degrees. As the angles differ, they can serve as keys.
  const turns = Array.from({ length: sparks }, (_, k) => (k / sparks) * 360);
  return (
    <span className="burst" style={{ '--reach': `${30 + 7 * intensity}px` } as CSSProperties}>
      <b />
      {turns.map((turn, k) => (
        <i key={turn} className={k % 3 ? '' : 'white'} style={{ '--turn': `${turn}deg` } as CSSProperties} />
      ))}
    </span>
  );
}

interface DockProps {
  tweaks: CompanionTweaks;
  mood: Face;
  burst: number;
  label: string;
  onClick: () => void;
}
/**
 * Changing the key from one burst number to the next makes React mount a new RewardBurst, so its
 * animation restarts even when the previous one is still showing; 0 takes it away.
 */
export const PetDock = ({ tweaks, mood, burst, label, onClick }: DockProps) => (
  <button type="button" className="dock" aria-label={label} onClick={onClick}>
    <span className="aura" />
    {[1, 2, 3, 4].map((bar) => (
      <span className="filament" key={bar} />
    ))}
    <PixelPet pet={tweaks.character} mood={mood} px={7} />
    {burst > 0 && <RewardBurst key={burst} intensity={tweaks.reward} />}
    <span className="shadow" />
  </button>
);

/** A make-believe desktop with the companion in its corner. */
export function Stage({ tweaks, band, now, children }: { tweaks: CompanionTweaks; band: Band; now: Date; children: ReactNode }) {
  // Padding turns 9:05 into 09:05. The time comes from the now prop, so the clock moves on when
  // the caller passes a later date.
  const clock = [now.getHours(), now.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
  return (
    <div className={`desk ${tweaks.theme}`} style={{ '--accent': tweaks.accent } as CSSProperties}>
      <div className="menubar">
        <span>✦</span>
        <b>brivane</b>
        <time>{clock}</time>
      </div>
      <div className={`companion u-${band}${tweaks.crackle ? ' crackle' : ''}`}>{children}</div>
    </div>
  );
}
