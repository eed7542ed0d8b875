/*
 * Drives the dump reader from free text to task lists while the test itself plays the model. Most
 * tests write the marks a model would give; read() turns them into scores for each token, hands
 * them to criarDespejoNeural through a fake session and returns the lists hoje and guardadas. What
 * is tested is thus the rules applied after the model, not the model's skill. The small model
 * folders are written once before all tests, shared by them and removed at the end. The last tests
 * call single helpers directly, or run the reader without a fake session.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { _janelas, criarDespejoNeural } from '../../../desktop/osterlo/despejo/despejo-neural.ts';
import { comLetrasEmLinhas } from '../../../desktop/osterlo/despejo/janelas.ts';
import { INGLES, PORTUGUES } from '../../../desktop/osterlo/despejo/lingua.ts';
import { palavrasMarcadas } from '../../../desktop/osterlo/despejo/palavras-marcadas.ts';
import { semVoltas } from '../../../desktop/osterlo/despejo/voltou-atras.ts';
import { carregarTokenizador } from '../../../desktop/osterlo/tokenizer.ts';
import { writeSmallModel } from '../../small-model.ts';

/**
 * Eleven tags: O, then a B- and an I- tag for each of five types. The order matters, since a tag's
 * place here is its column in each row of scores that read() builds.
 */
const TAGS = ['O', ...['HOJE', 'OUTRA', 'DATA', 'PRAZO', 'TEMPO'].flatMap((t) => [`B-${t}`, `I-${t}`])];
let folder: string;
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'osterlo-'));
  for (const lang of ['pt', 'en'] as const) writeSmallModel(join(folder, lang), lang);
  // A third folder, also Portuguese, whose cabeca.json is replaced by one with duvida set. Reading
  // the same marks from 'pt' and from 'unsure' shows what that setting changes. It must be written
  // after writeSmallModel has made the folder.
  const unsure = writeSmallModel(join(folder, 'unsure'), 'pt');
  writeFileSync(join(unsure, 'cabeca.json'), JSON.stringify({ tags: TAGS, duvida: -1.5 }));
  // Maps a conjugated verb to its infinitive, which is how "passo no mercado" comes out as "Passar
  // no mercado". Only the two Portuguese folders get it here.
  for (const dir of ['pt', 'unsure'])
    writeFileSync(join(folder, dir, 'verbos.json'), JSON.stringify({ passo: 'passar', ligo: 'ligar', comprei: 'comprar' }));
});
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Array can serve as the tensor class because it takes whatever arguments it is given, and the
 * fake run() below never looks at its input.
 */
const ort: any = { Tensor: Array };
/** Marks as the model would give them: [words, type], in the text's order; "+HOJE" goes on with the task before, "!HOJE" surely begins a new one, "?" is nearly a task. */
type Marks = [words: string, type: string][];
/**
 * The default day is Wednesday 30 September 2026 (months count from 0), and the expected dates
 * hang on it: "sexta" is 2 October, "amanhã" 1 October, "terça" 6 October. Callers pass undefined
 * to keep it when they only want another folder.
 */
async function read(text: string, marks: Marks, hoje = new Date(2026, 8, 30), lang: 'pt' | 'en' | 'unsure' = 'pt') {
  const dir = join(folder, lang);
  // One character replaces one character, so the offsets still fit the original text, and marks
  // can be looked up there.
  const { offsets } = carregarTokenizador(join(dir, 'tokenizer.json')).encodePar('', text.replaceAll('\n', '|')); // as the reader shows it to the model
  // The search goes on from the end of the last mark, so repeated words find their own place: in
  // "levar a Bia quinta e levar a Bia no sábado" the first is at 0 and the second at 21. Marks out
  // of the text's order fail the check below, which names the words.
  let from = 0;
  const spans = marks.map(([words, type]) => {
    const start = text.indexOf(words, from);
    expect(start, words).toBeGreaterThanOrEqual(0);
    from = start + words.length;
    return { start, end: from, type };
  });
  // A piece belongs to the mark in which it starts; an empty range belongs to none and becomes O.
  // Only a piece starting exactly where the mark starts gets B-, the rest I-. With "+" even the
  // first gets I-, so the model seems to carry on with the task before.
  const data = offsets.flatMap(([start, end]) => {
    const span = spans.find((s) => end > start && start >= s.start && start < s.end);
    const first = span && start === span.start && !span.type.startsWith('+');
    const tag = span ? `${first ? 'B' : 'I'}-${span.type.replace(/[+!]/, '')}` : 'O';
    // O wins with 1 against 0.9, so by the best score alone this is no task, though a close call.
    // It has to return before the general case, because "B-?" is not among the tags and would
    // leave a row of zeros.
    if (span?.type === '?') return TAGS.map((name) => ({ O: 1, 'B-HOJE': 0.9 })[name] ?? 0);
    // The chosen tag gets 1 and the others 0. With "!" it gets 9, so a new beginning outweighs its
    // rivals by far more than an ordinary one does.
    return TAGS.map((name) => (name === tag ? (span?.type.startsWith('!') ? 9 : 1) : 0));
  });
  // One flat list, eleven scores for each piece in the order of TAGS, with the shape beside it.
  // The answer covers the whole text whatever is asked, so a text given to read() has to fit in
  // one window.
  const run = async () => ({ despejo: { dims: [1, offsets.length, TAGS.length], data } });
  const reader = await criarDespejoNeural(dir, { ort, sessao: { inputNames: [], outputNames: ['despejo'], run } });
  return reader.despejar(text, { hoje });
}
/** "[pagar a luz] ^amanhã^ [+no banco]": today's [], somebody else's <>, a later day's {}, when ^^, how long %%; "+" and "!" as above. */
const TYPES: Record<string, string> = { '[': 'HOJE', '<': 'OUTRA', '{': 'DATA', '^': 'PRAZO', '%': 'TEMPO' };
/**
 * Returns its pair in the order of read()'s first two parameters, so that a caller can spread it
 * straight into the call.
 */
function unmarked(marked: string): [text: string, marks: Marks] {
  const marks: Marks = [];
  // Replacing runs from left to right, which gives the marks in the order read() needs: "{+pro
  // Nuno}" leaves "pro Nuno" in the text and adds ["pro Nuno", "+DATA"]. The lookahead leaves a
  // checkbox in the text, but only with a space after it; "[x]" at the end of a line becomes a
  // mark on the word "x". The closing sign is not matched with the opening one, so marked words
  // cannot contain any closing sign, nor "^" or "%".
  const text = marked.replace(/(?!\[x?\] )([[<{^%])([+!]?)([^\]>}^%]+)[\]>}^%]/g, (_, sign: string, on: string, words: string) => {
    marks.push([words, on + TYPES[sign]]);
    return words;
  });
  return [text, marks];
}
/**
 * The length of a row tells its list: four values for hoje, three for guardadas, with the reason
 * for keeping it in the middle ("data" or "outra pessoa"). All of hoje comes first, whatever the
 * order in the text.
 */
