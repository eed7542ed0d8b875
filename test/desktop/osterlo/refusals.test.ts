/*
 * Checks the text rules that judge and tidy a reading, with readings written by hand, so no model
 * is loaded. recusa gives the reason why a promise is turned down, or an empty string when it
 * stands; the others find the names being called, clean the task, and add its subject or its
 * recipient. The tests are independent of each other except for the verb table: usarVerbos fills
 * it for the module, so the test that sets it also clears it.
 */
import { expect, test } from 'vitest';
import { _comAssunto, _semMuletaNoFim, _vocativos, comDestino, recusa, usarVerbos } from '../../../desktop/osterlo/index.ts';
import { limparTarefa, vocativosDaMensagem } from '../../../desktop/osterlo/regras/limpeza.ts';

// Near pairs mark where a rule stops. 'gostaria de revisar a proposta' is a wish, yet with 'hoje'
// it stands; 'sempre pago' is a habit until 'esse eu pago amanhã' makes it a single promise; 'meu
// papel é' describes a role now, but not after 'ontem'.
test.each([
  ['sempre reviso as notas antes de enviar', 'Revisar as notas', 'habito'],
  ['sempre pago o aluguel no dia 5, mas esse eu pago amanhã', 'Pagar o aluguel (amanhã)', ''],
  ['toda quarta e sexta eu levo o lixo', 'Levar o lixo', 'habito'],
  ['faço tudo que der', 'Fazer', 'habito'],
  ['eu corrijo prova sempre no domingo', 'Corrigir prova sempre (no domingo)', 'habito'],
  ['e ela assim: eu vou trocar o pneu', 'Trocar o pneu', 'fala-de-outro'],
  ['ela disse que eu preciso mandar o recibo', 'Mandar o recibo', ''],
  ['amanhã vejo', 'Ver o que dá (amanhã)', 'vaga'],
  ['vejo', 'Ver o que fazer com a planilha', ''],
  ['eu gostaria de revisar a proposta', 'Revisar a proposta', 'desejo'],
  ['eu gostaria de revisar a proposta hoje', 'Revisar a proposta', ''],
  ['talvez seria bom trocar o fornecedor', 'Trocar o fornecedor', 'hipotese'],
  ['se o cliente aprovar vou ter que refazer o layout', 'Refazer o layout', 'hipotese'],
  ['teria que falar com o síndico', 'Falar com o síndico', 'hipotese'],
  ['se você não largar esse tablet eu jogo ele pela janela', 'Jogar pela janela', 'hipotese'],
  ['se você não puder eu levo', 'Levar', ''],
  ['kkkk vou vender tudo', 'Vender tudo', 'hipotese'],
  ['kkkk vou levar tudo', 'Levar tudo', ''],
  ['hahaha vou virar milionário e comprar esse bar', 'Comprar esse bar', 'hipotese'],
  ['meu papel é cuidar das compras', 'Cuidar das compras', 'descricao'],
  ['na reunião meu papel é cuidar das compras', 'Cuidar das compras', 'descricao'],
  ['ontem na outra reunião meu papel é cuidar das compras', 'Cuidar das compras', ''],
  ['vou tentar amanhã', 'Tentar (amanhã)', 'so-tentar'],
  ['a planilha nova', 'A planilha nova', 'sem-verbo'],
  ['isso até sexta', 'Isso até sexta', 'sem-verbo'],
  ['formata o notebook', 'Formata o notebook', ''],
  ['talvez eu gostaria de ver se daria certo', 'Ver', 'desejo'],
])('"%s", read as "%s", is refused as "%s"', (message, tarefa, reason) => {
  expect(recusa(message, { promessa: true, tarefa, lingua: 'pt' })).toBe(reason);
  // A reading that is no promise has nothing to refuse, so the same sentences give an empty reason
  // here.
  expect(recusa(message, { promessa: false, tarefa })).toBe('');
});

// 'always' does not refuse a sentence by itself: 'I'll always reply' still promises something.
// Straight and curly apostrophes are both understood, and so is 'ill' typed without one.
test.each([
  ['I usually check the logs', 'Check the logs', 'habito'],
  ['I always sleep well', 'Sleep well', ''],
  ["I'll always reply by Monday", 'Reply (by Monday)', ''],
  ['I’ll always reply', 'Reply', ''],
  ["I'll try", 'Try', 'so-tentar'],
  ['if we play that song one more time ill throw myself off the stage', 'Throw myself off the stage', 'hipotese'],
])('in English "%s", read as "%s", is refused as "%s"', (message, tarefa, reason) => {
  expect(recusa(message, { promessa: true, tarefa, lingua: 'en' })).toBe(reason);
});

