/** The bar beside the phone: all that reaches the app from outside, one press each. */
import { foundPromise } from './native-part.ts';
import type { Outside } from './page.ts';

const frame = document.querySelector('iframe')!;
const phone = () => frame.contentWindow as unknown as Outside & Window;
/**
 * Setting the same address again loads the page anew, which is what makes this a restart.
 */
const start = () => {
  frame.src = 'phone.html';
};

const MESSAGES = [
  ['Mandar a planilha (amanhã)', 'mando a planilha amanhã'],
  ['Levar o bolo (sábado)', 'pode deixar que eu levo o bolo sábado'],
  ['Responder o orçamento (hoje 17h)', 'te respondo o orçamento hoje até as 17h'],
] as const;
let sent = 0;

const OUTSIDE: Record<string, () => void> = {
  promise() {
    // Goes round: the fourth press gives the first message again.
    const [tarefa, mensagem] = MESSAGES[sent++ % MESSAGES.length]!;
    // A fresh id each time, since the counter in `foundPromise` begins anew with this page, and
    // the app skips an id it has already taken.
    phone().PEVANTO_DISCO.promises.push(foundPromise({ id: crypto.randomUUID(), tarefas: [{ tarefa }], mensagem }));
    // The promise is on the disk before the event is fired, because the app answers the event by
    // fetching the list.
    phone().guardarDisco();
    phone().PEVANTO_SUBSTITUTO.fire('promessas');
  },
  back: () => phone().PEVANTO_SUBSTITUTO.fire('voltar'),
  nudge: () => phone().PEVANTO_SUBSTITUTO.fire('foco', { kind: 'focus-drift', site: 'youtube', label: 'YouTube', minutes: 30, open: 2 }),
  restart: start,
};
for (const [name, act] of Object.entries(OUTSIDE))
  document.getElementById(name)!.onclick = () => (phone().PEVANTO_SUBSTITUTO ? act() : start()); // the back key may have closed it

const full = document.querySelector<HTMLInputElement>('#full')!;
full.onchange = () => {
  phone().PEVANTO_DISCO.full = full.checked;
  phone().guardarDisco();
  phone().document.dispatchEvent(new Event('visibilitychange')); // the person was away to make room
};
// After each load the box follows the disk that the new page has.
frame.onload = () => {
  full.checked = phone().PEVANTO_DISCO?.full === true;
};
// Last, when `onload` is already set for the first load.
start();