const brief = (r: Awaited<ReturnType<typeof read>>) => [
  ...r.hoje.map((t) => [t.text, t.prazo, t.due, t.timebox_min]),
  ...r.guardadas.map((t) => [t.text, t.por, t.due]),
];

// The words can overrule the mark's type. "até 18h" is marked as a duration but becomes a
// deadline, while "10 min" marked as a deadline becomes a timebox of 10. A deadline such as "até
// sexta" leaves the task in hoje with due 2026-10-02; a day on which something happens, as in
// "sexta 15h ensaio da banda", moves it to guardadas. One mark may hold two tasks: "unha da Lia 50
// min, escova da Rose" followed by "45 min" gives 50 and 45. A "+" does not join across a line
// break.
test.each<[marked: string, tasks: unknown[][]]>([
  ['{mandar o relatório} ^até sexta^ {+pro Nuno}', [['Mandar o relatório até sexta pro Nuno', 'até sexta', '2026-10-02', 0]]],
  [
    '[pagar a luz]\n[+ligar pro banco]\n^amanhã^',
    [
      ['Pagar a luz', '', '', 0],
      ['Ligar pro banco', '', '', 0],
    ],
  ],
  [
    '[ligar pro banco] [pagar a luz] [comprar pão]',
    [
      ['Ligar pro banco', '', '', 0],
      ['Pagar a luz', '', '', 0],
      ['Comprar pão', '', '', 0],
    ],
  ],
  [
    '[pick up the cake], no wait, <mum is doing that>, [ring dad]\n[buscar o bolo], não, pera, <a mãe vai fazer isso, leite>',
    [
      ['Ring dad', '', '', 0],
      ['Leite', '', '', 0],
      ['Pick up the cake, no wait, mum is doing that', 'outra pessoa', ''],
      ['Buscar o bolo, não, pera, a mãe vai fazer isso', 'outra pessoa', ''],
    ],
  ],
  [
    '^hoje^ é [a casa da Célia] ^às 8^ ^amanhã^ é {a Regina} ^às 9^ [fazer o pedido] ^até quinta^ ^no sábado^ tem {casamento} ^às 5 da tarde^',
    [
      ['A casa da Célia', 'hoje às 8', '2026-09-30', 0],
      ['Fazer o pedido', 'até quinta', '2026-10-01', 0],
      ['A Regina', 'data', '2026-10-01'],
      ['Casamento', 'data', '2026-10-03'],
    ],
  ],
  [
    '<o Lucas vai me mandar o resumo> ^hj a noite^, ^sexta 15h^ {ensaio da banda}',
    [
      ['O Lucas vai me mandar o resumo (hj a noite)', 'outra pessoa', ''],
      ['Ensaio da banda', 'data', '2026-10-02'],
    ],
  ],
  [
    '^sexta^\n{dentista} ^16h^\npra já\n[comprar leite]',
    [
      ['Comprar leite', '', '', 0],
      ['Dentista', 'data', '2026-10-02'],
    ],
  ],
  [
    "[smoko orders] - Jye's job\n[fencing wire]",
    [
      ['Fencing wire', '', '', 0],
      ['Smoko orders', 'outra pessoa', ''],
    ],
  ],
  [
    '%20 min% de [piano e] 10 [+de alongamento]',
    [
      ['Piano', '', '', 20],
      ['Alongamento', '', '', 10],
    ],
  ],
  [
    '{levar a Bia} ^quinta^ e {levar a Bia} ^no sábado^',
    [
      ['Levar a Bia', 'data', '2026-10-01'],
      ['Levar a Bia', 'data', '2026-10-03'],
    ],
  ],
  ['[Levar] {o gato na vacina} ^dia 5^', [['Levar o gato na vacina', 'data', '2026-10-05']]],
  [
    '^amanhã^:\n- [pagar o DAS]\n- [ligar pro banco] ^14h^\n^segunda^ - {dentista} ^14h^\n^sexta^ (cedo): [feira]',
    [
      ['Pagar o DAS', 'data', '2026-10-01'],
      ['Ligar pro banco', 'data', '2026-10-01'],
      ['Dentista', 'data', '2026-10-05'],
      ['Feira', 'data', '2026-10-02'],
    ],
  ],
  [
    '[ligar] %até 18h%; [revisar o texto] ^10 min^\n[lavar o carro] ^8h^\n[reunião] ^9h^\n[terminar a planilha] (%umas 2 horas%)\n[sair] ^daqui a 2 horas^',
    [
      ['Ligar', 'até 18h', '', 0],
      ['Revisar o texto', '', '', 10],
      ['Lavar o carro', '8h', '', 0],
      ['Reunião', '9h', '', 0],
      ['Terminar a planilha', '', '', 120],
      ['Sair', 'daqui a 2 horas', '', 0],
    ],
  ],
  [
    '[pagar a luz] ^hoje^ e [o gás] ^amanhã^. depois [ligar pro Nuno] ^sexta^',
    [
      ['Pagar a luz', 'hoje', '2026-09-30', 0],
      ['O gás', 'data', '2026-10-01'],
      ['Ligar pro Nuno', 'data', '2026-10-02'],
    ],
  ],
  [
    '^sexta^ {reunião com o João} ^às 14h^, [comprar pão], %15:30% [terapia], 8 ^da noite^ [pilates]',
    [
      ['Comprar pão', '', '', 0],
      ['Terapia', '15:30', '', 0],
      ['Pilates', '8 da noite', '', 0],
      ['Reunião com o João', 'data', '2026-10-02'],
    ],
  ],
  [
    '[ver] https://[cursos].test/ux?id=33, [achar a senha do wi]-[fi]',
    [
      ['Ver https://cursos.test/ux?id=33', '', '', 0],
      ['Achar a senha do wi-fi', '', '', 0],
    ],
  ],
  [
    '# Quinta\n[ligar] ^14h^ [+pro] {Rafa}\n[x] [pagar o IPVA]\n# Hoje\n[corte de cabelo do Theo] e da [Nina]',
    [
      ['Corte de cabelo do Theo e da Nina', 'Hoje', '2026-09-30', 0],
      ['Ligar 14h pro Rafa', 'data', '2026-10-01'],
    ],
  ],
  [
    '^dia 20^ o alvará, ^amanhã^ {entrevista com a Lia}, ^hoje^ [o aviso]',
    [
      ['O aviso', 'hoje', '2026-09-30', 0],
      ['Entrevista com a Lia', 'data', '2026-10-01'],
    ],
  ],
  [
    '%8h% [academia] ^9h30^ [daily] ^15h^ [call com o Rui 16h30]',
    [
      ['Academia', '8h', '', 0],
      ['Daily', '9h30', '', 0],
      ['Call com o Rui', '15h', '', 0],
    ],
  ],
  [
    '<o Léo busca as crianças e eu levo no futebol 18h30>\n<a Ana viu o que eu mandei>\n<a van chega> ^amanhã às 6h^',
    [
      ['Levo no futebol', '18h30', '', 0],
      ['O Léo busca as crianças', 'outra pessoa', ''],
      ['A Ana viu o que eu mandei', 'outra pessoa', ''],
      ['A van chega', 'data', '2026-10-01'],
    ],
  ],
  [
    '[Minha]\n[x]\n[Pagar o DAS]\n{pagar o das}\n{passo no mercado}\n<a Sara vai mandar o contrato amanhã.>',
    [
      ['Pagar o DAS', '', '', 0],
      ['Passar no mercado', '', '', 0],
      ['A Sara vai mandar o contrato amanhã', 'outra pessoa', ''],
    ],
  ],
  [
    '[pagar a luz] que vence ^amanhã^, [mandar mensagem pra professora]',
    [
      ['Pagar a luz', 'vence amanhã', '2026-10-01', 0],
      ['Mandar mensagem pra professora', '', '', 0],
    ],
  ],
  [
    '^amanhã^:\n\n[pagar o DAS]\n[reunião] %8h%\n\n[comprar pão]\n✅ [mercado], [lavar o carro]\n~~[ligar pro banco]~~',
    [
      ['Comprar pão', '', '', 0],
      ['Lavar o carro', '', '', 0],
      ['Pagar o DAS', 'data', '2026-10-01'],
      ['Reunião', 'data', '2026-10-01'],
    ],
  ],
  [
    '[dispensar a faxineira do] ^dia 12^, [ler] ^pra sexta^, [avisar que ela não vem] ^amanhã^, [pagar o aluguel] 5/10',
    [
      ['Dispensar a faxineira do dia 12', '', '', 0],
      ['Ler', 'pra sexta', '2026-10-02', 0],
      ['Avisar que ela não vem', 'amanhã', '2026-10-01', 0],
      ['Pagar o aluguel', 'data', '2026-10-05'],
    ],
  ],
  [
    '[padaria] (pão, [queijo]), [taxa da biblioteca], [pagar isso], [cartaz], <a Duda disse que faz>, [passar na farmácia] [pegar o remédio]',
    [
      ['Padaria (pão, queijo)', '', '', 0],
      ['Taxa da biblioteca, pagar isso', '', '', 0],
      ['Passar na farmácia pegar o remédio', '', '', 0],
      ['Cartaz, a Duda disse que faz', 'outra pessoa', ''],
    ],
  ],
  [
    '[comprar]\n[arroz]\n^amanhã^ {levar a Ana no médico}, {o bolo na escola} ^às 14h^ e {as cadeiras}\n^sexta 9/10^\n{prova}',
    [
      ['Arroz', '', '', 0],
      ['Levar a Ana no médico', 'data', '2026-10-01'],
      ['O bolo na escola', 'data', '2026-10-01'],
      ['As cadeiras', 'data', '2026-10-01'],
      ['Prova', 'data', '2026-10-09'],
    ],
  ],
  ['[louça] ✅ [roupa] ✅. Só [o lixo]\n- ✅ [feira]', [['O lixo', '', '', 0]]],
  [
    '{mandar msg pro Edu confirmando quinta 19h no bar do Zeca}, [viagem] (^feriado de abril^), [ligar] ^amanhã^ [+pra] 山田, [bolo] - 🎂',
    [
      ['Mandar msg pro Edu confirmando quinta 19h no bar do Zeca', '', '', 0],
      ['Viagem (feriado de abril)', '', '', 0],
      ['Bolo - 🎂', '', '', 0],
      ['Ligar amanhã pra 山田', 'data', '2026-10-01'],
    ],
  ],
  [
    '[MERCADO]:\n[leite]\n[casa]\n[lavar a louça]\num dia quem sabe [aprender violão]\nпозвонить маме\n[pão]',
    [
      ['Leite', '', '', 0],
      ['Lavar a louça', '', '', 0],
      ['Позвонить маме', '', '', 0],
      ['Pão', '', '', 0],
      ['Aprender violão', 'data', ''],
    ],
  ],
  [
    '[mandar o deck pro Lu, marcar a sala] pra quinta\n{aniversário da mãe} ^sexta^, [comprar algo pra ela]',
    [
      ['Mandar o deck pro Lu', '', '', 0],
      ['Marcar a sala', 'pra quinta', '2026-10-01', 0],
      ['Comprar algo pra ela — aniversário da mãe sexta', '', '', 0],
      ['Aniversário da mãe', 'data', '2026-10-02'],
    ],
  ],
  [
    'mercado: [leite] [ovo pão de forma], [lavar o carro]\n[psiquiatra]! [ligar], <ver se o Rui vem>, [vou na feira] [pegar uva]\n[unha da Lia 50 min, escova da Rose] %45 min%',
    [
      ['Leite ovo pão de forma', '', '', 0],
      ['Lavar o carro', '', '', 0],
      ['Psiquiatra! ligar', '', '', 0],
      ['Ver se o Rui vem', '', '', 0],
      ['Vou na feira pegar uva', '', '', 0],
      ['Unha da Lia', '', '', 50],
      ['Escova da Rose', '', '', 45],
    ],
  ],
  [
    '[comprar fralda], não, pera, isso tem. [imposto] já foi. se ele [não responder] ^hoje^, [cobrar]. {viagem} ^sexta^, já paguei',
    [
      ['Cobrar', '', '', 0],
      ['Viagem', 'data', '2026-10-02'],
    ],
  ],
  [
    '[padaria (pão], [queijo]), [o formulário] precisa da <assinatura da Ana>, [sair] ^logo^ [pra buscar o carro]\n<o Rui vem> ^às 7^ pra [pegar a escada]',
    [
      ['Padaria (pão, queijo)', '', '', 0],
      ['O formulário precisa da assinatura da Ana', '', '', 0],
      ['Sair logo pra buscar o carro', 'logo', '', 0],
      ['O Rui vem às 7 pra pegar a escada', 'às 7', '', 0],
    ],
  ],
  [
    '<a Duda traz vinho> então não [comprar vinho]\nnão [esquecer a chave]\n{audiência} na ^terça, 14h15^, [no fórum]\n[tese]: [escrever a introdução]',
    [
      ['Não esquecer a chave', '', '', 0],
      ['Tese: escrever a introdução', '', '', 0],
      ['A Duda traz vinho', 'outra pessoa', ''],
      ['Audiência na terça, 14h15, no fórum', 'data', '2026-10-06'],
    ],
  ],
  [
    '[mercado]\n[lavanderia]\n[ligar pra pediatra] <o pai deles busca na escola>\n[lesson 12] [levar chinelo]\n[vem pegar] [a escada]\n[pagar a luz]\njá paguei a água',
    [
      ['Mercado', '', '', 0],
      ['Lavanderia', '', '', 0],
      ['Ligar pra pediatra', '', '', 0],
      ['Lesson 12', '', '', 0],
      ['Levar chinelo', '', '', 0],
      ['Vem pegar a escada', '', '', 0],
      ['Pagar a luz', '', '', 0],
      ['O pai deles busca na escola', 'outra pessoa', ''],
    ],
  ],
  [
    '[arrumar o armário], [leva] %uns 40 minutos%. [lavar o quintal (deve dar] %uma hora%)\n[montar a estante], isso [vai demorar] 1h30',
    [
      ['Arrumar o armário', '', '', 40],
      ['Lavar o quintal', '', '', 60],
      ['Montar a estante', '', '', 90],
    ],
  ],
  [
    'Elevador: [cobrar a empresa]. Lâmpadas da garagem: <o Raí troca>\ncondomínio - falta [pagar]\nseguro - [pagar]\n[celular] - [trocar a tela]\nfesta: [comprar balão], [encomendar o bolo]\ncasa: [lavar a louça]\nlembrar: [ligar pro Edu]\nvaler a pena - [comprar pão]\n[Dr. Caio] - [marcar consulta]\n[filhos]: [dentista]',
    [
      ['Elevador: cobrar a empresa', '', '', 0],
      ['Condomínio - falta pagar', '', '', 0],
      ['Seguro - pagar', '', '', 0],
      ['Celular - trocar a tela', '', '', 0],
      ['Comprar balão', '', '', 0],
      ['Encomendar o bolo', '', '', 0],
      ['Lavar a louça', '', '', 0],
      ['Ligar pro Edu', '', '', 0],
      ['Comprar pão', '', '', 0],
      ['Dr. Caio - marcar consulta', '', '', 0],
      ['Filhos: dentista', '', '', 0],
      ['Lâmpadas da garagem: o Raí troca', 'outra pessoa', ''],
    ],
  ],
  [
    '- eu: [fazer a ata]\n- <Pri>: [ver o reembolso]',
    [
      ['Fazer a ata', '', '', 0],
      ['Pri: ver o reembolso', 'outra pessoa', ''],
    ],
  ],
  ['', []],
])('%s', async (marked, tasks) => {
  // The comparison is strict about order and number, so a lost, doubled or moved task fails.
  // Repeats are judged by text and day: "Pagar o DAS" and "pagar o das" become one task, while
  // "levar a Bia" on Thursday and on Saturday stays two. A day used as a title holds for the lines
  // under it: "Pagar o DAS" and "Reunião" below "amanhã:" both get 2026-10-01, but "Comprar pão"
  // after the next blank line gets no day. An empty text gives empty lists.
  expect(brief(await read(...unmarked(marked)))).toEqual(tasks);
});

