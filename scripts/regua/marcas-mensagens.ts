// What the rules make of chats whose marks are all right, as if the model never erred: each odd task is a rule's fault.
// `node scripts/run.mjs scripts/regua/marcas-mensagens.ts [--detalhe]` reads the marked chats that the models are trained on.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { APP_DIR } from '../../desktop/files/paths.ts';
import { comDestino, lerMensagem, quemPediu } from '../../desktop/osterlo/index.ts';
import { criarLeitor } from '../../desktop/osterlo/leitor.ts';
import { osterloDir } from '../../desktop/osterlo/local-model.ts';
import { TAGS } from '../../desktop/osterlo/montagem.ts';
import { FRASE } from '../../desktop/osterlo/regras/conversa.ts';
import { carregarTokenizador } from '../../desktop/osterlo/tokenizer.ts';
import { nameForReader } from '../../desktop/radar/labels.ts';
import { teachModelWords } from '../../desktop/radar/words.ts';
import { dobrar } from './despejos.ts';
import { type Marca, type Marcado, mover, semMarcas } from './marcas.ts';

const SINAIS = '*_~^'; // in the order of the model's tags
const MARCADA = /\*([^*]+)\*|_([^_]+)_|~([^~]+)~|\^([^^]+)\^/g;

/** "Sam: lol. ››can you *feed* _the dog_?": the sentences that are answered, or that a note of it needs as well, become marks too, 2 and 1. */
function comFrases(linha: string): Marcado {
  let { texto, marcas } = semMarcas(linha, MARCADA);
  const sinais: { lugar: number; sinal: string }[] = [];
  // Takes out one run of "›" at a time and remembers where it stood. The text gets shorter each
  // time, so marks from that place on move back as well: in the example above "feed" goes from 20
  // to 18 when "››" at 10 is gone.
  for (let lugar = texto.indexOf('›'); lugar >= 0; lugar = texto.indexOf('›')) {
    const [sinal] = /›+/.exec(texto)!;
    texto = texto.slice(0, lugar) + texto.slice(lugar + sinal.length);
    marcas = marcas.map((marca) => (marca.ini >= lugar ? mover([marca], -sinal.length)[0]! : marca));
    sinais.push({ lugar, sinal });
  }
  // Sentences are cut only now, on the text without signs, so their bounds agree with the moved
  // marks. A sentence in which a run stood gets a mark named after the length of the run. Its
  // `dito` is empty, which keeps it out of the words that a task must hold.
  const frases = [...texto.matchAll(FRASE)].flatMap(({ 0: dito, index: ini }) => {
    const fim = ini + dito.length;
    return sinais
      .filter(({ lugar }) => lugar >= ini && lugar < fim)
      .map(({ sinal }): Marca => ({ sinal: `${sinal.length}`, ini, fim, dito: '' }));
  });
  return { texto, marcas: [...marcas, ...frases] };
}

/** The marks of a message in one part of it, whose words may have been mended. */
const naParte = ({ texto, marcas }: Marcado, parte: string): Marca[] => {
  const lugar = texto.indexOf(parte);
  // The part stands in the message as it is, so its marks only shift; those that start outside it
  // are dropped.
  if (lugar >= 0) return mover(marcas, -lugar).filter(({ ini }) => ini >= 0 && ini < parte.length);
  return marcas.flatMap((marca) => {
    // The part was reworded, so each mark is looked for by its own words, at their first place; a
    // mark whose words are gone is lost.
    const ini = parte.indexOf(texto.slice(marca.ini, marca.fim));
    return ini < 0 ? [] : [{ ...marca, ini, fim: ini + marca.fim - marca.ini }];
  });
};

