/** Where does a thing begin that can't stand alone? "the tap at mum's is [still dripping]" takes the beginning of its clause along. */
import { conjunto } from '../palavras.ts';
import { type Coisa, type Despejo, inicioDaOracao, primeira } from './coisa.ts';

export function inicioInteiro(c: Coisa, antes: Coisa | undefined, d: Despejo): number {
  const { texto, lugar, ditos, infinitivo } = d;
  const dito = texto.slice(c.ini, c.fim);
  const soVerbo =
    (!antes || lugar.oracao(antes.fim) !== lugar.oracao(c.ini)) &&
    (pedeCoisa(dito, texto.slice(0, c.ini).endsWith(', ')) || // "o pão acabou preciso [comprar]", "a prancha rachou, [levar no Cuca]"
      (!dito.includes(' ') && /\s(?:is|are) to $/i.test(texto.slice(Math.max(0, c.ini - 8), c.ini)))); // "the figures are to [redo]"
  const eAssim = E_ASSIM.test(texto.slice(Math.max(0, c.ini - 12), c.ini)) && !E_COISA.test(dito) && !infinitivo(primeira(dito));
  const pede =
    /ing$/.test(dito) &&
    !dito.includes(' ') &&
    /(?<!(?:^|\W)(?:i|we|also|still|just))\sneed $/i.test(texto.slice(Math.max(0, c.ini - 12), c.ini));
  const pedida = /^\p{L}+ing(?!\p{L})/u.test(dito) && QUERO.exec(texto.slice(Math.max(antes?.fim ?? 0, c.ini - 50), c.ini));
  if (pedida) return c.ini - pedida[1]!.length;
  const sujeito = SO_ESTAR.test(dito) && TEM_DE.exec(texto.slice(Math.max(antes?.fim ?? 0, c.ini - 70), c.ini));
  if (sujeito) return c.ini - sujeito[1]!.length;
  const semSujeito = SEM_SUJEITO.test(dito); // "o carro tá na oficina, [fica pronto] quinta"
  if (c.tipo !== 'OUTRA' && !soVerbo && !semSujeito && !eAssim && !pede && !NAO_COMECA.test(dito)) return c.ini;
  const desde = Math.max(antes?.fim ?? 0, ditos.findLast(({ fim }) => fim <= c.ini)?.fim ?? 0);
  const naOracao = inicioDaOracao(d, c.ini, desde);
  const naFrase = inicioDaOracao(d, c.ini, desde, lugar.frase);
  const daFrase = soVerbo && naOracao >= c.ini && texto.slice(0, c.ini).endsWith(', ') && !SE.test(texto.slice(naFrase)); // "a saia rasgou na barra, [remendar]"
  const ini = semSujeito || daFrase ? naFrase : naOracao;
  const antesDela = texto.slice(ini, c.ini).trim().split(/\s+/);
  // "a luz [o Beto paga]", but "vendi a geladeira [o rapaz busca]"
  const outraOracao = QUEM.test(dito) && antesDela.some((palavra) => d.verbo(palavra) || E_VERBO.test(palavra));
  return antesDela.length <= (daFrase ? MAIS : POUCAS) && !outraOracao ? Math.min(ini, c.ini) : c.ini;
}

/** "I want [my good coat] fetching from the cleaners" */
const QUERO = /\s(?:need|want) ((?:the|my|our) (?:\p{L}+ ){1,4})$/iu;
/** "[a Kombi tem que] estar pronta", "[the report has to] go out" */
const SO_ESTAR = /^(?:sair|estar|ficar|chegar|go|be|get (?:out|in))(?!\p{L})/iu;
const TEM_DE =
  /(?:^|\s)((?:[oa]s?|meus?|minhas?|the|my|our) [^,.;!?\n]{2,50} (?:t[eê]m (?:que|de)|precisam?|ha(?:s|ve) (?:got )?to|needs? to|must|(?:has )?gotta) )$/iu;
const SE = /^(?:se|quando|if|when) /i;
export const SEM_SUJEITO = /^(?:(?:fica )?pront[oa]s?|(?:should|will|might) be (?:ready|done|back))$/i;
const E_VERBO = /^(?:t[áa]|é|foi|tem|is|are|was|has)$/i;
const QUEM = /^(?:[oa]s?|minhas?|meus?|the|my|our|some(?:one|body)|\p{Lu}\p{Ll}+) /u;
const POUCAS = 7; // words
const MAIS = 10;
/** "the tap at mum's is [still dripping]", "the car is [booked in for its service]", "as flores são [com a dona Zuleide]" */
const NAO_COMECA =
  /^(?:needs?|still|in|for|on|at|with|booked|renewed|running|owes?|due|com|na|no|pra|precisa|faz|costura|leva|marcad[oa])(?!\p{L})/iu;
/** "the wifi is [down]", but "the only thing left is [the bins]" */
const E_ASSIM = /(?:\sfor (?:its|his|her)|\s(?:is|are|é|t[áa]|est[áa]|s[ãa]o|needs|precisam? d[aeo])|['’]s) $/i;
const E_COISA = /^(?:the|an?|my|our|to|[oa]s?|uma?|meus?|minhas?) /i;
/** Whether a verb stands there without its thing, perhaps with a place or a number. */
export function pedeCoisa(dito: string, comOnde = false): boolean {
  const feito = dito.toLowerCase().replace(TEM_QUE, '').replace(SO_MAIS, '');
  return (comOnde ? feito.replace(ONDE_E_QUANTO, '') : feito).split(/ (?:e|and) /).every((so) => PEDE_COISA.has(so)); // "assinar e mandar"
}
/** "o toxicológico, [marcar logo]", "a nota, [lançar no sistema]" */
const SO_MAIS =
  / (?:logo|l[áa]|j[áa]|urgente|de (?:novo|volta)|sen[ãa]o .*|pedido|mais|(?<! one )more|n[oa] (?:sistema|site|loja|rh|cart[óo]rio)|(?<!sign )up|off|in|out|back|again|asap|soon|online)$/;
/** "gaze e álcool, [pedir na secretaria]", "lanyards, [order 50 pcs]" */
const ONDE_E_QUANTO = / (?:pr[ao] .{3,30}|n[oa]s? \p{L}+(?: d[aeo] \S+)?|(?:mais |uns |umas )?\d+(?: \p{L}+)?|(?:\d+|one|two|some) more)$/u;
/** "a autorização, [tem que entregar]" */
const TEM_QUE = /^(?:te(?:m|nho) (?:que|q)|precis[ao]|need to|have to|must) /;
/** "meia de compressão, comprar": verbs that say nothing without their thing */
const PEDE_COISA = conjunto(`
  comprar mandar enviar renovar trocar pagar buscar pegar levar entregar devolver resolver marcar remarcar agendar imprimir assinar ligar pedir
  terminar fazer lançar consertar arrumar colar afiar adubar lavar remendar refazer escrever atualizar acionar revisar reservar encomendar
  limpar regar cobrar cortar pintar costurar montar testar conferir responder procurar ver fechar emitir editar gravar preencher
  buy pay send get renew book fix return sign print call ring pickup collect do finish submit reorder order wash clean iron mend repair
  chase answer reply update cancel post scan pick drop hand fill protocolar reenviar`);
