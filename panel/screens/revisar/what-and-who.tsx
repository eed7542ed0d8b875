/*
 * Supplies the two fields for correcting a captured text and its person, and a fold-out quote of
 * the evidence. The fields are controlled and keep no copy: an edit goes up through onChange and
 * comes back as a new value.
 */
import type { ReviewCorrections } from '../../../desktop/bridge/records/day.ts';
import { Icon } from '../../icons/icon.tsx';
import { tr } from '../../page/globals.ts';

interface WhatAndWhoProps {
  value: Required<ReviewCorrections>;
  rows: number;
  onChange?(edits: ReviewCorrections): void; // without it both are only shown
}

/** The two things about a captured task that a person may correct before deciding it. */
export function WhatAndWho({ value, rows, onChange }: WhatAndWhoProps) {
  return (
    <>
      <label className="label">
        {tr('O que precisa acontecer')}
        <textarea
          className="field"
          rows={rows}
          spellCheck
          readOnly={!onChange}
          value={value.text}
          onChange={(event) => onChange?.({ text: event.target.value })}
        />
      </label>
      <label className="label">
        {tr('Para quem / contexto')}
        <input
          className="field"
          placeholder={tr('Pessoa, grupo ou empresa')}
          readOnly={!onChange}
          value={value.person}
          onChange={(event) => onChange?.({ person: event.target.value })}
        />
      </label>
    </>
  );
}

/**
 * Closed until asked for. The bdi keeps a quote in a right-to-left script from moving the
 * quotation marks around it.
 */
export const Evidence = ({ words }: { words: string }) => (
  <details>
    <summary>
      <Icon name="chevron" size={14} /> {tr('Ver evidência local')}
    </summary>
    <blockquote>
      “<bdi>{words}</bdi>”
    </blockquote>
  </details>
);
