/** What the design tool can change on the pages with the 96-pixel mascot: its colours, its ring, its temper. */
import { useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { TweakColor, TweakSection, TweakSlider, TweaksPanel, useTweaks } from '../tweaks-panel.tsx';
import { drawChips, mascots, redraw } from './card.ts';
import type { Rows } from './grid.ts';
import { type Look, PALETTES, type Palette, type PaletteName } from './palettes.ts';
import { framesOf, type MascotSprite } from './sprites.ts';
import type { Frame } from './styles.ts';

interface MascotTweaks {
  palette: PaletteName;
  tilt: number;
  energy: number;
}
/** A sprite with what draws and colours it anew. */
type Tweaked = readonly [pet: MascotSprite, draw: (frame: Frame, tilt: number) => Rows, colours: (look: Look) => Palette];

/**
 * Fields that are missing take the defaults, not the values last applied: passing just an energy
 * of 8 also sets the dourado palette and a tilt of -20.
 */
function applyTweaks({ palette, tilt = -20, energy = 4 }: Partial<MascotTweaks>, sprites: readonly Tweaked[]): void {
  // A missing or unknown name falls back to dourado.
  const look = PALETTES[palette!] ?? PALETTES.dourado;
  for (const [pet, draw, colours] of sprites) {
    pet.frames = framesOf((frame) => draw(frame, tilt));
    pet.pal = { ...colours(look) };
    pet.face = look.faceK;
    // Written in place, which is why `sprite` gives each mascot its own copy.
    pet.facePal.k = look.faceK;
    if (pet.facePal.K) pet.facePal.K = look.faceK2;
  }
  const page = document.documentElement.style;
  page.setProperty('--accent', look.accent);
  // Energy 4 gives a depth of 5px, a period of 3.80s and 2 dance loops.
  page.setProperty('--depth', `${Math.round((1.5 + 0.875 * energy) * 10) / 10}px`);
  page.setProperty('--period', `${Math.max(1.4, 5.2 - 0.35 * energy).toFixed(2)}s`);
  // Both blink values shrink as energy grows and stop at 800, the base from energy 8.5 on and the
  // spread from 10. Energy 4 gives 2600 and 3200.
  window.__blinkBase = Math.max(800, 4200 - 400 * energy);
  window.__blinkSpread = Math.max(800, 4800 - 400 * energy);
  window.__danceLoops = Math.max(1, Math.round(energy / 2.5));
  // Comes after the loop, when every sprite has its new frames and colours.
  mascots.forEach(redraw);
  mascots.forEach(drawChips);
}

/**
 * Stands for a palette in the picker. `choose` finds the name again by comparing these three
 * colours, so their order must stay the same and no two palettes may share all three.
 */
const swatch = ({ p64 }: Look) => [p64.o!, p64.s!, p64.e!];

function TweaksApp({ apply }: { apply: (tweaks: MascotTweaks) => void }) {
  const [tweaks, setTweak] = useTweaks<MascotTweaks>(TWEAK_DEFAULTS);
  // Applies the stored values after the first render and again on each change. `apply` is created
  // once per `openTweaks`, so it does not retrigger the effect.
  useEffect(() => apply(tweaks), [apply, tweaks]);
  const choose = (colours: readonly string[]) => {
    const names = Object.keys(PALETTES) as PaletteName[];
    setTweak('palette', names.find((name) => swatch(PALETTES[name]).join() === colours.join()) ?? 'dourado');
  };
  return (
    <TweaksPanel title="Tweaks">
      <TweakSection label="Humor" />
      <TweakColor
        label="Paleta"
        value={swatch(PALETTES[tweaks.palette] ?? PALETTES.dourado)}
        options={Object.values(PALETTES).map(swatch)}
        onChange={choose}
      />
      <TweakSection label="Forma" />
      <TweakSlider label="Inclinação do anel" value={tweaks.tilt} min={-32} max={-8} unit="°" onChange={(tilt) => setTweak('tilt', tilt)} />
      <TweakSection label="Temperamento" />
      <TweakSlider label="Energia" value={tweaks.energy} min={0} max={10} onChange={(energy) => setTweak('energy', energy)} />
    </TweaksPanel>
  );
}

/** Applies the values that the page's file holds, and each change. */
export function openTweaks(sprites: readonly Tweaked[], after = () => {}): void {
  // `after` runs once the sprites are changed, so it can read their new state.
  const apply = (tweaks: Partial<MascotTweaks>) => {
    applyTweaks(tweaks, sprites);
    after();
  };
  // Lets code outside React apply values by the same path as the panel.
  window.__applyTweaks = apply;
  // The panel gets a new element of its own at the end of the body, so the page must have been
  // built before.
  createRoot(document.body.appendChild(document.createElement('div'))).render(<TweaksApp apply={apply} />);
}
