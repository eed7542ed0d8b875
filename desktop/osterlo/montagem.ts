/** Portuguese task assembly: from what the model marked to a to-do line, "Mandar o relatório para a Telma (amanhã)". */

import { ANTES, conjunto, DEPOIS, escapar, maiuscula, palavra, pares, semAcento, separar } from './palavras.ts';
import { ARTIGOS, PRONOMES, palpitesObjeto, pedacos, semEspacoNaFrente, type TaskPieces } from './portugues/pedacos.ts';
import { maior, softmax, tresCasas } from './sessao.ts';
import type { PairEncoding } from './tokenizer.ts';
import { formaDe, infinitivosDe, type Verbos } from './verbos.ts';

export { semAcento } from './palavras.ts';
export { PAPEIS, palpitesObjeto, pedacos, semEspacoNaFrente, TAGS, type TaskPieces } from './portugues/pedacos.ts';
export { prepararLeitura, SEP_CTX } from './preparar.ts';

const NAO_VERBO = conjunto('ja vou vo eu a o te me lhe ai entao logo agora hoje so sim estar ta to cade');
/** Beside these another verb is the deed: "deixa comigo pra revisar", "desço pra tirar". */
const VERBO_LEVE = conjunto('contar deixar poder pode ficar fica deixa conta passar descer subir correr voltar');
/** The person follows without "para": "Avisar a Telma". */
const DIRETOS = conjunto('ajudar avisar cobrar buscar lembrar chamar visitar encontrar responder substituir convidar acompanhar');
/** Without a thing, whom they name is taken along: "Pegar a Sofia". */
const LEVA_ALGUEM = conjunto('pegar levar trazer acompanhar');
/** "aviso a senhora", "vou chamar o técnico": the person first, then what it is about. */
const SOBRE_ALGO = conjunto('avisar cobrar lembrar chamar');
/** "Ana", "o cliente", "para a Telma"; a lone "concedeu" was marked by mistake. */
const ALGUEM = /^(?:\p{Lu}|(?:[oa]s?|uns?|umas?|[mst]eus?|minhas?|[st]uas?|dona|para|com|ao|à) )/u;
/** Done to or for someone, so whoever speaks is meant. */
const DIRIGIDOS = conjunto(
  'mandar enviar passar retornar avisar responder entregar devolver ligar falar confirmar mostrar encaminhar repassar explicar dizer trazer informar compartilhar emprestar substituir',
);
const COMUNICACAO = conjunto('ligar falar conversar telefonar');
/** "ligo lá amanhã" calls somebody else than who asked. */
const LIGA_LA = palavra('(?:ligo|falo|ligar|falar) (?:la|na|no)', '');
const ELE = palavra('el[ae]s?');
const SO_VAI = /^(?:ir|vir|voltar|chegar|sair)$/;
const REGE_DE = conjunto('cuidar precisar gostar tratar');
const REGE_COM = conjunto('ajudar ficar');
const NAO_PRAZO = conjunto('demorou ja ai la aqui ali entao ate por de em no na nos nas um uma quando enquanto mes ano semana dia');
/** "te levo [umas dez] no sábado", "alugo umas dez": chairs; but "passo aí umas dez" */
const ehQuantas = (quando: string, mensagem: string): boolean =>
  /^um[ao]s \p{L}+$/iu.test(quando) &&
  /(?:lev|compr|alug|peg|traz|trag|faç|mand|pe[çd]|separ)\p{L}* (?:mais )?$/iu.test(mensagem.split(quando)[0]!);
/** "por [dentro dessa] vez" */
const PRAZO_CORTADO = /\s(?:n|d)?(?:ess|est)[ae]$/i;
/** "chego às [oito]" */
const SO_NUMERO = /^(?:\d{1,2}|uma|duas|três|quatro|cinco|seis|sete|oito|nove|dez|onze)$/i;
const NA_VOLTA = palavra('na (?:volta|ida)(?! d[aeo] )');
/** "te mando amanhã [o link]" */
const COISA_NO_FIM = /(?<=^(?:hoje|amanh[ãa])) [oa]s? (?!tarde|noite|manh)\p{L}+$/iu;
const IRREGULARES = pares(
  'va:ir farei:fazer direi:dizer trarei:trazer farao:fazer comeco:começar recomeco:recomeçar reverto:reverter converto:converter',
);
/** "dar uma olhada" is "olhar". */
const PERIFRASE = pares(
  'olhada:olhar olhadinha:olhar retorno:retornar toque:avisar alo:avisar forca:ajudar jeito:resolver lida:ler lidinha:ler resposta:responder pulo:passar',
);

