/*
 * Runs the models kept in vendor/osterlo and vendor/osterlo-en on fixed texts, inside the test
 * process, and compares the readings. criarLeitor reads a single message, withReaders sends
 * messages through lerMensagem with the word tables loaded, and criarDespejoNeural sorts a dump
 * into tasks for today and things for later. SENT and LINES hold the expected readings; the
 * test.fails tables hold right answers not reached yet, and such a row starts to fail once it is
 * read correctly. Word tables are shared by the module and readers hold a session, so a test that
 * opens either has to give it back.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { criarDespejoNeural, type DumpReader } from '../../../desktop/osterlo/despejo/despejo-neural.ts';
import { _corrigirVerbo, lerMensagem, linguaDaMensagem, usarDicionario, usarVerbos } from '../../../desktop/osterlo/index.ts';
import { arquivosProntos, criarLeitor, despejoPronto } from '../../../desktop/osterlo/leitor.ts';
import { teachModelWords } from '../../../desktop/radar/words.ts';
import { writeSmallModel } from '../../small-model.ts';

/**
 * Relative paths, resolved against the directory the tests are started from. The same strings are
 * the keys of LINES, so a folder finds its own table.
 */
const PT = 'vendor/osterlo';
const EN = 'vendor/osterlo-en';

test('both models are there, for messages and for dumps', () => {
  // The answers come in the order PT messages, PT dumps, EN messages, EN dumps, so the position of
  // a false tells which folder lacks which kind of files.
  expect([PT, EN].flatMap((folder) => [arquivosProntos(folder), despejoPronto(folder)])).toEqual([true, true, true, true]);
});

// An empty task stands for no promise: things already done and questions give none. When the
// message is a bare 'pode deixar' or 'will do', the task is taken from the other side's line and
// turned round: 'me manda a planilha hoje?' from Dalva becomes 'Mandar a planilha para Dalva
// (hoje)'. The words for when move to the end in brackets, and 'te' or 'you' is dropped from the
// task.
test.each([
  [PT, 'vou te mandar a planilha amanhã', [], 'Mandar a planilha (amanhã)'],
  [PT, 'beleza, ligo pro Celso hoje à tarde', [], 'Ligar para o Celso (hoje à tarde)'],
  [PT, 'pode deixar', ['Dalva: me manda a planilha hoje?'], 'Mandar a planilha para Dalva (hoje)'],
  [PT, 'já mandei o relatório', [], ''],
  [PT, 'vc viu o jogo ontem?', [], ''],
  [EN, "I'll send you the deck tomorrow", [], 'Send the deck (tomorrow)'],
  [EN, 'will do', ['Tessa: could you send me the signed quote?'], 'Send the signed quote to Tessa'],
  [EN, 'I already sent the invoice', [], ''],
])('%s reads "%s" after %j as "%s"', async (folder, message, conversation, task) => {
  // Opens the model for this row alone. Unlike withReaders, this test does not call
  // teachModelWords, and it takes the one reading that ler gives, not a list of promises.
  const reader = await criarLeitor(folder);
  const reading = await reader.ler(message, conversation);
  // promessa has to agree with the task: true exactly when a task is expected. The language is
  // expected to be that of the folder the reader was made from.
  expect([reading.tarefa, reading.promessa, reading.lingua]).toEqual([task, task !== '', folder === EN ? 'en' : 'pt']);
  await reader.fechar();
});

// Typing errors in a verb are repaired: among the messages below, 'vou ccomeçar o relatório hoje'
// gives 'Começar o relatório (hoje)'. The repair must not reach real verbs that lie one letter
// from a more usual one, such as Lavrar beside Lavar, Avistar beside Avisar or Desejar beside
// Despejar. Changing those would give the person a different task.
test('verbs one letter away from commoner ones stay as written', () => {
  // The repair is tested with the models' own words in place, each language taking them from its
  // folder. The log is a mock that is not looked at here; withReaders checks that it stays silent.
  teachModelWords((lang) => (lang === 'en' ? EN : PT), vi.fn());
  const real = ['Contatar', 'Demarcar', 'Lavrar', 'Afiar', 'Captar', 'Dosar', 'Planar', 'Tapar', 'Avistar', 'Desejar'];
  // The ' x' gives each verb something after it, as in a task. Comparing the two lists whole shows
  // all the altered verbs in one failure.
  expect(real.map((verb) => _corrigirVerbo(`${verb} x`))).toEqual(real.map((verb) => `${verb} x`));
  // These tables live in the module and outlast the test, so they are set back to null: the verbs
  // once, the dictionary for each language.
  usarVerbos(null);
  usarDicionario('pt', null);
  usarDicionario('en', null);
});

/** Reads messages as the radar does, and lets go of the models at the end. */
async function withReaders(check: (promises: (message: string, ...lines: string[]) => Promise<string[]>) => Promise<void>) {
  const log = vi.fn();
  teachModelWords((lang) => (lang === 'en' ? EN : PT), log);
  // A report while the words are loaded stops the test here, before any sentence is read, so it is
  // not taken for a misreading.
  expect(log).not.toHaveBeenCalled();
  // Both models are opened up front, because the language is found out message by message. They
  // serve the whole callback instead of being loaded again for each text.
  const models = { pt: await criarLeitor(PT), en: await criarLeitor(EN) };
  try {
    // The function handed to check takes a message and the lines said before it, and returns the
    // texts of the tasks. One message may give several, and an empty list means that nothing was
    // promised.
    await check(async (message, ...lines) => {
      // Where the text does not show its language the result is falsy and Portuguese is used. The
      // same value then picks the model and is passed on to the rules, so the two cannot disagree.
      const lingua = linguaDaMensagem(message) || 'pt';
      // ler is passed on without its reader, so it has to work without this.
      const { promessas } = await lerMensagem(models[lingua].ler, message, lines, { lingua });
      return promessas.map((promise) => promise.tarefa);
    });
  } finally {
    // Done in finally, so that a failed check closes the two sessions and clears the tables as
    // well. Tables left behind could change what later tests in this file read.
    await Promise.all([models.pt.fechar(), models.en.fechar()]);
    usarVerbos(null);
    usarDicionario('pt', null);
    usarDicionario('en', null);
  }
}
test('whole messages, through all the rules', () =>
  withReaders(async (promises) => {
    // One test covers the whole table, so the two models are opened once and not for each row.
    // expect.soft notes a mismatch and goes on, so one run lists every misread message, and the
    // message stands on both sides to name the row in the failure. SENT is a const declared
    // further down; that works because this callback runs after the module has been evaluated.
    for (const [tasks, message, ...lines] of SENT) expect.soft([message, await promises(message, ...lines)]).toEqual([message, tasks]);
  }));
