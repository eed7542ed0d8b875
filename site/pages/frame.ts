/** What every page of the site has round its own content. */
import { type Lang, type Say, sayIn } from '../language.ts';
import { type Publisher, SITE } from '../settings.ts';
import { DRAWINGS } from './art.ts';

/**
 * Holds the address table of both languages and the shell that turns a page's parts into a whole
 * document. toolsFor picks the texts and addresses for one language, a page function makes
 * PageParts out of them, and pageOf wraps those in head and body. The same page name must go to
 * toolsFor and pageOf, or the language links and the alternate links would lead to different
 * pages. Paths start with a slash because SITE is put straight before them.
 */
export const PATHS = {
  pt: { home: '/', features: '/recursos.html', news: '/novidades.html', privacy: '/privacidade.html', terms: '/termos.html' },
  en: { home: '/en/', features: '/en/features.html', news: '/en/whats-new.html', privacy: '/privacy.html', terms: '/terms.html' },
} satisfies Record<Lang, Record<string, string>>;
/**
 * Taken from the Portuguese keys. A page added there but not in English stops toolsFor from
 * compiling, since it looks up the twin by this name.
 */
export type PageName = keyof typeof PATHS.pt;

/** A page's own words and links, in one language. */
export interface PageTools {
  /**
   * Takes the Portuguese text first and the English second, and gives back the one for this page.
   */
  t: Say;
  lang: Lang;
  to: Record<PageName, string>;
  /** "PT · EN": the other language's name leads to this page's twin. */
  languages: string;
  publisher: Publisher;
}
/**
 * pageOf places these strings without escaping them. Title and description also end up in
 * double-quoted attributes, so they can't contain a double quote.
 */
export interface PageParts {
  title: string;
  description: string;
  social?: string; // the description where a link is shared, when it is another
  drawings?: boolean; // shows drawn pets
  /**
   * Bare names: 'home' becomes /home.js. They load one after another at the end of the body, so a
   * script may count on those before it.
   */
  scripts: string[];
  downloads?: boolean;
  header: string;
  /**
   * Needs an element with the id "conteudo", where the skip link leads.
   */
  main: string;
  footer: string;
}

/**
 * Runs in the head ahead of the stylesheet, so the root already has its theme when the page is
 * first painted. Reading localStorage can throw where storage is blocked; the page then keeps its
 * default theme.
 */
const THEME = `try { if (localStorage.getItem('pevanto-site-pet') === 'luna') document.documentElement.dataset.theme = 'luna' } catch {}`;

export function toolsFor(name: PageName, lang: Lang, publisher: Publisher): PageTools {
  const other = lang === 'pt' ? 'en' : 'pt';
  // PT comes first in both languages, so the switch doesn't change sides. For 'news' in Portuguese
  // it gives a bold PT and an EN link to /en/whats-new.html.
  const languages = (['pt', 'en'] as const).map((each) => {
    const [code, title] = each === 'pt' ? ['pt-BR', 'Português'] : ['en', 'English'];
    const label = each.toUpperCase();
    return each === lang
      ? `<b>${label}</b>`
      : `<a href="${PATHS[other][name]}" lang="${code}" hreflang="${code}" title="${title}">${label}</a>`;
  });
  return { t: sayIn(lang), lang, to: PATHS[lang], languages: `<span class="lang">${languages.join('·')}</span>`, publisher };
}

export function pageOf(name: PageName, { t, lang, publisher }: PageTools, parts: PageParts): string {
  // The default steps in only when social is undefined; an empty string would stay empty.
  const { title, description, social = description, drawings, scripts, downloads, header, main, footer } = parts;
  // Depends on the page name alone, so both twins print the same set of links, each naming itself
  // and the other.
  const alternate = (code: string, of: Lang) => `<link rel="alternate" hreflang="${code}" href="${SITE}${PATHS[of][name]}">`;
  // The scripts in the head are deferred and run once the document is parsed, which is after the
  // ones at the end of the body. Page scripts therefore can't expect download.js to have run
  // before them.
  return `<!doctype html>
<html lang="${t('pt-BR', 'en')}">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1">
  <title>${title}</title>
  <meta name="description" content="${description}">
  <meta property="og:title" content="${title}">
  <meta property="og:description" content="${social}">
  <meta property="og:image" content="${SITE}/og.png">
  <meta property="og:image:width" content="1200">
  <meta property="og:image:height" content="630">
  <meta property="og:url" content="${SITE}${PATHS[lang][name]}">
  <meta property="og:locale" content="${t('pt_BR', 'en_US')}">
  <meta property="og:type" content="website">
  <meta name="twitter:card" content="summary_large_image">
  <meta name="twitter:image" content="${SITE}/og.png">
  <link rel="icon" href="/icon.png">
  <link rel="apple-touch-icon" href="/touch-icon.png">
  ${alternate('pt-BR', 'pt')}
  ${alternate('en', 'en')}
  ${alternate('x-default', 'pt')}
  <script>${THEME}</script>
  <link rel="preload" href="/fonts/space-grotesk-latin-wght-normal.woff2" as="font" type="font/woff2" crossorigin>
  <link rel="preload" href="/fonts/hanken-grotesk-latin-wght-normal.woff2" as="font" type="font/woff2" crossorigin>
  <link rel="stylesheet" href="/tema.css">
  ${hostCounts(publisher)}
  <script src="/contagem.js" defer></script>${downloads ? '\n  <script src="/download.js" defer></script>' : ''}
</head>
<body>
  <a class="skip" href="#conteudo">${t('Pular para o conteúdo', 'Skip to the content')}</a>
  <div class="stars" id="stars" aria-hidden="true"></div>
  ${drawings ? DRAWINGS : ''}
  ${header}
  ${main}
  ${footer}
  ${scripts.map((script) => `<script src="/${script}.js"></script>`).join('\n  ')}
</body>
</html>
`;
}

/** The host's own script finds there what pages told it before it came. */
const hostCounts = ({ analytics }: Publisher) =>
  analytics &&
  `<script>window.va = window.va || function () { (window.vaq = window.vaq || []).push(arguments) }</script>
  <script src="${analytics}" defer></script>`;

export const wordmark = ({ to }: PageTools) => `<a class="wordmark" href="${to.home}">Pevan<span>to</span></a>`;

/** Of the pages that offer the download. */
export function fullHeader(page: PageTools, here?: PageName): string {
  const { t, to, languages } = page;
  const current = here === 'features' ? ' aria-current="page"' : '';
  // The pill points inside the current page, so a page with this header must have an element with
  // that translated id.
  return `<header class="top full wrap">
    ${wordmark(page)}
    <nav aria-label="${t('Páginas', 'Pages')}">
      <a href="${to.features}"${current}>${t('O que ele faz', 'What it does')}</a>
      <a href="${to.news}">${t('Novidades', "What's new")}</a>
      ${languages}
    </nav>
    <a class="pill" href="#${t('baixar', 'download')}">${t('Baixar grátis', 'Download free')}</a>
  </header>`;
}

/**
 * The year is the one in which the markup is built. Without links there is no nav at all, rather
 * than an empty landmark.
 */
export const footer = ({ t }: PageTools, links = '', more = '') => `<footer class="foot">
    <div class="wrap">
      <span class="name"><b>Pevanto</b> · <span id="yr">${new Date().getFullYear()}</span></span>
      ${links && `<nav aria-label="${t('Rodapé', 'Footer')}">${links}</nav>`}
      ${more}
    </div>
  </footer>`;