/** "o cliente testa às 15h, consegue reverter?" */
const GENTE = /^[oa]s? (?:clientes?|chefe|pessoal|gente|galera|turma|prof\p{L}*)$/iu;
/** A broken tail rather than a thing: "do banco". */
const FRAGMENTO = /^(?:de|da|do|dos|das)\s/i;
/** "deixa comigo o relatório": taking it on without a verb. */
const ASSUMIR = palavra(`(?:fica|ficou|deixa|deixe|pode deixar)${DEPOIS}.*${ANTES}comigo|eu assumo|to nessa`);
const FAZENDO = 'to|tou|estou|tamo|estamos|ta';
const DAR = new RegExp(`${ANTES}(?:dar|dou|darei|da|damos|daria)(?=\\s+(uma?\\s+)?([a-z]+))`, 'gu');
/** "mando entregar amanhã" */
const MANDAR_FAZER = palavra('mand(?:o|ar) ([a-z]{3,}[aei]r)', '');
const VERBO_PEDIDO = palavra('(?:pra|para|comigo)\\s+([a-zà-ú]*(?:ar|er|ir))');
const RELACAO = 'com|pra|para|pro|pros|pras|ao|à';
const COM_RELACAO = new RegExp(`^(?:${RELACAO})${DEPOIS}`, 'iu');
const RELACAO_DIRETA = /^(?:pra|para|pro|pros|pras|ao|à)\s+/i;
const ARTIGO_GRANDE = new RegExp(`^(?:O|A|Os|As|Um|Uma)${DEPOIS}`, 'u');
/** "a conferência do caixa": the noun of the verb itself, and its thing. */
const NOME_DO_VERBO = /^(?:(?:o|a|os|as)\s+)?(?:(?:sua|seu|minha|meu)\s+)?(\S+)\s+[nd](o|a|os|as)\s+(\S.*)$/i;
/** "Avisar a Bete sobre a van", "Perguntar para o Binho se ele aluga a caixa", "Levar a mãe ao teatro" */
const ANTES_DA_PESSOA = /^(?:sobre|com|se|que|quant[oa]s?|quando|como|onde|qual|ao|à|n[oa]s?) /i;
/** "amanhã na [facul]", "agora antes [que suba]" */
const ANTES_DE_HOJE =
  /^(?!(?:ainda|at[ée]|s[óo]|j[áa]|logo|pra|para|antes|depois|l[áa]|hoje|amanh[ãa])(?!\p{L}))\p{L}+ (?=(?:hoje|amanh[ãa]|agora)(?!\p{L}))/iu; // "[mais] hoje"
const PRAZO_ABERTO =
  /(?<=\S)\s+(?:(?<!(?:assim|logo|depois|antes) )q(?:ue)?(?! vem| entra)(?: .*)?|obrigad[oa]|valeu|antes|at[ée]|às|[dn]?[oa]s?|de|em|e|pr[oa]|que)$/i;
/** What is told of a thing is none of its name: "o DAS [vence]", "os copos [acabaram]", "a encomenda [ou eu busco]". */
const DIZ_DA_COISA =
  /^((?:(?! que ).)+?) (?:est[áa]|t[áa]|(?:es)?tão|é|são|só|vence|vem|ou|de novo|\p{L}{2,}(?:ou|iu|[aei]ram))(?!\p{L}).*$/u;
/** The same in a verb that ends like an adjective; after these words it is none. */
const DIZEM = conjunto('nao tem expira precisa quer funciona falta vaza pinga');
const LIGA_COISA = /^,|^ (?:d[aeo]s?|n[ao]s?|em|e|com|sem|pr[ao]s?|para|ao|até|reais)(?!\p{L})/iu;
/** "a caixa de som" goes on with " da festa", but not with " estourou". */
export const segueACoisa = (coisa: string, resto: string): boolean =>
  LIGA_COISA.test(resto) || LIGA_COISA.test(/ \S+$/.exec(coisa)?.[0] ?? '');