/** Right, but not read so yet: whoever mends one moves it to the messages below. */
test.fails.each<(typeof SENT)[number]>([
  [[], "we'll figure it out"],
  [[], 'I can help you move if you want, just say'],
  [[], 'solicito o envio da segunda via até amanhã'],
  [
    [],
    'kierans getting her, hes already got the wheelchair in the boot',
    'Ellie: whos picking up nan from the hospital',
    'Ellie: 3ish if pharmacy hurry up',
  ],
  [
    ['Pop over after work to get it — Tina: your parcel got delivered to ours'],
    'amazing, will pop over after work to get it',
    'Tina: your parcel got delivered to ours',
  ],
  [
    ['Tenho sim levo pra tu na missa de sábado — Neide: a senhora ainda tem a forma de pudim grande? (na missa de sábado)'],
    'TENHO SIM LEVO PRA TU NA MISSA DE SÁBADO 😘',
    'Neide: a senhora ainda tem a forma de pudim grande?',
    'Neide: Júnior tá mandando um cheiro',
  ],
])('%s should come of "%s"', (tasks, message, ...lines) =>
  withReaders(async (promises) => expect(await promises(message, ...lines)).toEqual(tasks)),
);
const SENT: [tasks: string[], message: string, ...lines: string[]][] = [
  [
    ['Print 5 copies — Igor: any chance you could print my CV at work?'],
    "sure, I'll print 5 copies",
    'Igor: any chance you could print my CV at work?',
  ],
  [
    ['Bring my carrot cake — Joan: are you coming on sunday? the pies are all shop ones'],
    "yes of course! I'll bring my carrot cake",
    'Joan: are you coming on sunday?',
    'Joan: the pies are all shop ones',
  ],
  // the day on which she is back
  [
    ['Helô: rega minhas plantas enquanto eu tô fora? volto dia 12'],
    'claro, boa viagem! 😘',
    'Helô: ufa, mala pronta',
    'Helô: rega minhas plantas enquanto eu tô fora?',
    'Helô: volto dia 12',
  ],
  // no promise by itself
  [
    ['Dra. Lia: traga ela na segunda pra tirar os pontos (na segunda)'],
    'combinado doutora, a senhora é um anjo',
    'Dra. Lia: a Mel está ótima',
    'Dra. Lia: traga ela na segunda pra tirar os pontos',
  ],
  [
    ['Já tô ligando pro veterinário — Ivo: a vaca não levanta desde cedo'],
    'já tô ligando pro veterinário',
    'Ivo: a vaca não levanta desde cedo',
  ],
  [
    ['Pego ela às 17h — Rosa: o Téo tá com febre, não consigo ir buscar a Manu na escola (às 17h)'],
    'fica tranquila, pego ela às 17h',
    'Rosa: o Téo tá com febre, não consigo ir buscar a Manu na escola',
  ],
  [
    ['Ligar pra ele agora — Célia: o cliente da Orion reclamou do prazo'],
    'vou ligar pra ele agora',
    'Célia: o cliente da Orion reclamou do prazo',
  ],
  [['Tapar — Tom: a goteira voltou. molhou a estante inteira'], 'vou tapar', 'Tom: a goteira voltou', 'Tom: molhou a estante inteira'],
  // nobody shouts in a task
  [
    ['Tenho sim levo pra tu na missa de sábado — Neide: a senhora ainda tem a forma de pudim grande? (na missa de sábado)'],
    'TENHO SIM LEVO PRA TU NA MISSA DE SÁBADO 😘',
    'Neide: a senhora ainda tem a forma de pudim grande?',
    'Neide: tudo bem?',
  ],
  [['Eu falo com o síndico sobre o barulho'], 'tá, eu falo com o síndico sobre o barulho'],
  [['Deixa que eu refaço a proposta e envio pra ele até sexta (até sexta)'], 'Deixa que eu refaço a proposta e envio pra ele até sexta'],
  [
    ['Te levo umas dez no sábado — Bia: acabaram as caixas. o mercado cobra 5 reais (no sábado)'],
    'te levo umas dez no sábado',
    'Bia: acabaram as caixas',
    'Bia: o mercado cobra 5 reais',
  ],
  [['Despachar a churrasqueira (na semana que vem)'], 'Despacho a churrasqueira na semana que vem.'],
  // "my" and "your" are the right person's
  [['Compro na volta — Lu: amor vc compra ração pro Thor? acabou'], 'compro na volta', 'Lu: amor vc compra ração pro Thor? acabou'],
  [
    ['Eu aviso — Cris: alguém precisa avisar o Sérgio que a reunião foi cancelada'],
    'eu aviso',
    'Cris: alguém precisa avisar o Sérgio que a reunião foi cancelada',
  ],
  [
    ['Falo com ele hoje — Dani: vc falou com seu irmão sobre a casa da praia? (hoje)'],
    'ainda não, falo com ele hoje',
    'Dani: vc falou com seu irmão sobre a casa da praia?',
  ],
  [
    ['Traz aqui que eu conserto — Aline: meu notebook não liga desde ontem'],
    'traz aqui que eu conserto',
    'Aline: meu notebook não liga desde ontem',
  ],
  // the person's sentence stays whole, but for greetings and the like
  [
    [
      "There's a box of them in the shed at the club, I'll drop them up to you on Saturday — Deirdre: we're short hi-vis vests for the next one (on Saturday)",
    ],
    "There's a box of them in the shed at the club, I'll drop them up to you on Saturday",
    'Deirdre: thanks everyone who came, 14 bags!!',
    "Deirdre: we're short hi-vis vests for the next one",
  ],
  [
    ['Isobel: any chance ye could put our bins out Wednesday? (Wednesday)'],
    'aye nae bother, have a ball x',
    "Isobel: that's us away to Tenerife",
    'Isobel: any chance ye could put our bins out Wednesday?',
  ],
  // what somebody doesn't like isn't what the person is asked not to do
  [
    [
      "Don't you dare go up there. Do it tomorrow on my way back from college — Nana Bev: My bulb has gone on the landing and I don't like the steps any more (tomorrow)",
    ],
    "don't you dare go up there!! I'll do it tomorrow on my way back from college",
    "Nana Bev: My bulb has gone on the landing and I don't like the steps any more",
    'Nana Bev: No rush',
  ],
  [
    ["Swing by there after work. Text your dad first so he doesn't think I came to chat — Maddie: i left my clarinet at dads"],
    "Alright. I'll swing by there after work. Text your dad first so he doesn't think I came to chat.",
    'Maddie: is mom mad',
    'Maddie: i left my clarinet at dads',
  ],
  [
    ['Passo sim, não faz barulho com essa chave — Rui: passa na farmácia na volta? acabou a pomada de assadura'],
    'passo sim, não faz barulho com essa chave',
    'Rui: ela dormiu no meu braço',
    'Rui: passa na farmácia na volta? acabou a pomada de assadura',
  ],
  [["Bring Ben's bag to college (tomorrow)"], "no worries I'll bring it to college tomorrow", 'Ben: mate I left my bag at yours'],
  [
    ['Do it tonight — Dani: did you talk to your brother about the beach house? (tonight)'],
    'not yet, will do it tonight',
    'Dani: did you talk to your brother about the beach house?',
  ],
  [['Have a chat with Phil about what happened yesterday'], 'gonna have a chat with Phil about what happened yesterday'],
  [['Chamar o técnico'], 'vou chamar o técnico', 'Jorge: o portão da garagem tá fazendo um barulho estranho'],
  [
    ['Te levo, que horas sai o ônibus? — Lia: preciso de alguém pra me levar na rodoviária às 5 da manhã (às 5 da manhã)'],
    'te levo, que horas sai o ônibus?',
    'Lia: preciso de alguém pra me levar na rodoviária às 5 da manhã',
  ],
  [['Vou ver o preço da passagem e te conto'], 'vou ver o preço da passagem e te conto'],
  [['Give your cake tin back (on saturday)'], "hi Simone, I'll give you your cake tin back on saturday"],
  [
    ['Sort it tomorrow — Helen: the washing machine broke again (tomorrow)'],
    "deep breath, I'll sort it tomorrow",
    'Helen: the washing machine broke again',
    "Helen: I can't take it anymore",
  ],
  [
    ["I'm calling her after class — Mom: Please call your grandma, it's her birthday"],
    "ok ok I'm calling her after class",
    "Mom: Please call your grandma, it's her birthday",
  ],
  [
    ['Sandra: The client wants to move the call to 3. Can you tell Mike?'],
    'sure thing',
    'Sandra: The client wants to move the call to 3. Can you tell Mike?',
  ],
  [
    ['Guardo sim — Lena: sobrou bolo da festa? guarda um pedaço pra mim'],
    'guardo sim',
    'Lena: sobrou bolo da festa? guarda um pedaço pra mim',
  ],
  [['Passo aí às 7 e te pego — Guto: fiquei sem carona pro jogo (às 7)'], 'passo aí às 7 e te pego', 'Guto: fiquei sem carona pro jogo'],
  [['Pedir pro Leandro trocar a fechadura'], 'vou pedir pro Leandro trocar a fechadura'],
  [['Get Leo to change the lock'], "I'll get Leo to change the lock"],
  [["Patch up Rita's bike"], "bring it round, I'll patch it up", "Rita: my bike's got a puncture"],
  [['Levo — Lia: me leva na escola amanhã? (amanhã)'], 'levo', 'Lia: me leva na escola amanhã?'],
  [
    ['Pego sim, passo lá amanhã — Sogra: você consegue pegar meu exame no laboratório? (amanhã)'],
    'pego sim, passo lá amanhã',
    'Sogra: você consegue pegar meu exame no laboratório?',
  ],
  [
    ['Subo aí depois da janta — Dona Irene: pode trocar minha lâmpada?'],
    'claro, subo aí depois da janta',
    'Dona Irene: pode trocar minha lâmpada?',
  ],
  [['Buscar o carro (às 18)'], 'busco às 18', 'Oficina: pode buscar o carro a partir das 17h'],
  [
    ['Preparo a proposta e te envio amanhã — na conversa com Renan (amanhã)'],
    'preparo a proposta e te envio amanhã',
    'Renan: quero trocar o plano',
  ],
  [['Buscar a encomenda'], 'eu busco', 'Mina: vc busca a encomenda ou eu busco?'],
  [['Dar o xarope (quando chegar)'], 'eu dou quando chegar', 'Tina: esqueci de dar o xarope'],
  [['Avisar minha esposa'], 'pode sim, vou avisar minha esposa', 'Neide: posso trocar o dia essa semana?'],
  [
    ['Passo lá amanhã e recolho tudo — Beto: sobrou um monte de tralha no salão depois da festa (amanhã)'],
    'passo lá amanhã e recolho tudo',
    'Beto: sobrou um monte de tralha no salão depois da festa',
  ],
  [['Tell Leo Ruth will be late'], 'sure', "Ruth: can you tell Leo I'll be late?"],
  [['Take the bread out of the freezer (for tomorrow)'], 'will do', 'Nora: will you take the bread out of the freezer for tomorrow'],
  [
    ["Come over sunday and have a look — Dad: my phone won't open whatsapp again (sunday)"],
    "I'll come over sunday and have a look",
    "Dad: my phone won't open whatsapp again",
  ],
  [['Mandar o recibo do aluguel para Dalva (amanhã)'], 'pode deixar, te mando amanhã', 'Dalva: consegue me mandar o recibo do aluguel?'],
  [['Mandar a planilha', 'Colocar na pasta'], 'vou te mandar a planilha e colocar na pasta'],
  [['Começar o relatório (hoje)'], 'vou ccomeçar o relatório hoje'],
  [['Levar o bolo pra festa'], 'eu levo', 'Dalva: alguém leva o bolo pra festa?', 'Abel: tô sem carro', 'Abel: kkk'],
  [['Revisar a ata (hj)'], 'ok faço hj', 'Dalva: tu consegue revisar a ata?', 'Abel: kkk', 'Abel: verdade'],
  [['Ligar (daqui a 10 min)'], 'te ligo daqui a 10 min'],
  [['Te mando amanhã o link: https://docs.site.test/aaa (amanhã)'], 'te mando amanhã o link: https://docs.site.test/aaa'],
  [[], 'todo mês eu separo um dinheiro pra viagem'],
  [[], 'já mandei, obrigado!', 'Dalva: me manda o recibo?'],
  [[], 'kkkkk vou te matar'],
  [['Send the signed quote to Tessa'], 'will do', 'Tessa: could you send me the signed quote?'],
  [['Review the contract (tonight)'], "got it, I'll review the contract tonight"],
  [[], 'I always check the logs'],
  [['Pego o bolo e na volta passo no correio'], 'pego o bolo e na volta passo no correio'],
  [
    ['Terça levo o carro na oficina (terça)', 'Terça levo o carro na oficina e quinta busco (quinta)'],
    'terça levo o carro na oficina e quinta busco',
  ],
  [['Os salgados ficam na minha conta'], 'os salgados ficam na minha conta'],
  [['Take care of dinner'], "I'll take care of dinner"],
  [['Let the landlord know about the leak'], "no worries I'll let the landlord know about the leak"],
  [['Olhar o boleto da faculdade (assim que eu chegar em casa)'], 'assim que eu chegar em casa eu olho o boleto da faculdade'],
  // two hours are both said, two days give two tasks
  [['Pick up the cake at 4 and the kids at 5 (at 4)'], "I'll pick up the cake at 4 and the kids at 5"],
  [['Pego o bolo às 4 e as crianças às 5 (às 4)'], 'pego o bolo às 4 e as crianças às 5'],
  [['Consegui o telefone da diarista, te passo já'], 'Marta, consegui o telefone da diarista, te passo já'],
  [['Vou ver a vaga e te aviso — Bia: abriu vaga no estágio?'], 'vou ver a vaga e te aviso', 'Bia: abriu vaga no estágio?'],
  [[], 'The surveyor will visit on 6 October and will send you his report'],
  [[], "I'll see what I can do"],
  // in a chat: what the person wrote, and what it answers
  [
    ['Te mando hoje à noite — Carla RH: falta a folha de ponto (hoje à noite)'],
    'Carla, te mando hoje à noite',
    'Carla RH: falta a folha de ponto',
    'Tito: alguém viu minha mochila?',
  ],
  [
    ['Aviso sim — Nair: chegou minha encomenda? quando chegar me avisa'],
    'aviso sim',
    'Nair: chegou minha encomenda?',
    'Nair: quando chegar me avisa',
  ],
  [['Limpar o forno'], 'limpo sim', 'Dalva: a chave fica com a Ivete', 'Dalva: você pode limpar o forno?'],
  [['Passo — Gil: acabou o leite. passa no mercado voltando?'], 'passo', 'Gil: acabou o leite', 'Gil: passa no mercado voltando?'],
  [['Termino aqui e mando a foto — Rui: me manda a foto do quadro?'], 'termino aqui e mando a foto', 'Rui: me manda a foto do quadro?'],
  [['Call the plumber (just now)'], "I'll call her just now", 'Sipho: can you phone the plumber, she knows you'],
  [
    ['Send it tonight — Declan: need a copy of ur driving licence before monday (tonight)'],
    'will send it tonight',
    'Declan: need a copy of ur driving licence before monday',
  ],
  [
    ['Lia: rega as plantas e tira o lixo. chego às oito (às oito)'],
    'deixa os dois comigo',
    'Lia: rega as plantas e tira o lixo',
    'Lia: chego às oito',
  ],
  [
    ['Ring them after lunch — Ana: the dentist called about your tooth. can you do that today, they close at five'],
    "I'll ring them after lunch",
    'Ana: the dentist called about your tooth',
    'Ana: can you do that today, they close at five',
  ],
  // sounds like a promise, and is none
  [[], 'a equipe de TI fará a atualização na quinta'],
  [[], 'Bom dia! Que Deus ilumine a nossa quarta'],
  [[], 'consertar esse fogão não compensa', 'Rui: o fogão quebrou, chama o técnico?'],
  [[], 'pode, mas volta antes das dez', 'Duda: mãe, posso ir no cinema?'],
  [[], 'tenta com o Igor', 'Rui: quem faz a ata?'],
  [[], 'o porteiro já tá indo lá fechar', 'Rui: a mangueira ficou aberta, fecha?'],
  [[], 'paguei hoje cedo, pode olhar no banco', 'Rui: pagou o aluguel?'],
  [[], 'molhei hoje cedo', 'Ana: molha as orquídeas?'],
  [[], 'será que eu mando hoje?', 'Rui: cadê o relatório?'],
  [[], 'se der eu apareço aí', 'Bia: vem pro churras?'],
  [[], 'i hate doing the tax return'],
  [[], "i won't be able to make it tomorrow", 'Sam: see you at the match?'],
  [[], 'yeah go ahead and send it', 'Sam: shall I send it?'],
  [[], 'he told me hes gonna buy the tickets'],
  [[], 'camila will send you the contract'],
  [[], 'Lindqvist & Poole will be sending the contract next week'],
  [[], "we don't do gas fires mate, try Ken in Salford", 'Al: can you fix my gas fire?'],
  [[], 'taking an uber, dont worry', 'Mum: how are you getting home?'],
  [[], 'if i can ill stop by'],
  [[], 'i was gonna call you but fell asleep'],
  [[], "I've put your hose back in the shed, thanks for the loan"],
  [[], "I've booked the table for 7 tomorrow"],
  [[], 'Please could you send me your bank details so we can set you up on payroll.'],
  [
    [],
    'dá sim, a confeitaria é do lado do salão',
    'Lívia: quem vai pegar o bolo amanhã?',
    'Cadu: eu posso, mas só depois das 4',
    'Lívia: a festa é 5',
    'Cadu: dá tempo',
  ],
  // beside such words, something is promised
  [['Tirar o lixo (agora)'], 'tirei não, tiro agora', 'Ana: tirou o lixo?'],
  [['Abrir o portão'], 'o porteiro tá vindo e eu abro', 'Ana: quem abre o portão?'],
  [['Send the cake (friday)'], "i can't make it friday but i'll send the cake"],
  [["I've asked Dan, will chase him"], "I've asked Dan, will chase him"],
];