// A heading shows by its shape or its wording: indented or bulleted lines beneath it, capitals, or
// a fellow such as "Obra da ..." further down. A capital on the first line alone is not enough, so
// "Leite" stays a task, and so does "Ligar pra Lia" despite the bullet under it. A heading is
// dropped and its lines are kept, except under "Feito" or "JÁ FEITO", where they are dropped until
// the next heading: of "Feito, farinha, CASA, xale" only "Xale" is left.
test.each([
  ['Casamento\n  florista\n  bolo\nJardim\n  adubo', ['Florista', 'Bolo', 'Adubo']],
  ['- florista\n  bolo', ['Florista', 'Bolo']],
  ['PAI\npilhas\nexame\nMÃE\nrevista\nxale', ['Pilhas', 'Exame', 'Revista', 'Xale']],
  ['Padaria\nfarinha\nfermento\nEu\ndentista\ncorreio', ['Farinha', 'Fermento', 'Dentista', 'Correio']],
  ['Obra da Marlene\nargamassa\n\nObra do Dr. Caio\npreço do muro', ['Argamassa', 'Preço do muro']],
  ['Leite\nfarinha\nfermento', ['Leite', 'Farinha', 'Fermento']],
  ['leite\nFarinha\nfermento\nDentista\ncorreio', ['Leite', 'Farinha', 'Fermento', 'Dentista', 'Correio']],
  ['Dentista\nfarinha\n\nObra da Lia\ncorreio', ['Dentista', 'Farinha', 'Correio']],
  ['Pagar luz\nfarinha\n\nDentista\ncorreio', ['Pagar luz', 'Farinha', 'Dentista', 'Correio']],
  ['CASA\nfarinha\nfermento\nIGREJA\nxale', ['Farinha', 'Fermento', 'Xale']],
  ['Festa da igreja\n- farinha\nCoisas minhas\n- xale', ['Farinha', 'Xale']],
  ['Roupa\nFarinha\nFermento\nLouça\nPilhas\nXale', ['Roupa', 'Farinha', 'Fermento', 'Louça', 'Pilhas', 'Xale']],
  ['Xale\n- farinha\nLigar pra Lia\n- fermento', ['Xale', 'Farinha', 'Ligar pra Lia', 'Fermento']],
  ['xale\n\nJÁ FEITO\nfarinha\nfermento', ['Xale']],
  ['Feito\nfarinha\nCASA\nxale', ['Xale']],
])('what only names the lines beneath it is a heading: %j', async (text, tasks) => {
  // Every line that isn't empty is marked as a task of today, headings too, so the choice falls to
  // the reader's rules and not to the marks. Bullets and indents stay in the text but out of the
  // marks, since the layout is part of what is judged.
  const marks = text
    .split('\n')
    .filter(Boolean)
    .map((line): Marks[number] => [line.replace(/^[-\s]+/, ''), 'HOJE']);
  expect((await read(text, marks)).hoje.map((t) => t.text)).toEqual(tasks);
});

