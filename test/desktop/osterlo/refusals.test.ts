import { expect, test } from 'vitest';
import { _comAssunto, _semMuletaNoFim, _vocativos, comDestino, recusa, usarVerbos } from '../../../desktop/osterlo/index.ts';
import { limparTarefa, vocativosDaMensagem } from '../../../desktop/osterlo/regras/limpeza.ts';

test.each([
  ['sempre reviso as notas antes de enviar', 'Revisar as notas', 'habito'],
  ['sempre pago o aluguel no dia 5, mas esse eu pago amanhã', 'Pagar o aluguel (amanhã)', ''],
  ['toda quarta e sexta eu levo o lixo', 'Levar o lixo', 'habito'],
  ['faço tudo que der', 'Fazer', 'habito'],
  ['eu corrijo prova sempre no domingo', 'Corrigir prova sempre (no domingo)', 'habito'],
  ['a equipe de TI fará a atualização na quinta', 'Fazer a atualização (na quinta)', 'fala-de-outro'],
  ['Bom dia! Que Deus ilumine a nossa quarta', 'Iluminar a nossa (quarta)', 'fala-de-outro'],
  ['e ela assim: eu vou trocar o pneu', 'Trocar o pneu', 'fala-de-outro'],
  ['ela disse que eu preciso mandar o recibo', 'Mandar o recibo', ''],
  ['amanhã vejo', 'Ver o que dá (amanhã)', 'vaga'],
  ['vejo', 'Ver o que fazer com a planilha', ''],
  ['eu gostaria de revisar a proposta', 'Revisar a proposta', 'desejo'],
  ['eu gostaria de revisar a proposta hoje', 'Revisar a proposta', ''],
  ['talvez seria bom trocar o fornecedor', 'Trocar o fornecedor', 'hipotese'],
  ['se o cliente aprovar vou ter que refazer o layout', 'Refazer o layout', 'hipotese'],
  ['teria que falar com o síndico', 'Falar com o síndico', 'hipotese'],
  ['odeio isso', 'Odiar isso', 'desejo'],
  ['se você não largar esse tablet eu jogo ele pela janela', 'Jogar pela janela', 'hipotese'],
  ['se você não puder eu levo', 'Levar', ''],
  ['kkkk vou vender tudo', 'Vender tudo', 'hipotese'],
  ['kkkk vou levar tudo', 'Levar tudo', ''],
  ['consertar esse fogão não compensa', 'Consertar esse fogão não compensa', 'hipotese'],
  ['hahaha vou virar milionário e comprar esse bar', 'Comprar esse bar', 'hipotese'],
  ['pode, mas volta antes das dez', 'Ir no cinema (antes das dez)', 'fala-de-outro'],
  ['tenta com o Igor', 'Fazer a ata com o Igor', 'fala-de-outro'],
  ['o porteiro já tá indo lá fechar', 'Fechar a mangueira', 'fala-de-outro'],
  ['o porteiro tá vindo e eu abro', 'Abrir o portão', ''],
  ['paguei hoje cedo, pode olhar no banco', 'Olhar o aluguel', 'fala-de-outro'],
  ['solicito o envio da segunda via até amanhã', 'Solicitar o envio (até amanhã)', 'fala-de-outro'],
  ['solicito hoje', 'Solicitar (hoje)', ''],
  ['tirei não, tiro agora', 'Tirar (agora)', ''],
  ['molhei hoje cedo', 'Molhar as orquídeas (hoje cedo)', 'descricao'],
  ['molhei as de fora, amanhã molho o resto', 'Molhar o resto (amanhã)', ''],
  ['será que eu mando hoje?', 'Mandar (hoje)', 'hipotese'],
  ['se der eu apareço aí', 'Aparecer', 'hipotese'],
  ['se der praia eu levo a boia', 'Levar a boia', ''],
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
  expect(recusa(message, { promessa: false, tarefa })).toBe('');
});