// The dump is split into things, at line breaks or inside a sentence. Undated ones go to today;
// what has a later date or is another person's goes to the second list, with the reason in por.
// From Wednesday 30 September, 'next friday' and 'sexta que vem' are 9 October, not the 2nd. 'umas
// 2 horas e meia' gives 2 × 60 + 30 = 150 minutes, while 'às 14h' stays as words in prazo. 'que
// dia!' gives nothing.
test.each([
  [
    EN,
    'call the bank at 2pm\nfinish the report, about 2 hours\nnext friday take the car in for service\nMilo is going to send the quote',
    [
      { text: 'Call the bank', prazo: 'at 2pm' },
      { text: 'Finish the report', timebox_min: 120 },
    ],
    [
      { text: 'Take the car in for service', por: 'data', due: '2026-10-09' },
      { text: 'Milo is going to send the quote', por: 'outra pessoa' },
    ],
  ],
  [
    PT,
    'tenho que ligar pro banco às 14h, terminar o relatório, umas 2 horas e meia, e sexta que vem levar o carro na revisão. o Nuno vai mandar o orçamento. que dia!',
    [
      { text: 'Ligar pro banco', prazo: 'às 14h' },
      { text: 'Terminar o relatório', timebox_min: 150 },
    ],
    [
      { text: 'Levar o carro na revisão', por: 'data', due: '2026-10-09' },
      { text: 'O Nuno vai mandar o orçamento', por: 'outra pessoa' },
    ],
  ],
])('%s reads a dump: "%s"', async (folder, dump, today, later) => {
  const reader = await criarDespejoNeural(folder);
  // Date counts months from zero, so 8 is September: Wednesday the 30th, from which the days in
  // the rows are reckoned. hoje is the date on the way in and the list of today's tasks on the way
  // out.
  const { hoje, guardadas } = await reader.despejar(dump, { hoje: new Date(2026, 8, 30) });
  // toMatchObject ignores further fields of a task, but the lists must have the same length, so
  // one thing too many fails as well.
  expect([hoje, guardadas]).toMatchObject([today, later]);
  await reader.fechar();
});

