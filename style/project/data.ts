/** A notebook page and its reading, done by hand: what these drafts show. */

export type Block = 'morning' | 'afternoon' | 'evening';
/**
 * The type is also the key set of BONUS in day-rules.ts, so a new reason does not compile until it
 * has a weight there.
 */
export type Reason = 'closest' | 'deadline' | 'unblocks' | 'stalled' | 'deep' | 'waiting';
/**
 * Listed from least to most pressing, the same order that URANK in day-rules.ts turns into 0 to 4.
 */
export type Urgency = 'calm' | 'settled' | 'stirring' | 'charged' | 'imminent';

/**
 * The literal true in mine tells this type from ParkedItem: testing task.mine narrows the union
 * and gives access to block, reason and urgency.
 */
export interface OwnStep {
  id: string;
  text: string;
  mine: true;
  block: Block;
  reason: Reason;
  reasonText: string;
  urgency: Urgency;
}
/**
 * Something another person has to do. It has no block, reason or urgency, so the type checker
 * keeps it out of pickStep, which scores by those three.
 */
export interface ParkedItem {
  id: string;
  text: string;
  mine: false;
  who: string;
  eta: string;
}
interface Project {
  id: string;
  name: string;
  tint: string;
  owner: string;
  note: string;
  tasks: (OwnStep | ParkedItem)[];
}
/** Tells a task's project, too. */
export type OfProject<Task> = Task & { project: string; projectId: string; tint: string };

/**
 * Line breaks are part of this string, so its lines start at the margin; indenting them would put
 * the spaces into the text. Nothing here parses it: PROJECTS holds the reading, and a change to
 * one has to be carried over to the other by hand.
 */
const RAW_DUMP = `Catálogo da feira (c/ Marina)
quase pronto, falta conferir preços da pág. 4 e mandar. cliente ainda n confirmou a capa. nota fiscal até sexta!!

Guia de trilhas (c/ Tomás)
texto da abertura comigo, ele escreve os mapas até semana q vem. mandar sumário p/ ele começar. fotos da serra paradas faz tempo, marcar conversa rápida?

Oficina de verão (c/ Lia)
só começando. inscrição do espaço fecha fim do mês. Lia faz o cartaz semana q vem, biblioteca talvez entre como parceira

Horta do bairro
parada há + de 2 semanas, nada no papel ainda. equipe precisa ver o terreno

Meus projetos
livro de receitas da vó + curso de cerâmica — tirar da cabeça, por no papel 1 pág. cada`;

/**
 * Takes its arguments in another order than the interface lists them, with the two sentences last.
 * Both are plain strings, so swapping text and reasonText would compile and show the wrong one as
 * the task.
 */
const own = (id: string, block: Block, reason: Reason, urgency: Urgency, text: string, reasonText: string): OwnStep => ({
  ...{ id, text, mine: true, block, reason, reasonText, urgency },
});
const parked = (id: string, text: string, who: string, eta: string): ParkedItem => ({ id, text, mine: false, who, eta });

/**
 * Task ids are unique across the projects, not just within one, because allTasks puts them in one
 * list and pickStep tells skipped steps apart by id alone.
 */
const PROJECTS: Project[] = [
  {
    id: 'feira',
    name: 'Fair catalogue',
    tint: '#e8b24e',
    owner: 'Marina',
    note: 'One check away from being sent.',
    tasks: [
      own('f1', 'morning', 'closest', 'charged', 'Check the prices on page 4 and send it', 'One check and this is off your plate'),
      own('f2', 'afternoon', 'deadline', 'stirring', 'Send the invoice', 'Due on Friday'),
      parked('f3', 'Confirm the cover', 'client', '—'),
    ],
  },
  {
    id: 'trilhas',
    name: 'Trail guide',
    tint: '#b48be0',
    owner: 'Tomás',
    note: 'The text is being written.',
    tasks: [
      own('t1', 'morning', 'unblocks', 'stirring', 'Send Tomás the table of contents', 'He can start as soon as he has it'),
      own('t2', 'evening', 'waiting', 'settled', 'Write the first paragraph of the opening', 'Nobody needs it before the maps are in'),
      own('t3', 'evening', 'stalled', 'settled', 'Choose three photos of the hills', 'Untouched for a while'),
      parked('t4', 'Write the maps', 'Tomás', 'next week'),
    ],
  },
  {
    id: 'oficina',
    name: 'Summer workshop',
    tint: '#4fb0a6',
    owner: 'Lia',
    note: 'Just starting; sign-up closes at the end of the month.',
    tasks: [
      own('o1', 'morning', 'deadline', 'stirring', 'Fill in the sign-up form for the room', 'Closes at the end of the month'),
      parked('o2', 'Draw the poster', 'Lia', 'next week'),
      parked('o3', 'Join as a partner', 'the library', 'in talks'),
    ],
  },
  {
    id: 'horta',
    name: 'Neighbourhood garden',
    tint: '#dd7a52',
    owner: '—',
    note: 'Stalled for more than two weeks, nothing on paper.',
    tasks: [
      own('h1', 'afternoon', 'stalled', 'charged', 'Write down three lines about the garden', 'Two weeks without a first line'),
      parked('h2', 'Look at the plot', 'your team', 'tbd'),
    ],
  },
  {
    id: 'meus',
    name: 'My own projects',
    tint: '#6f93d8',
    owner: 'you',
    note: 'Two ideas to get from your head onto paper.',
    tasks: [
      own('m1', 'afternoon', 'deep', 'settled', 'One page about the recipe book', 'Yours, and worth a quiet hour'),
      own('m2', 'evening', 'deep', 'settled', 'One page about the pottery course', 'Yours, whenever there is room'),
    ],
  },
];

/**
 * Each task is copied and given its project's details, so adding fields to a result leaves
 * PROJECTS as it is. The project's id becomes projectId because the task already has an id of its
 * own. The order is that of the projects, then of their tasks.
 */
const allTasks = () =>
  PROJECTS.flatMap(({ name, id, tint, tasks }) => tasks.map((task) => ({ ...task, project: name, projectId: id, tint })));

/**
 * Counts afresh on each call, and takes the parked ones as the remainder. The present data gives
 * 14 tasks, 9 of them mine and 5 parked, in 5 projects.
 */
function summary() {
  const tasks = allTasks();
  const mine = tasks.filter((task) => task.mine).length;
  return { total: tasks.length, mine, parked: tasks.length - mine, projects: PROJECTS.length };
}

/**
 * TINT looks up a colour by project id, so that 'feira' gives '#e8b24e' without a search through
 * PROJECTS.
 */
export const ZALMIR_DATA = { RAW_DUMP, PROJECTS, TINT: Object.fromEntries(PROJECTS.map(({ id, tint }) => [id, tint])), allTasks, summary };