// The other side's line can ask for the opposite of the task. That counts after a bare assent such
// as 'ok' or 'will do', while 'eu pago' says it outright and stands. 'não esquece de' and 'don't
// forget to' are requests in spite of the negation, and 'não compra o queijo no mercadinho, compra
// na feira' changes the place, not the task.
test.each<[lingua: 'pt' | 'en', message: string, task: string, line: string, reason: string]>([
  ['pt', 'ok', 'Pagar o boleto', 'Rui: não paga o boleto ainda, tá errado', 'nao-fazer'],
  ['pt', 'tá bom', 'Ligar pra mãe', 'Rui: para de ligar pra minha mãe', 'nao-fazer'],
  ['pt', 'blz', 'Cuidar do carro', 'Rui: não precisa buscar o carro hoje', 'nao-fazer'],
  ['pt', 'pode deixar', 'Pagar a luz', 'Rui: não esquece de pagar a luz', ''],
  ['pt', 'pode deixar', 'Comprar o queijo', 'Rui: não compra o queijo no mercadinho, compra na feira', ''],
  ['pt', 'eu pago', 'Pagar o boleto', 'Rui: não paga o boleto ainda', ''],
  ['en', 'will do', 'Pay the invoice', "Rui: please don't pay the invoice yet", 'nao-fazer'],
  ['en', 'ok', 'Email my boss', 'Rui: stop emailing my boss', 'nao-fazer'],
  ['en', 'will do', 'Take care of the invoice', 'Rui: please don’t pay the invoice yet', 'nao-fazer'],
  ['en', 'will do', 'Pay the rent', "Rui: don't forget to pay the rent", ''],
])('%s: "%s", read as "%s" after "%s", is refused as "%s"', (lingua, message, tarefa, line, reason) => {
  // Maps verb forms to their infinitives, so that 'paga' in the line can be matched with 'Pagar'
  // in the task.
  usarVerbos({ paga: 'pagar', pago: 'pagar', compra: 'comprar', ligar: 'ligar', buscar: 'buscar' });
  expect(recusa(message, { promessa: true, tarefa, lingua }, [line])).toBe(reason);
  // The table belongs to the module and would otherwise reach the tests that follow.
  usarVerbos(null);
});

// The name before the colon is the sender and is not counted. A greeting set off by a comma, like
// 'Opa', is no name either.
test.each([
  ['Nuno: Bom dia Teresa, consegue revisar o texto?', ['Teresa']],
  ['Nuno: me manda a nota amanhã, Teresa?', ['Teresa']],
  ['Nuno: Opa, tudo certo?', []],
  ['Nuno: Obrigado, até logo', []],
])('"%s" calls the person %j', (line, names) => {
  expect([..._vocativos([line])]).toEqual(names);
});
// In the person's own message the name comes last, after a comma; 'Eu' stands before one and is no
// name.
test.each([
  ['Claro, Iara!', ['Iara']],
  ['Eu, mando amanhã', []],
  ['Eu pago, Teresa.', ['Teresa']],
])('the message "%s" calls the other side %j', (message, names) => {
  expect([...vocativosDaMensagem(message)]).toEqual(names);
});

// A name goes together with its preposition, and what follows in brackets stays. It has to be the
// name passed in: Elisa stays when that is Nuno. A task that would be left with nothing comes back
// as it was, even with its leading space.
test.each([
  ['Pagar Teresa', 'Teresa', 'Pagar'],
  ['Enviar a nota para Teresa (amanhã)', 'Teresa', 'Enviar a nota (amanhã)'],
  ['Send the file to Teresa', 'Teresa', 'Send the file'],
  ['Cobrar Teresa', 'Teresa', 'Cobrar'],
  ['Enviar a nota para Elisa', 'Nuno', 'Enviar a nota para Elisa'],
  ['Pagar sim para Elisa', '', 'Pagar para Elisa'],
  ['Revisar blz', '', 'Revisar'],
  ['Comprar os bolos (hahaha)', '', 'Comprar os bolos'],
  ['Comprar os bolos (rsrs)', '', 'Comprar os bolos (rsrs)'],
  [' para Teresa', 'Teresa', ' para Teresa'],
])('the task "%s", without "%s", is "%s"', (task, name, clean) => {
  expect(limparTarefa(task, name ? [name] : [])).toBe(clean);
});

// Filler goes from the end of the task or from just before the bracket, more than once if needed:
// 'tipo sabe' loses both words. In the middle 'tipo' stays, and a task of one word is kept.
test.each([
  ['Revisar o texto né (sexta)', 'Revisar o texto (sexta)'],
  ['Revisar o texto tipo sabe', 'Revisar o texto'],
  ['Revisar tipo um texto', 'Revisar tipo um texto'],
  ['Mandar a nota pra (hoje)', 'Mandar a nota (hoje)'],
  ['Falar com ela sobre', 'Falar com ela'],
  ['Ver', 'Ver'],
  ['Pronto', 'Pronto'],
])('the task "%s" ends as "%s"', (task, clean) => {
  expect(_semMuletaNoFim(task)).toBe(clean);
});