const LIGA = conjunto('o a os as um uma de do da dos das no na em com pra pro para e sem meu minha seu sua teu tua');

export interface LeituraPt {
  promessa: boolean;
  confianca: number;
  tarefa: string;
  partes: TaskPieces;
}
/** What the model answered for a message and the conversation before it. */
export interface JanelaLida {
  ctxTxt: string;
  msg: string;
  offsets: PairEncoding['offsets'];
  seq: PairEncoding['seq'];
  logitPromessa: readonly number[];
  logitTags: readonly (readonly number[])[];
  verbos: Verbos;
}

export function interpretar({ ctxTxt, msg, offsets, seq, logitPromessa, logitTags, verbos }: JanelaLida): LeituraPt {
  const chance = softmax(logitPromessa)[1]!;
  const vaos = semEspacoNaFrente(offsets, seq, ctxTxt, msg);
  const tags = logitTags.map(maior);
  const partes = pedacos(vaos, seq, tags, ctxTxt, msg);
  const objeto = logitTags.map((linha) => {
    const p = softmax(linha);
    return p[3]! + p[4]!; // B-objeto and I-objeto
  });
  partes.palpite = palpitesObjeto(vaos, seq, objeto, ctxTxt);
  const tarefa = chance >= 0.5 ? montarTarefa(partes, verbos, msg) : '';
  return { promessa: tarefa !== '', confianca: tresCasas(chance), tarefa, partes };
}