/**
 * Flattens a reading into short rows: four values for a thing of today (text, words for when, day,
 * minutes) and three for a thing kept for later, so the length of a row tells which list it came
 * from. Today's rows come first whatever the order in the dump: where 'leite' is typed after
 * Regina's hour tomorrow, Leite still leads.
 */
async function readLine(reader: DumpReader, line: string) {
  const { hoje, guardadas } = await reader.despejar(line, { hoje: new Date(2026, 8, 30) });
  // A kept thing may have no prazo field at all, and then the row gets false, as for
  // 'Lembrancinhas: a Carla tá fazendo', which is in another person's hands. An empty string
  // instead means that the field is there without any words for when, as for 'Um dia aprender
  // piano'.
  return [...hoje.map((t) => [t.text, t.prazo, t.due, t.timebox_min]), ...guardadas.map((t) => [t.text, 'prazo' in t && t.prazo, t.due])];
}

test('single lines as people type them: the thing, its words for when, the day, the minutes', async () => {
  for (const folder of [PT, EN]) {
    // One reader serves a whole language and is closed before the next is opened, so the two dump
    // models are not held at the same time.
    const reader = await criarDespejoNeural(folder);
    // Taking the line off the front leaves the expected rows: none for 'cadê meu celular??', which
    // is a question and gives no task. As with the messages, a soft check carries on after a
    // mismatch, and the line is repeated on both sides to name the failing row.
    for (const [line, ...expected] of LINES[folder]!) expect.soft([line, ...(await readLine(reader, line))]).toEqual([line, ...expected]);
    await reader.fechar();
  }
});

