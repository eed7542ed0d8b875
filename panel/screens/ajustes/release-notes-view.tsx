/** What changed in the running version. */
import { getLang, outside, tr } from '../../page/globals.ts';
import type { ReleaseNotes } from '../../release-notes.ts';
import { Feature } from './help.tsx';

/** An entry that has English notes shows them in an English app. */
export function releaseFor(version: string): ReleaseNotes | null {
  const releases = outside.PEVANTO_RELEASES ?? {};
  // Looks at own keys alone, so a version such as 'constructor' doesn't find something inherited
  // from Object. It also makes the `!` below hold.
  if (!Object.hasOwn(releases, version)) return null;
  const entry = releases[version]!;
  // The English fields are laid over the entry: if `en` has a title but no date, the entry's date
  // stays. An entry without `en` comes out unchanged, since spreading undefined adds nothing.
  return getLang() === 'en' ? { ...entry, ...entry.en } : entry;
}

export function ReleaseNotesView({ version }: { version: string }) {
  const notes = releaseFor(version);
  // Also the way out when the page has no releases at all, because `releaseFor` then searches an
  // empty object.
  if (!notes) return <p className="hint">{tr('Esta versão não tem notas publicadas.')}</p>;
  return (
    <>
      <p className="hint">
        <b>{tr('O que mudou — e por que isso importa')}</b>{' '}
        {tr('Cada atualização vem com um resumo curto, em linguagem simples. Sem lista de arquivos ou termos técnicos.')}
      </p>
      <section className="card release">
        <small>
          {tr('versão')} {version}
        </small>
        <h2>{notes.title}</h2>
        {notes.intro && <p>{notes.intro}</p>}
        {notes.date && <p>{notes.date}</p>}
      </section>
      {notes.items.map(({ icon, title, body }) => (
        <Feature key={title} glyph={icon || '✦'} title={title}>
          {body}
        </Feature>
      ))}
      <p className="hint">{tr('Você encontra esta página novamente em Ajustes → Novidades.')}</p>
    </>
  );
}
