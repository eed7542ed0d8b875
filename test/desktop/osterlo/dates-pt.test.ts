/*
 * Checks the Portuguese reading of to-do text: where deadline words stand and which date they
 * mean, how long a task takes, and how a line is reworded to open with an infinitive. Finders such
 * as acharPrazo return a range in the text as written, while dataDoPrazo works on the words alone
 * and needs the day they were said.
 */
import { expect, test } from 'vitest';
import { acharTempo, minutos } from '../../../desktop/osterlo/portugues/duracoes.ts';
import { acharPrazo, dataDoPrazo, ehRelogio } from '../../../desktop/osterlo/portugues/prazos.ts';
import { comoTarefa, imperativo, soFuncional } from '../../../desktop/osterlo/portugues/tarefa.ts';
import { iso } from '../../../desktop/osterlo/quando/calendario.ts';

/**
 * 30 September 2026 is a Wednesday and the last day of its month, so "mês que vem" is the very
 * next day, "fim do mês" is today, and "dia 31" has to go on to October.
 */
const quarta = new Date(2026, 8, 30, 15);

// Short weekday and month names double as common words, so "na ter. 6/10" is found but "até ter
// resposta" and "um mar de gente" are not. "segunda via" and fractions such as "1/2 kg" are left
// alone as well.
test.each([
  ['pagar a luz amanhã cedo pfv', 'amanhã cedo'],
  ['ligar pro banco até 18h', undefined],
  ['reunião às 14:30', 'às 14:30'],
  ['ver o carro na sexta que vem à tarde', 'na sexta que vem à tarde'],
  ['mandar a nota até amanha de manha', 'até amanha de manha'],
  ['renovar o seguro até o dia 5 de dezembro, sem falta', 'até o dia 5 de dezembro'],
  ['vacina dia 5/12 na clínica', 'dia 5/12'],
  ['o desamanhã e a quintana', undefined],
  ['dentista amanhã às 9', 'amanhã às 9'],
  ['dentista amanha as 8 e meia', 'amanha as 8 e meia'],
  ['voo domingo 6:40', 'domingo 6:40'],
  ['buscar a Lia 9:30', '9:30'],
  ['pagar o aluguel 5/10', '5/10'],
  ['prova 12 de outubro de manhã', '12 de outubro de manhã'],
  ['ensaio sex 20h', 'sex 20h'],
  ['SEXTA 7 E MEIA DONA CLAUDIA', 'SEXTA 7 E MEIA'],
  ['vistoria segunda às nove e vinte o Wallace paga', 'segunda às nove e vinte'],
  ['exame na ter. 6/10 às 7h30', 'na ter. 6/10 às 7h30'],
  ['vacina na qui, levar carteirinha', 'na qui'],
  ['1/2 kg de farinha', undefined],
  ['ler 3/4 do livro', undefined],
  ['tirar a segunda via do boleto', undefined],
  ['até ter resposta', undefined],
  ['um mar de gente', undefined],
])('deadline words in "%s": %s', (texto, palavras) => {
  const achado = acharPrazo(texto);
  expect(achado?.texto).toBe(palavras);
  // The slice must match the original, capitals and accents included, so the range can't refer to
  // a changed copy of another length.
  if (achado) expect(texto.slice(achado.ini, achado.fim)).toBe(palavras);
});

