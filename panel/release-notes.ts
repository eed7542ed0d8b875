/**
 * What each version brought, told to the person: newest first, plain words, no technical terms. A fix is one short line;
 * only something new says what it is and how to use it. A version without an entry doesn't build.
 */
export interface ReleaseNotes {
  title: string;
  date: string;
  intro?: string;
  items: { icon?: string; title: string; body: string }[];
}
export interface ReleaseEntry extends ReleaseNotes {
  en?: ReleaseNotes;
}

export const PEVANTO_RELEASES: Readonly<Record<string, ReleaseEntry>> = Object.freeze({
  '0.1.0': {
    title: 'O Pevanto chegou',
    date: '23 de dezembro de 2026',
    intro: 'Um bichinho no canto da tela que lembra do seu dia por você.',
    items: [
      {
        icon: '◉',
        title: 'Hoje cabe em seis',
        body: 'Clique no pet e veja só o que você escolheu pra hoje. O resto fica guardado e volta sozinho no dia certo.',
      },
      {
        icon: '⌁',
        title: 'Despeje o que está na cabeça',
        body: 'Em Despejar, escreva ou fale do jeito que vier. Viram tarefas, aqui mesmo no seu computador.',
      },
      {
        icon: '✓',
        title: 'Dá pra voltar atrás',
        body: 'Concluiu ou guardou sem querer? O aviso traz um “desfazer”.',
      },
    ],
    en: {
      title: 'Pevanto is here',
      date: 'December 23, 2026',
      intro: 'A little pet in the corner of your screen that remembers your day for you.',
      items: [
        {
          icon: '◉',
          title: 'Today holds six',
          body: 'Click the pet and see only what you chose for today. The rest is put away and comes back by itself on its day.',
        },
        {
          icon: '⌁',
          title: 'Empty your head',
          body: 'In Dump, write or speak it as it comes. It turns into tasks, right here on your computer.',
        },
        { icon: '✓', title: 'You can take it back', body: 'Finished or put something away by accident? The notice has an “undo”.' },
      ],
    },
  },
});
