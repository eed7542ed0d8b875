/*
 * Covers the way from a written deadline to a day plan. The words of a deadline are turned into a
 * clock time, a task's bracketed deadline is split into hour and date, and sorted items become
 * entries for today or parked ones with the reason for waiting. Relative days are also replaced by
 * weekday names, so that a sentence still holds when read later. Tests whose result depends on the
 * date pass a fixed day.
 */
import { expect, test } from 'vitest';
import { planoDoDespejo, separarPrazo } from '../../../desktop/osterlo/despejo/plano-local.ts';
import { comDiaCerto } from '../../../desktop/osterlo/quando/dia-certo.ts';
import { horaDoPrazo } from '../../../desktop/osterlo/quando/hora.ts';

// The result is HH:MM on a 24-hour clock, or '' when the words give no time of day. A part of the
// day settles the half: "8 tonight" is 20:00 and "12 da noite" is 00:00. Without one, small hours
// fall in the afternoon, so "by 5" is 17:00 and "às três" is 15:00, while "às 9" stays 09:00. A
// range counts from its start: "entre 8 e 12" is 08:00. Durations, intervals and dates, such as
// "daqui a 2 horas", "a cada 6 horas" and "dia 20", give ''.
test.each([
  ['até 18h', '18:00'],
  ['às 14:30', '14:30'],
  ['antes das 9h', '09:00'],
  ['às 9h da manhã', '09:00'],
  ['14h30', '14:30'],
  ['lá pelas 5 da tarde', '17:00'],
  ['10 da noite', '22:00'],
  ['12 da noite', '00:00'],
  ['tonight at ten to nine', '20:50'],
  ['às 8h da noite', '20:00'],
  ['às 8h30 da noite', '20:30'],
  ['às 8 e meia da noite', '20:30'],
  ['às 2h da tarde', '14:00'],
  ['às 3 horas da tarde', '15:00'],
  ['by 5pm', '17:00'],
  ['3:30pm', '15:30'],
  ['12am', '00:00'],
  ['antes das 18', '18:00'],
  ['meio-dia e meia', '12:30'],
  ['at 5:30', '17:30'],
  ['by 5', '17:00'],
  ['8 tonight', '20:00'],
  ['half seven tonight', '19:30'],
  ['at half nine this morning', '09:30'],
  ['quarter past six tomorrow morning', '06:15'],
  ['tonight 9.30', '21:30'],
  ['tonight at 7', '19:00'],
  ['tomorrow morning at 9', '09:00'],
  ['amanhã à noite às 8', '20:00'],
  ['amanhã cedo às cinco', '05:00'],
  ['entre 8 e 12', '08:00'],
  ['quinta entre 13 e 18h', '13:00'],
  ['amanhã entre 8 e meio-dia', '08:00'],
  ['seis e quarenta da manhã', '06:40'],
  ['saturday 11 to 11.30', '11:00'],
  ['tomorrow 7 til 3', '07:00'],
  ['thursday, 4 till half 5', '16:00'],
  ['thursday, 4 till 7 pm', '16:00'],
  ['today three to eleven thirty', '15:00'],
  ['friday 8-10', ''],
  ['1430 today', '14:30'],
  ['quinze pras oito da noite', '19:45'],
  ['até 9 de outubro', ''],
  ['by noon', '12:00'],
  ['0900hrs', '09:00'],
  ['at 5 to 6', '17:55'],
  ['from 7 till 9 tonight', '19:00'],
  ['ten after one', '13:10'],
  ['october thirteenth at five forty five pm', '17:45'],
  ['às cinco e quarenta e cinco da tarde', '17:45'],
  ['às vinte e uma horas', '21:00'],
  ['sexta à noite nove horas', '21:00'],
  ['meio-dia e quinze', '12:15'],
  ['dez pro meio-dia', '11:50'],
  ['16-10', ''],
  ['16-10-2026', ''],
  ['até 5ª', ''],
  ['at 9', ''],
  ['às 9', '09:00'],
  ['às 8 e meia', '08:30'],
  ['às três', '15:00'],
  ['quinze pras três', '14:45'],
  ['@ 4', '16:00'],
  ['at half eight', '08:30'],
  ['quarter to 5', '16:45'],
  ['sat 11.15', '11:15'],
  ['até 5/10', ''],
  ['daqui a 3 dias', ''],
  ['sexta', ''],
  ['dia 20', ''],
  ['dia 20 hoje', ''],
  ['24h', ''],
  ['5 p.m.', ''],
  ['friday 5:30 a.m.', '05:30'],
  ['thur 0500', '05:00'],
  ['sexta de madrugada, umas 4', '04:00'],
  ['daqui a 2 horas', ''],
  ['daqui a duas horas', ''],
  ['em 2h30', ''],
  ['em até 3 horas', ''],
  ['in 2 hours', ''],
  ['within 2 hours and 15 minutes', ''],
  ['em casa às 15h', '15:00'],
  ['a cada 6 horas', ''],
  ['quinta das duas às cinco da tarde', '14:00'],
  ['das nove às cinco da tarde', '09:00'],
  ['saturday ten till twelve', '10:00'],
])('the hour of "%s" is "%s"', (words, hour) => {
  expect(horaDoPrazo(words)).toBe(hour);
});