// A third entry stands for ateh and is left out when false. "que vem" moves to the week after the
// running one: "sexta" is 2 October and "sexta que vem" the 9th, but "segunda que vem" is the
// coming Monday, the 5th. Of two days joined by "ou" the later one counts, so "segunda ou sexta"
// gives Monday the 5th, not Friday the 2nd.
test.each([
  ['amanhã', '2026-10-01'],
  ['depois de amanhã', '2026-10-02'],
  ['de hoje a uma semana', '2026-10-07'],
  ['semana que vem na terça', '2026-10-06'],
  ['doze do dez', '2026-10-12'],
  ['última sexta de outubro', '2026-10-30'],
  ['primeiro sábado de novembro', '2026-11-07'],
  ['uma semana antes do natal', '2026-12-18'],
  ['no dia seguinte ao natal', '2026-12-26'],
  ['terça de carnaval', '2027-02-09'],
  ['até sexta', '2026-10-02', true],
  ['sexta', '2026-10-02'],
  ['sexta que vem', '2026-10-09'],
  ['segunda que vem', '2026-10-05'],
  ['terça que vem', '2026-10-06'],
  ['quarta', '2026-09-30'],
  ['quarta que vem', '2026-10-07'],
  ['semana que vem', '2026-10-05'],
  ['mês que vem', '2026-10-01'],
  ['fim de semana', '2026-10-03'],
  ['dia 20', '2026-10-20'],
  ['dia 30', '2026-09-30'],
  ['dia 31', '2026-10-31'],
  ['até o fim de outubro', '2026-10-31', true],
  ['até o fim da semana', '2026-10-02', true],
  ['véspera de natal', '2026-12-24'],
  ['sexta-feira santa', '2027-03-26'],
  ['até o fim do dia', '2026-09-30', true],
  ['às 15h', ''],
  ['até 18h', '', true],
  ['segunda ou sexta', '2026-10-05'],
  ['hoje ou amanhã', '2026-10-01'],
  ['fim de semana que vem', '2026-10-05'],
  ['qua', '2026-09-30'],
  ['dia 5 de dezembro', '2026-12-05'],
  ['dia 5/12', '2026-12-05'],
  ['dia 5 de março', '2027-03-05'],
  ['5/10', '2026-10-05'],
  ['até 05/12/2027', '2027-12-05', true],
  ['31/2', ''],
  ['12 de outubro', '2026-10-12'],
  ['2 out 6h40', '2026-10-02'],
  ['2out 14h', '2026-10-02'],
  ['2 de outubro às 7', '2026-10-02'],
  ['14h30 2 out', '2026-10-02'],
  ['2 out 2026 9h', '2026-10-02'],
  ['1º de nov', '2026-11-01'],
  ['dia 20 do mês que vem', '2026-10-20'],
  ['próxima semana', '2026-10-05'],
  ['daqui a 3 dias', '2026-10-03'],
  ['daqui duas semanas', '2026-10-14'],
  ['terça da semana que vem', '2026-10-06'],
  ['no dom', '2026-10-04'],
  ['sexta, dia 9', '2026-10-09'],
  ['antes de sexta', '2026-10-02', true],
  ['ela vence no dia 19', '2026-10-19', true],
  ['antes que renove dia 22', '2026-10-22', true],
  ['fim do mês', '2026-09-30'],
])('%s, said on a Wednesday, is %s', (palavras, due, ateh = false) => {
  expect(dataDoPrazo(palavras, quarta)).toEqual({ due, ateh });
});

test('on a weekend or a Monday, what comes next is a week on', () => {
  // 4 October is a Sunday, and the weekend meant is the one after, not the one about to end.
  expect(dataDoPrazo('fim de semana', new Date(2026, 9, 4)).due).toBe('2026-10-10');
  expect(dataDoPrazo('semana que vem', new Date(2026, 9, 5)).due).toBe('2026-10-12');
  expect(dataDoPrazo('sábado que vem', new Date(2026, 9, 4)).due).toBe('2026-10-10');
  // One day later than the line above, yet a week further: on Monday the 5th, Saturday the 10th is
  // in the running week, so "que vem" means the 17th.
  expect(dataDoPrazo('sábado que vem', new Date(2026, 9, 5)).due).toBe('2026-10-17');
  // A minute before midnight is still the 5th; a detour through UTC would give the 6th in zones
  // behind it.
  expect(iso(new Date(2026, 9, 5, 23, 59))).toBe('2026-10-05');
});