/** The to-do line of the pieces, or an empty text when they make none. */
export function montarTarefa(p: Partial<TaskPieces>, verbos: Verbos | null | undefined, mensagem = ''): string {
  const dita = semAcento(mensagem);
  const acao = verboDaCoisa(escolherAcao(semOSim(p, mensagem), verbos), dita, verbos);
  // "cliente esperando no caixa"; being done, not promised
  if (ehGerundio(acao, verbos) && (!dita.includes(acao) || palavra(`(?:${FAZENDO})\\s+(?:[a-z]+\\s+)?${acao}`).test(dita))) return '';
  let verbo = acao ? infinitivo(acao, verbos) : '';
  if (!verbo || VERBO_LEVE.has(verbo)) verbo = VERBO_PEDIDO.exec(mensagem)?.[1]?.toLowerCase() ?? verbo;
  if (verbo === 'dar') verbo = verboDePerifrase(p.acao ?? [], mensagem) || verbo; // "passo aí pra dar uma olhada"
  const assumida = !verbo && !!p.objeto?.length && ASSUMIR.test(dita);
  if ((!verbo || verbo.endsWith('s')) && !assumida) return ''; // "precisamos de voluntários" names no deed

  const mandado = verbo === 'mandar' ? (MANDAR_FAZER.exec(dita)?.[1] ?? '') : ''; // done by somebody else, so nobody gets it
  const sobre = (p.objeto ?? []).find((o) => /^sobre /i.test(o)); // "vi a mensagem sobre a goteira, mando o pedreiro"
  const suas = depoisDoVerboPrimeiro(p, mensagem).filter((coisa) => !deOutroVerbo(coisa, acao, p.acao ?? [], dita));
  let objeto = escolherObjeto({ ...p, objeto: suas }, mandado || verbo, mensagem, verbos);
  if (objeto && (assumida || REGE_DE.has(verbo))) objeto = (/^(?:o|a|os|as)(?![\p{L}\p{N}_])/u.test(objeto) ? 'd' : 'de ') + objeto;
  else if (objeto && REGE_COM.has(verbo)) objeto = `com ${objeto}`;

  if (objeto && sobre && !/^sobre /i.test(objeto)) objeto = `${objeto} ${sobre}`;

  const soFala =
    p.falante?.length && (mandado || !DIRIGIDOS.has(verbo) || LIGA_LA.test(dita) || (verbo === 'passar' && /^n[oa]s? /i.test(objeto)))
      ? p.falante
      : [];
  const pessoas = (p.pessoa ?? []).filter((nome) => !soFala.includes(nome));
  let pessoa =
    escolherPessoa(pessoas.filter((nome) => !p.falante?.includes(nome) && (mensagem.includes(nome) || ALGUEM.test(nome)))) ||
    escolherPessoa(pessoas);
  if (/^(?:ligar|telefonar)$/.test(verbo)) pessoa = pessoa.replace(/^com /i, 'para '); // after "falou com o corretor?"
  if (objeto && SOBRE_ALGO.has(verbo) && p.falante?.includes(pessoa)) pessoa = ''; // "alguém tem que avisar o síndico"
  pessoa = pessoa.replace(/\sq(?:ue)?$/i, '').replace(ARTIGO_GRANDE, (artigo) => artigo.toLowerCase());
  if (pessoa && new RegExp(`pode [a-z]+r (?:[oa] )?${escapar(semAcento(pessoa))}`).test(dita)) pessoa = ''; // "pode avisar o mecânico"
  if (objeto === pessoa) pessoa = ''; // "cobre a Lari?"
  if (objeto && pessoa.endsWith(objeto)) objeto = ''; // "fica com a minha turma?"
  if (pessoa && ` ${objeto} `.includes(` ${pessoa} `)) pessoa = ''; // "a Lia no balé", "Lia"
  if (objeto && pessoa.startsWith(objeto.replace(/^[oa]s? /, ''))) [objeto, pessoa] = [(/^[oa]s? /.exec(objeto)?.[0] ?? '') + pessoa, '']; // "o cliente da rua", "cliente da rua 7"
  // "ligo no laboratório"
  const ligaEm = (nome: string) =>
    (COMUNICACAO.has(verbo) && nome && new RegExp(`${ANTES}n[oa]s? ${escapar(nome)}${DEPOIS}`, 'iu').exec(mensagem)?.[0]) || '';
  if (objeto && pessoa && SOBRE_ALGO.has(verbo) && !COM_RELACAO.test(pessoa) && !semAcento(objeto).includes(semAcento(pessoa))) {
    const [artigo = ''] = new RegExp(`${ANTES}[oa]s?\\s+(?=${escapar(pessoa)}${DEPOIS})`, 'iu').exec(mensagem) ?? [];
    [objeto, pessoa] = [`${artigo}${pessoa}`, /^sobre /i.test(objeto) ? objeto : `sobre ${objeto}`];
  } else if (
    DIRETOS.has(verbo) ||
    (verbo === 'mandar' && !objeto && new RegExp(`mand(?:o|ar) ${escapar(pessoa)}`, 'i').test(mensagem)) ||
    ((!objeto || ANTES_DA_PESSOA.test(objeto)) && LEVA_ALGUEM.has(verbo))
  )
    pessoa = objeto && !ANTES_DA_PESSOA.test(objeto) && p.falante?.includes(pessoa) ? '' : pessoa.replace(RELACAO_DIRETA, '');
  else if (pessoa && !COM_RELACAO.test(pessoa)) pessoa = ligaEm(pessoa) || `para ${pessoa}`;
  if (ligaEm(objeto)) objeto = ligaEm(objeto);
  else if (objeto && (pessoa || LIGA_LA.test(dita)) && COMUNICACAO.has(verbo) && !/^sobre /i.test(objeto)) objeto = `sobre ${objeto}`;
  else if (objeto && !mensagem.includes(objeto) && !ANTES_DA_PESSOA.test(objeto)) {
    if (verbo === 'perguntar') objeto = `sobre ${objeto}`;
    else if (SO_VAI.test(verbo)) objeto = `— ${objeto}`; // "volto aí com os dois"
  }

  const partes = ANTES_DA_PESSOA.test(objeto) ? [pessoa, objeto] : [objeto, pessoa];
  const prazo =
    escolherPrazo((p.prazo ?? []).filter((quando) => semAcento(quando) !== verbo && !ehQuantas(quando, mensagem))) ||
    (NA_VOLTA.exec(mensagem)?.[0] ?? ''); // "desço pra receber"
  return [assumida ? 'Cuidar' : maiuscula(verbo), mandado, ...partes, prazo && `(${prazo})`].filter(Boolean).join(' ');
}