/** What is right, though the models don't read it so yet: whoever mends one finds it failing here, and moves it to the lines above. */
test.fails.each([
  [
    PT,
    'o Biu ficou de pagar o som até sexta sábado nove da noite a gente toca em Queimadas',
    [
      ['O Biu ficou de pagar o som (até sexta)', false, ''],
      ['Toca em Queimadas', 'sábado nove da noite', '2026-10-03'],
    ],
  ],
  [
    EN,
    'buy rice. my tutor he is waiting for the essay',
    [
      ['Buy rice', '', '', 0],
      ['The essay', '', '', 0],
    ],
  ],
])('%s should read "%s"', async (folder, line, expected) => {
  const reader = await criarDespejoNeural(folder);
  // The reader is closed before the comparison, since in this table the expect is meant to throw
  // and a close placed after it would not be reached. fechar is handed over without its reader, so
  // it must not need this.
  const read = await readLine(reader, line).finally(reader.fechar);
  // The whole reading is compared at once, so a row goes on passing here as long as some part of
  // it is off; a half-right reading is not noticed.
  expect(read).toEqual(expected);
});
/**
 * Each entry is a typed line and the rows readLine should give, reckoned from Wednesday 30
 * September 2026. A bare weekday is the nearest one: 'quinta' is 1 October, and 'Wed' is that same
 * day. 'semana q vem' becomes Monday 5 October. A heading lends its day to what follows, so 'tmrw:
 * pay gas, ring the vet at 10' gives tomorrow twice. Lengths become minutes: 'ler 1:30h' is 60 +
 * 30 = 90. A task with a deadline ('by friday') stays with today, while an event on that day
 * ('jantar sexta 8h') is kept for later.
 */
