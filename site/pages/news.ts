/** What's new: one row for each version. The details stay inside the app. */
import { PEVANTO_RELEASES } from '../../panel/release-notes.ts';
import { timeline } from '../releases.ts';
import { footer, type PageParts, type PageTools, wordmark } from './frame.ts';

/**
 * Builds the page that lists the versions: a heading, the timeline and a button to the download
 * section of the home page. The rows come finished from timeline(), which does the sorting and the
 * choice of language, so the release notes and lang are passed on untouched.
 */
export function news(page: PageTools): PageParts {
  const { t, lang, to, languages } = page;
  // The button's fragment changes with the language, #baixar or #download, so the home page in
  // each language needs an element with the matching id.
  return {
    title: t('Novidades — Pevanto', "What's new — Pevanto"),
    description: t('O que mudou no Pevanto, versão a versão.', 'What changed in Pevanto, version by version.'),
    scripts: ['release-notes', 'novidades'],
    header: `<header class="top wrap">
    ${wordmark(page)}
    <a class="back" href="${to.home}">${t('← voltar', '← back')}</a>
    ${languages}
  </header>`,
    main: `<main class="wrap" id="conteudo">
    <div class="page-head">
      <h1>${t('O que mudou,', 'What changed,')} <em class="lit">${t('versão a versão', 'version by version')}</em></h1>
      <p class="lead">${t(
        'O app melhora toda semana. Os detalhes de cada mudança ficam dentro dele, em <b>Ajustes → Novidades</b>.',
        "The app gets better every week. The details of each change are inside it, in <b>Settings → What's new</b>.",
      )}</p>
    </div>
    <div class="timeline" id="timeline">${timeline(PEVANTO_RELEASES, lang)}</div>
    <a class="btn primary" href="${to.home}#${t('baixar', 'download')}">${t('⬇ Baixar a versão mais recente', '⬇ Download the latest version')}</a>
  </main>`,
    footer: footer(page),
  };
}
