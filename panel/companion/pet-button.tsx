/** The pet itself: what lies round it, and what happens when it is clicked, dragged or played with. */
import type { RefObject } from 'react';
import type { CompanionProps } from '../page/companion-props.ts';
import { tr } from '../page/globals.ts';
import type { CursorLook, PlayPulse } from '../pets/contract.ts';
import { Pet } from '../pets/pet.tsx';
import { RewardBurst } from '../pets/pixel/reward-burst.tsx';
import { useBreath } from './use-breath.ts';
import type { useDrag } from './use-drag.ts';

interface PetButtonProps {
  page: CompanionProps;
  button: RefObject<HTMLButtonElement | null>;
  /**
   * The whole result of useDrag: `hands` are the pointer handlers spread on the button, `dragging`
   * its look, and `tookClick` sorts out clicks.
   */
  drag: ReturnType<typeof useDrag>;
  look: CursorLook | null;
  pulse: PlayPulse | null;
  hint: boolean;
  onEnter: () => void;
  onLeave: () => void;
  onArrow: () => void; // the keyboard's way to what a resting pointer opens
  onClick: () => void;
}

export function PetButton({ page, button, drag, look, pulse, hint, onEnter, onLeave, onArrow, onClick }: PetButtonProps) {
  const { accent, band, burst, choice, crackle, doneToday, kind, mood, openCount, pet3d, reward, tour } = page;
  // Only the pixel pet breathes. The class stays on until the animation ends, and onBreathEnd then
  // takes it off so that a later breath can start again.
  const { breathing, onBreathEnd } = useBreath(!pet3d);
  // Four filaments are drawn only if all three hold: the page allows crackling, the pet is
  // 'pevanto', and the band is 'charged' or 'imminent'.
  const crackles = crackle && kind === 'pevanto' && (band === 'charged' || band === 'imminent');
  // Releasing a drag can also produce a click, so `tookClick` is asked first and `onClick` runs
  // only if it says no. Animation ends bubble up from the children too, hence the check for the
  // name 'breath'. The pet's total is done plus open: 3 done and 2 open make 3 of 5.
  return (
    <button
      ref={button}
      type="button"
      className={`pet-hit${drag.dragging ? ' dragging' : ''}${breathing ? ' breath' : ''}`}
      aria-label={tr('abrir {a}; arraste para mover', { a: choice === 'luna' ? 'Luna' : 'Pevanto' })}
      title={tour >= 0 ? tr('clique para abrir · arraste para mover') : undefined}
      onClick={() => drag.tookClick() || onClick()}
      onAnimationEnd={(event) => event.animationName === 'breath' && onBreathEnd()}
      onKeyDown={(event) => event.key.startsWith('Arrow') && onArrow()}
      onPointerEnter={onEnter}
      onPointerLeave={onLeave}
      {...drag.hands}
    >
      {hint && <span className="wheel-hint">{tr('role para brincar')}</span>}
      <span className="pet-aura" />
      {crackles && [0, 1, 2, 3].map((i) => <i key={i} className={`filament f${i}`} />)}
      <Pet
        kind={kind}
        mood={mood}
        px={7}
        done={doneToday}
        total={doneToday + openCount}
        look={look}
        alert={band === 'imminent'}
        playPulse={pulse}
      />
      {burst && !pet3d && <RewardBurst accent={accent} intensity={reward} />}
      <span className="pet-shadow" />
    </button>
  );
}