test('a title holds for its line, in both languages', async () => {
  const sexta: Marks = [
    ['sexta que vem', 'PRAZO'],
    ['levar a bicicleta na revisão', 'DATA'],
  ];
  // The day read from is Sunday 27 September. The nearest Friday is 2 October, and "sexta que vem"
  // means the one after it, 9 October.
  expect(brief(await read('sexta que vem: levar a bicicleta na revisão', sexta, new Date(2026, 8, 27)))).toEqual([
    ['Levar a bicicleta na revisão', 'data', '2026-10-09'],
  ]);
  const friday: Marks = [
    ['friday', 'PRAZO'],
    ['dentist', 'DATA'],
    ['3pm', 'PRAZO'],
  ];
  const { guardadas } = await read('friday: dentist 3pm', friday, new Date(2026, 8, 29), 'en');
  // The title's day and the line's hour are joined into one prazo, "friday 3pm". This checks the
  // whole object, including the prazo that brief() leaves out for kept tasks.
  expect(guardadas).toEqual([{ text: 'Dentist', por: 'data', due: '2026-10-02', prazo: 'friday 3pm' }]);
});

test('words that the model cut short are taken along', async () => {
  const pt = 'consulta do Téo dia 5 de novembro\nterminar a planilha (umas duas horas e meia)\nligar pro pai daqui a 2 horas';
  const ptMarks: Marks = [
    ['consulta do Téo', 'DATA'],
    ['dia 5', 'PRAZO'],
    ['de novembro', 'DATA'],
    ['terminar a planilha', 'HOJE'],
    ['umas duas horas', 'TEMPO'],
    ['ligar pro pai daqui a', 'HOJE'],
    ['2 horas', 'TEMPO'],
  ];
  // "de novembro" was marked as part of a task but completes "dia 5", giving 2026-11-05 instead of
  // a day in October. "e meia" had no mark at all and still counts: 2 × 60 + 30 = 150. "daqui a"
  // moves from the task to its time, so "2 horas" says when and leaves the timebox at 0.
  expect(brief(await read(pt, ptMarks))).toEqual([
    ['Terminar a planilha', '', '', 150],
    ['Ligar pro pai', 'daqui a 2 horas', '', 0],
    ['Consulta do Téo', 'data', '2026-11-05'],
  ]);
  const en = 'gym 7am\ncall dad in 2 hours\nread for 40 min';
  const enMarks: Marks = [
    ['gym', 'HOJE'],
    ['call dad in', 'HOJE'],
    ['2 hours', 'TEMPO'],
    ['read', 'HOJE'],
    ['for 40 min', 'TEMPO'],
  ];
  // The same in English: "7am" is found without a mark, "in 2 hours" is a moment and gives no 120
  // minutes, and only "for 40 min" fills the timebox.
  expect(brief(await read(en, enMarks, undefined, 'en'))).toEqual([
    ['Gym', '7am', '', 0],
    ['Call dad', 'in 2 hours', '', 0],
    ['Read', '', '', 40],
  ]);
});

