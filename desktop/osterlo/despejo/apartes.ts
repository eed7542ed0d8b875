/** Is this only said of the thing before it? "o laudo, ela precisa até sexta" is one thing, "library fines, pay that" too. */
import { aparar, palavras } from '../palavras.ts';
import type { Coisa, Despejo, Dito } from './coisa.ts';
import { CERTO, inicioDaOracao, primeira } from './coisa.ts';
import { VEM } from './de-quem.ts';
import { inicioInteiro, pedeCoisa, SEM_SUJEITO } from './inicio-inteiro.ts';

export function semApartes(coisas: Coisa[], d: Despejo): Coisa[] {
  const lista: Coisa[] = [];
  for (const c of coisas) {
    const antes = lista.at(-1);
    const pede = c.tipo === 'HOJE' || d.infinitivo(primeira(d.texto.slice(c.ini, c.fim)));
    const aponta = SO_APONTA.test(d.texto.slice(c.ini, c.fim));
    c.ini = inicioInteiro(c, antes, d);
    const relacao = antes ? relacaoCom(antes, c, d) : 'outra coisa';
    if (!antes || relacao === 'outra coisa') lista.push(c);
    else if (relacao !== 'fala dela') {
      antes.fim = Math.max(antes.fim, c.fim);
      if (relacao === 'de outro') antes.tipo = 'OUTRA';
      else if (relacao === 'como está') antes.comoEsta = true;
      else if (relacao === 'de mim') [antes.tipo, antes.comoEsta] = [c.tipo, true];
      else if (antes.tipo === 'OUTRA' && aponta && pede) antes.tipo = 'HOJE'; // "Amir needs trousers so I need to [get them]"
    }
  }
  for (const c of lista) c.fim += parenteseAberto(d.texto, c);
  return lista;
}

/** Two things, one behind the other, and what stands between them. */
interface Par {
  antes: Coisa;
  c: Coisa;
  d: Despejo;
  dita: string; // the words of the first
  entre: string;
  esta: string; // the words of the second
  certa: boolean; // surely a new thing begins
  pedeDita: boolean; // "pagar a luz"
  pedeEsta: boolean;
  temQuando: boolean; // the second has a day or an hour of its own
}

function relacaoCom(antes: Coisa, c: Coisa, d: Despejo): Relacao {
  const { texto, infinitivo, ditos, lugar } = d;
  const [dita, entre, esta] = [texto.slice(antes.ini, antes.fim), texto.slice(antes.fim, c.ini), texto.slice(c.ini, c.fim)];
  if (/[\r\n]| \/ /.test(entre) || entre.length > LONGE) return 'outra coisa';
  const naOracao = (q: Dito) => !q.min && q.ini >= antes.fim && lugar.oracao(q.ini) === lugar.oracao(c.fim - 1);
  const temQuando = ditos.some((q) => naOracao(q) && (q.ini >= c.fim || lugar.oracao(q.ini) !== lugar.oracao(antes.fim)));
  const [pedeDita, pedeEsta] = [dita, esta].map((palavras) => infinitivo(primeira(palavras))) as [boolean, boolean];
  const par = { antes, c, d, dita, entre, esta, certa: c.certeza >= CERTO, pedeDita, pedeEsta, temQuando };
  return RELACOES.find(([, vale]) => vale(par))?.[0] ?? 'outra coisa';
}

