/** The home page. Whatever fails here leaves the page as it was written. */
import { createDemo } from '../demo/demo.ts';
import { createStory } from '../demo/story.ts';
import { placeStars, writeYear } from '../furniture.ts';
import { pageLang, plain, sayIn } from '../language.ts';
import type {} from '../page-globals.ts';
import { drawnPetsComeAlive } from '../pets/portraits.ts';
import type { PetKind } from '../pets/site-pet.ts';
import { FILES } from '../settings.ts';

/**
 * The language is settled once, at load. From here on t takes the Portuguese text first and the
 * English one second.
 */
const t = sayIn(pageLang());
/**
 * The exclamation mark only quiets the type checker: a missing id still gives null, and the first
 * use of it throws.
 */
const el = (id: string) => document.getElementById(id)!;
const reducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches;
/**
 * Android browsers name Linux in their user agent too, so without the second test a phone would be
 * offered the desktop build.
 */
const onLinux = /linux/i.test(navigator.userAgent) && !/android/i.test(navigator.userAgent);

placeStars();
writeYear();
if (onLinux) linuxFirst();
// Not awaited: the lines below run while the feed is still on its way, and its failures are caught
// inside.
labelVersion();
/**
 * Must stand above startPetSwitch, which selects a pet at once and so reads demo; a const read
 * before it is set throws.
 */
const demo = createDemo(t);
startPetSwitch();
if (document.getElementById('fb-form')) startFeedback();
startFloat();
createStory(demo, reducedMotion).playWhenSeen();

function linuxFirst() {
  const [win, linux] = [el('dl-win'), el('dl-linux')];
  // The icon is moved, not copied, out of the Windows button. This has to come before the next
  // line, which wipes that button's content and the icon with it.
  linux.replaceChildren(win.querySelector('svg')!, t(' Baixar para Linux', ' Download for Linux'));
  win.textContent = 'Windows (.exe)';
  for (const button of [win, linux]) {
    button.classList.toggle('primary', button === linux);
    button.classList.toggle('second', button === win);
  }
  win.before(linux);
}

async function labelVersion() {
  try {
    const answer = await fetch(`${FILES}latest${onLinux ? '-linux' : ''}.yml`, { cache: 'no-store' });
    if (!answer.ok) return;
    const feed = await answer.text();
    // The gap after the colon may not cross a line break, so an empty version gives nothing
    // instead of swallowing the next line.
    const version = /^version:[^\S\n]*(.*\S)/m.exec(feed)?.[1];
    if (!version) return;
    // The first size in the feed counts: 94371840 divided by 2 to the 20th is 90, shown as 90 MB.
    // Without one, the version stands alone.
    const size = /size: *(\d+)/.exec(feed)?.[1];
    const megabytes = size ? ` · ${Math.round(Number(size) / 2 ** 20)} MB` : '';
    // Set as HTML for the bold tag, which is why the fetched version goes through plain first.
    el('meta').innerHTML = `${t('grátis · sem conta · beta', 'free · no account · beta')} <b>${plain(version)}</b>${megabytes}`;
  } catch {
    // the first text stays
  }
}

/** The chosen pet is the light of every page: day with the ringed one, night with Luna. */
function startPetSwitch() {
  const buttons = [...document.querySelectorAll<HTMLElement>('button[data-pet]')];
  const root = document.documentElement;
  const selectPet = (kind: PetKind, announce: boolean) => {
    demo.activePet = kind;
    for (const button of buttons) button.setAttribute('aria-pressed', String(button.dataset.pet === kind));
    demo.pet?.setKind(kind);
    drawnPetsComeAlive(kind);
    demo.updateBubble();
    demo.placeBalloons();
    // Day has no theme value at all: the attribute is either luna or absent, and the last line of
    // startPetSwitch reads it back that way.
    if (kind === 'luna') root.dataset.theme = 'luna';
    else delete root.dataset.theme;
    try {
      localStorage.setItem('pevanto-site-pet', kind);
    } catch {
      // the choice holds for this page
    }
    if (!announce) return;
    const night = t(
      'Luna: a noite. A página fica preta, e ela acompanha a fase real da Lua.',
      'Luna: night. The page turns black, and she follows the real phase of the Moon.',
    );
    demo.cap(kind === 'luna' ? night : t('Pevanto: o dia. A página fica branca.', 'Pevanto: day. The page turns white.'));
  };
  for (const button of buttons) button.addEventListener('click', () => selectPet(button.dataset.pet as PetKind, true));
  selectPet(root.dataset.theme === 'luna' ? 'luna' : 'pevanto', false);
}

function startFeedback() {
  if (location.hash === '#contato') (el('contato') as HTMLDetailsElement).open = true; // a link from the legal pages
  const [form, note, button] = [el('fb-form') as HTMLFormElement, el('fb-note'), el('fb-send') as HTMLButtonElement];
  const [messageBox, emailBox] = [el('fb-msg') as HTMLTextAreaElement, el('fb-email') as HTMLInputElement];
  // Resolves to false on an HTTP error but rejects when the network fails; the caller turns the
  // rejection into false as well.
  const deliver = async (body: object) => {
    const headers = { 'Content-Type': 'application/json', Accept: 'application/json' };
    const answer = await fetch(form.action, { method: 'POST', headers, body: JSON.stringify(body) });
    return answer.ok;
  };
  form.addEventListener('submit', async (event) => {
    event.preventDefault();
    const message = messageBox.value.trim();
    if (!message) return;
    const email = emailBox.value.trim();
    // Disabled before the wait, so that the same message can't be sent twice.
    button.disabled = true;
    button.textContent = t('enviando…', 'sending…');
    note.classList.remove('error');
    const _subject = t('Pevanto — feedback do site', 'Pevanto — feedback do site (EN)');
    // An empty email spreads to nothing, so the body then has no email key.
    const sent = await deliver({ message, ...(email && { email }), _subject }).catch(() => false);
    if (sent) {
      globalThis.pevantoConta?.('site_feedback_sent');
      // Only after success: a message that failed stays in the box for another try.
      form.reset();
    }
    note.classList.toggle('error', !sent);
    note.textContent = sent
      ? t('Chegou. Valeu demais!', 'Got it. Thanks so much!')
      : t('Não foi agora. Tenta de novo daqui a pouco?', "That didn't go through. Try again in a bit?");
    button.textContent = t('enviar', 'send');
    button.disabled = false;
    button.focus({ preventScroll: true }); // a disabled button lost it
  });
}

/** The download bar stands in for the first buttons while they are out of sight. */
function startFloat() {
  const float = el('float');
  // The id itself depends on the language of the page.
  const buttons = el(t('baixar', 'download'));
  if (globalThis.IntersectionObserver)
    new IntersectionObserver((entries) => float.classList.toggle('on', !entries.at(-1)!.isIntersecting)).observe(buttons);
  // Hides the bar only until the observer next reports the buttons out of sight.
  el('float-a').addEventListener('click', () => float.classList.remove('on'));
}
