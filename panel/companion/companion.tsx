/** The pet's corner: the panel over it, and in the dock the pet with its ring, its balloon and the page's notice. */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { CompanionProps } from '../page/companion-props.ts';
import { brain, tr } from '../page/globals.ts';
import { Spoken } from '../page/spoken.tsx';
import { useValue } from '../page/state.ts';
import { BALLOONS } from './balloons.tsx';
import { PetButton } from './pet-button.tsx';
import { PetRing } from './ring.tsx';
import { mainRing, snoozeRing } from './ring-items.ts';
import { useCursorLook } from './use-cursor-look.ts';
import { useDrag } from './use-drag.ts';
import { useRegion } from './use-region.ts';
import { useRing } from './use-ring.ts';
import { useTray } from './use-tray.ts';
import { useWheelPlay } from './use-wheel-play.ts';
import { balloonNow } from './which-balloon.ts';

export function Companion(page: CompanionProps) {
  // The whole `page` is also passed on to the balloon, the ring's items and the pet, which pick
  // out what they need.
  const { band, children, choice, go, kind, layout, mobile, open, openCount, pet3d, speech, toast, tour } = page;
  const corner = useRef<HTMLDivElement>(null);
  const dock = useRef<HTMLDivElement>(null);
  // Shared by the cursor look, the wheel play and the ring, which gives focus back to it.
  const pet = useRef<HTMLButtonElement>(null);

  const ring = useRing();
  // The ring comes first because a drag closes it: useDrag calls `ring.close` when the pointer has
  // really moved.
  const drag = useDrag(ring.close);
  const look = useCursorLook(pet, !open);
  const wheel = useWheelPlay(pet, open && !mobile);
  const radar = useRadarNotice(page);
  // A time in milliseconds until which the inbox balloon waits; its "depois" button sets it to an
  // hour from now. 0 means no wait.
  const [inboxLaterUntil, inboxLater] = useState(0);
  useRegion(corner, dock);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the layout puts the pet in its corner
  useLayoutEffect(() => void dispatchEvent(new Event('pet-moved')), [layout.horizontal, layout.vertical]);
  useTray(kind, openCount);
  const { phase, overPet } = useValue(speech);
  // The 'asking' phase does not count as speaking, so by itself it doesn't hold the ring back.
  const speaking = overPet && phase !== 'asking';

  // The hook's state only says that the ring is wanted. It is drawn only if the panel is closed,
  // nothing is being dragged, no tour runs (`tour` below 0) and no speech is over the pet, and not
  // on the phone.
  const ringOpen = ring.state !== 'closed' && !open && !mobile && !drag.dragging && tour < 0 && !speaking;
  const items = ring.state === 'snooze' ? snoozeRing(ring.main, ring.close, brain.snoozePet) : mainRing(page, ring.close, ring.snooze);
  // Worked out after `ringOpen` and `speaking`, since the choice of balloon takes both into
  // account.
  const balloon = balloonNow(page, { radarNotice: radar.due, inboxLaterUntil, ringOpen, speaking });
  const Balloon = balloon && BALLOONS[balloon];

  // Flags that are off leave `false` in this list, or another falsy value, and the filter drops
  // them before the names are joined.
  const marks = [
    'companion',
    `u-${band}`,
    `pet-${choice}`,
    pet3d && 'pet-3d',
    layout.horizontal === 'right' && 'opens-right',
    layout.vertical === 'below' && 'opens-below',
    wheel.playing && 'pet-playing',
    mobile && 'on-phone',
  ];
  return (
    <div ref={corner} className={marks.filter(Boolean).join(' ')}>
      {children}
      <div ref={dock} className={ringOpen ? 'pet-dock ringed' : 'pet-dock'}>
        {toast}
        <Spoken>{Balloon && <Balloon key={balloon} page={page} answerRadar={radar.answer} inboxLater={inboxLater} />}</Spoken>
        <div className="pet-hitwrap">
          {ringOpen && (
            <PetRing
              items={items}
              layout={layout}
              byKeys={ring.byKeys}
              onEnter={ring.enterRing}
              onLeave={ring.leave}
              onClose={() => {
                // Focus may be on a ring button, which vanishes when the ring closes. Moving it to
                // the pet first keeps the keyboard user's place.
                pet.current?.focus();
                ring.close();
              }}
            />
          )}
          <PetButton
            page={page}
            button={pet}
            drag={drag}
            look={look}
            pulse={wheel.pulse}
            hint={wheel.hint}
            onEnter={ring.enterPet}
            onLeave={ring.leave}
            onArrow={ring.openByKeys}
            onClick={() => {
              ring.close();
              go.toggle();
            }}
          />
        </div>
      </div>
    </div>
  );
}

/** Said once: that the radar reads, and how to switch it off. */
function useRadarNotice({ mobile, say }: Pick<CompanionProps, 'mobile' | 'say'>) {
  const [due, setDue] = useState(false);
  useEffect(() => {
    // If the bridge lacks this method, `?.` skips the whole chain, `then` and `catch` included. A
    // failed call also leaves the notice hidden.
    brain
      .radarAviso?.()
      .then((is) => setDue(Boolean(is)))
      .catch(() => {});
  }, []);
  return {
    due,
    async answer(choice: 'ok' | 'desligar') {
      // The notice goes at once, before the bridge has answered.
      setDue(false);
      // A rejected call gives null and a missing method undefined; both are taken below as no
      // answer. For 'ok' the result doesn't matter.
      const answer = await brain.radarAvisoVisto?.(choice).catch(() => null);
      if (choice !== 'desligar') return;
      if (answer?.ok) return say(tr('Radar desligado. Dá pra ligar de novo em Ajustes → Privacidade.'));
      // On the desktop, an answer without `ok` means off for this run but not saved. On the phone
      // the same answer falls through to the lines below, as does no answer at all, and the notice
      // comes back.
      if (answer && !mobile) return say(tr('Radar desligado até eu abrir de novo: não consegui salvar os ajustes.'));
      setDue(true); // it still reads
      say(tr('Nada mudou: {a}', { a: tr('não consegui salvar os ajustes') }));
    },
  };
}
