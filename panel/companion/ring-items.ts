/** What the ring's buttons say and do. */
import type { CompanionProps } from '../page/companion-props.ts';
import { stopwatch } from '../page/day-texts.ts';
import { tr, trn } from '../page/globals.ts';
import type { RingItem } from './ring.tsx';

type Needs = Pick<CompanionProps, 'focus' | 'go' | 'next' | 'nextMinutes' | 'openCount' | 'openMeeting' | 'ringMic' | 'toggleFocus'>;

const JOIN_FROM = 5; // minutes before a meeting

/** `close` shuts the ring at once, `hide` turns it into the times to hide for. */
export function mainRing(page: Needs, close: () => void, hide: () => void): RingItem[] {
  const { focus, go, next, nextMinutes, openCount, openMeeting, ringMic, toggleFocus } = page;
  // Closes the ring before acting. Two buttons go without it and leave the ring open: 'hide',
  // which changes the ring's content, and a focus under way, which can be paused and continued in
  // place.
  const then = (act: () => void) => () => {
    close();
    act();
  };
  // The order here is the order along the arc. The 'focus' key is used both for the running
  // stopwatch and for the invitation to choose a task. 'join' needs a link and known minutes: it
  // appears at 5 but not at 6, and stays for negative values, as nothing sets a lower limit.
  const items: (RingItem | false)[] = [
    { key: 'hide', icon: 'hide', label: tr('esconder um tempo'), act: hide },
    { key: 'dump', icon: 'dump', label: tr('despejar escrevendo'), act: then(() => go.show('capture')) },
    ringMic === 'panel'
      ? { key: 'mic', icon: 'mic', label: tr('despejar falando'), act: then(go.listen) }
      : { key: 'mic', icon: 'mic', label: tr('falar agora (eu anoto)'), act: then(go.speakNow) },
    focus && !focus.finished
      ? {
          key: 'focus',
          text: stopwatch(focus.left),
          label: focus.running ? tr('pausar o foco') : tr('continuar o foco'),
          on: focus.running,
          act: toggleFocus,
        }
      : { key: 'focus', icon: 'focus', label: tr('foco: escolha a tarefa'), act: then(() => go.show('now')) },
    {
      key: 'today',
      icon: 'today',
      label: trn(openCount, 'hoje · {n} aberta', 'hoje · {n} abertas'),
      act: then(() => go.show('now')),
    },
    Boolean(next?.joinUrl) &&
      nextMinutes !== null &&
      nextMinutes <= JOIN_FROM && {
        key: 'join',
        icon: 'video',
        label: `${tr('entrar: ')}${next!.summary || tr('reunião')}`,
        on: true,
        act: then(() => void openMeeting(next!)),
      },
    { key: 'gear', icon: 'gear', label: tr('ajustes'), act: then(() => go.showArea('menu')) },
  ];
  // Takes out the `false` that stands for 'join' when it doesn't apply, so that ringPlaces spreads
  // only real buttons.
  return items.filter((item) => item !== false);
}

/**
 * `back` returns to the main ring, while the three times close it.
 */
export function snoozeRing(back: () => void, close: () => void, snooze?: (time: number | 'tomorrow') => void): RingItem[] {
  // Numbers are minutes; 'tomorrow' is passed on as a word for the receiver to work out. If
  // `snooze` is absent, the ring just closes.
  const hideFor = (time: number | 'tomorrow') => () => {
    close();
    snooze?.(time);
  };
  return [
    { key: 'back', icon: 'back', label: tr('voltar'), act: back },
    { key: 's15', text: tr('15m'), label: tr('esconder por 15 minutos'), act: hideFor(15) },
    { key: 's60', text: tr('1h'), label: tr('esconder por 1 hora'), act: hideFor(60) },
    { key: 'stom', text: tr('amanhã'), label: tr('esconder até amanhã (8h)'), act: hideFor('tomorrow') },
  ];
}