test('what a model was unsure of is kept, if it says from where on', async () => {
  const dump = 'que dia. podar a roseira e mandar feliz aniversário pro Otávio, ligo pro Nuno';
  const marks: Marks = [
    ['podar a roseira', '?'],
    ['mandar', 'HOJE'],
    ['feliz aniversário pro Otávio', '?'],
    ['ligo pro Nuno', '?'],
  ];
  // Doubtful phrases become tasks of their own, and one that directly follows a sure mark
  // completes it: "mandar" grows into "Mandar feliz aniversário pro Otávio". "que dia", which has
  // no mark, stays out.
  expect((await read(dump, marks, undefined, 'unsure')).hoje.map((t) => t.text)).toEqual([
    'Podar a roseira',
    'Mandar feliz aniversário pro Otávio',
    'Ligo pro Nuno',
  ]);
  // From the 'pt' folder the same marks leave only the sure word, without its doubtful rest.
  expect((await read(dump, marks)).hoje.map((t) => t.text)).toEqual(['Mandar']);
});

// Doubt alone does not make a task; the words must also point to something left to do. The rows
// come in close pairs: "tá faltando sabão" is a need and "tá passando da hora" a remark, a
// forgotten present is still to be bought while a trip given up is not, and "travel card is
// finished" counts only once "buy another" follows.
test.each([
  ['gastei 400 conto', 0],
  ['bati a meta', 0],
  ['tá passando da hora', 0],
  ['tá faltando sabão', 1],
  ['mas minha cabeça não para', 0],
  ['mas falta a nota fiscal', 1],
  ['50 minutos na linha com um robô', 0],
  ['50 minutos de esteira', 1],
  ['a viagem pra Aracaju eu desisti', 0],
  ['o presente da Lia eu esqueci', 1],
  ["it'll take ages", 0],
  ['paid the window cleaner', 0],
  ['VA called', 0],
  ['travel card is finished', 0],
  ['travel card is finished buy another', 1],
  ['Heidi birthday card', 1],
  ['troco', 0],
  ['pão\nleite\nsabão', 2], // the first line may be a heading
])('"%s", where the model was unsure, makes %i tasks', async (text, tasks) => {
  // The whole text is one doubtful mark, line breaks included. English rows also go through the
  // Portuguese 'unsure' folder, so the wording has to be understood in both languages.
  expect((await read(text, [[text, '?']], undefined, 'unsure')).hoje).toHaveLength(tasks);
});

test.each<[string, string[], string[]]>([
  ['I wish we could move to the seaside. ring Bo', ['move to the seaside', 'ring Bo'], ['Ring Bo']],
  ['would be so nice to play the cello. And have a dog. buy rice', ['play the cello', 'have a dog', 'buy rice'], ['Buy rice']],
  ['I wish I had time. And ring Bo. I wish I could sleep, need to buy rice', ['ring Bo', 'buy rice'], ['Ring Bo', 'Buy rice']],
  ['quem me dera ter um barco. pagar a luz', ['ter um barco', 'pagar a luz'], ['Pagar a luz']],
  ['Done today: cleaned the fridge, paid Bo. ring Ann', ['cleaned the fridge', 'paid Bo', 'ring Ann'], ['Ring Ann']],
  ['Feito:\npão\nleite\nFalta:\narroz\n\nfeijão', ['pão', 'leite', 'arroz', 'feijão'], ['Arroz', 'Feijão']],
  ['passport photos DONE\nget the report done', ['passport photos DONE', 'get the report done'], ['Get the report done']],
  ['sun cream (got it), Lunch with Bo is off', ['sun cream (got it)', 'Lunch with Bo'], []],
  ['plano de saúde - já paguei\nescola', ['plano de saúde', 'escola'], ['Escola']],
  ['Feito:\npão\n\nfeijão', ['pão', 'feijão'], ['Feijão']],
  ['All done today:\nhandover\n\nswap with Del - done\nring Ann', ['handover', 'swap with Del - done', 'ring Ann'], ['Ring Ann']],
])('what is only dreamt of, or listed as done, is no task: %j', async (text, marked, tasks) => {
  // Each phrase gets a sure mark, even those that must vanish, so whatever is missing was turned
  // down because of the words around it.
  const marks = marked.map((words): Marks[number] => [words, 'HOJE']);
  expect((await read(text, marks)).hoje.map((t) => t.text)).toEqual(tasks);
});

// News in a past tense is dropped even with a sure mark, unless it leaves something to do:
// "Chuveiro queimou" calls for a repair, and "sign it" rescues the line about the school. Small
// signs decide: "Rent paid" gives none and "Rent paid?" gives one. "chapeu" and "tadeu" end like a
// Portuguese past tense but are a noun and a name, so a test on the ending alone would lose both
// tasks.
test.each([
  ['The landlord put the rent up again', 'HOJE', 0],
  ['Coach yelled at everybody', 'HOJE', 0],
  ['My sister is crying on the phone', 'OUTRA', 0],
  ['Marmita azedou', 'HOJE', 0],
  ['Entreguei as alegações finais', 'OUTRA', 0],
  ['Rent paid', 'HOJE', 0],
  ['Nota do frete enviada', 'HOJE', 0],
  ['The van insurance is renewed', 'OUTRA', 0],
  ['The school sent the trip form, sign it', 'HOJE', 1],
  ['My boss asked me for the rota', 'OUTRA', 1],
  ['The dog chewed the lead', 'HOJE', 1],
  ['Library late fee', 'HOJE', 1],
  ['Then bleed the radiators', 'HOJE', 1],
  ['Please let the dog go out', 'HOJE', 1],
  ['Parcel to be collected', 'HOJE', 1],
  ['Rent paid?', 'HOJE', 1],
  ['O chapeu da Bia', 'HOJE', 1],
  ['Ligar tadeu', 'HOJE', 1],
  ['Chuveiro queimou', 'HOJE', 1],
  ['Pneu careca', 'HOJE', 1],
  ['O Vitor ficou de mandar a nota', 'OUTRA', 1],
  ['Get the freezer fixed', 'HOJE', 1],
])('"%s", marked %s, gives %i lines: what is only told is none', async (text, type, lines) => {
  const { hoje, guardadas } = await read(text, [[text, type]], undefined, 'en');
  // Both lists are counted, so a line that was merely moved to guardadas would not pass as
  // dropped.
  expect([...hoje, ...guardadas]).toHaveLength(lines);
});

