/** Privacy and terms. Their texts stand as they are read, in site/legal; the Portuguese ones are the reference. */
import { readFileSync } from 'node:fs';
import { plain } from '../language.ts';
import type { Publisher } from '../settings.ts';
import { footer, type PageParts, type PageTools, wordmark } from './frame.ts';

/**
 * Assembles the parts of two legal pages. Each exported function chooses its texts, a file name in
 * the page's language and a footer link to the other page, then hands them to legal(), which reads
 * that HTML file, passes it through textFor() and sets it between header and footer. The read is
 * synchronous and its path is relative, so the process has to run from the folder that contains
 * site/legal; a missing file throws.
 */
export const privacy = (page: PageTools): PageParts =>
  legal(page, page.t('privacidade', 'privacy'), {
    title: page.t('Privacidade — Pevanto', 'Privacy — Pevanto'),
    description: page.t(
      'O que fica no seu computador, o que vai para a internet e como desligar cada coisa.',
      'What stays on your computer, what goes online and how to turn each thing off.',
    ),
    other: `<a href="${page.to.terms}">${page.t('Termos de Uso', 'Terms of Use')}</a>`,
  });

export const terms = (page: PageTools): PageParts =>
  legal(page, page.t('termos', 'terms'), {
    title: page.t('Termos de Uso — Pevanto', 'Terms — Pevanto'),
    description: page.t('As condições de uso do Pevanto, em linguagem simples.', "Pevanto's terms of use, in plain words."),
    other: `<a href="${page.to.privacy}">${page.t('Privacidade', 'Privacy')}</a>`,
  });

function legal(
  page: PageTools,
  file: string,
  { title, description, other }: { title: string; description: string; other: string },
): PageParts {
  const { t, to, languages, publisher } = page;
  return {
    title,
    description,
    scripts: ['estrelas'],
    header: `<header class="top wrap">
    ${wordmark(page)}
    <a class="back" href="${to.home}">${t('← voltar ao site', '← back to the site')}</a>
  </header>`,
    main: `<main id="conteudo">\n<article class="paper">\n${textFor(publisher, readFileSync(`site/legal/${file}.html`, 'utf8'))}</article>\n</main>`,
    footer: footer(page, other + languages),
  };
}

/** A piece marked `data-if` stays where one of its words holds; {maintainer} and {email} are the publisher's. */
export function textFor({ maintainer, email, feedback, analytics }: Publisher, html: string): string {
  // One of the three contact words holds at a time, and feedback wins: with both feedback and
  // email set, a piece marked "email" goes and one marked "form email" stays.
  const holds = [feedback ? 'form' : email ? 'email' : 'unreachable', analytics && 'analytics'];
  // The dot doesn't match a line break, so a marked piece has to open and close on one line, and
  // it ends at the first closing tag of its own name.
  return html
    .replace(/<(\w+) data-if="([\w ]+)">(.*?)<\/\1>\n?/g, (piece, _tag, words) =>
      words.split(' ').some((word: string) => holds.includes(word)) ? piece.replace(/ data-if="[^"]*"/, '') : '',
    )
    .replaceAll('{maintainer}', plain(maintainer))
    .replaceAll('{email}', plain(email));
}