const LINES: Record<string, [line: string, ...read: unknown[][]][]> = {
  [PT]: [
    ['cadê meu celular??'],
    ['o contrato da dona Iara não pode passar de sexta', ['O contrato da dona Iara não pode passar', 'de sexta', '2026-10-02']],
    ['lavar o jaleco porque amanhã entro às 19h', ['Lavar o jaleco', '', '', 0], ['Entro', 'amanhã às 19h', '2026-10-01']],
    ['Clientes amanhã:\n9h Regina\n\nleite', ['Leite', '', '', 0], ['Regina', 'amanhã 9h', '2026-10-01']],
    ['dentista amanhã às 9', ['Dentista', 'amanhã às 9', '2026-10-01']],
    ['dentista amanhã 9:30', ['Dentista', 'amanhã 9:30', '2026-10-01']],
    ['voo domingo 6:40', ['Voo', 'domingo 6:40', '2026-10-04']],
    ['pagar o aluguel 5/10', ['Pagar o aluguel', '5/10', '2026-10-05']],
    ['amnh as 8 e meia levar o carro na revisao', ['Levar o carro na revisao', 'amnh as 8 e meia', '2026-10-01']],
    ['luz / academia???', ['Luz', '', '', 0], ['Academia', '', '', 0]],
    [
      'ligar pro Itaú 4004-4828 sobre a fatura errada de R$ 312,90',
      ['Ligar pro Itaú 4004-4828 sobre a fatura errada de R$ 312,90', '', '', 0],
    ],
    ['ligar 11 98765-4321 falar com a Rosana', ['Ligar 11 98765-4321', '', '', 0], ['Falar com a Rosana', '', '', 0]],
    ['pix de R$ 1.250,00 pro Marcos', ['Pix de R$ 1.250,00 pro Marcos', '', '', 0]],
    ['amanhã prova de cálculo 8h sala 203', ['Prova de cálculo 8h sala 203', 'amanhã 8h', '2026-10-01']],
    ['hoje reunião 14h e depois quero 1h pra estudar inglês', ['Reunião', 'hoje 14h', '2026-09-30', 0], ['Estudar inglês', '', '', 60]],
    ['a vacina do Tom venceu ontem', ['A vacina do Tom venceu ontem', '', '', 0]],
    ['colocar alarme pras 8h e pras 20h', ['Colocar alarme', 'pras 8h e pras 20h', '', 0]],
    ['comprar: leite, ovo, detergente e papel toalha', ['Comprar: leite, ovo, detergente e papel toalha', '', '', 0]],
    ['agendar vistoria do apê p/ semana q vem', ['Agendar vistoria do apê', 'semana q vem', '2026-10-05']],
    [
      'falar com a Rosana hoje e se não der, amanhã. ligar pro Edu',
      ['Falar com a Rosana', 'hoje', '2026-09-30', 0],
      ['Ligar pro Edu', '', '', 0],
    ],
    ['reunião com a Ana 8h', ['Reunião com a Ana', '8h', '', 0]],
    ['ler 1:30h', ['Ler', '', '', 90]],
    ['feira amanhã, caminhão sai 3h30', ['Feira', 'amanhã 3h30', '2026-10-01']],
    ['sexta às 9h30: contação de histórias', ['Contação de histórias', 'sexta às 9h30', '2026-10-02']],
    ['dentista dia 8, oculista dia 15', ['Dentista', 'dia 8', '2026-10-08'], ['Oculista', 'dia 15', '2026-10-15']],
    [
      'entregar o laudo pra engenheira, ela precisa até sexta às 11',
      ['Entregar o laudo pra engenheira', 'até sexta às 11', '2026-10-02', 0],
    ],
    ['sexta: natação 7h, feira 9h', ['Natação', 'sexta 7h', '2026-10-02'], ['Feira', 'sexta 9h', '2026-10-02']],
    ['o técnico vem sábado 8h', ['O técnico vem', 'sábado 8h', '2026-10-03']],
    ['o moço do forno vem sexta olhar o termostato', ['O moço do forno vem sexta olhar o termostato', 'sexta', '2026-10-02']],
    ['fazer o edital e colar na portaria até sexta', ['Fazer o edital e colar na portaria', 'até sexta', '2026-10-02', 0]],
    ['colher a alface hoje é adubar o café', ['Colher a alface', '', '', 0], ['Adubar o café', 'hoje', '2026-09-30', 0]],
    ['domingo dia 11, 5 da manhã, é o Círio com a família', ['O Círio com a família', 'domingo dia 11, 5 da manhã', '2026-10-11']],
    [
      'cobrar a mensalidade o afinador vem quinta reajustar os horários do Cauê',
      ['Cobrar a mensalidade', '', '', 0],
      ['Reajustar os horários do Cauê', '', '', 0],
      ['O afinador vem', 'quinta', '2026-10-01'],
    ],
    ['seminario seg q vem 8h', ['Seminario', 'seg q vem 8h', '2026-10-05']],
    ['comprar pão. não paguei o jardineiro ainda', ['Comprar pão', '', '', 0], ['Pagar o jardineiro', '', '', 0]],
    ['revisar a tradução até quinta, 6 horas', ['Revisar a tradução', 'até quinta', '2026-10-01', 360]],
    ['estudar 2h hoje', ['Estudar', 'hoje', '2026-09-30', 120]],
    ['jantar sexta 8h', ['Jantar', 'sexta 8h da noite', '2026-10-02']],
    ['remédio do cachorro 8h e 20h', ['Remédio do cachorro', '8h e 20h', '', 0]],
    ['academia/farmácia/ligar pro banco', ['Academia', '', '', 0], ['Farmácia', '', '', 0], ['Ligar pro banco', '', '', 0]],
    ['o prazo do edital é sexta 17h', ['O prazo do edital', 'sexta 17h', '2026-10-02', 0]],
    ['lembrancinhas: a Carla tá fazendo', ['Lembrancinhas: a Carla tá fazendo', false, '']],
    [
      'quinta aula na dona Rute, sexta na dona Célia',
      ['Aula na dona Rute', 'quinta', '2026-10-01'],
      ['Na dona Célia', 'sexta', '2026-10-02'],
    ],
    [
      'o cimento acabou tem que comprar mais o Beto vai trazer a escada',
      ['O cimento acabou tem que comprar mais', '', '', 0],
      ['O Beto vai trazer a escada', false, ''],
    ],
    [
      'assinar a matrícula da Bia, tem que entregar até sexta',
      ['Assinar a matrícula da Bia, tem que entregar', 'até sexta', '2026-10-02', 0],
    ],
    ['pedir pizza. um dia aprender piano', ['Pedir pizza', '', '', 0], ['Um dia aprender piano', '', '']],
    [
      'pagar a luz que vence amanhã, mandar mensagem pra professora',
      ['Pagar a luz', 'vence amanhã', '2026-10-01', 0],
      ['Mandar mensagem pra professora', '', '', 0],
    ],
  ],
  [EN]: [
    ['toner\nelectricity bill paid\nget the freezer fixed', ['Toner', '', '', 0], ['Get the freezer fixed', '', '', 0]],
    ['renew passport (expires 14 november!)', ['Renew passport', 'expires 14 november', '2026-11-14', 0]],
    [
      'call mum\nmy passport expires in march ugh\nthe dishwasher is leaking again\nalso the wifi is down\nbuy milk',
      ...['Call mum', 'My passport expires in march', 'The dishwasher is leaking again', 'The wifi is down', 'Buy milk'].map((text) => [
        text,
        '',
        '',
        0,
      ]),
    ],
    ['rent is due on the 1st', ['Rent', 'due on the 1st', '2026-10-01', 0]],
    ['need 20 mins to look at the budget sheet', ['Look at the budget sheet', '', '', 20]],
    ['dentist tomorrow at 9', ['Dentist', 'tomorrow at 9', '2026-10-01']],
    ['call the dentist tomorrow at 3pm', ['Call the dentist', 'tomorrow at 3pm', '2026-10-01']],
    ['haircut sat 11.15', ['Haircut', 'sat 11.15', '2026-10-03']],
    ['send Bo 1200 tomorrow', ['Send Bo 1200', 'tomorrow', '2026-10-01']],
    [
      'send the invoice today rehearsal is tomorrow at six pm',
      ['Send the invoice', 'today', '2026-09-30', 0],
      ['Rehearsal', 'tomorrow at six pm', '2026-10-01'],
    ],
    ['window repair guy Monday 5.10. between 8 and 12', ['Window repair guy', 'Monday 5.10. between 8 and 12', '2026-10-05']],
    ['register the birth!! has to be by the 14th', ['Register the birth', 'by the 14th', '2026-10-14', 0]],
    ['wash the dishes so I can think', ['Wash the dishes', '', '', 0]],
    ['Wed\n- contract, pages 12 to 30', ['Contract, pages 12 to 30', 'Wed', '2026-09-30', 0]],
    [
      'SATURDAY - CAMP\nbus leaves 7:30 from the church\nSTILL TO DO\nchase the last 4 parents for consent forms',
      ['Chase the last 4 parents for consent forms', '', '', 0],
      ['CAMP', 'SATURDAY', '2026-10-03'],
      ['Bus leaves 7:30 from the church', 'SATURDAY 7:30', '2026-10-03'],
    ],
    ['submit the form by friday', ['Submit the form', 'by friday', '2026-10-02', 0]],
    ['clean the oven, quarter of an hour', ['Clean the oven', '', '', 15]],
    ['fix the login bug, should take about two hours. call Bob', ['Fix the login bug', '', '', 120], ['Call Bob', '', '', 0]],
    ["ring the council, that'll be an hour", ['Ring the council', '', '', 60]],
    [
      'the car is booked in for its service on 13 October at 8.15',
      ['The car is booked in for its service', 'on 13 October at 8.15', '2026-10-13'],
    ],
    [
      'VA called, my appointment is now October 20 at 9:15 AM. Need a new belt for the mower',
      ['A new belt for the mower', '', '', 0],
      ['My appointment', 'October 20 at 9:15 AM', '2026-10-20'],
    ],
    [
      'wipes and calpol and ring the nursery before five',
      ['Wipes', '', '', 0],
      ['Calpol', '', '', 0],
      ['Ring the nursery', 'before five', '', 0],
    ],
    ['tell Jo the party is off. lunch with Steve is off', ['Tell Jo the party is off', '', '', 0]],
    ['read the chapter (30m)', ['Read the chapter', '', '', 30]],
    ['finish the report tho', ['Finish the report', '', '', 0]],
    ['pick up Noor 2:45', ['Pick up Noor', '2:45', '', 0]],
    ['gig saturday, load in at 5', ['Gig', 'saturday at 5 pm', '2026-10-03']],
    ['transport museum trip 8th oct, coach leaves 9.15', ['Transport museum trip', '8th oct 9.15', '2026-10-08']],
    [
      'TOMORROW\nlocker key back to Sian\nSOMETIME\nnew fob watch',
      ['New fob watch', '', '', 0],
      ['Locker key back to Sian', 'TOMORROW', '2026-10-01'],
    ],
    ['backfilling trench 3 on 22 October', ['Backfilling trench 3', 'on 22 October', '2026-10-22']],
    ['gym 6am tomorrow then work at 9', ['Gym', '6am tomorrow', '2026-10-01'], ['Work', 'tomorrow at 9', '2026-10-01']],
    ['sign the contract and drop it off by friday', ['Sign the contract and drop it off', 'by friday', '2026-10-02', 0]],
    ['pay the plumber, he was here on monday', ['Pay the plumber', '', '', 0]],
    ['hoover. I owe Petra twenty quid', ['Hoover', '', '', 0], ['Pay Petra twenty quid', '', '', 0]],
    ['bank tomorrow at 9, notary same day at 11', ['Bank', 'tomorrow at 9', '2026-10-01'], ['Notary', 'same day at 11', '2026-10-01']],
    ['maybe learn guitar someday', ['Learn guitar someday', '', '']],
    ['cancel netflix before it renews on the 22nd', ['Cancel netflix', 'before it renews on the 22nd', '2026-10-22', 0]],
    ['send deck to lou, book room for thursday', ['Send deck to lou', '', '', 0], ['Book room for thursday', '', '', 0]],
    [
      'need tires, the car makes a noise, ask Joe to look at it',
      ['Tires', '', '', 0],
      ['The car makes a noise, ask Joe to look at it', '', '', 0],
    ],
    ['feed the cat, not gonna do the dishes', ['Feed the cat', '', '', 0]],
    ['setlist needs finishing tonight', ['Setlist needs finishing', 'tonight', '2026-09-30', 0]],
    ['find 3 pay stubs, change my password cause it leaked', ['Find 3 pay stubs', '', '', 0], ['Change my password', '', '', 0]],
    ['groceries\nmilk\nwater\n\nwork\nemail Bob', ...['Milk', 'Water', 'Email Bob'].map((text) => [text, '', '', 0])],
    ['groceries\ncall mum', ['Groceries', '', '', 0], ['Call mum', '', '', 0]],
    ["so tired. still don't pay the phone bill", ['Pay the phone bill', '', '', 0]],
    ['the text is finished, only the slides are to redo', ['The slides are to redo', '', '', 0]],
    ['agenda of the june meeting I have still not written', ['Agenda of the june meeting I have still not written', '', '', 0]],
    ['I want my grey suit pressing by friday', ['My grey suit pressing', 'by friday', '2026-10-02', 0]],
    [
      'buy rice\nthe cake stand & the blue tablecloth',
      ...['Buy rice', 'The cake stand', 'The blue tablecloth'].map((text) => [text, '', '', 0]),
    ],
    [
      "return that drill to the shop and it's Nina's recital on friday at six",
      ['Return that drill to the shop', '', '', 0],
      ["Nina's recital", 'on friday at six', '2026-10-02'],
    ],
    [
      'the front brake is worn so getting that replaced friday',
      ['The front brake is worn so getting that replaced', 'friday', '2026-10-02', 0],
    ],
    [
      'the hob is broken. the drain is clogged. call Bo',
      ...['The hob is broken', 'The drain is clogged', 'Call Bo'].map((text) => [text, '', '', 0]),
    ],
    ['pay Bo, Jana needs that form by friday', ['Pay Bo', '', '', 0], ['Jana needs that form', 'by friday', '2026-10-02', 0]],
    ['revise the essay. Tutor needs it by friday', ['Revise the essay', 'by friday', '2026-10-02', 0]],
    ['tmrw: pay gas, ring the vet at 10', ['Pay gas', 'tmrw', '2026-10-01'], ['Ring the vet', 'tmrw at 10', '2026-10-01']],
  ],
};