test('a reading becomes a plan in the order it was written', () => {
  // Shared fields of an item for today; each use overrides what it needs, so an empty prazo and a
  // timebox of 0 stand for "not given".
  const hoje = { prazo: '', due: '', timebox_min: 0, importance: 3, fonte: 'neural' };
  const plan = planoDoDespejo({
    hoje: [
      { ...hoje, text: ' Responder o síndico ' },
      { ...hoje, text: 'Pagar a conta de luz', prazo: 'até 18h' },
      { ...hoje, text: 'Terminar a planilha', timebox_min: 120 },
      { ...hoje, text: '  ' },
    ],
    guardadas: [
      { text: 'Levar a bicicleta na revisão', por: 'data', due: '2026-10-02', prazo: 'sexta' },
      { text: 'Dentista', por: 'data', due: '2026-10-02', prazo: 'sexta às 14h' },
      { text: 'O Nuno vai mandar o orçamento', por: 'outra pessoa', due: '' },
    ],
  });
  // Arrays must match in length too, so three entries show that the blank item was dropped. The
  // first text also lost its outer spaces, and "até 18h" fills both the hour and the deadline's
  // wording.
  expect(plan.today).toMatchObject([
    { text: 'Responder o síndico', before: '', deadline_text: '', ownership: 'me', importance: 3, kind: 'admin', timebox_min: 0 },
    { text: 'Pagar a conta de luz', before: '18:00', deadline_text: 'até 18h' },
    { text: 'Terminar a planilha', timebox_min: 120 },
  ]);
  // An item parked by date explains itself with the day it returns. One that waits for another
  // person has no date and changes owner and kind.
  expect(plan.parked).toMatchObject([
    { due: '2026-10-02', why: 'volta sozinha dia 02/10', ownership: 'me', kind: 'admin' },
    { text: 'Dentista', due: '2026-10-02', deadline_text: 'sexta às 14h' },
    { due: '', why: 'depende de outra pessoa', ownership: 'them', kind: 'delegated' },
  ]);
  const guardadas = [{ text: 'Pagar o IPVA', por: 'data' as const, due: '2027-01-05', prazo: '5/1' }];
  // The year is written out because the item returns in 2027 while the plan is made in December
  // 2026.
  expect(planoDoDespejo({ guardadas }, '2026-12-23').parked[0]!.why).toBe('volta sozinha dia 05/01/2027');
  const later = { ...hoje, text: 'Ligar pro Rafa', prazo: 'até sexta 14h', due: '2026-10-02' };
  // The hour belongs to the due day. For something due on 2 October at 14h, the plan of 30
  // September must show no hour, and the plan of the day itself shows 14:00.
  const before = (today: string) => planoDoDespejo({ hoje: [later] }, today).today[0]!.before;
  expect([before('2026-09-30'), before('2026-10-02')]).toEqual(['', '14:00']);
  expect(planoDoDespejo(null)).toEqual({ big_rock: null, today: [], parked: [], pushback: [], note: '' });
});

// The day is Monday 5 October 2026, so "qua" is the 7th. Deadlines for today leave due empty, and
// an hour fills before only if no later day is named: "amanhã 10h" gives a date but no hour.
// Brackets without a usable deadline, such as "(ainda)", are removed and leave nothing behind. A
// task that is nothing but brackets is kept as it is, since no text would remain.
test.each([
  ['Fechar o orçamento (hoje)', 'Fechar o orçamento', 'hoje', '', ''],
  ['Revisar as notas (amanhã)', 'Revisar as notas', 'amanhã', '', '2026-10-06'],
  ['Enviar o rascunho para a Sara (qua)', 'Enviar o rascunho para a Sara', 'qua', '', '2026-10-07'],
  ['Mandar o arquivo (lá pelas 5 da tarde)', 'Mandar o arquivo', 'lá pelas 5 da tarde', '17:00', ''],
  ['Ligar (até 18h)', 'Ligar', 'até 18h', '18:00', ''],
  ['Ligar (daqui a 2 horas)', 'Ligar', 'daqui a 2 horas', '', ''],
  ['Pagar (dia 20)', 'Pagar', 'dia 20', '', '2026-10-20'],
  ['Ver isso (logo depois)', 'Ver isso', 'logo depois', '', ''],
  ['Conferir o número (ainda)', 'Conferir o número', '', '', ''],
  ['Atualizar o quadro (Assim que)', 'Atualizar o quadro', '', '', ''],
  ['Mandar o link', 'Mandar o link', '', '', ''],
  ['(amanhã)', '(amanhã)', '', '', ''],
  ['Ligar para o Nuno (amanhã 10h)', 'Ligar para o Nuno', 'amanhã 10h', '', '2026-10-06'],
  ['Send the slides (tomorrow)', 'Send the slides', 'tomorrow', '', '2026-10-06', 'en'],
  ['Send it (by 5pm)', 'Send it', 'by 5pm', '17:00', '', 'en'],
])('"%s" splits into "%s" and its deadline', (tarefa, texto, prazo, before, due, lingua = 'pt') => {
  // Months count from 0 in Date, so 9 is October.
  expect(separarPrazo(tarefa, { lingua, hoje: new Date(2026, 9, 5, 12) })).toEqual({ texto, prazo, before, due });
});

// From Friday 2 October, "amanhã" becomes "sábado" and "the day after tomorrow" becomes "Sunday",
// in the language of the sentence. The longer phrase has to be recognised as a whole; replacing
// just its "amanhã" would leave "depois de sábado". "Hoje" is left alone.
test.each([
  ['Iara: me dá carona amanhã cedo?', 'Iara: me dá carona sábado cedo?'],
  ['Ligar depois de amanhã', 'Ligar domingo'],
  ['Ann: can you bring it tmrw?', 'Ann: can you bring it Saturday?'],
  ['Call them the day after tomorrow', 'Call them Sunday'],
  ['Ver isso hoje', 'Ver isso hoje'],
])('"%s", said on a Friday, is "%s" on any day', (dito, certo) => {
  expect(comDiaCerto(dito, new Date(2026, 9, 2, 12))).toBe(certo);
});
