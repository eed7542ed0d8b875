/*
 * Hands pontuar made-up results beside the expectations of a case, then checks the error lines it
 * returns and the totals it adds to. Small builders fill in the fields a row does not care about,
 * so a row shows just what decides its outcome.
 */
import { expect, test } from 'vitest';
import type { Guardada } from '../../../desktop/osterlo/despejo/resultado.ts';
import type { DumpProofCase } from '../../../scripts/regua/despejos.ts';
import { novosTotais, pontuar } from '../../../scripts/regua/nota-do-despejo.ts';

/**
 * A row that needs a deadline in words spreads its own prazo over the empty one.
 */
const today = (text: string, timebox_min = 0) => ({ text, prazo: '', due: '', timebox_min, importance: 3, fonte: 'neural' as const });
/**
 * The given fields come last and replace the empty lists, so a case expects nothing beyond what
 * its row names.
 */
const expecting = (expected: Partial<DumpProofCase>): DumpProofCase => ({
  id: 'a',
  jeito: 'lista',
  texto: '',
  hoje: [],
  guardar: [],
  qualquer: [],
  nada: [],
  tempo: [],
  hora: [],
  quando: [],
  ...expected,
});
/**
 * An empty due means no day, which the errors print as 'nenhuma'.
 */
const parked = (text: string, por: Guardada['por'], due = '') => ({ text, por, due, prazo: '' }) as Guardada;

// The columns are the name, the expectations, today's tasks, the kept ones and the error lines.
// One task answers for one key: 'Pagar a luz e o gás' is used up by luz, so gas is missing.
// Likewise the first 'Mesa' is matched and its 20 minutes are held against 30, which leaves the
// second as invented. A day may stand in due or in prazo: the ata has neither and fails on day and
// hour, while the dentist has the day and fails on the hour alone.
test.each([
  [
    'two tasks in one line are not lost',
    { hoje: [['luz'], ['gas']], hora: [{ chave: ['luz'], before: '18:00' }] },
    [{ ...today('Pagar a luz e o gás'), prazo: 'até 17h' }],
    [],
    ['faltou em Hoje: gas', 'hora luz: 17:00 (esperado 18:00)'],
  ],
  ['two same keys need two tasks', { hoje: [['luz'], ['luz']] }, [today('Pagar a luz')], [], ['faltou em Hoje: luz']],
  [
    'a task in the wrong list',
    { hoje: [['luz']], guardar: [{ chave: ['ata'], por: 'data', due: '2026-10-02' }] },
    [today('Ler a Ata')],
    [parked('Luz', 'data', '2026-10-01')],
    ['em Hoje, saiu nas guardadas: luz', 'nas guardadas, saiu em Hoje: ata'],
  ],
  [
    'a wrong reason has its day compared all the same',
    { guardar: [{ chave: ['email'], por: 'data', due: '2026-10-02' }] },
    [],
    [parked('O e-mail', 'outra pessoa')],
    ['guardada pelo motivo errado: email (outra pessoa)', 'data email: nenhuma (esperado 2026-10-02)'],
  ],
  [
    'what must be no task is not called invented too',
    { nada: [['gas']] },
    [today('Gás'), today('Gás de novo')],
    [],
    ['virou tarefa e não devia: gas', 'inventada em Hoje: "Gás de novo"'],
  ],
  [
    'the first task with the key has the time',
    { hoje: [['mesa']], tempo: [{ chave: ['mesa'], min: 30 }] },
    [today('Mesa', 20), today('Mesa', 30)],
    [],
    ['tempo mesa: 20 (esperado 30)', 'inventada em Hoje: "Mesa"'],
  ],
  [
    'days and hours stay in the date or in the words',
    {
      hoje: [['luz'], ['gas'], ['ata']],
      guardar: [{ chave: ['dentista'], por: 'data', due: '2026-10-01' }],
      quando: [
        { chave: ['luz'], palavras: 'até sexta', dia: '2026-10-02', hora: '' },
        { chave: ['gas'], palavras: 'até as 5', dia: '', hora: '17:00' },
        { chave: ['ata'], palavras: 'sexta às 9', dia: '2026-10-02', hora: '09:00' },
        { chave: ['dentista'], palavras: 'amanhã às nove', dia: '2026-10-01', hora: '09:00' },
      ],
    },
    [{ ...today('Pagar a luz'), prazo: 'até sexta' }, { ...today('Pagar o gás'), prazo: 'até 5' }, today('Ler a ata')],
    [parked('Dentista', 'data', '2026-10-01')],
    [
      'dia ata: "sexta às 9" (esperado 2026-10-02)',
      'hora de ata: "sexta às 9" (esperado 09:00)',
      'hora de dentista: "amanhã às nove" (esperado 09:00)',
    ],
  ],
  [
    'nothing read',
    { hoje: [['a', 'b']], qualquer: [['c']], tempo: [{ chave: ['a'], min: 5 }] },
    [],
    [],
    ['faltou em Hoje: a,b', 'faltou (hoje ou guardadas): c', 'tempo a: - (esperado 5)'],
  ],
] as [string, Partial<DumpProofCase>, ReturnType<typeof today>[], Guardada[], string[]][])('%s', (_, expected, hoje, guardadas, errors) => {
  // Fresh totals keep the rows apart, and toEqual also holds the errors to their order.
  expect(pontuar(expecting(expected), { hoje, guardadas, ignorados: [] }, novosTotais())).toEqual(errors);
});

test('a wrong day still counts as the right reason', () => {
  const totals = novosTotais();
  const expected = expecting({ guardar: [{ chave: ['coral'], por: 'data', due: '2026-10-02' }] });
  // Kept for the right reason, 'data', but on the 3rd instead of the 2nd: guardarOk rises with
  // guardar, while dueTot rises without dueOk.
  pontuar(expected, { hoje: [], guardadas: [parked('Coral', 'data', '2026-10-03')], ignorados: [] }, totals);
  expect(totals).toMatchObject({ guardar: 1, guardarOk: 1, dueTot: 1, dueOk: 0 });
});