// The words after the dash can overrule the mark: "lunchboxes - me" is marked as somebody else's
// and lands in hoje, while "leite, carro - é com o Pedro" is split so that only "Carro" goes to
// him. A task that points back with "ela" or "them" is widened to the sentence that names the
// thing. "do that" after "look over her CV" adds no second task, and "não preciso mais" cancels
// the one it introduces.
test.each<[string, Marks, string[]]>([
  [
    "mercado - leite, ovo\nbins out tonight - Rob's job\nlunchboxes - me\nleite, carro - é com o Pedro",
    [
      ['mercado', 'HOJE'],
      ['leite, ovo', 'HOJE'],
      ['bins out', 'HOJE'],
      ['tonight', 'PRAZO'],
      ["Rob's job", 'OUTRA'],
      ['lunchboxes - me', 'OUTRA'],
      ['leite, carro - é com o Pedro', 'HOJE'],
    ],
    ['Mercado - leite, ovo', 'Lunchboxes', 'Leite', "> Bins out tonight - Rob's job", '> Carro - é com o Pedro'],
  ],
  [
    'ligar pro Rui e tem a multa do carro que eu tenho que pagar ela, o cachorro precisa de vacina\no pão acabou preciso comprar',
    [
      ['ligar pro Rui', 'HOJE'],
      ['tem a multa do carro', 'HOJE'],
      ['pagar ela', 'HOJE'],
      ['vacina', 'HOJE'],
      ['comprar', 'HOJE'],
    ],
    ['Ligar pro Rui', 'Tem a multa do carro que eu tenho que pagar ela', 'O cachorro precisa de vacina', 'O pão acabou preciso comprar'],
  ],
  [
    'get the freezer fixed, need the printer sorted. Amir needs new trousers so I need to get them\nfazer aquele curso de cerâmica, comprar linha o zíper já comprei',
    [
      ['get the freezer fixed, need the printer sorted', 'HOJE'],
      ['Amir needs new trousers', 'OUTRA'],
      ['get them', 'HOJE'],
      ['fazer aquele curso de', 'HOJE'],
      ['comprar linha o zíper já comprei', 'HOJE'],
    ],
    [
      'Get the freezer fixed, need the printer sorted',
      'Amir needs new trousers so I need to get them',
      'Fazer aquele curso de cerâmica',
      'Comprar linha',
    ],
  ],
  [
    'nota fiscal da loja: emitir\ntoner: pedir\nvó ligar\nnão preciso mais comprar carvão',
    [
      ['emitir', 'HOJE'],
      ['toner: pedir', 'OUTRA'],
      ['vó', 'HOJE'],
      ['ligar', 'HOJE'],
      ['comprar carvão', 'HOJE'],
    ],
    ['Nota fiscal da loja: emitir', 'Toner: pedir', 'Vó ligar'],
  ],
  [
    'reservar a sala pro curso na sexta\nlook over her CV, have to do that',
    [
      ['reservar a sala pro curso', 'DATA'],
      ['na sexta', 'PRAZO'],
      ['look over her CV', 'HOJE'],
      ['do that', 'HOJE'],
    ],
    ['Reservar a sala pro curso', 'Look over her CV'],
  ],
])('a line says whose it is and what it is about: %j', async (text, marks, lines) => {
  const { hoje, guardadas } = await read(text, marks);
  // The sign ">" is put before each kept task, so that one flat list shows both the wording and
  // the list it landed in.
  expect([...hoje.map((t) => t.text), ...guardadas.map((t) => `> ${t.text}`)]).toEqual(lines);
});

test("words around a task say that it isn't one", async () => {
  const text =
    "I've paid the window cleaner. I've already refunded the deposit. toda vez que abro o arquivo. A audiência do dia 14 foi cancelada. I haven't paid the milkman";
  const marks: Marks = [
    ['the window cleaner', 'HOJE'],
    ['refunded the deposit', 'HOJE'],
    ['abro o arquivo', 'HOJE'],
    ['A audiência do', 'DATA'],
    ['dia 14', 'PRAZO'],
    ['the milkman', 'HOJE'],
  ];
  expect((await read(text, marks)).hoje.map((t) => t.text)).toEqual(['The milkman']);
});

test('a task is not widened into what is done already', async () => {
  // In this folder a doubtful phrase right after a sure one would normally be joined to it. Here
  // "já foi liberada" follows, so joining "a carga" would put finished business into the task.
  const marks: Marks = [
    ['ligar pra minha esposa', 'HOJE'],
    ['a carga', '?'],
  ];
  const { hoje } = await read('ligar pra minha esposa a carga já foi liberada', marks, undefined, 'unsure');
  expect(hoje.map((t) => t.text)).toEqual(['Ligar pra minha esposa']);
});

test('a clause with an infinitive or a deadline is no idle talk', async () => {
  // "podar a roseira" has no mark at all and is found by its infinitive. "vence o IPVA" is only
  // doubtful, but the deadline "dia 10" beside it makes it count, while "que dia" has neither and
  // is left out.
  const { hoje, guardadas } = await read(
    'que dia, podar a roseira, dia 10 vence o IPVA',
    [
      ['dia 10', 'PRAZO'],
      ['vence o IPVA', '?'],
    ],
    undefined,
    'unsure',
  );
  expect(hoje.map((t) => t.text)).toEqual(['Podar a roseira']);
  expect(guardadas).toMatchObject([{ text: 'Vence o IPVA', due: '2026-10-10' }]);
});

/** Each task as "text (its words for when) its day". */
const said = ({ hoje, guardadas }: Awaited<ReturnType<typeof read>>) =>
  [...hoje, ...guardadas].map((t) => [t.text, 'prazo' in t && t.prazo && `(${t.prazo})`, t.due].filter(Boolean).join(' '));