test.each([
  ['I usually check the logs', 'Check the logs', 'habito'],
  ['I always sleep well', 'Sleep well', ''],
  ["I'll always reply by Monday", 'Reply (by Monday)', ''],
  ['I’ll always reply', 'Reply', ''],
  ["I'll try", 'Try', 'so-tentar'],
  ['i hate doing the tax return', 'Do the tax return', 'desejo'],
  ["i won't be able to make it tomorrow", 'Make it (tomorrow)', 'nao-fazer'],
  ["i can't make it friday but i'll send the cake", 'Send the cake (friday)', ''],
  ['yeah go ahead and send it', 'Send it', 'nao-fazer'],
  ['he told me hes gonna buy the tickets', 'Buy the tickets', 'fala-de-outro'],
  ['shes going to call you but ill send the doc', 'Send the doc', ''],
  ['camila will send you the contract', 'Send the contract', 'fala-de-outro'],
  ['Lindqvist & Poole will be sending the contract next week', 'Send the contract (next week)', 'fala-de-outro'],
  ['shes bringing the cake for us', 'Bring the cake', 'fala-de-outro'],
  ['shes bringing the cake, will get candles', 'Get candles', ''],
  ['the gas lad and I will come', 'Come', ''],
  ["me and Nate are going to the butcher's", "Go to the butcher's", ''],
  ['the report will be done by noon', 'Do the report (by noon)', ''],
  ["we don't do gas fires mate, try Ken in Salford", 'Try Ken', 'fala-de-outro'],
  ['taking an uber, dont worry', 'Take an uber', 'descricao'],
  ['taking the bus tickets to Ann', 'Take the bus tickets to Ann', ''],
  ['if we play that song one more time ill throw myself off the stage', 'Throw myself off the stage', 'hipotese'],
  ['if i can ill stop by', 'Stop by', 'hipotese'],
  ['i was gonna call you but fell asleep', 'Call', 'hipotese'],
  ["i was gonna call but i'll text", 'Text', ''],
  ["I've put your hose back in the shed, thanks for the loan", 'Put hose back in the shed', 'descricao'],
  ["I've booked the table for 7 tomorrow", 'Book the table', 'descricao'],
  ["I've put it in my diary, Thursday at 3", 'Put it in my diary', ''],
  ['I have choir at six, back after with the keys', 'Bring the keys', ''],
  ['I can bring the ladder saturday, let me know what time', 'Bring the ladder (saturday)', ''],
  ["I've asked Dan, will chase him", 'Chase Dan', ''],
  ["I've still got your pump, you'll get it back on Thursday", 'Get the pump back', ''],
  ['I can help you move if you want, just say', 'Help move', 'hipotese'],
  ["I can help, I'll be there at 3 if you want", 'Help', ''],
  ['Please could you send me your bank details so we can set you up on payroll.', 'Set up', 'fala-de-outro'],
  ["can you send the address, I'll come at 7", 'Come', ''],
])('in English "%s", read as "%s", is refused as "%s"', (message, tarefa, reason) => {
  expect(recusa(message, { promessa: true, tarefa, lingua: 'en' })).toBe(reason);
});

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
  usarVerbos({ paga: 'pagar', pago: 'pagar', compra: 'comprar', ligar: 'ligar', buscar: 'buscar' });
  expect(recusa(message, { promessa: true, tarefa, lingua }, [line])).toBe(reason);
  usarVerbos(null);
});

test.each([
  ['Nuno: Bom dia Teresa, consegue revisar o texto?', ['Teresa']],
  ['Nuno: me manda a nota amanhã, Teresa?', ['Teresa']],
  ['Nuno: Opa, tudo certo?', []],
  ['Nuno: Obrigado, até logo', []],
])('"%s" calls the person %j', (line, names) => {
  expect([..._vocativos([line])]).toEqual(names);
});
test.each([
  ['Claro, Iara!', ['Iara']],
  ['Eu, mando amanhã', []],
  ['Eu pago, Teresa.', ['Teresa']],
])('the message "%s" calls the other side %j', (message, names) => {
  expect([...vocativosDaMensagem(message)]).toEqual(names);
});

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
  expect(_comAssunto(english, before, lines)).toBe(english);
});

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