export function escolherAcao(pedacosDeAcao: readonly string[], verbos: Verbos | null | undefined): string {
  const todas = pedacosDeAcao.flatMap((p) => separar(semAcento(p).replaceAll(',', ' ')));
  const uteis = todas.filter((w) => !NAO_VERBO.has(w));
  const infinitivos = infinitivosDe(verbos);
  return (
    uteis.find(
      (w) =>
        formaDe(verbos, w) ||
        /[aei]r$/.test(w) ||
        ['ar', 'er', 'ir'].some((fim) => w.endsWith('o') && infinitivos.has(w.slice(0, -1) + fim)),
    ) ??
    uteis[0] ??
    todas.at(-1) ??
    ''
  );
}

/** "empresto, faço o pix agora": the first verb only says yes. */
function semOSim({ acao = [], objeto = [] }: Partial<TaskPieces>, mensagem: string): string[] {
  const [uma = '', outra = ''] = acao;
  const [ini, depois] = [mensagem.indexOf(uma), mensagem.indexOf(outra)];
  const soSim = outra && ini >= 0 && /^(?: sim)?, (?:(?:eu|já|te) )?$/.test(mensagem.slice(ini + uma.length, depois));
  return soSim && objeto.some((coisa) => mensagem.indexOf(coisa) > depois) ? acao.slice(1) : [...acao];
}

/** "levo teu remédio", with the thing marked as the action: the verb stands before it. */
function verboDaCoisa(acao: string, dita: string, verbos: Verbos | null | undefined): string {
  if (!acao || /[aei]r$/.test(acao) || formaDe(verbos, acao)) return acao;
  const [, antes = ''] = new RegExp(`([a-z]+)\\s+(?:[oa]s?|uma?|[mts]eus?|minhas?|[ts]uas?)\\s+${escapar(acao)}(?![a-z])`).exec(dita) ?? [];
  return formaDe(verbos, antes) ? antes : acao;
}

/** "fazendo", but neither "mando" nor "agendo". */
function ehGerundio(acao: string, verbos: Verbos | null | undefined): boolean {
  const infinitivos = infinitivosDe(verbos);
  const presente = acao !== 'vendo' && ['ar', 'er', 'ir'].some((fim) => infinitivos.has(acao.slice(0, -1) + fim));
  return /^[a-z]*[aei]ndo$/.test(acao) && !presente;
}

/** "relatório", "orçamento": no verb ends so. */
const NOME = /(?:[rn]io|mento|tivo|inho)$/;

export function infinitivo(acao: string, verbos: Verbos | null | undefined): string {
  const a = semAcento(acao).trim();
  const w = separar(a).at(-1) ?? '';
  const conhecido = formaDe(verbos, a) || formaDe(verbos, w);
  if (conhecido) return conhecido;
  if (/[aei]r$/.test(w)) return w;
  if (IRREGULARES.has(w)) return IRREGULARES.get(w)!;
  if (/^[a-z]*[aei]rei$/.test(w)) return w.slice(0, -2); // mandarei
  const [, pedida = ''] = /^([a-z]+?[aei])(?:sses?|rias?|s)$/.exec(w.replace(/eias$/, 'eas')) ?? [];
  if (infinitivosDe(verbos).has(`${pedida}r`)) return `${pedida}r`; // "comprasses", "daria", "acordas"
  if (/(?:cl|str|trib|ol|stit)uo$/.test(w)) return `${w.slice(0, -1)}ir`; // evoluo
  if (ehGerundio(w, verbos)) return `${w.slice(0, -3)}r`; // fazendo
  if (/^[a-z]{2,}eio$/.test(w)) return `${w.slice(0, -2)}ar`; // escaneio
  if (/^[a-z]{3,}eco$/.test(w)) return `${w.slice(0, -1)}er`; // apareço
  if (/^[a-z]+[^a]o$/.test(w)) {
    const raiz = w.slice(0, -1); // reviso
    const infinitivos = infinitivosDe(verbos);
    const fim = ['ar', 'er', 'ir'].find((fim) => infinitivos.has(raiz + fim));
    return fim || (raiz.length > 3 && !NOME.test(w)) ? raiz + (fim ?? 'ar') : w; // "printo" may be new, "vemo" is none
  }
  return infinitivoDoPedido(w, verbos) || acao.trim();
}

