/** The whole page when the app couldn't start: what happened, and what the person can do. */
import { messageOf } from '../../desktop/files/error-text.ts';

/**
 * Replaces the page with a plain message in the person's language when the start fails. It needs
 * nothing but the document: the styles are inline and the words stand here, so it works even if
 * the app's own page never came up. The error's text chooses between two explanations and is then
 * shown itself, shortened.
 */
interface Words {
  heading: string;
  folder: string; // the phone didn't let the data be read
  other: string;
}
const WORDS: Record<'pt' | 'en', Words> = {
  pt: {
    heading: 'O Pevanto não conseguiu abrir',
    folder:
      'O celular não me deixou ler seus dados agora. Nada foi alterado. Feche o app e abra de novo; se continuar, reinicie o celular.',
    other: 'Feche e abra de novo. Se continuar, mande esta linha para o desenvolvedor:',
  },
  en: {
    heading: 'Pevanto could not open',
    folder:
      'The phone did not let me read your data just now. Nothing was changed. Close the app and open it again; if it keeps happening, restart the phone.',
    other: 'Close it and open it again. If it keeps happening, send this line to the developer:',
  },
};
const LOOK = `position:fixed;inset:0;overflow:auto;display:flex;flex-direction:column;justify-content:center;gap:16px;padding:32px;
  background:#14121c;color:#f2eefb;font:17px/1.5 system-ui,sans-serif`;

export function showFailure(error: unknown, lang: 'pt' | 'en'): void {
  try {
    // Logging must not keep the message from being shown.
    console.error('[pevanto] boot falhou', error);
  } catch {}
  const message = messageOf(error);
  const words = WORDS[lang];
  // Text goes in through textContent, so an error's message is never read as HTML.
  const part = (tag: string, text: string, style = 'margin:0') => {
    const element = Object.assign(document.createElement(tag), { textContent: text });
    element.style.cssText = style;
    return element;
  };
  const page = part('main', '', LOOK);
  page.append(
    part('h1', words.heading, 'margin:0;font-size:26px;line-height:1.25'),
    part('p', message.includes('pasta-ilegivel') ? words.folder : words.other),
    part('pre', message.replace(/[<&]/g, '').slice(0, 300), 'margin:0;white-space:pre-wrap;color:#b8afcc;font-size:14px'),
  );
  document.documentElement.lang = lang === 'en' ? 'en-US' : 'pt-BR';
  // Swapped in whole at the end, once every part is ready.
  document.body.replaceChildren(page);
}
