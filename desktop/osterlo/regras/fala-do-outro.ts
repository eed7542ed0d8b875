/** "vou tapar", after "a goteira voltou, molhou a estante": a guessed thing would mislead, what the other said doesn't. */
import { AINDA_APONTA } from '../ingles/no-lugar.ts';
import { conjunto, escapar, letras, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, remetente, ultimaVez } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { dentroDe, IR, PASSO_EM, semFim, semPrazo, VOU_AI } from './listas.ts';
import { COPIAS, depoisDoVerbo, SOLTA, temCoisaPropria } from './pedido-inteiro.ts';

/** The first thing that a turn names is mostly what it is about. */
const ASSUNTO =
  /(?<!\p{L})(?:[oa]s?|uma?|[mst]eus?|minhas?|[st]uas?|aquel[ea]s?|ess[ea]s?|the|an?|my|your|our|that|those)\s+(?!(?:[mst]eus?|minhas?|[st]uas?|senhora?|gente|partir|lot|bit|few|couple)(?!\p{L}))(\p{Ll}{3,})/u;
/** "esqueceram o carregador", "the school needs the slip": what is wanted, wherever it stands. */
const FALTA = palavra(
  "(?:needs?|wants?|asked for|missing|forgot|lost|left|chasing|(?:precis|quer|ped[ie]|esquec|falt|perd|cobr)\\p{L}*)((?:\\s+[\\p{L}\\d'’-]+){1,5})",
  'gi',
);
const PRA_ELE = palavra('(?:pra|para|com|to|with|for) (?:eles?|elas?|him|her)', '');
/** "já desço", after "tem um moço do gás aqui" */
const SO_DESCO = /^(?:já |eu |tô )*(?:desço|subo|apareço|chego)(?: já| agora)?[\s.!]*$/iu;
const TEM = /\p{Lu}\p{Ll}+ tem (\p{L}+)/u;
const ELE_DITO = palavra('(?:(?:pra|para|com) )?(?:ele|ela)s?');
const PARA_OUTRO = palavra('para|com|to|with|for');
const ELE = /^(?:(?:eu|já|vou|t[ôo] indo|i['’]?ll|i will) ){0,2}\p{L}+ (?:eles?|elas?|him|her)(?=\s*(?:$|[.,!]|hoje|amanhã|agora))/iu;
const NOME = /(?:(?<=\p{Ll}\s|^[OA]\s)|^(?=\p{L}+ (?:got|is|has|was|ficou|tá|está)(?!\p{L})))\p{Lu}\p{Ll}{2,}/u;
const MAIS_LONGA = 16; // words

/** "Tapar a estante" → "Tapar — Tom: a goteira voltou, molhou a estante inteira" */
export function comAFalaDoOutro<T extends PartReading>(lida: T, frase: string, linhas: Conversa): T {
  const aponta = lida.lingua === 'en' && AINDA_APONTA.test(lida.tarefa);
  if (!lida.promessa || !lida.tarefa || !lida.contextLines || lida.pedidoInteiro || COPIAS.test(frase)) return lida;
  if (temCoisaPropria(lida, frase) && !aponta) return lida;
  const vez = ultimaVez(contextoParaModelo(linhas));
  const { texto, prazo } = semPrazo(lida.tarefa);
  const [verbo = '', ...resto] = separar(texto);
  if (vez.some((linha) => depoisDoVerbo(dito(linha), verbo, lida.lingua === 'en') !== null)) return lida; // asked for just this
  const falas = vez
    .map((linha) => dito(linha).replace(/[.,;]+$/, ''))
    .join(', ')
    .replace(/([?!]),/g, '$1');
  const assunto = letras(ASSUNTO.exec(falas)?.[1]);
  const quem = remetente(vez.at(-1)).replace(/^~\s*/, '');
  const ditas = separar(frase).map(letras);
  const coisas = separar(quem ? texto.replace(new RegExp(` (?:to|for) ${escapar(quem)}$`, 'u'), '') : texto)
    .slice(1)
    .map(letras)
    .filter((w) => w.length > 2 && !SOLTA.has(w) && !ditas.includes(w));
  const queridas = [...falas.matchAll(FALTA)].flatMap(([, depois = '']) => separar(depois).map(letras));
  const nomeiaACoisa =
    lida.lingua === 'en'
      ? coisas.length > 0 && !aponta && !/^(?:\S+ ){1,3}ones?$/i.test(texto) // the English assembly leaves out what is open
      : coisas.some((w) => queridas.includes(w) || (assunto && w.startsWith(assunto))) ||
        (assunto ? assunto.startsWith(letras(verbo).slice(0, 4)) : !queridas.length);
  const pt = lida.lingua !== 'en';
  const doAssunto = assunto !== '' && !NOME.test(falas) && letras(texto).includes(assunto); // "desço com ele": the rubbish
  const deQuemPediu = quem !== '' && texto.includes(` ${separar(quem)[0]}`); // "retorno pra ele" isn't for whoever says so
  const semOutro = PRA_ELE.test(texto) || !(PARA_OUTRO.test(texto) || doAssunto); // "sento com ele" has no thing
  const deOutro = PRA_ELE.test(frase) && (deQuemPediu || (pt && semOutro && (assunto !== '' || NOME.test(falas))));
  const soIr = IR.test(verbo) && [VOU_AI, PASSO_EM, SO_DESCO].some((padrao) => padrao.test(frase));
  const eleMesmo = ELE.test(frase) && (NOME.test(falas) ? !/^\S+ (?:[oa] )?\p{Lu}/u.test(texto) : pt && !doAssunto); // "adiciono ele": Caio, not the group he is missing from
  const soTem = /^(?:levar|buscar)$/i.test(verbo) && coisas.includes(letras(TEM.exec(falas)?.[1])); // "a Nina tem dentista"
  if (nomeiaACoisa && !soTem && !deOutro && !eleMesmo && !soIr) return lida;

  const ele = pt && (deOutro || eleMesmo) ? separar(ELE_DITO.exec(frase)?.[0].replace(/^pra/i, 'para') ?? '') : [];
  const [paraQuem = '', outro] = / para (?:[oa] )?(\p{L}+)/u.exec(texto) ?? [];
  const praQuem = ditas.includes(letras(outro)) ? separar(paraQuem) : []; // "ligo pro corretor"
  const daFrase = (w: string) => !pt || ditas.includes(letras(w)) || praQuem.includes(w);
  const deEle = (w: string) => ele.length > 0 && (ele.includes(w) || ENTRE.has(letras(w)));
  const minhas = resto.filter((w) => daFrase(w) && !separar(quem).includes(w) && !deEle(w));
  const feito = soIr && VOU_AI.test(frase) ? `${verbo} lá` : verbo;
  const proprias = semFim([feito, ...ele, ...minhas.filter((w, i) => w !== minhas[i - 1])], (w) => ENTRE.has(letras(w)), 1).join(' ');
  const fala = separar(falas).slice(0, MAIS_LONGA).join(' ');
  return { ...lida, tarefa: `${proprias} — ${quem && `${quem}: `}${fala}${prazo}`, assunto: true };
}
const ENTRE = conjunto('para pra pro com de to for with of the o a');

/** "com prazer, leio hoje à noite", "lembro sim, levo amanhã": the yes is no deed of its own. */
const soAceita = (lida: PartReading & { frase: string }, mensagem: string) =>
  lida.contextLines > 0 &&
  !semPrazo(lida.tarefa).prazo &&
  /[,.;!]/.test(lida.frase.slice(-1) + mensagem.charAt(mensagem.indexOf(lida.frase) + lida.frase.length));
const coisaDe = ({ tarefa }: PartReading) =>
  semPrazo(tarefa)
    .texto.toLowerCase()
    .replace(/^(?:lembrar de )?\S+ ?/, '');
const soVai = (lida: PartReading & { frase: string }) =>
  VOU_AI.test(lida.frase) && (IR.test(lida.tarefa) || lida.verboDoPedido) && !temCoisaPropria(lida, lida.frase);
const SO_DIZ = /^(?:falar|mandar|enviar|avisar|passar|contar|(?:send|post|tell|share)(?: (?:it|them))?)$/i;
const TE_AVISO =
  /^(?:vou |eu |já |depois |logo )*te (?:avis|fal|cont|dig|retorn|respond|mand|envi|pass|entreg|devolv)(?:o|ar|er)(?: (?:aqui|já|logo|depois|hoje))*[\s.!]*$/iu;
/** "vou ver se acho a foto e te mando": the second deed names nothing, so it stays with the first. */
export function semVerboSolto<T extends PartReading & { frase: string }>(lidas: readonly T[], mensagem: string): T[] {
  const ficam: T[] = [];
  for (const lida of lidas) {
    const antes = ficam.at(-1);
    if (antes && soAceita(antes, mensagem) && coisaDe(antes) === coisaDe(lida)) {
      ficam.splice(-1, 1, lida);
      continue;
    }
    if (antes && soVai(lida)) {
      const { texto, prazo } = semPrazo(antes.tarefa); // "pego sim, passo lá amanhã"
      ficam.splice(-1, 1, { ...antes, tarefa: texto + (prazo || semPrazo(lida.tarefa).prazo) });
      continue;
    }
    if (antes && soVai(antes)) {
      const [{ prazo }, aqui] = [semPrazo(antes.tarefa), semPrazo(lida.tarefa)];
      const dito = lida.frase.includes(dentroDe(aqui.prazo)); // the conversation's own day is none of the promise's
      ficam.splice(-1, 1, { ...lida, tarefa: aqui.texto + ((dito && aqui.prazo) || prazo || aqui.prazo) });
      continue;
    }
    if (!antes || !(SO_DIZ.test(lida.tarefa) || TE_AVISO.test(lida.frase))) {
      ficam.push(lida);
      continue;
    }
    const { texto, prazo } = semPrazo(antes.tarefa);
    const verbo = separar(lida.tarefa)[0]!.toLowerCase();
    const e = lida.lingua === 'en' ? `and ${verbo} it` : `e ${verbo}`;
    const [feito = '', ...falas] = texto.split(/(?= — )/); // "Ver com o Dan e falar — sábado tá de pé?"
    ficam.splice(-1, 1, { ...antes, tarefa: `${feito} ${e}${falas.join('')}${prazo}` });
  }
  return ficam;
}

/** "passo lá amanhã e recolho tudo": both are about what the other said, so the last deed says it, on the first one's day. */
export function semFalaRepetida<T extends PartReading>(lidas: readonly T[]): T[] {
  const falaDe = (lida: T | undefined) => (lida?.assunto ? semPrazo(lida.tarefa).texto.split(' — ')[1] : undefined);
  const ficam: T[] = [];
  for (const lida of lidas) {
    const antes = ficam.at(-1);
    const repete = falaDe(lida) !== undefined && falaDe(lida) === falaDe(antes);
    if (repete) ficam.pop();
    const { texto } = semPrazo(lida.tarefa);
    const quando = repete ? semPrazo(antes!.tarefa).prazo : '';
    ficam.push(quando ? { ...lida, tarefa: texto + quando } : lida);
  }
  return ficam;
}
