/*
 * Checks how a Portuguese task from the model is completed with the words of the message it came
 * from. The finished reading goes in together with the message; what comes out is the same object
 * if nothing applies, or a reading with a fuller task and a mark that says which step changed it.
 * One step extends or creates the task, the other puts a real errand in place of a bare trip to
 * somewhere. Both rely on the verb table installed beforehand.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { _verboDepoisDoLugar, completarPelaFrase, usarDicionario, usarVerbos } from '../../../desktop/osterlo/index.ts';

beforeAll(() => {
  // The key is "peco" while the message below has "peço", so the table holds its forms without
  // accents or cedilla.
  usarVerbos({ buscar: 'buscar', peco: 'pedir' });
  usarDicionario('pt', null);
});
afterAll(() => usarVerbos(null));

/**
 * A reading without marked pieces: completion has to work from the task, the confidence and the
 * message alone.
 */
const reading = (tarefa: string, confianca = 0.99): any => ({ promessa: tarefa !== '', confianca, tarefa, lingua: 'pt' });

// The task grows up to where a new clause starts, so "o texto do contrato e a gente assina junto"
// stops at "contrato", while a list such as "pão, leite e ovos" is kept whole. The deadline stays
// in brackets at the end. "Isso" and "essa" are dropped, "aquilo" is kept, and "pra você" goes
// because it only names the listener. An empty task can be filled from the message, but "te ligo
// por volta das 5" remains empty.
test.each([
  ['Arrumar', 'vou arrumar aquilo', 'Arrumar aquilo'],
  ['Pedir', 'eu peço desculpa pra ela', 'Pedir desculpa pra ela'],
  ['Mandar para a Dalva (hoje)', 'te mando isso pra Dalva hoje', 'Mandar pra Dalva (hoje)'],
  ['Mandar para a Dalva', 'vou mandar essa pra Dalva', 'Mandar pra Dalva'],
  ['Colocar', 'vou colocar isso na pasta e no drive', 'Colocar na pasta e no drive'],
  ['Colocar caixas de papelão', 'vou colocar em caixas de papelão', 'Colocar em caixas de papelão'],
  ['Mandar (amanhã)', 'vou mandar esse orçamento amanhã', 'Mandar esse orçamento (amanhã)'],
  ['Mandar (amanhã)', 'vou mandar o relatório pra você amanhã', 'Mandar o relatório (amanhã)'],
  ['Mandar (amanhã)', 'vou mandar o relatório pra vc amanhã', 'Mandar o relatório (amanhã)'],
  ['', 'deixa eu arrumar aquilo', 'Arrumar aquilo'],
  ['', 'posso ir la buscar o bolo', 'Buscar o bolo'],
  ['', 'vou ver o celular da Dalva', 'Ver o celular da Dalva'],
  ['', 'te ligo por volta das 5', ''],
  ['Levar a moto (sábado)', 'sábado levo a moto no mecânico', 'Levar a moto no mecânico (sábado)'],
  ['Montar uma tabela', 'vou montar uma tabela que verifica se o pix caiu', 'Montar uma tabela que verifica se o pix caiu'],
  ['Revisar o texto', 'vou revisar o texto do contrato e a gente assina junto', 'Revisar o texto do contrato'],
  ['Revisar o texto', 'vou revisar o texto do contrato e amanhã te mando', 'Revisar o texto do contrato'],
  ['Ligar o som (antes da galera)', 'ligo o som antes da galera chegar', 'Ligar o som (antes da galera)'],
  ['Levar', 'eu levo ela no balé e você busca', 'Levar no balé'],
  ['Olhar', 'vou dar uma olhada no texto mais longo', 'Olhar o texto mais longo'],
  ['Marcar a reunião', 'bora marcar a reunião que eu mando o convite', 'Marcar a reunião'],
  ['Falar (amanhã)', 'eu falo com eles amanhã pode ser', 'Falar com eles (amanhã)'],
  ['Comprar (hoje)', 'não comprei ainda, compro hoje', 'Comprar (hoje)'],
  // a list keeps all its things, and a deadline that only the message has
  ['Comprar pão', 'vou comprar pão, leite e ovos, beijo', 'Comprar pão, leite e ovos'],
  ['Comprar leite', 'preciso comprar: leite, pão, café', 'Comprar leite, pão, café'],
  ['Mandar o contrato', 'te mando o contrato, o recibo e a nota amanhã', 'Mandar o contrato, o recibo e a nota (amanhã)'],
  ['Mandar a ata', 'vou mandar a ata da reunião de sexta', 'Mandar a ata da reunião de sexta'],
  ['Mandar o contrato', 'vou mandar o contrato, depois te ligo e conto', 'Mandar o contrato'],
  [
    'Mandar o relatório (até o fim do dia)',
    'mando o relatório mensal da equipe de vendas até o fim do dia',
    'Mandar o relatório mensal da equipe de vendas (até o fim do dia)',
  ],
  ['Levar os pratos para Berta', 'vou levar os pratos pra casa da Berta', 'Levar os pratos pra casa da Berta'],
  ['Mandar o relatório para a Dalva', 'vou mandar o relatório pra Dalva', 'Mandar o relatório para a Dalva'],
  ['Ligar (daqui)', 'te ligo daqui a 10 min', 'Ligar (daqui a 10 min)'],
  ['Colocar a planta', 'vou colocar a planta da casa já vou medir', 'Colocar a planta da casa'],
  ['Ajustar o texto', 'vou ajustar o texto da ata fica tranquilo', 'Ajustar o texto da ata'],
])('"%s", read from "%s", is "%s"', (tarefa, message, whole) => {
  const before = reading(tarefa);
  const after = completarPelaFrase(before, message);
  expect(after.tarefa).toBe(whole);
  expect(after.promessa).toBe(whole !== '');
  // The mark is expected when the text changed. The "daqui" row is left out because there the
  // deadline is what gets longer, from "daqui" to "daqui a 10 min".
  if (whole !== tarefa && !tarefa.includes('daqui')) expect(after.pelaFrase).toBe(true);
  const english = { ...before, lingua: 'en' };
  // toBe compares identity: an English reading comes back as the very same object, not as an equal
  // copy.
  expect(completarPelaFrase(english, message)).toBe(english);
});

