/** In words taken over from somebody else, "my" is theirs and "your" the person's own: the list is read without the conversation. */
import { escapar, palavra, separar } from '../palavras.ts';
import { acharPrazo } from '../portugues/prazos.ts';
import { type Conversa, contextoParaModelo, dito, remetente, ultimaVez } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { semPrazo, TRATAMENTO } from './listas.ts';

/** "pull request", "chave da porta" */
const COISA_PT = '\\p{L}+(?:\\s+(?!para|sobre)\\p{Ll}{4,})?(?:\\s+d[aeo]s?\\s+\\p{L}+)*';
/** "seu Antônio" is a man. */
const SENHOR = '(?!\\p{Lu}\\p{Ll})';
const ARTIGO = '(?:((?:[dn]|pel|pr|a)?[oa]s?)\\s+)?';
const MEU = palavra(`${ARTIGO}(meu|minha)(s?)\\s+(${COISA_PT})`, 'gi');
const SEU = palavra(`${ARTIGO}([SsTt]eu|[SsTt]ua)(s?)\\s+(${SENHOR}${COISA_PT})`, 'g');
const SEU_DELES = palavra(`(?:([oa]s?|aquel[ea]s?)\\s+)?([SsTt]eu|[SsTt]ua)(s?)(?=\\s+${SENHOR}\\p{L})`, 'g');
const MY = palavra("my\\s+([\\p{L}'’-]+)", 'gi');
const YOUR = palavra("your\\s+([\\p{L}'’-]+)", 'gi');
const OF_YOURS = palavra('(?:of|at) (?:yours|mine)', 'gi');
/** "Hi Simone, …" */
const CUMPRIMENTO =
  /^(?:[Oo]i|[Oo]l[aá]|[Hh]i|[Hh]ey|[Hh]ello|[Dd]ear|(?:[Gg]ood )?(?:[Mm]orning|[Aa]fternoon|[Ee]vening)|[Bb]om dia|[Bb]oa (?:tarde|noite)),? (?!Pessoal|Gente|Galera|Todos|All|Team|Everyone|Guys)((?:(?:Dona|Seu|Mrs?|Ms|Dra?)\.? )?\p{Lu}\p{L}+)[,!:]/u;
/** "te pego às 7" */
const BUSCAR = /^(?:Pegar|Buscar|Levar)(?!\p{L})/u;
const TE_PEGO = /(?<!\p{L})te (?:pego|busco|encontro)(?: lá)?(?=\s*(?:$|[.,!]|[àa]s |hoje|amanhã))/iu;
/** "me busca na rodoviária sexta?" asks for a lift, not for a thing. */
const ME_BUSCA = /(?<!\p{L})me (?:busca|pega|leva)r? ?((?:(?:n[oa]s?|em|a[oà]s?|até|pr[oa]) (?:\p{L}+ ?){1,4})?)(?=$|[,.?!])/iu;
/** "te levo": "Levar na rodoviária para Lia" → "Levar Lia na rodoviária" */
const LEVAR_ALGUEM = /^(Levar|Buscar|Pegar|Acompanhar|Ajudar) ((?:n[oa]s?|em|ao?|à|até) .+) para (\p{Lu}\S*)$/u;

