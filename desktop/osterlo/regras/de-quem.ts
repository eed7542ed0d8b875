/** In words taken over from somebody else, "my" is theirs and "your" the person's own: the list is read without the conversation. */
import { escapar, palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, outroLado } from './conversa.ts';
import { ehTarefa, type PartReading } from './leitura.ts';
import { semPrazo, TRATAMENTO } from './listas.ts';

/** "guarda-chuva", "pull request", "chave da porta" */
const NOME = '(?!(?:pr[ao]|para|com|em|que|junto|[dn][aeo])(?!\\p{L}))\\p{L}[\\p{L}-]*';
const COISA_PT = `${NOME}(?:\\s+(?!para|sobre)\\p{Ll}{4,})?(?:\\s+d[aeo]s?\\s+(?!(?:dia|hoje|amanh[ãa]|s[áa]bado|domingo|segunda|terça|quarta|quinta|sexta)(?!\\p{L}))${NOME})*`;
/** "uma caixa minha pra tia" */
const MEU_NO_FIM = /(?<=\p{L}) (?:meu|minha)s?(?=$| (?:pr[ao]|para|com|em|n[ao])(?!\p{L}))/giu;
/** "seu Antônio" is a man. */
const SENHOR = '(?!\\p{Lu}\\p{Ll})';
const MEU = palavra(`(?:((?:[dn]|pel|pr|a)?[oa]s?)\\s+)?(meu|minha)(s?)\\s+(${COISA_PT})`, 'gi');
const SEU = palavra(`(?:((?:[dn]|pel|pr|a)?[oa]s?)\\s+)?([SsTt]eu|[SsTt]ua)(s?)\\s+(${SENHOR}${COISA_PT})`, 'g');
const SEU_DELES = palavra(`([SsTt]eu|[SsTt]ua)(s?)(?=\\s+${SENHOR}\\p{L})`, 'g');
const YOUR = palavra('your|ur', 'gi');
/** "Hi Simone, …" */
const CUMPRIMENTO =
  /^(?:[Oo]i|[Oo]l[aá]|[Hh]i|[Hh]ey|[Hh]ello|[Dd]ear|[Bb]om dia|[Bb]oa (?:tarde|noite)),? (?!Pessoal|Gente|Galera|Todos|All|Team|Everyone|Guys)((?:(?:Dona|Seu|Mrs?|Ms|Dra?)\.? )?\p{Lu}\p{L}+)[,!:]/u;

/** "Revisar minha apresentação", asked by Marcos → "Revisar a apresentação de Marcos"; "your part" → "my part" */
export function comDono<T extends PartReading>(lida: T, frase: string, linhas: Conversa): T {
  const nome = primeiroNome(lida.quemPediu || outroLado(linhas)) || (CUMPRIMENTO.exec(frase)?.[1] ?? '');
  if (!ehTarefa(lida)) return lida;
  if (!nome)
    return lida.lingua === 'en' && contextoParaModelo(linhas).length ? { ...lida, tarefa: lida.tarefa.replace(YOUR, 'their') } : lida; // of somebody in the group
  const falas = contextoParaModelo(linhas).map(dito).join(' ').toLowerCase();
  const minhas = (dita: string) => frase.toLowerCase().includes(dita.toLowerCase());
  const deles = (dita: string) => falas.includes(dita.toLowerCase()) && !minhas(dita);
  const { texto, prazo } = semPrazo(lida.tarefa);
  const deNome = (vale: typeof minhas) => (dita: string, artigo: string | undefined, de: string, s: string, coisa: string) =>
    vale(dita) ? `${artigo ?? (/a$/i.test(de) ? 'a' : 'o') + s} ${coisa} de ${nome}` : dita;
  const dono =
    lida.lingua === 'en'
      ? texto.replace(YOUR, `${nome}'s`)
      : texto
          .replace(MEU, deNome(deles))
          .replace(MEU_NO_FIM, (dita) => (deles(dita.trim()) ? ` de ${nome}` : dita))
          .replace(SEU, deNome(minhas))
          .replace(SEU_DELES, (dita, de: string, s: string) => (deles(dita) ? `${/a$/i.test(de) ? 'minha' : 'meu'}${s}` : dita))
          .replace(/(?<=^\S+ )de (?=[oa]s? )/, 'd'); // "Cuidar de meu pedido"
  return dono === texto ? lida : { ...lida, tarefa: semNomeDuasVezes(dono, nome) + prazo };
}

/** "Emprestar o livro de Ana para Ana" */
const semNomeDuasVezes = (texto: string, nome: string): string => {
  const fim = new RegExp(`\\s(?:para|for|to)\\s+${escapar(nome)}$`, 'u');
  return texto.replace(fim, '').includes(nome) ? texto.replace(fim, '') : texto;
};

const TITLE = /^(?:mrs?|ms|miss|uncle|aunt|auntie|coach|rev|sister)\.?$/i;
const primeiroNome = (quem: string): string => {
  const [nome = '', sobrenome = ''] = separar(quem);
  const inteiro = (TRATAMENTO.test(nome) || TITLE.test(nome)) && sobrenome ? `${nome} ${sobrenome}` : nome; // "Dona Alzira"
  return /^\p{Lu}[\p{L}.'’ -]*$/u.test(inteiro) ? inteiro : '';
};