// A bare verb is explained by the task before it: "buscar" at 17h30 becomes "Buscar — levar o Theo
// no judô 16h". A "!" does not prevent joining where the words belong together, as in "Pia
// entupida, chamar o encanador". Days without a mark are found too, as in "Friday's going to be
// mental", and relative ones are counted from their neighbour: "uma semana antes" after "dia 17"
// is 10 October. A range takes its first day, so "23 a 25 de outubro" is due on the 23rd.
test.each<['pt' | 'en' | 'unsure', marked: string, ...tasks: string[]]>([
  ['pt', '[levar o Theo no judô] ^16h^, [!buscar] ^17h30^', 'Levar o Theo no judô (16h)', 'Buscar — levar o Theo no judô 16h (17h30)'],
  ['pt', '[fechar a folha] ^16h30^. em casa: [!desentupir o ralo]', 'Fechar a folha (16h30)', 'Em casa: desentupir o ralo'],
  ['pt', 'o visto já tirei [!arranjar adaptador]', 'Arranjar adaptador'],
  ['pt', '[pia entupida], [!chamar o encanador]', 'Pia entupida, chamar o encanador'],
  ['pt', '[trabalho de geografia] ^até sexta^ e [nem comecei]', 'Trabalho de geografia (até sexta) 2026-10-02'],
  ['pt', '{passaporte na PF}, {agendado} ^dia 13 às 10:40^', 'Passaporte na PF (dia 13 às 10:40) 2026-10-13'],
  ['pt', '{feira} ^segunda de madrugada^, {sair} ^3h^', 'Feira (segunda de madrugada 3h) 2026-10-05'],
  [
    'pt',
    '{mudança} ^dia 17^. {cancelar a internet} ^uma semana antes^',
    'Mudança (dia 17) 2026-10-17',
    'Cancelar a internet (uma semana antes) 2026-10-10',
  ],
  ['pt', '{convenção} ^23 a 25 de outubro^', 'Convenção (23 a 25 de outubro) 2026-10-23'],
  ['pt', 'Pro Otávio:\n[levar o lixo]\n\n[regar]', 'Regar', 'Levar o lixo'],
  ['en', '[the bars for the supper]. They want them by noon', 'The bars for the supper (by noon)'],
  ['en', "Friday's going to be mental: {clinic} from 9", 'Clinic (Friday from 9) 2026-10-02'],
  ['en', '{interview}!!! ^thursday 2pm^ on teams. [iron a shirt]', 'Iron a shirt', 'Interview (thursday 2pm) 2026-10-01'],
  ['en', '[school photos], [order] closes friday', 'School photos (closes friday) 2026-10-02'],
  ['en', "<the plumber's coming> tuesday", "The plumber's coming (tuesday) 2026-10-06"],
  [
    'en',
    '1 [find my shoe]\n2 {spelling test} ^friday^\n^3^ {PE kit} ^monday^',
    'Find my shoe',
    'Spelling test (friday) 2026-10-02',
    'PE kit (monday) 2026-10-05',
  ],
  [
    'en',
    '{find a reliever for room 6}, ^tuesday^\n{dentist 9} ^thursday^',
    'Find a reliever for room 6 (tuesday) 2026-10-06',
    'Dentist (thursday 9) 2026-10-01',
  ],
  ['en', '[return the boots]\n[recipe boxes] — done', 'Return the boots'],
  ['en', '[get my card renewed it runs out] ^on the fifteenth^ ok', 'Get my card renewed (it runs out on the fifteenth) 2026-10-15'],
  ['en', "{Dan's wife is coming} ^by on friday at two^", "Dan's wife is coming (on friday at two) 2026-10-02"],
  ['en', "<the plumber's coming> ^by tuesday^", "The plumber's coming (by tuesday) 2026-10-06"],
  ['en', "[quote for the Singhs], <told them they'd have it> ^by fri^", 'Quote for the Singhs (by fri) 2026-10-02'],
  ['en', '^FRIDAY^\n{estimate Dr. Shah, basement bath}, ^5pm^', 'Estimate Dr. Shah, basement bath (FRIDAY 5pm) 2026-10-02'],
  ['en', '<Lt. Morales owes me a form>', 'Lt. Morales owes me a form'],
  ['en', "there isn't even a poster, I'd better [make one]", 'Make one — a poster'],
  ['en', 'note to self: [eat something green]\n[note to self]', 'Eat something green'],
  [
    'en',
    'I got Miss Yvonne at 10 this morning and then a full color at 1 today',
    'Miss Yvonne (at 10 this morning) 2026-09-30',
    'A full color (at 1 today) 2026-09-30',
  ],
  ['en', 'Story time is at half ten', 'Story time (at half ten)'],
  ['pt', '^No domingo, às 8 horas^, vamos votar', 'Vamos votar (No domingo, às 8 horas) 2026-10-04'],
  ['pt', '[estudar cálculo] pq {a prova} é ^sexta 10h^', 'Estudar cálculo', 'A prova (sexta 10h) 2026-10-02'],
  ['pt', '[o layout]! o cliente quer ^até meio-dia^', 'O layout (até meio-dia)'],
  [
    'pt',
    '[mandar consertar a balança] ^domingo meio-dia^ tem {almoço na mana}',
    'Mandar consertar a balança',
    'Almoço na mana (domingo meio-dia) 2026-10-04',
  ],
  [
    'pt',
    '[ligar pra Cida] que ^hoje^ é aniversário dela, ^sábado^ vai ^ter^ {bingo}',
    'Ligar pra Cida (hoje) 2026-09-30',
    'Bingo (sábado) 2026-10-03',
  ],
  ['pt', '{dentista} ^sexta^ é ^às nove^, [comprar pão]', 'Comprar pão', 'Dentista (sexta às nove) 2026-10-02'],
  ['en', "[pack my bag] ^tomorrow^ I've got {the dentist}", 'Pack my bag', 'The dentist (tomorrow) 2026-10-01'],
  ['pt', '^amanhã^ é {faxina na dona Regina} %oito horas%', 'Faxina na dona Regina (amanhã oito horas) 2026-10-01'],
  ['pt', '[passar na casa do seu Nivaldo] %onze horas%', 'Passar na casa do seu Nivaldo (onze horas)'],
  ['pt', '[comprar tinta] ^amanhã^ eu quero {ir no banco}', 'Comprar tinta', 'Ir no banco (amanhã) 2026-10-01'],
  // who or what has to be somewhere is said before it
  [
    'pt',
    'a Kombi da floricultura tem que [estar pronta] ^até sexta^',
    'A Kombi da floricultura tem que estar pronta (até sexta) 2026-10-02',
  ],
  ['en', 'the quote for Ann has to [go out] ^today^', 'The quote for Ann has to go out (today) 2026-09-30'],
  ['pt', '^amanhã^ {montar a horta}, umas %oito horas%', 'Montar a horta (amanhã) 2026-10-01'],
  ['pt', '[dar o antibiótico] de 8 em 8 horas', 'Dar o antibiótico (de 8 em 8 horas)'],
  ['pt', 'multa [da Dutra: recorrer] ^até 16/10^', 'Multa da Dutra: recorrer (até 16/10) 2026-10-16'],
  ['pt', '^sexta^ {o veterinário vem} então tem que {buscar sal}', 'Buscar sal', 'O veterinário vem (sexta) 2026-10-02'],
  ['pt', '<a Neide vai na cooperativa> ^hoje^ [!pegar o cheque]', 'A Neide vai na cooperativa hoje pegar o cheque'],
  ['unsure', '[Ainda não comprei repelente], [comprar] ^hoje^', 'Comprar repelente (hoje) 2026-09-30'],
  [
    'en',
    "^THU^ off!! {laundrette}, {+then Mikey's} ^7pm^ {+for the football}",
    'Laundrette (THU) 2026-10-01',
    "Mikey's 7pm for the football (THU 7pm) 2026-10-01",
  ],
  ['pt', '^Hoje^ no salão: ^9h^ [escova da Nice], ^11h^ [corte]', 'Escova da Nice (Hoje 9h) 2026-09-30', 'Corte (Hoje 11h) 2026-09-30'],
  ['en', 'gym done ^this morning^ [get in erm] need to [!tax the van]', 'Tax the van'],
  ['en', "<Lee has the spare fob>, <he's dropping it round> ^tomorrow^", 'Lee has the spare fob (tomorrow)'],
  ['pt', '{feira na praça} ^domingo^, {montar a barraca} ^6 da manhã^', 'Feira na praça (domingo 6 da manhã) 2026-10-04'],
  ['en', '{studio} ^Monday noon^ with [the new drummer]', 'Studio Monday noon with the new drummer (Monday noon) 2026-10-05'],
  [
    'en',
    '{match} ^saturday, 10.30^ {kick off at Whitley Bay}',
    'Match saturday, 10.30 kick off at Whitley Bay (saturday, 10.30) 2026-10-03',
  ],
])('%s: %s', async (lang, marked, ...tasks) => {
  expect(said(await read(...unmarked(marked), undefined, lang))).toEqual(tasks);
});