/** "Revisar minha apresentação", asked by Marcos → "Revisar a apresentação de Marcos"; "your part" → "my part" */
export function comDono<T extends PartReading>(lida: T, frase: string, linhas: Conversa, mensagem: string): T {
  if (!lida.promessa || !lida.tarefa) return lida;
  const vez = ultimaVez(contextoParaModelo(linhas));
  const nome = primeiroNome(remetente(vez.at(-1))) || (CUMPRIMENTO.exec(mensagem)?.[1] ?? '');
  if (!nome) return lida;
  const [falas, propria] = [vez.map(dito).join(' ').toLowerCase(), frase.toLowerCase()];
  const minhas = (dita: string) => propria.includes(dita.toLowerCase());
  const deles = (dita: string) => falas.includes(dita.toLowerCase()) && !minhas(dita);

  const { texto, prazo } = semPrazo(lida.tarefa);
  const comNome = lida.lingua === 'en' ? emIngles(texto, nome, minhas, deles) : emPortugues(texto, nome, minhas, deles);
  const [, onde] = (BUSCAR.test(texto) && !lida.partes?.objeto.some((coisa) => minhas(textoDe(coisa))) && ME_BUSCA.exec(falas)) || [];
  if (onde !== undefined && lida.lingua !== 'en') {
    const quando = acharPrazo(onde);
    const lugar = (quando ? onde.slice(0, quando.ini) : onde).trim();
    return { ...lida, tarefa: `${separar(texto)[0]} ${nome} ${lugar}`.trimEnd() + prazo };
  }
  const buscado =
    TE_PEGO.test(frase) && !lida.pedidoInteiro ? comNome.replace(/^(Pegar|Buscar|Encontrar)(?!\p{L}).*$/u, `$1 ${nome}`) : comNome;
  return buscado === texto ? lida : { ...lida, tarefa: semNomeDuasVezes(buscado, nome) + prazo };
}

/** Whether words of the task come from the message, or from the other side. */
type DeOnde = (dita: string) => boolean;

const emIngles = (texto: string, nome: string, minhas: DeOnde, deles: DeOnde): string =>
  texto
    .replace(YOUR, (dita, coisa: string) => (minhas(dita) ? `${nome}'s ${coisa}` : deles(dita) ? `my ${coisa}` : dita))
    .replace(MY, (dita, coisa: string) => (deles(dita) ? `${nome}'s ${coisa}` : dita))
    .replace(OF_YOURS, (dita) => (deles(dita) ? '' : dita))
    .replace(/\s+/g, ' ')
    .trim();

function emPortugues(texto: string, nome: string, minhas: DeOnde, deles: DeOnde): string {
  const deNome = (vale: DeOnde) => (dita: string, artigo: string | undefined, de: string, s: string, coisa: string) =>
    vale(dita) ? `${artigo ?? (/a$/i.test(de) ? 'a' : 'o') + s} ${coisa} de ${nome}` : dita;
  return texto
    .replace(MEU, deNome(deles))
    .replace(SEU, deNome(minhas))
    .replace(SEU_DELES, (dita, antes: string | undefined, de: string, s: string) => {
      if (!deles(dita)) return dita;
      if (/^aquel/i.test(antes ?? '')) return antes!; // "aquele seu livro" is the person's own
      return `${antes ? `${antes} ` : ''}${/a$/i.test(de) ? 'minha' : 'meu'}${s}`;
    })
    .replace(/(?<=\p{L}{3} )(meu|minha|[st]eu|[st]ua)(?=$| n[oa] )/u, (dita) =>
      !deles(dita) ? dita : /^m/.test(dita) ? `de ${nome}` : dita.endsWith('a') ? 'minha' : 'meu',
    )
    .replace(/(?<= )comigo(?!\p{L})/u, (dita) => (deles(dita) ? `com ${nome}` : dita))
    .replace(LEVAR_ALGUEM, (tudo, verbo: string, onde: string, quem: string) => {
      const emQue = deles(`n${onde}`) ? `n${onde}` : onde;
      return emQue.startsWith('a ') ? tudo : `${verbo} ${quem} ${emQue}`; // "a haste" is no place
    });
}

/** "Emprestar o livro de Ana para Ana" */
const semNomeDuasVezes = (texto: string, nome: string): string => {
  const fim = new RegExp(`\\s(?:para|for|to)\\s+${escapar(nome)}$`, 'u');
  return texto.replace(fim, '').includes(nome) ? texto.replace(fim, '') : texto;
};

const primeiroNome = (quem: string): string => {
  const [nome = '', sobrenome = ''] = separar(quem.replace(/^~\s*/, ''));
  const inteiro = TRATAMENTO.test(nome) && sobrenome ? `${nome} ${sobrenome}` : nome; // "Dona Alzira"
  return /^\p{Lu}[\p{L}.'’ -]*$/u.test(inteiro) ? inteiro : '';
};
