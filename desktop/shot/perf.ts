/** What the pet costs while it sits still and while it follows a cursor, for each kind of process. */
import { FAR, type Steps } from './steps.ts';

export async function perf(s: Steps) {
  const { env } = s.app;
  const pet = env.PEVANTO_PERF_PET || 'pevanto3d';
  // A missing, zero or unreadable value falls back to 20 seconds; the task count below falls back
  // to 0 and stops at 6.
  const seconds = Number(env.PEVANTO_PERF_SECS) || 20;
  const tasks = Math.min(6, Number(env.PEVANTO_PERF_TASKS) || 0);
  if (tasks > 0) {
    s.addTasks(Array.from({ length: tasks }, (_, i) => `Tarefa de teste ${i + 1}`));
    s.dataChanged();
    await s.wait(400);
  }
  await s.openAppearance();
  await s.wait(250);
  // The name is read in two parts: its start chooses the pet and its end the look. 'luna' gives
  // Luna in pixels, 'luna3d' leaves her look alone, and the default changes neither.
  if (pet.startsWith('luna')) {
    await s.choosePet('Luna');
    await s.wait(250);
  }
  if (!pet.endsWith('3d')) {
    await s.choosePixel();
    await s.wait(300);
  }
  await s.clickPet();
  await s.wait(3000);
  const { x, y, width, height } = await s.around('.pet-hit');
  s.print(`PERF-ANIMS ${JSON.stringify(await runningAnimations(s))}`);

  const phase = async (name: string, step = (_sample: number) => {}) => {
    s.print(`PERF-PHASE ${name} ${Date.now()}`);
    s.print(`PERF ${JSON.stringify({ pet, phase: name, ...(await measure(s, seconds, step)) })}`);
  };
  await phase('idle');
  // Jumps from one side of the pet to the other with each sample, 240 left on even ones and 240
  // right on odd ones.
  await phase('follow', (sample) => s.cursor({ x: Math.round(x + width / 2) + (sample % 2 ? 240 : -240), y: Math.round(y + height / 2) }));
  s.cursor(FAR);
  s.print(`PERF-PHASE end ${Date.now()}`);
}

async function measure(s: Steps, seconds: number, step: (sample: number) => void) {
  const sums = new Map<string, { cpu: number; wake: number }>();
  await s.app.shell.processes(); // the next reading covers this phase alone
  const until = Date.now() + seconds * 1000;
  let samples = 0;
  while (Date.now() < until) {
    step(samples);
    await s.wait(1000);
    // Processes of one type are added together, so two at 1.5 and 2.5 count as 4 for that reading.
    for (const { type, cpu, wakes } of await s.app.shell.processes()) {
      const sum = sums.get(type) ?? { cpu: 0, wake: 0 };
      sums.set(type, { cpu: sum.cpu + cpu, wake: sum.wake + wakes });
    }
    samples++;
  }
  const round = (n: number) => Math.round(n * 100) / 100;
  // Divides by the readings really taken. A pass lasts a second plus the time of the reading, so
  // there can be fewer than `seconds`.
  const types = [...sums].map(([type, { cpu, wake }]) => [type, { cpu: round(cpu / samples), wake: Math.round(wake / samples) }] as const);
  // Summed before rounding, so it can differ slightly from the sum of the printed figures.
  const total = [...sums.values()].reduce((sum, { cpu }) => sum + cpu / samples, 0);
  return { ...Object.fromEntries(types), total: round(total) };
}

const runningAnimations = (s: Steps) =>
  s.page(() => [
    document.querySelector('.companion')?.className ?? '',
    `orbs:${document.querySelectorAll('.luna-orb').length}`,
    ...document.getAnimations().map((a) => {
      // An animation may have no effect or target. The class is read as an attribute because
      // className is not a string on SVG elements.
      const on = (a.effect as KeyframeEffect | null)?.target;
      return `${(a as CSSAnimation).animationName || 'waapi'}@${String(on?.getAttribute('class') ?? '').slice(0, 40)}`;
    }),
  ]);