// A task that says too little gets a subject after a dash, ahead of any bracket. The person's own
// earlier words are used if they say enough: 'o filtro fica escondido no menu' does, while 'sumiu
// aqui' does not and the other side's line is taken. An empty last column means that the reading
// comes back unchanged, as when the line is just a greeting.
test.each([
  ['Corrigir rapidinho', '', ['Iara: o botão de salvar sumiu?'], 'Corrigir — o botão de salvar sumiu?'],
  ['Tornar mais fácil', 'bom, o filtro fica escondido no menu...', [], 'Tornar mais fácil — o filtro fica escondido no menu'],
  [
    'Olhar tudo para Iara (hoje)',
    '',
    ['Iara: dá pra abrir no celular?', 'Iara: blz'],
    'Olhar tudo para Iara — dá pra abrir no celular? (hoje)',
  ],
  ['Comprar mais', '', ['Iara: dá pra abrir no celular?'], ''],
  ['Enviar a planilha', '', ['Iara: dá pra abrir no celular?'], ''],
  ['Corrigir rapidinho', '', ['Iara: bom dia'], ''],
  ['Resolver', '', ['Iara: dá pra abrir no celular?'], 'Resolver — dá pra abrir no celular?'],
  ['Resolver', 'sumiu aqui', ['Iara: dá pra abrir no celular?'], 'Resolver — dá pra abrir no celular?'],
  ['Pagar', '', ['Iara: dá pra abrir no celular?'], ''],
])('the task "%s" after "%s" and %j is "%s"', (tarefa, before, lines, whole) => {
  const reading = { promessa: true, tarefa, lingua: 'pt' };
  expect(_comAssunto(reading, before, lines)).toEqual(whole ? { ...reading, tarefa: whole, assunto: true } : reading);
  const english = { ...reading, lingua: 'en' };
  // toBe asks for the same object: an English reading is handed back, not copied.
  expect(_comAssunto(english, before, lines)).toBe(english);
});

// The name is added when the sentence speaks to the other side ('te', 'contigo', 'pra você') and
// the task has no recipient yet. It is cut to a first name, without 'Dona' or '~', and left out
// when it is a phone number or starts in lower case. 'Levar' without an object takes the person as
// its object: 'Levar Teresa no aeroporto', but 'Levar o bolo para Teresa'.
test.each([
  ['Passar as fotos (sábado)', 'Teresa Lima', 'vou te passar as fotos sábado', 'Passar as fotos para Teresa (sábado)'],
  ['Combinar o horário', 'Nuno', 'preciso combinar o horário contigo', 'Combinar o horário com Nuno'],
  ['Mandar o recibo', 'Dona Elisa', 'te mando o recibo', 'Mandar o recibo para Elisa'],
  ['Mandar o recibo', '~ Iara', 'te mando o recibo', 'Mandar o recibo para Iara'],
  ['Levar no aeroporto (domingo)', 'Teresa', 'te levo no aeroporto domingo', 'Levar Teresa no aeroporto (domingo)'],
  ['Levar o bolo (domingo)', 'Teresa', 'te levo o bolo domingo', 'Levar o bolo para Teresa (domingo)'],
  ['Separar uma sacola pra vc levar', 'Teresa', 'separo uma sacola pra vc levar', 'Separar uma sacola pra Teresa levar'],
  ['Avisar (quando chegar)', 'Teresa', 'te aviso quando chegar', 'Avisar Teresa (quando chegar)'],
  ['Corrigir — o botão sumiu? (hoje)', 'Teresa', 'vou corrigir pra você hoje', 'Corrigir — o botão sumiu? para Teresa (hoje)'],
  ['Mandar o recibo', '+55 21 98888-1111', 'te mando o recibo', ''],
  ['Mandar o recibo', 'elisa', 'te mando o recibo', ''],
  ['Mandar o recibo', 'Elisa', 'mando o recibo', ''],
  ['Mandar o recibo para a Iara', 'Elisa', 'te mando o recibo', ''],
  ['Mandar o recibo para seu Sérgio', 'Elisa', 'te mando o recibo', ''],
  ['Cobrar Elisa', 'Elisa', 'te mando o recibo', ''],
  ['Almoçar com vocês', 'Elisa', 'te aviso, almoço com vocês', ''],
])('the task "%s" for "%s", said as "%s", is "%s"', (task, name, sentence, whole) => {
  expect(comDestino(task, name, sentence)).toBe(whole || task);
});
