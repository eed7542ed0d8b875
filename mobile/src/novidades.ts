/** What each version of the phone app brought; it has numbers of its own. */
import type { ReleaseEntry } from '../../panel/release-notes.ts';

/**
 * Keyed by version, with the Portuguese text at the top of each entry and the English one under
 * `en`; a change to one language has to be made in the other by hand. Dates are finished text for
 * each language. The freeze covers only the outer record: adding or replacing a version fails, but
 * the entries inside can still be changed.
 */
export const PEVANTO_RELEASES: Readonly<Record<string, ReleaseEntry>> = Object.freeze({
  '0.1.0': {
    title: 'O Pevanto no celular',
    date: '27 de setembro de 2026',
    intro: 'O mesmo companheiro do PC, agora no Android.',
    items: [
      {
        icon: '◉',
        title: 'Tudo lido aqui no celular',
        body: 'O Despejar, a fala e o radar são lidos pelo Osterlo, o nosso modelo, aqui mesmo. Funciona sem internet.',
      },
      {
        icon: '⌁',
        title: 'Promessas das suas conversas',
        body: 'Ligue o Pevanto em Acessibilidade: quando você promete algo no WhatsApp, Telegram ou Teams, ele pergunta antes de virar tarefa.',
      },
      {
        icon: '✦',
        title: 'O pet fora do app',
        body: 'Um widget na tela inicial e o pet flutuando por cima dos outros aplicativos.',
      },
    ],
    en: {
      title: 'Pevanto on your phone',
      date: 'September 27, 2026',
      intro: 'The same companion as on the PC, now on Android.',
      items: [
        { icon: '◉', title: 'Everything stays on the phone', body: 'What you type and say never leaves it. Works offline.' },
        {
          icon: '⌁',
          title: 'Promises from your chats',
          body: 'When you promise something on WhatsApp, Telegram or Teams, it asks before it becomes a task. It reads Portuguese only for now, so in English it starts off.',
        },
        { icon: '✦', title: 'The pet outside the app', body: 'A home-screen widget and the pet floating over your other apps.' },
      ],
    },
  },
});

// Runs on import and replaces whatever the global of that name held, so a script that reads the
// notes from there must run after this module.
Object.assign(globalThis, { PEVANTO_RELEASES });