// With an empty task the model's confidence decides. At 0.85 the same object is returned
// untouched; at 0.95 the message's words become a promise. An undefined reading passes through.
test('a message without a task becomes one only when the model is sure', () => {
  const unsure = reading('', 0.85);
  expect(completarPelaFrase(unsure, 'deixa eu arrumar aquilo')).toBe(unsure);
  expect(completarPelaFrase(reading('', 0.95), 'deixa eu arrumar aquilo')).toMatchObject({ promessa: true, pelaFrase: true });
  expect(completarPelaFrase(undefined, 'deixa eu arrumar aquilo')).toBeUndefined();
});

// Going somewhere to do something is about the second verb, so "Ir na padaria" becomes "Buscar o
// bolo na padaria", with any deadline still last. An empty errand means no change: there is no
// second verb, the verb is not in the table ("comer"), or the task is already about something else
// ("Levar o bolo").
test.each([
  ['Ir na padaria', 'vou na padaria buscar o bolo', 'Buscar o bolo na padaria'],
  ['Passar na padaria (amanhã)', 'passo na padaria buscar o bolo amanhã', 'Buscar o bolo na padaria (amanhã)'],
  ['Passar no banco', 'vou passar no banco', ''],
  ['Ir na padaria', 'vou na padaria comer o bolo', ''],
  ['Levar o bolo', 'vou na padaria buscar o bolo', ''],
])('"%s", read from "%s", is about "%s"', (tarefa, message, errand) => {
  const before = reading(tarefa);
  expect(_verboDepoisDoLugar(before, message)).toEqual(errand ? { ...before, tarefa: errand, verboDoLugar: true } : before);
});
