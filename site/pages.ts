/** The ten finished pages: where each lies, and what is in it. */
import type { Lang } from './language.ts';
import { features } from './pages/features.ts';
import { PATHS, type PageName, type PageParts, type PageTools, pageOf, toolsFor } from './pages/frame.ts';
import { home } from './pages/home.ts';
import { privacy, terms } from './pages/legal.ts';
import { news } from './pages/news.ts';
import { PUBLISHER, type Publisher } from './settings.ts';

export { stillPet } from './pages/art.ts';

const PAGES: Record<PageName, (page: PageTools) => PageParts> = { home, features, news, privacy, terms };

/** By file, as the static host finds them. */
export const pages = (publisher: Publisher = PUBLISHER): [file: string, html: string][] =>
  (['pt', 'en'] as Lang[]).flatMap((lang) =>
    (Object.keys(PAGES) as PageName[]).map((name): [string, string] => {
      const page = toolsFor(name, lang, publisher);
      return [PATHS[lang][name].replace(/\/$/, '/index.html').slice(1), pageOf(name, page, PAGES[name](page))];
    }),
  );