type Relacao = 'junta' | 'de outro' | 'de mim' | 'como está' | 'fala dela' | 'outra coisa';
/** The first that holds tells what a thing is to the one before it. */
const RELACOES: readonly [Relacao, (par: Par) => boolean][] = [
  ['junta', noParentese], // "padaria (pão, [queijo])"
  // all that is said of a thing, in the next sentence too
  [
    'fala dela',
    ({ esta }) => SO_LEMBRA.test(esta) || FAZER_ISSO.test(esta) || SO_VENCE.test(esta) || SO_QUER.test(esta) || SEM_SUJEITO.test(esta),
  ],
  ['fala dela', querIsso], // "the bars. [They want them] by noon"
  ['outra coisa', ({ temQuando, entre }) => temQuando && /(?:^|\s)then $/i.test(entre)], // "get diesel and then [it's pub quiz] at 8"
  ['junta', ({ esta, entre, pedeDita }) => O_MESMO.test(esta) && !pedeDita && /^[,.;!–-]* ?(?:so |and |e )?$/i.test(entre)],
  ['junta', ({ antes, esta }) => !!antes.falta?.startsWith(`${primeira(esta).toLowerCase()} `) && pedeCoisa(esta)], // "não comprei repelente, [comprar]"
  ['junta', soAponta], // "o formulário, [mandar]", "her form. [scan it]"
  ['junta', segue], // "audiência na terça, [no fórum]"
  ['junta', comAlguem], // "studio monday noon with [the new drummer]"
  ['junta', visita], // "o moço do forno vem sexta [olhar o termostato]"
  ['fala dela', receber], // "the boiler man comes friday so I have to [be in]"
  ['fala dela', sai], // "feira segunda, [sair] 3h"
  ['outra coisa', ({ entre }) => /[.!?;]\s/.test(entre)],
  // within one sentence
  ['junta', comAMesmaCoisa], // "fazer o edital e [colar na portaria] até sexta"
  ['fala dela', ({ entre, esta, pedeDita, c }) => entre === ', ' && pedeDita && c.tipo === 'HOJE' && FAZENDO.test(esta)], // "a multa do 702, [cachorro latindo]"
  ['junta', ({ dita, entre }) => PEDE.test(dita) && entre === ' '],
  ['de mim', ({ dita, entre, pedeDita }) => /\st[eê]m$/i.test(dita) && entre === ' que ' && !pedeDita], // "as evoluções têm que [ir pro convênio]"
  ['de mim', deMim], // "Jean is fetching me for the chapel [lunch] tomorrow"
  ['junta', ({ esta }) => PRECISA.test(esta) || ELES_QUEREM.test(esta) || PEDE_ALGUEM.test(esta)],
  ['fala dela', ({ esta, certa }) => !certa && SO_ELE.test(esta)],
  ['fala dela', ({ antes, c, esta }) => antes.tipo === 'OUTRA' && c.tipo === 'OUTRA' && ELE_TRAZ.test(esta)],
  ['fala dela', ({ c, antes, esta }) => (!!c.falta && antes.tipo !== 'DATA' && MAL_COMECEI.test(c.falta)) || SO_NAO_FIZ.test(esta)],
  ['como está', ({ dita, entre, esta }) => SO_VIRGULA.test(entre) && ESTRAGADA.test(dita) && CURA.test(esta)],
  ['fala dela', ({ entre, certa, pedeEsta }) => !certa && QUE.test(entre) && !pedeEsta],
  ['fala dela', ({ entre, esta }) => SO_VIRGULA.test(entre) && PROMETI.test(esta)],
  ['fala dela', ({ entre, esta }) => /\sso \S+ $/i.test(entre) && /^can(?!\p{L})/iu.test(esta)], // "wash up so I [can think]"
  ['de outro', outroCuida], // "the poster, [Cass is on it]"
  ['fala dela', ({ c, antes, esta, certa, d }) => c.tipo === 'OUTRA' && !certa && antes.tipo !== 'OUTRA' && soDizQuando(c, esta, d)],
  // "crachás, [a gráfica entrega] dia 6"
  [
    'junta',
    ({ c, antes, dita, esta, d }) => c.tipo === 'OUTRA' && antes.tipo === 'OUTRA' && !dita.includes(' ') && soDizQuando(c, esta, d),
  ],
  ['junta', maisUma], // "comprar leite, [ovo]"
  // "a Nádia fecha o balancete"
  [
    'outra coisa',
    ({ c, esta, certa }) => c.tipo === 'OUTRA' && (ALGUEM.test(esta) || DIZ_QUE_FAZ.test(esta) || (certa && FAZ_ALGO.test(esta))),
  ],
  ['fala dela', falaDela], // "o laudo, [ela precisa] até sexta"
];
/** "festa (o Marcelo compra a fantasia)" are two. */
function noParentese({ dita, entre, esta, certa, c, pedeEsta }: Par): boolean {
  const deAlguem = c.tipo === 'OUTRA' && !/^(?:el[ea]s?|s?he|they) /i.test(esta);
  return /\([^)]*$/.test(dita + entre) && !(certa && (pedeEsta || deAlguem));
}
function querIsso({ c, esta, d: { texto } }: Par): boolean {
  const isso = /^ (?:it|them)(?!\p{L})/iu.exec(texto.slice(c.fim, c.fim + 6))?.[0] ?? ''; // "editor needs [it]"
  const tem = /(?:has|needs) to $/i.exec(texto.slice(Math.max(0, c.ini - 9), c.ini))?.[0] ?? '';
  return QUER_ISSO.test(esta + isso) || TEM_DE_ESTAR.test(tem + esta);
}
function soAponta({ antes, c, d, dita, entre, esta, certa, pedeDita, temQuando }: Par): boolean {
  const entreElas = (desde: number) => d.ditos.some((q) => !q.min && q.ini >= desde && q.fim <= c.ini);
  const outroFeito =
    certa &&
    ((pedeDita && dita.split(' ').length > 2) || // "sign the contract and [drop it off]"
      (temQuando && (/[.!?]\s/.test(entre) || entreElas(antes.ini))) || // "levar o Theo 16h, [buscar] 17h30"
      (antes.tipo === 'OUTRA' && c.tipo !== 'OUTRA')); // "Sinéad checks the rota, [pin it up]"
  if (outroFeito || (OUTRA_DITA.test(entre) && entreElas(antes.fim))) return false;
  const nomeada = antes.tipo === 'HOJE' && !pedeDita && SO_VIRGULA.test(entre); // "gelo, [encomendar 10 sacos]"
  const semCoisa = !/^n[ãa]o /i.test(dita) && pedeCoisa(esta, nomeada); // not "se ele não responder, [cobrar]"
  return SO_APONTA.test(esta) || (semCoisa && !/^ closes /.test(d.texto.slice(c.fim)));
}
function segue({ antes, c, d, entre, esta, certa, temQuando }: Par): boolean {
  return (
    SEGUE.test(esta) &&
    !/[.?;]\s|!\s+(?!\p{Ll})/u.test(entre) && // "INTERVIEW!!! thursday at 11 [on zoom]"
    !(certa && temQuando) &&
    !cadaUmSeuDia(antes, c, d) &&
    !esta.includes(': ') && // "em casa: desentupir o ralo"
    !d.ditos.some((q) => q.min && q.fim <= c.ini && c.ini - q.fim < 2) &&
    !/\p{L}/u.test(semDitos(entre, antes.fim, d).replace(/^(?:['’]s| is| é| eh) /i, '')) // "the tournament is saturday [at the hall]"
  );
}
function visita({ antes, entre, esta, dita, certa, pedeEsta, d }: Par): boolean {
  return (
    pedeEsta &&
    (!certa || NA_VISITA.test(esta)) && // not "o afinador vem quinta [reajustar os horários]"
    VEM.test(dita) &&
    !/[.,;!?\n]/.test(entre) &&
    /^ *(?:pr[ao] |para |to )?$/i.test(semDitos(entre, antes.fim, d)) &&
    esta.includes(' ')
  );
}
const NA_VISITA =
  /^(?:olhar|ver|trocar|consertar|arrumar|medir|instalar|buscar|pegar|entregar|limpar|montar|podar|fazer|desentupir|colocar|levar|look|see|fix|check|measure|install|pick|collect|deliver|clean|take|service|do|quote|read)(?!\p{L})/iu;
function comAMesmaCoisa({ entre, dita, esta, pedeDita, pedeEsta }: Par): boolean {
  return pedeDita && pedeEsta && dita.includes(' ') && /^ (?:e|and) $/i.test(entre) && SO_ONDE.test(esta);
}
/** "colar na portaria", "subir pro drive": done to the thing before */
const SO_ONDE =
  /^(?:colar|subir|colocar|botar|guardar|deixar|mandar|enviar|entregar|devolver|postar|publicar) (?:n[oa]s?|pr[ao]s?|para|em|ao|à) |^perguntar (?:d[aeo]s?|se|sobre) /iu;
/** "cachorro latindo a madrugada toda" */
const FAZENDO = /^(?:[oa] )?\p{L}+ \p{L}{2,}ndo(?!\p{L})/iu;
function comAlguem({ antes, entre, pedeEsta, d }: Par): boolean {
  const semQuando = semDitos(entre, antes.fim, d);
  return antes.tipo === 'DATA' && semQuando !== entre && /^ +(?:with|com) $/i.test(semQuando) && !pedeEsta;
}
function receber({ antes, c, d, entre, esta }: Par): boolean {
  return (
    antes.tipo === 'DATA' &&
    RECEBER.test(esta) &&
    !/[\r\n]|[.!?]\s/.test(entre) &&
    d.ditos.some((q) => q.due && q.ini >= antes.ini && q.fim <= c.ini)
  );
}
function sai({ antes, c, d, entre, esta, temQuando }: Par): boolean {
  const chega = aparar(semDitos(esta, c.ini, d), /\s/).replace(/\s+/g, ' ');
  return (
    antes.tipo === 'DATA' &&
    SAI.test(chega) &&
    (temQuando || chega !== esta || /^ \dh(?:[0-5]\d)?(?!\d)/i.test(d.texto.slice(c.fim, c.fim + 6))) &&
    !/\p{L}{3}.*[.!?;]\s/u.test(entre) &&
    !d.ditos.some((q) => q.hora && q.ini >= antes.ini && q.fim <= c.ini)
  );
}
function deMim({ antes, c, dita, entre, certa }: Par): boolean {
  return (
    antes.tipo === 'OUTRA' &&
    c.tipo !== 'OUTRA' &&
    ((c.tipo === 'DATA' && !certa && entre === ' ') || (dita.split(' ').length < 3 && /^(?: \p{L}+){0,2} $/u.test(entre))) // "o Rodrigo quer [o relatório]"
  );
}
function outroCuida({ antes, entre, esta, pedeDita, pedeEsta }: Par): boolean {
  return antes.tipo === 'HOJE' && /^\s*[,–:-]?\s*$/.test(entre) && OUTRO_CUIDA.test(esta) && !pedeDita && !pedeEsta;
}
function falaDela({ antes, c, d, esta, certa, pedeEsta }: Par): boolean {
  const oracao = d.texto.slice(inicioDaOracao(d, c.ini, antes.fim), c.fim + 25);
  return (
    (!pedeEsta || !esta.includes(' ')) &&
    ((!certa && POR_QUE.test(oracao) && !temDia(c, d)) || ((c.tipo === 'OUTRA' || !certa) && FALA_DELA.test(oracao)))
  );
}
/** "estudar, porque [a prova] é sexta às 10h" */
const temDia = ({ fim, tipo }: Coisa, { texto, ditos, hoje }: Despejo): boolean =>
  tipo === 'DATA' &&
  ditos.some((q) => q.due > hoje && COM_HORA.test(q.texto) && /^(?:['’]s| é| eh| is)? $/i.test(texto.slice(fim, Math.min(q.ini, fim + 9))));
const COM_HORA = /\d|\s(?:at|[àa]s) /i;
const SO_VIRGULA = /^(?: ?[,–-])? $/;

/** "aprovar o rótulo, [a gráfica roda] hoje às 18h", "[they meet] thursday": who does something on a day, but nothing is said of what. */
const soDizQuando = (c: Coisa, dito: string, { ditos, lugar }: Despejo): boolean =>
  /^(?:he|she|they|it|we|el[ea]s?|a gente|[oa]s? \p{Ll}+|the \p{Ll}+) /iu.test(dito) &&
  dito.split(' ').length <= 4 &&
  !VEM.test(dito) &&
  !OUTRO_CUIDA.test(dito) &&
  ditos.some((q) => !q.min && (q.due || q.hora) && q.ini >= c.ini && lugar.oracao(q.ini) === lugar.oracao(c.fim - 1));
const ALGUEM = /^(?:[oa] )?(?!El[ea]s? |They |He |She |It |We |The |Os? |As? )\p{Lu}\p{Ll}/u;
/** "mum said she's ironing my shirt": a deed with a thing of its own */
const DIZ_QUE_FAZ =
  /\s(?:said|says|disse|diz) (?:that |que )?(?:s?he|they|el[ea]s?)(?:['’]?(?:s|ll|d|re))? \p{L}+ (?:the|my|our|[oa]s?|meus?|minhas?) \p{L}/iu;
const FAZ_ALGO = /\s\p{L}+ (?:[oa]s?|uma?|the|an?|my|his|her|our) \p{L}/iu;
/** "audiência na terça, 14h15, [no fórum]", "sair logo [pra buscar o carro]" */
const SEGUE =
  /^(?:por(?= telefone| v[íi]deo| zoom| chamada| whats)|(?:by|over)(?= the phone| phone| zoom| video)|kick[ -]?off(?= at| in)|com|pr[ao]|para|em|n[ao]s?|sobre|at|on|with|in|about|re|from|to|for|after|before|depois d\S|antes d\S|(?:sala|bloco|port[ãa]o|room|gate)(?= \S*\d)) /i;
/** "quinta faxina na dona Heloísa, sexta [na dona Marta]" */
function cadaUmSeuDia(antes: Coisa, c: Coisa, { ditos, texto }: Despejo): boolean {
  const [dela, desta] = [antes, c].map(({ ini }) => ditos.find((q) => q.due && q.fim === ini - 1 && texto[q.fim] === ' ')?.due);
  return !!dela && !!desta && dela !== desta;
}
const semDitos = (entre: string, desde: number, { ditos }: Despejo): string =>
  ditos.reduceRight(
    (r, q) => (desde <= q.ini && q.fim <= desde + entre.length ? r.slice(0, q.ini - desde) + r.slice(q.fim - desde) : r),
    entre,
  );
const LONGE = 60;
/** "buy tights, black", "comprar: leite, ovo e papel", "mercado - leite, ovo": what follows is one more thing of the same errand. */
const JUNTA_COISAS =
  /^(?:(?:vou|ir|passar) n[ao] \p{L}+ (?:comprar|pegar|buscar)|mercado|compras|feira|groceries|shopping|comprar|pegar|levar|trazer|buscar|devolver|pedir|buy|get|bring|return|pack|take|order|collect|grab|pick up)(?::| -)? /iu;
function maisUma({ dita, entre, esta, certa, d }: Par): boolean {
  const compras = /^\p{L}+(?::| -) /u.test(dita);
  return (
    JUNTA_COISAS.test(dita) &&
    (/^(?:, ?(?:(?:and|e) )?| and | e )$/.test(entre) || (entre === ' ' && /^\p{L}+: /u.test(dita))) &&
    (!certa || compras) &&
    esta.split(' ').length < 4 &&
    !ESTRAGADA.test(esta) && // "comprar ração, [o chuveiro queimou]"
    !/^(?:it|there)['’]?s /i.test(esta) && // "take the cardigan back and [it's Jean's funeral]"
    !/^(?:buscar|levar|pegar|pick up|get|take) (?:[oa] )?\p{Lu}\p{L}+$/u.test(dita) && // "buscar Manu, [farmácia]" are two
    !d.verbo(primeira(esta))
  );
}
/** "start that paper, I haven't even [opened the file]" */
const MAL_COMECEI = /^(?:open|touch|abrir)(?!\p{L})|^(?:start|begin|começar)(?: it| that| isso)?$/iu;
/** "o convênio q ta [dando erro]" */
const QUE = /^ (?:q|que|which|that)(?: \p{L}+)? $/iu;
/** "the car makes a noise, [ask Joe to look at it]" */
const PEDE_ALGUEM = /^ask .* (?:at|about|with|for) (?:it|them|that)$/iu;
/** "the mortgage renewal, [they want an answer] by the 12th" */
const ELES_QUEREM = /^(?:he|she|they|el[ea]s?) (?:wants?|needs?|asked for|quer(?:em)?|precisam?|pedi(?:u|ram)) (?=\p{L}+ \p{L})/iu;
/** "mandar o rascunho pro Marcos, [ele apresenta]" */
const SO_ELE = /^(?:el[ea]s?|s?he|they) \p{L}+$/iu;
/** "Lee has the spare fob, [he's dropping it round]" */
const ELE_TRAZ =
  /^(?:(?:s?he|they)(?:['’]?(?:s|re|ll)| will| is| are)? \p{L}+ (?:it|them)(?!\p{L})|el[ea]s? (?:(?:vai|v[ãa]o) )?(?:me )?(?:traz(?:em|er)?|devolve[mr]?|manda[mr]?|entrega[mr]?|busca[mr]?)$)/iu;
/** "mum wants [picking up from the station]" */
const PEDE = /\s(?:needs?|wants?|precisam? de|quer)$/i;
/** "the form [needs Moira's signature]" */
const PRECISA = /^(?:needs?|precisa|must|tem que) /i;

/** "descarrega em Lages na sexta [o farol tá piscando] tenho que mandar ver isso", "… [mamãe reclamou que eu sumi], ligar pra ela": what it points at stands between them. */
const OUTRA_DITA = /\s(?:the|my|our|[oa]s?|meus?|minhas?) \p{L}{3,} .*\p{L}|[.!?]\s+\p{L}{3,} \p{L}{4,} (?:que|that) /iu;

/** "buy earplugs. [ones that fit a human ear]", "smear test tuesday, [do NOT move it again]" */
const SO_LEMBRA =
  /^(?:ones? that|something that|the one (?:with|that)|(?:actually|do not|don['’]?t) \p{L}+ (?:it|them)(?: \p{L}+){0,3}$|n[ãa]o aquel[ea]s?)(?!\p{L})/iu;
/** "scan it", "write that up", "fazer isso" */
const SO_APONTA =
  /^(?:(?:and|then|so|just|also|e) )*\p{L}+(?: \p{L}{2,3})? (?:it|that|them|this|isso|ele|ela)(?: (?:\p{L}{2,4}|\p{L}+ed|before .*))?(?: ?\+.*)?$/iu;
/** "the torch is dead, [swap it at the stores]", "her bin lid blew away, [get her another one]" */
const O_MESMO =
  /^(?:\p{L}+ (?:it|them) (?:at|in|from|to) (?:the )?\p{L}+|(?:a )?new ones?|(?:ring|call|tell|ask|text|email|chase) (?:the )?\p{L}+ about (?:it|them)|(?:passar|ir|subir|voltar) l[áa]|(?:get|buy|order|comprar|pegar|pedir|arrumar)(?: (?:her|him|them|us|me))? (?:some|another(?: one)?|an? new one|new ones|outr[oa]s?|um nov[oa]))$/iu;
/** "the bars. [They want them] by noon", but "Jana needs that form" */
export const QUER_ISSO =
  /^(?:(?:(?:the|my|our) )?\p{L}+|[oa]s? \p{L}+) (?:wants?|needs?|quer(?:em)?|precisam?) (?:it|them|that(?! \p{L}{3})|d?isso|d?el[ea]s?)(?!\p{L})|^it (?:has to|needs to|must) be /iu;
/** "the video, that [has to be done] by the tenth", "the lease, [needs to be with them] by noon" */
const TEM_DE_ESTAR =
  /^(?:(?:it|that|this) )?(?:(?:has|needs) to be(?:$| (?:done|in|out|back|sent|paid|ready|signed|handed|with))|wants doing)(?!\p{L})/iu;
/** "a nota do mês eu [não emiti]" */
const SO_NAO_FIZ = /^(?:(?:eu|i) )?(?:ainda |still )?(?:n[ãa]o|nem|nunca|haven['’]?t|didn['’]?t)(?: nem| even)? \p{L}+(?: ainda| yet)?$/iu;
/** "pia entupida, [chamar o encanador]": what is wrong and its cure are one thing. */
const ESTRAGADA =
  /\s(?:quebr(?:ou|ad[oa])|entupi(?:u|d[oa])|pif(?:ou|ad[oa])|queim(?:ou|ad[oa])|vencid[oa]|atrasad[oa]|emperr(?:ou|ad[oa])|vazando|pingando|falhando|fazendo barulho|acabou|acabando|broken|leaking|dripping|blocked|clogged|cracked|dead|overdue|playing up|making (?:a|that) noise|not (?:fixed|working|paid)|never called|called (?:twice|\p{L}+ times)|finish(?:ed)?|(?:nearly|run|ran|running) out|\p{L}{3,}(?<!qua)ndo(?: \p{L}+)?|rasgou|arrebentou|travou|furou|furad[oa]|snapped|split|(?:t[áa]|est[áa]|tão|is|are)(?: \p{L}+){1,3})$|^acabou [oa] |^we(?:['’]re| are) (?:\p{L}+ )?(?:low on|out of) /iu;
const CURA =
  /^(?:chamar|ligar|levar|trocar|consertar|comprar|pedir|avisar|mandar|arrumar|call|phone|ring|fix|replace|get|buy|order|ask|tell|text|chase|swap)(?: \S+){1,4}$/i;
/** "the boiler man comes friday 8 to 1 so I have to [be in]" */
const RECEBER =
  /^(?:be (?:there|in|home|at home|around|out)(?: to (?:let|sign|open) .*)?|let (?:him|her|them) in|estar (?:em casa|l[áa]|n[oa] \p{L}+)|abrir (?:a porta|o port[ãa]o))$/iu;
/** "feira segunda, [sair] 3h", "museum trip on the 8th, [coach leaves] 9.15", "sábado é o casamento, [tenho que estar] lá às 14h" */
const SAI = new RegExp(
  `^(?:${[
    '(?:(?:[oa]|the|we|i|a gente) )?(?:(?:coach|(?:mini)?bus|van|train|truck|boat|ferry|caminh[ãa]o|[ôo]nibus|barco|trem) )?(?:sai|sa[íi]da|sair|saio|chegada|chega|começa|in[íi]cio|leaves?(?: (?:the )?house)?|leaving|starts?)',
    'montar a (?:banca|barraca|tenda|mesa)|passagem de som|apresenta[çc][ãa]o|meet(?:ing)?(?: at (?:the )?\\p{L}+)?',
    'doors(?: open)?|kick[ -]?off|load[ -]?in|sound ?check|(?:be )?set[ -]?up|drop off|last (?:collection|entry|orders|post)',
    '(?:estar|chegar|be|get|arrive)(?: (?:lá|l[áa]|there|in|home|n[oa] \\p{L}+(?: \\p{L}+)?))?',
  ].join('|')})$`,
  'iu',
);
/** "o seguro, [acaba] dia 22", "passaporte, [agendado] dia 13" */
const SO_VENCE =
  /^(?:(?:re)?(?:marcad[oa]|agendad[oa]|marcaram|agendaram)|booked|scheduled|on sale|vence|renova|fecha|acaba|expira|abre|começa|vai ser|fica|closes?|expires|renews|ends|opens|starts|(?:is )?the last day|(?:é )?o [úu]ltimo dia)$/i;
/** "o layout! [o cliente quer] até meio-dia", "the logo. [they need] by noon" */
export const SO_QUER = /^(?:el[ea]s?|[oa]s? \p{L}+|s?he|they|the \p{L}+) (?:quer(?:em)?|precisam?|wants?|needs?)$/iu;
/** "unsubscribe from that magazine, have to [do it]" */
const FAZER_ISSO = /^(?:(?:\S+ to )?do (?:it|that|this)|fazer isso)$/i;
/** "a vitrine, [a Kelly disse que faz]", "the poster, [Cass is on it]", "bins - [Rob's job]": who does it, but not what */
const OUTRO_CUIDA = new RegExp(
  `^(?:the )?\\p{L}+(?:['’]s| is| are) (?:sorting|handling|doing|arranging)$|^(?:ele|ela|he|she|they) (?:disse|falou|prometeu|said|says|promised)\\s|(?:^|\\s)(?:(?:it|that|them)(?: now)?|${palavras('faz fazem cuida resolve leva traz manda compra paga busca devendo').join('|')})$|^diz(?:em)? |^\\p{L}+['’]s (?:job|turn|on it)$|^(?:é|eh|fica) com (?:[oa] )?\\p{L}+$`,
  'iu',
);
/** "the Singhs' quote, [told them they'd have it] by friday", "o orçamento, [falei que entregava] até sexta" */
const PROMETI =
  /^(?:(?:i|eu) )?(?:(?:told|promised|swears|says) .*\s(?:it|them|one)|(?:falei|disse|prometi|combinei) (?:que |pr[ao] \S+ que )?(?:(?:ia|vou) )?(?:entreg|mand|faz|fic|lev)\p{L}+)$/iu;
/** "[ela precisa] até sexta", "[eles só abrem] quinta", "[shop shuts] at 5", "[he wants to be a digger]", "[500 unidades]" */
const OUTRA_COISA =
  '(?! (?:the|th(?:at|is|ose|ese)(?= \\p{L}{3})|an?|my|his|her|their|some|me|us|o|a|os|as|uma?|mais|d[aeo]s?|q|que|\\p{L}+ing)(?!\\p{L}))'; // "the school wants [the trip money]"
const SO = '(?:(?:só|ainda|já|também|me|nos|only|just) )*';
/** "lavar o jaleco, porque amanhã entro às 19h": a reason's day is its own. */
export const POR_QUE = /^(?:because|bc|cos|pq|porque) /i;
const FALA_DELA = new RegExp(
  `^(?!.*(?:coming|vem|chega))(?:${[
    `(?:el[ea]s?|(?:[oa]s? )?\\p{L}+(?: d[aeo] \\p{L}+)?) ${SO}(?:(?:precisam?|quer(?:em)?)(?!\\p{L})${OUTRA_COISA}|abr|fech|atend|receb|liber|venc|fur[ao]|funciona)`,
    `el[ea]s? ${SO}(?:ped|diss|fal|t[áa]|est[áa]|é |tem |quebr|sum|acab|l[êe] )`,
    `(?:he|she|they|it|we|(?:the )?\\p{L}+(?: one)?) ${SO}(?:(?:needs?|wants?)${OUTRA_COISA}|shuts?|closes?|opens?|answers?|runs|expires?|ends)(?!\\p{L})`,
    'the \\p{L}+ \\p{L}+ (?:shuts|closes|opens|expires|ends) |the (?:\\p{L}+ ){1,3}one(?!\\p{L})',
    `(?:he|she|they|it|we) ${SO}(?:said|says|is|are|has|lost|looks?|seems?)(?!\\p{L})`,
    "(?:he|she|they|we)['’]?(?:s|re) (?!the one |\\p{L}+ing )|it['’]?s (?!my |our |his |her |\\p{L}+['’]s )|(?:who|which) ",
    '(?:primeira|segunda|terceira|[úu]ltim[oa]) (?:vez|dia)|veio |o prazo |(?:the )?\\p{L}+ (?:said|says|reckons) |(?:disse|falou|prometeu) (?:que|q) ',
  ].join('|')})`,
  'iu',
);

/** "bakery (bread, [cheese, ham)]": how much is missing of the parenthesis that a thing opens. */
const parenteseAberto = (texto: string, { ini, fim }: Coisa): number =>
  /\([^)]*$/.test(texto.slice(ini, fim)) ? (/^[^()\r\n]{0,60}\)/.exec(texto.slice(fim))?.[0].length ?? 0) : 0;