export async function main(args: string[]) {
  teachModelWords(osterloDir, () => {});
  for (const lingua of ['pt', 'en'] as const) {
    const dir = osterloDir(lingua);
    const { encodePar } = carregarTokenizador(join(dir, 'tokenizer.json'));
    let saida: object;
    const sessao = { inputNames: [], outputNames: ['promessa', 'tags', 'pedido', 'citado'], run: async () => saida } as any;
    const leitor = await criarLeitor(dir, { ort: { Tensor: Array } as any, sessao });
    const chats = readFileSync(join(APP_DIR, 'ml', 'modelo', lingua, 'chats.txt'), 'utf8')
      .replaceAll('‹', '')
      .split('\n');
    const nota = { promessas: 0, perdidas: 0, estranhas: 0 };
    // Only chats that start with "1 " are read, so all that is counted below is promises that
    // should be found.
    for (const chat of chats.filter((linha) => linha.startsWith('1 '))) {
      // The last arrow parts the context from the message, so an earlier one may stand in the
      // context; 4 is the length of " => ".
      const corte = chat.lastIndexOf(' => ');
      const msg = semMarcas(chat.slice(corte + 4).replace('›', ''), MARCADA);
      // The writer's own lines are left out. Names are changed before the marks are measured,
      // because a name of another length would shift each mark behind it.
      const linhas = chat
        .slice(2, corte)
        .split(' | ')
        .filter((linha) => !linha.startsWith('You: '))
        .map((linha) => comFrases(linha.replace(/^[^:]{1,60}(?=: )/, (nome) => nameForReader(nome) || nome)));
      // Takes the place of the model's reader in `lerMensagem`: it turns the marks into the scores
      // of a model that is sure, puts them in `saida`, and lets the real `leitor` decode them with
      // its rules.
      const ler = (parte: string, conversa: readonly string[] = []) => {
        const minhas = naParte(msg, parte);
        let ate = 0;
        // Moves the marks of each line to where it stands in the joined conversation. The 3 is " |
        // ": after a line of 20 characters the next one starts at 23. A line that isn't found by
        // its exact text brings no marks but still takes its room.
        const deles = conversa.flatMap((dita) => {
          const marcas = mover(linhas.find(({ texto }) => texto === dita)?.marcas ?? [], ate);
          ate += dita.length + 3;
          return marcas;
        });
        const { offsets, seq } = encodePar(conversa.join(' | '), parte);
        // Finds the mark a piece starts in, on its own side of the pair: `seq` 0 is the
        // conversation, 1 the part. By default only the four signs count, so a sentence mark never
        // becomes a tag.
        const marcaEm = ([ini, fim]: readonly [number, number], i: number, sinais = SINAIS) =>
          (seq[i] === 1 ? minhas : seq[i] === 0 ? deles : []).find(
            (m) => sinais.includes(m.sinal) && fim > ini && m.ini <= ini && ini < m.fim,
          );
        const data = offsets.flatMap(([ini, fim], i) => {
          const marca = marcaEm([ini, fim], i);
          // 0 is no mark; each sign then has two numbers, for its first piece and for the rest:
          // "*" has 1 and 2, "_" 3 and 4, "^" 7 and 8.
          const tag = marca ? 1 + 2 * SINAIS.indexOf(marca.sinal) + Number(ini > marca.ini) : 0;
          return TAGS.map((_, n) => (n === tag ? 10 : 0));
        });
        // A part without marks is no promise when other parts of the message have some; in a
        // message with no marks at all, each part counts as one.
        const promete = minhas.length > 0 || !msg.marcas.length;
        // High for the pieces of the conversation that lie in a sentence with such a mark, low for
        // the others, and 0 for the very first piece. `pedido` points at "2" alone, `citado` at
        // "1" and "2".
        const aponta = (sinal: string) => offsets.map((lugar, i) => (i ? (seq[i] === 0 && marcaEm(lugar, i, sinal) ? 6 : -6) : 0));
        // Must be set before `leitor.ler`, since the session's `run` returns this variable.
        saida = {
          promessa: { data: promete ? [0, 6] : [6, 0], dims: [1, 2] },
          tags: { data, dims: [1, offsets.length, TAGS.length] },
          pedido: { data: aponta('2'), dims: [1, offsets.length] },
          citado: { data: aponta('12'), dims: [1, offsets.length] },
        };
        return leitor.ler(parte, conversa);
      };
      const conversa = linhas.map(({ texto }) => texto);
      const { promessas } = await lerMensagem(ler, msg.texto, conversa, { lingua });
      const tarefa = promessas
        .map((lida) => (lingua === 'en' ? lida.tarefa : comDestino(lida.tarefa, lida.quemPediu || quemPediu(conversa), lida.frase)))
        .join(' | ');
      const ditas = [...linhas, msg].flatMap(({ marcas }) => marcas).filter(({ dito }) => dito);
      // What is marked with "*" isn't asked for; of the other marks, in the context as in the
      // message, each word must turn up in the task.
      const falta = palavras(ditas.filter(({ sinal }) => sinal !== '*').map(({ dito }) => dito)).filter(
        (w) => !palavras([tarefa]).includes(w),
      );
      nota.promessas++;
      nota.perdidas += Number(!tarefa);
      // A promise with no task at all counts as lost only, not as odd too.
      nota.estranhas += Number(tarefa !== '' && falta.length > 0);
      if (args.includes('--detalhe') && falta.length)
        console.log(`${tarefa || '(nada)'}   || ${ditas.map(({ dito }) => dito).join(' · ')}`);
    }
    console.log(`${lingua}: de ${nota.promessas} promessas ${nota.perdidas} perdidas, ${nota.estranhas} sem tudo o que foi marcado`);
  }
}

/**
 * Cut to four letters so that endings don't matter: "feeding" and "feeds" both give "feed". Words
 * under three characters are skipped.
 */
const palavras = (textos: readonly string[]): string[] => (dobrar(textos.join(' ')).match(/[a-z0-9]{3,}/g) ?? []).map((w) => w.slice(0, 4));