// What follows "e" is added, so "2h e 15" is 120 + 15 = 135. The number after "de" is the length
// of one pomodoro and multiplies: 2 of 25 make 50. A plain "8h" is read as a duration, 480
// minutes.
test.each([
  ['umas 2 horas', 120],
  ['duas horas', 120],
  ['seis horas', 360],
  ['hora e meia', 90],
  ['duas horas e meia', 150],
  ['2h e meia', 150],
  ['1 hora e 30 min', 90],
  ['uma hora e quinze', 75],
  ['meia hora', 30],
  ['1h30', 90],
  ['2h e 15', 135],
  ['uma horinha', 60],
  ['horinha', 60],
  ['15 minutinhos', 15],
  ['quarenta e cinco minutos', 45],
  ['max 1h', 60],
  ['máx. 45 min', 45],
  ['uns 40 minutos', 40],
  ['2 pomodoros de 25', 50],
  ['8h', 480],
  ['9h', 540],
  ['1:30h', 90],
  ['1,5h', 90],
  ['meia horinha', 30],
  ['três pomodoros de 25', 75],
  ['ligar pro banco', 0],
])('%s: %i minutes', (palavras, min) => {
  expect(minutos(palavras)).toBe(min);
});

// "max" is taken into the range but "umas" is not. The "20m" of wire is a length, so the bracketed
// "30m" is chosen, without its brackets.
test.each([
  ['terminar o relatório, umas 2 horas', '2 horas', 120],
  ['caminhar 1 hora e 30 min hoje', '1 hora e 30 min', 90],
  ['caixa de entrada, max 1h, e almoço', 'max 1h', 60],
  ['comprar fio de 20m, ler (30m)', '30m', 30],
])('duration words in "%s"', (texto, palavras, min) => {
  const achado = acharTempo(texto)!;
  expect([texto.slice(achado.ini, achado.fim), achado.min]).toEqual([palavras, min]);
});

test('a clock time used as a deadline is told from a duration', () => {
  // The small word in front makes the clock time: "até 18h" is one, a bare "18h" is not. Leading
  // spaces do no harm.
  expect(['até 18h', 'às 14h', 'antes das 9h', '  a 3h'].map(ehRelogio)).toEqual([true, true, true, true]);
  expect(['18h', 'dia 20', 'amanhã'].map(ehRelogio)).toEqual([false, false, false]);
});

// The set decides between endings, so "pede" becomes "pedir". "vê" and "dá" are known without it,
// but a capital "Dá" is turned down, and so is a verb with nothing after it, like "liga".
test.each([
  ['liga pro banco', 'ligar'],
  ['manda o briefing', 'mandar'],
  ['conta de luz', ''],
  ['vê o orçamento', 'ver'],
  ['dá um retorno', 'dar'],
  ['Dá um retorno', ''],
  ['tem que ir', ''],
  ['pede a nota', 'pedir'],
  ['liga', ''],
  ['constructor o x', ''],
])('imperative "%s": %s', (texto, verbo) => {
  expect(imperativo(texto, new Set(['ligar', 'mandar', 'pedir']))).toBe(verbo);
});

// What follows decides between noun and verb: "retiro o exame" becomes "Retirar", while "retiro em
// Ibiúna" stays a retreat although the table knows the form. "liga" is solved through its sister
// form "ligo", the one the table holds.
test.each([
  ['- liga pro Nuno', 'Ligar pro Nuno'],
  ['passo no mercado.', 'Passar no mercado'],
  ['conta de luz', 'Conta de luz'],
  ['é o casamento da Bia', 'O casamento da Bia'],
  ['cuido da Ana', 'Cuidar da Ana'],
  ['Lixo.', 'Lixo'],
  ['retiro em Ibiúna', 'Retiro em Ibiúna'],
  ['retiro o exame', 'Retirar o exame'],
  ['da conta de luz', 'Conta de luz'],
  ['constructor novo', 'Constructor novo'],
])('to-do line of "%s": %s', (texto, tarefa) => {
  expect(comoTarefa(texto, { retiro: 'retirar', passo: 'passar', conta: 'contar', lixo: 'lixar', cuido: 'cuidar', ligo: 'ligar' })).toBe(
    tarefa,
  );
});

test('a lone closed-class word is no task', () => {
  expect(['Minha', ' ela.', 'não'].map(soFuncional)).toEqual([true, true, true]);
  // Empty text is not a closed-class word, and one such word inside a longer phrase does not
  // count.
  expect(['plano', 'a lista', ''].map(soFuncional)).toEqual([false, false, false]);
});