test('a reader leaves a session that it was given to its owner', async () => {
  // A folder of its own, with a model written without its part for dumps: reading a message must
  // not depend on that part.
  const dir = writeSmallModel(mkdtempSync(join(tmpdir(), 'osterlo-')), 'pt', { dumps: false });
  let released = 0;
  const inputs: string[] = [];
  // The little of a session that this reading uses: the names of its inputs and outputs, run and
  // release. The arrays and the counter above let the test see how it was treated.
  const sessao = {
    inputNames: ['input_ids', 'attention_mask'],
    outputNames: ['promessa', 'tags'],
    async run(feed: object) {
      // Collects the input names at each run, so the check at the end also shows that one short
      // text made one run.
      inputs.push(...Object.keys(feed));
      // Each output has as many values as its dims multiply to: 1 × 2 = 2 for promessa, and 1 × 0
      // × 9 = 0 for tags, whose data is therefore empty.
      return { promessa: { dims: [1, 2], data: [1, 0] }, tags: { dims: [1, 0, 9], data: [] } };
    },
    // void makes the function return undefined; the count is what the test is after.
    release: () => void released++,
  };
  // Array can serve as the tensor class because run looks at the names of its inputs and not at
  // their contents.
  const reader = await criarLeitor(dir, { ort: { Tensor: Array } as any, sessao });
  await reader.ler('oi');
  // Whoever passes a session in may still be using it elsewhere, so fechar must leave it open and
  // released has to stay 0. A reader that opened its session itself is a different case. The
  // language is still known to the reader afterwards, though the session says nothing of it.
  await reader.fechar();
  expect([inputs, released, reader.lingua]).toEqual([['input_ids', 'attention_mask'], 0, 'pt']);
  rmSync(dir, { recursive: true });
});