// Only the part that is corrected gives way: "sexta às 14h, não, 15h" keeps its Friday. Repeated
// corrections leave the last one standing, so "segunda, digo, terça, aliás, quarta" is "quarta". A
// "não" or "not" that belongs to something else changes nothing, as in "não esquecer" or "gym
// friday, not saturday".
test.each([
  [PORTUGUES, 'dentista sexta, não, sábado às 10', 'dentista sábado às 10'],
  [PORTUGUES, 'o terno na sexta não espera sexta ela não abre é no sábado', 'o terno no sábado'],
  [PORTUGUES, 'segunda, digo, terça, aliás, quarta', 'quarta'],
  [PORTUGUES, 'sexta às 14h, não, 15h', 'sexta às 15h'],
  [PORTUGUES, 'dentista amanhã às duas não às três', 'dentista amanhã às três'],
  [PORTUGUES, 'reunião é na terça não minto é na quarta às sete', 'reunião é na quarta às sete'],
  [PORTUGUES, 'natação sexta, não esquecer: sábado feira', 'natação sexta, não esquecer: sábado feira'],
  [PORTUGUES, 'reunião na quinta não quinta não na sexta', 'reunião na sexta'],
  [INGLES, 'on monday no sorry not monday tuesday at two', 'tuesday at two'],
  [INGLES, 'thursday at one no sorry one thirty', 'thursday at one thirty'],
  [INGLES, "it's 2am and I can't sleep, call Jo", " and I can't sleep, call Jo"], // when it is written
  [INGLES, "dentist, it's 2pm", "dentist, it's 2pm"],
  [INGLES, "it's 3pm friday, the play", "it's 3pm friday, the play"],
  [PORTUGUES, 'calor do inferno já seis da manhã', 'calor do inferno '],
  [INGLES, 'checkup thursday no not tomorrow thursday the eighth', 'checkup thursday the eighth'],
  [INGLES, 'monday sorry monday sorry tuesday gym', 'tuesday gym'],
  [INGLES, "the meeting is on tuesday no I tell a lie it's on friday", 'the meeting is on friday'],
  [INGLES, 'gym friday, not saturday', 'gym friday, not saturday'],
])('days taken back are none (%#)', (lingua, said, meant) => {
  // toBe compares the exact text, so blanks left behind by a cut count as well, such as the one
  // after "inferno". The date is passed because words like "tomorrow" stand for a day only in
  // relation to it.
  expect(semVoltas(said, lingua, new Date(2026, 8, 30))).toBe(meant);
});

test('pieces of one word vote on its type', () => {
  // Each piece is two characters wide and gives its whole vote to one tag, so the votes can be
  // counted by hand.
  const piece = (ini: number, tag: string) => ({ ini, fim: ini + 2, valores: TAGS.map((name) => Number(name === tag)) });
  const marks = (text: string, ...tags: string[]) =>
    palavrasMarcadas(
      text,
      tags.map((tag, i) => piece(2 * i, tag)),
      TAGS,
    ).map(({ ini, fim, tipo }) => [text.slice(ini, fim), tipo]);
  // The three pieces touch and form one word, so they end up as one mark: PRAZO wins by two votes
  // to one, although the word began as HOJE.
  expect(marks('abcdef', 'B-HOJE', 'I-PRAZO', 'I-PRAZO')).toEqual([['abcdef', 'PRAZO']]);
  // At one vote each the type of the first piece, HOJE, holds.
  expect(marks('abcd', 'B-HOJE', 'I-PRAZO')).toEqual([['abcd', 'HOJE']]);
});

test('windows hold whole lines and sentences', () => {
  const words = (n: number) => Array(n).fill('pão').join(' ');
  const sizes = (text: string) => _janelas(text).map(([from, to]) => text.slice(from, to).trim().split(/\s+/).length);
  // The limit is 110 words, so 250 without any break are cut into 110, 110 and 30. Lines of 60 and
  // 50 make exactly 110 and stay together; with 51 the sum is 111, and the cut falls at the line
  // break, giving 60 and 51 instead of 110 and 1. Blank text gives no window.
  expect(sizes(words(250))).toEqual([110, 110, 30]);
  expect(sizes(`${words(60)}\n${words(50)}`)).toEqual([110]);
  expect(sizes(`${words(60)}\n${words(51)}`)).toEqual([60, 51]);
  expect(sizes(' \n ')).toEqual([]);
});

test('a window with more pieces than the model takes is read in halves, so that no task at its end is lost', async () => {
  const line = 'ligar pro banco!!!!!!!!!!!!!!!!!!!!!!!!\n'; // many pieces, few words
  // Twelve lines of three words and two more make 38 words, well inside one window of 110, so only
  // the number of pieces can force the halving. The twelve equal lines end up as one task, and
  // "Comprar pao" at the very end proves that the tail was read.
  const text = `${line.repeat(12)}comprar pao`;
  // No session is handed in here, so the reader works with the small model in the folder and is
  // closed when the test is done.
  const reader = await criarDespejoNeural(join(folder, 'pt'));
  const { hoje } = await reader.despejar(text);
  expect(hoje.map((t) => t.text)).toEqual(['Ligar pro banco', 'Comprar pao']);
  await reader.fechar();
});

test('a lettered list on one line is a list', () => {
  // The letters are taken away and each item gets its own line, while other punctuation such as
  // the semicolon stays.
  expect(comLetrasEmLinhas('(a) call mum; (b) bins out (c) bread')).toBe('call mum;\nbins out\nbread');
  // A lone "a)" without a "b)" after it is part of the sentence, so the text comes back unchanged.
  expect(comLetrasEmLinhas('plan a) is off, call mum')).toBe('plan a) is off, call mum');
});