/** "manda", "mande", "busque" and "pegue" → the infinitive, if the table knows it, or if it is the verb one looks for. */
export function infinitivoDoPedido(w: string, verbos: Verbos | null | undefined, procurado = ''): string {
  const raiz = w.replace(/que$/, 'c').replace(/gue$/, 'g').replace(/[ea]$/, '');
  const formas = [w, `${w}r`, ...(/[ea]$/.test(w) ? ['ar', 'er', 'ir'].map((fim) => raiz + fim) : [])];
  return formaDe(verbos, w) || (formas.find((forma) => forma === procurado || infinitivosDe(verbos).has(forma)) ?? '');
}

/** The verb behind "dar um retorno" or "dar uma ajeitada", or an empty text. */
export function verboDePerifrase(pedacosDeAcao: readonly string[], mensagem: string): string {
  for (const texto of [mensagem, ...pedacosDeAcao]) {
    for (const [, uma = '', nome = ''] of semAcento(texto).matchAll(DAR)) {
      const raiz = uma && /^([a-z]{2,})(a|i)(?:da|dinha)$/.exec(nome); // "dar entrada", "dar comida"
      const verbo = PERIFRASE.get(nome) ?? (raiz ? `${raiz[1]}${raiz[2]}r` : '');
      if (verbo) return verbo;
    }
  }
  return '';
}

export function escolherPessoa(pessoas: readonly string[]): string {
  const nomes = pessoas.filter((p) => !FRAGMENTO.test(p) && /\p{L}{2}/u.test(p)); // "+55" is nobody
  return nomes.find((p) => COM_RELACAO.test(p)) ?? nomes[0] ?? '';
}

/** The first deadline, or a longer one that begins with it: "sexta", then "sexta de manhã". */
export function escolherPrazo(prazos: readonly string[]): string {
  const [primeiro = '', ...outros] = prazos
    .map((p) => p.replace(COISA_NO_FIM, ''))
    .filter((p) => !NAO_PRAZO.has(semAcento(p).trim()) && !/^que(?: |$)/i.test(p) && !PRAZO_CORTADO.test(p) && !SO_NUMERO.test(p));
  const comeco = semAcento(primeiro);
  let melhor = primeiro;
  for (const outro of outros) if (semAcento(outro).startsWith(comeco) && outro.length > melhor.length) melhor = outro;
  return melhor
    .replace(PRAZO_ABERTO, '')
    .replace(ANTES_DE_HOJE, '')
    .replace(/^tarde$/i, 'mais tarde');
}

/** "a aula eu consigo dar, aí te mando o link": the thing sent is the link. */
function depoisDoVerboPrimeiro({ acao = [], objeto = [] }: Partial<TaskPieces>, mensagem: string): string[] {
  const verbo = mensagem.lastIndexOf(acao[0] ?? '');
  const depois = acao.length && verbo >= 0 ? objeto.filter((o) => mensagem.indexOf(o, verbo) > verbo) : [];
  return [...depois, ...objeto.filter((o) => !depois.includes(o))];
}

