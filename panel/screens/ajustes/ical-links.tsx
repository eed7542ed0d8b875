/** Calendars read by a link. The list is the person's until "salvar links". */
import { useState } from 'react';
import type { CalendarFeed } from '../../../desktop/bridge/records/calendars.ts';
import { Icon } from '../../icons/icon.tsx';
import { MOBILE, tr, trn } from '../../page/globals.ts';
import { useValue } from '../../page/state.ts';
import { Dot } from '../dot.tsx';
import type { Settings } from './settings.ts';

/**
 * New links take these in turn by the length of the list: the third one (length 2) gets the third
 * tint, and the seventh (6 % 6 = 0) starts over with the first.
 */
const CAL_COLORS = ['#9a78c8', '#4fb0a6', '#e8b24e', '#dd7a52', '#6f93d8', '#d65f7a'];

/**
 * The edited links are kept in the shared settings state and not here, so folding this section or
 * visiting another area doesn't lose them. Local state holds just the fold and the running save.
 */
export function IcalLinks({ settings }: { settings: Settings }) {
  const { choices, links, known } = useValue(settings);
  const [open, setOpen] = useState(false);
  const [saving, setSaving] = useState(false);
  // `links` is null until the first edit, and the saved calendars show meanwhile. An empty edited
  // list isn't null, so removing the last link leaves the list empty instead of bringing the saved
  // ones back.
  const list = links ?? choices.calendars;
  // Counted from the saved calendars, so the number in the fold doesn't move while someone types.
  // Entries with a blank address don't count.
  const saved = choices.calendars.filter((feed) => feed.url.trim()).length;
  const edit = (links: CalendarFeed[]) => settings.set({ links });
  // The edited feed keeps its `id`, which is the React key of its row. A new key would rebuild the
  // inputs and take the focus away at each letter.
  const change = (index: number, edits: Partial<CalendarFeed>) => edit(list.map((feed, i) => (i === index ? { ...feed, ...edits } : feed)));
  const add = () =>
    edit([
      ...list,
      { id: `new${Date.now().toString(36)}`, url: '', label: '', tint: CAL_COLORS[list.length % CAL_COLORS.length]!, enabled: true },
    ]);
  const save = async () => {
    setSaving(true);
    // `saveLinks` turns a rejected call into an ordinary answer, so the button is freed after a
    // failure too.
    await saveLinks(settings, list);
    setSaving(false);
  };

  return (
    <>
      {!MOBILE && (
        <button type="button" className="fold" aria-expanded={open} onClick={() => setOpen(!open)}>
          <span>{open ? '▾' : '▸'}</span>
          <span>
            <b>{tr('Outra opção: link iCal')}</b>
            {saved ? trn(saved, '{n} conectado', '{n} conectados') : tr('para Outlook, iCloud ou Google')}
          </span>
        </button>
      )}
      {(MOBILE || open) && (
        <>
          {!MOBILE && (
            <p className="hint">
              {tr('Use esta opção quando não quiser entrar com uma conta ou quando o provedor não tiver conexão direta.')}
            </p>
          )}
          <Guide />
          {list.map((feed, i) => (
            <div className="ical" key={feed.id}>
              <Dot tint={feed.tint} />
              <input
                className="field"
                placeholder={tr('Nome (ex: Trabalho)')}
                value={feed.label}
                onChange={(event) => change(i, { label: event.target.value })}
              />
              <button
                type="button"
                className="close"
                title={tr('remover calendário')}
                aria-label={tr('remover calendário')}
                onClick={() => edit(list.filter((_, at) => at !== i))}
              >
                ×
              </button>
              <input
                className="field"
                spellCheck={false}
                placeholder={tr('https://exemplo.com/agenda/basic.ics')}
                value={feed.url}
                onChange={(event) => change(i, { url: event.target.value })}
              />
            </div>
          ))}
          <div className="row">
            <button type="button" className="btn small" disabled={!known} onClick={add}>
              {tr('+ adicionar link iCal')}
            </button>
            <button type="button" className="btn small accent grow" disabled={!known || saving} onClick={save}>
              <Icon name="check" size={15} /> {tr('salvar links')}
            </button>
          </div>
        </>
      )}
    </>
  );
}

/** The name comes first, and so the link is often pasted there. */
const withLink = (feed: CalendarFeed): CalendarFeed =>
  !feed.url.trim() && /^\s*(https?|webcal):\/\//i.test(feed.label) ? { ...feed, url: feed.label.trim(), label: '' } : feed;

async function saveLinks(settings: Settings, shown: CalendarFeed[]) {
  const calendars = shown.map(withLink);
  // This very array is also the mark of what was sent. Every edit makes a new array, so the
  // comparison after the answer tells whether the person typed during the wait.
  settings.set({ links: calendars });
  settings.say('calendar', tr('salvando…'));
  const answer = await settings.brain.saveSettings?.({ calendars }).catch((error: Error) => ({ ok: false as const, error: error.message }));
  // The edited list stays in `links` after a failure, so nothing typed is lost and the button can
  // be pressed again. Without a `saveSettings` there is no answer at all, and the text shows '?'.
  if (!answer?.ok) return settings.say('calendar', tr('erro: {a}', { a: answer?.error || '?' }), true);
  // Must come before `links` goes back to null: the other way round, the list would fall back for
  // a moment to the calendars as they were before saving.
  settings.adopt({ calendars });
  if (settings.get().links === calendars) settings.set({ links: null }); // else edited again meanwhile
  const { events, failed = 0 } = answer;
  // The save itself has succeeded by now and is adopted; this only reports links that couldn't be
  // read, as a fault.
  if (failed > 0) {
    const unread = trn(
      failed,
      'salvo, mas não consegui ler {n} link. Confira o endereço e a internet.',
      'salvo, mas não consegui ler {n} links. Confira os endereços e a internet.',
    );
    return settings.say('calendar', unread, true);
  }
  // An answer without `events` gets the plain sentence, while 0 is a real count and goes through
  // `trn`.
  const said = events === undefined ? tr('salvo ✓') : trn(events, 'salvo ✓ {n} evento no calendário', 'salvo ✓ {n} eventos no calendário');
  settings.say('calendar', said);
}

function Guide() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" className="link" aria-expanded={open} onClick={() => setOpen(!open)}>
        {open ? '▾' : '▸'} {tr('onde encontro o link?')}
      </button>
      {open && (
        <dl className="guide">
          <dt>{tr('Google Agenda')}</dt>
          <dd>
            {tr('⚙ Configurações → escolha a agenda →')} <b>{tr('Integrar agenda')}</b> {tr('→ copie o')}{' '}
            <b>{tr('Endereço secreto no formato iCal')}</b>.
          </dd>
          <dt>Outlook</dt>
          <dd>
            {tr('Configurações → Calendário →')} <b>{tr('Calendários compartilhados')}</b> {tr('→ publique a agenda e copie o link')}{' '}
            <b>.ics</b>.
          </dd>
          <dt>iCloud / Apple</dt>
          <dd>
            {tr('icloud.com → Calendário → ícone de compartilhar da agenda →')} <b>{tr('Calendário Público')}</b> {tr('→ copie o link')}{' '}
            <b>webcal://</b>.
          </dd>
        </dl>
      )}
    </>
  );
}
