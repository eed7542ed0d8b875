/** The example day of the home page's demo. It makes up no task: what a visitor writes is only cut into lines. */
import { type Lang, MONTHS, type Say } from '../language.ts';

export interface DemoTask {
  text: string;
  tint: string;
  done?: boolean;
  tag?: string;
}
export interface DemoDay {
  today: DemoTask[];
  done: number;
  reviewOpen: boolean; // the sample item still waits in Review
  choosing: DemoTask[] | null; // an over-full dump, waiting to be marked
  picked: number[]; // places in `choosing`
  entrega: boolean; // a possible delivery waits in Review
}

export const CAP = 6;
const MOST_LINES = 12;
const COLORS = ['#e8b24e', '#4fb0a6', '#dd7a52', '#9a78c8', '#6aa0e0', '#e07a9a'];
export const PROMISE_TINT = '#aaa8e8';

export const startTasks = (t: Say): DemoTask[] => [
  { text: t('Enviar a proposta revisada', 'Send the revised proposal'), tint: COLORS[0]! },
  { text: t('Responder a contadora', 'Reply to the accountant'), tint: COLORS[1]! },
  { text: t('Ligar pro dentista', 'Call the dentist'), tint: COLORS[2]! },
];
export const newDay = (today: DemoTask[]): DemoDay => ({ today, done: 0, reviewOpen: true, choosing: null, picked: [], entrega: false });

export const promisedTask = (t: Say): DemoTask => ({
  text: t('Enviar a proposta revisada', 'Send the revised proposal'),
  tint: PROMISE_TINT,
});
export const dumpedTasks = (t: Say): DemoTask[] => [
  { text: t('Ligar pro banco', 'Call the bank'), tint: COLORS[4]!, tag: t('até 14h', 'by 2pm') },
  { text: t('Terminar o relatório', 'Finish the report'), tint: COLORS[5]!, tag: '120 min' },
];
export const proposalIn = (t: Say, { today }: DemoDay) =>
  today.find(({ text }) => text.toLowerCase().includes(t('proposta revisada', 'revised proposal')));

/** In Portuguese the pets have their articles. */
export const comArtigo = (petName: string) => (petName === 'Luna' ? 'a Luna' : `o ${petName}`);

export const openCount = ({ today }: DemoDay) => today.filter(({ done }) => !done).length;

export const linesOf = (dump: string) =>
  dump
    .split(/[\n\r,;]/)
    .map((line) => line.trim())
    .filter(Boolean)
    .slice(0, MOST_LINES);
export const tasksOf = (lines: string[]): DemoTask[] =>
  lines.map((line, i) => ({ text: line.charAt(0).toUpperCase() + line.slice(1), tint: COLORS[i % COLORS.length]! }));

const WEEKDAYS: Record<Lang, string[]> = {
  pt: ['Domingo', 'Segunda-feira', 'Terça-feira', 'Quarta-feira', 'Quinta-feira', 'Sexta-feira', 'Sábado'],
  en: ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'],
};
export function dateLine(t: Say, date: Date): string {
  const [weekday, month, day] = [date.getDay(), date.getMonth(), date.getDate()];
  return t(`${WEEKDAYS.pt[weekday]}, ${day} de ${MONTHS.pt[month]}`, `${WEEKDAYS.en[weekday]}, ${MONTHS.en[month]} ${day}`);
}

/** "Next Friday" is the one after the coming one. */
export function sextaQueVem(t: Say, from: Date): string {
  const date = new Date(from.getFullYear(), from.getMonth(), from.getDate() + ((5 - from.getDay() + 7) % 7) + 7);
  const two = (n: number) => String(n).padStart(2, '0');
  return t(`${two(date.getDate())}/${two(date.getMonth() + 1)}`, `${MONTHS.en[date.getMonth()]!.slice(0, 3)} ${date.getDate()}`);
}