/** "as medidas te mando, preciso achar [a trena]", "cai [o salário] sexta eu mando": the thing of another clause. */
function deOutroVerbo(coisa: string, acao: string, acoes: readonly string[], dita: string): boolean {
  const [verbo, lugar] = [dita.lastIndexOf(acao), dita.indexOf(semAcento(coisa))];
  if (verbo < 0 || lugar < 0) return false;
  if (lugar > verbo) return OUTRA_ORACAO.test(dita.slice(verbo + acao.length, lugar));
  const antes = dita.slice(0, lugar).trimEnd();
  return acoes.some((outra) => semAcento(outra) !== acao && antes.endsWith(semAcento(outra)));
}
const OUTRA_ORACAO = /\(|(?:,|(?<![a-z])(?:quando|que|se))(?![a-z]).*[a-z][aei]r(?![a-z])/;

/** Of "o aplicativo trava", as the conversation tells it, only the thing. */
function ateOVerbo(coisa: string, verbos: Verbos | null | undefined): string {
  if (/^(?:se|que|quant[oa]s?|quando|como|onde|qual) /i.test(coisa)) return coisa; // "pergunta se ele aluga a caixa"
  const lista = separar(
    coisa.replace(DIZ_DA_COISA, '$1').replace(/^(?:t[eê]m|fazem|quer(?:em)?|falt(?:a|am|ou|aram)|acab(?:ou|aram)) /i, ''),
  );
  const simples = lista.map(semAcento);
  const infinitivos = infinitivosDe(verbos);
  const conjugado = (w: string) =>
    /^.{3,}[ae]$/.test(w) &&
    lista.includes(w) && // "médica" has an accent
    (infinitivos.has(`${w}r`) || infinitivos.has(`${w.slice(0, -1)}ir`));
  const diz = (w: string, i: number) => i > 0 && !LIGA.has(simples[i - 1]!) && (DIZEM.has(w) || conjugado(w));
  const fim = simples.includes('que') ? -1 : simples.findIndex(diz);
  return (fim < 0 ? lista : lista.slice(0, fim)).join(' ');
}

const continua = (inteira: string, coisa: string): boolean => {
  const [antes = '', depois] = inteira.split(coisa, 2);
  return (
    depois !== undefined &&
    /^(?:(?:[oa]s?|uma?) )?(?:\S+ d[aeo]s? (?:\S+ )?)?$/.test(antes) &&
    (!depois || segueACoisa(coisa, depois) || / (?:minha|meu|sua|seu)s?$/.test(coisa))
  );
};

function escolherObjeto(p: Partial<TaskPieces>, verbo: string, mensagem: string, verbos: Verbos | null | undefined): string {
  const soArtigo = (o: string) => ARTIGOS.has(semAcento(o).trim());
  const ditos = (p.objeto ?? []).filter(
    (o) => !soArtigo(o) && o.trim().length > 2 && !FRAGMENTO.test(o) && !PRONOMES.has(semAcento(o).trim()),
  );
  const outros = (p.pessoa ?? []).filter((nome) => !p.falante?.includes(nome));
  const alguem = outros.some((nome) => !COM_RELACAO.test(nome)); // "já busco", after "e a Lia?"
  if ((COMUNICACAO.has(verbo) || verbo === 'retornar') && ELE.test(mensagem) && !outros.length && !mensagem.includes(ditos[0] ?? ''))
    return ''; // "ligo pra ele": the one just named
  const palpites =
    !ditos.length && (alguem || ELE.test(mensagem))
      ? []
      : (p.palpite ?? []).filter((g) => !GENTE.test(g) || [DIRETOS, LEVA_ALGUEM, COMUNICACAO].some((verbos) => verbos.has(verbo)));
  const [dito] = ditos;
  const maisInteiro = dito && palpites.find((g) => g.length > dito.length && continua(semAcento(g), semAcento(dito)));
  const achada = maisInteiro || dito || palpites[0] || '';
  let objeto = (mensagem.includes(achada) ? achada : ateOVerbo(achada, verbos)).trim();
  const [primeira = '', ...outras] = separar(objeto);
  if (semAcento(primeira) === verbo || `${semAcento(primeira)}r` === verbo) objeto = outras.join(' '); // "esqueceram de desligar o ar", "troca plantão comigo?"
  if (objeto.includes(' ') && new RegExp(` ${escapar(verbo.slice(0, -2))}(?:[ai]d[oa])s?$`).test(semAcento(objeto)))
    objeto = separar(objeto).slice(0, -1).join(' '); // "falta a autorização assinada"
  objeto = objeto.replace(ARTIGO_GRANDE, (artigo) => artigo.toLowerCase());
  const [, nome = '', artigo = '', resto = ''] = NOME_DO_VERBO.exec(objeto) ?? [];
  if (nome && semAcento(nome).slice(0, 5) === verbo.slice(0, 5)) objeto = `${artigo.toLowerCase()} ${resto}`;
  return soArtigo(objeto) ? '' : objeto;
}
