/** In words taken over from somebody else, "my" is theirs and "your" the person's own: the list is read without the conversation. */
import { palavra, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, remetente, ultimaVez } from './conversa.ts';
import type { PartReading } from './leitura.ts';
import { semPrazo, TRATAMENTO } from './listas.ts';

const MEU = palavra('(?:[oa]s?\\s+)?(meu|minha|meus|minhas)\\s+(\\p{L}+(?:\\s+d[aeo]s?\\s+\\p{L}+)*)');
const SEU = palavra('(?:([oa]s?|aquel[ea]s?)\\s+)?(seus?|suas?|teus?|tuas?)(?=\\s+\\p{L})');
/** "levo seu vestido", "I'll give you your cake tin back": whoever is spoken to. */
const SEU_EN = palavra("(your)\\s+([\\p{L}'’-]+)");
const SEU_PT = palavra('(?<![oa]s?\\s)(seus?|suas?|teus?|tuas?)\\s+(\\p{L}+(?:\\s+d[aeo]s?\\s+\\p{L}+)*)');
/** "Hi Simone, …" */
const CUMPRIMENTO =
  /^(?:[Oo]i|[Oo]l[aá]|[Hh]i|[Hh]ey|[Hh]ello|[Dd]ear|(?:[Gg]ood )?(?:[Mm]orning|[Aa]fternoon|[Ee]vening)|[Bb]om dia|[Bb]oa (?:tarde|noite)),? (?!Pessoal|Gente|Galera|Todos|All|Team|Everyone|Guys)((?:(?:Dona|Seu|Mrs?|Ms|Dra?)\.? )?\p{Lu}\p{L}+)[,!:]/u;
const ARTIGO = new Map([
  ['meu', 'o'],
  ['minha', 'a'],
  ['meus', 'os'],
  ['minhas', 'as'],
]);

/** "te levo": "Levar na rodoviária para Lia" → "Levar Lia na rodoviária" */
const LEVAR_ALGUEM = /^(Levar|Buscar|Pegar|Acompanhar|Ajudar) ((?:n[oa]s?|em|ao?|à|até) .+) para (\p{Lu}\S*)$/u;

/** "Revisar minha apresentação", asked by Marcos → "Revisar a apresentação de Marcos"; "your part" → "my part" */
export function comDono<T extends PartReading>(lida: T, frase: string, linhas: Conversa, mensagem: string): T {
  const vez = ultimaVez(contextoParaModelo(linhas));
  const nome = primeiroNome(remetente(vez.at(-1))) || (CUMPRIMENTO.exec(mensagem)?.[1] ?? '');
  if (!lida.promessa || !lida.tarefa || !nome) return lida;
  const falas = vez.map(dito).join(' ').toLowerCase();
  const { texto, prazo } = semPrazo(lida.tarefa);
  /** Words that the other side said, and the message didn't. */
  const deles = (dita: string) => falas.includes(dita.toLowerCase()) && !frase.toLowerCase().includes(dita.toLowerCase());
  const proprias = lida.lingua === 'en' ? SEU_EN : SEU_PT;
  const deVoce = texto.replace(proprias, (dita, de: string, coisa: string) => {
    if (!frase.toLowerCase().includes(dita.toLowerCase())) return dita;
    return lida.lingua === 'en'
      ? `${nome}'s ${coisa}`
      : `${ARTIGO.get(
          de
            .toLowerCase()
            .replace(/^[st]eu/, 'meu')
            .replace(/^[st]ua/, 'minha'),
        )} ${coisa} de ${nome}`;
  });
  const trocada = lida.lingua === 'en' ? emIngles(deVoce, nome, deles) : emPortugues(deVoce, nome, deles).replace(LEVAR_ALGUEM, '$1 $3 $2');
  return trocada === texto ? lida : { ...lida, tarefa: semNomeDuasVezes(trocada, nome) + prazo };
}

type Deles = (dita: string) => boolean;

const emIngles = (texto: string, nome: string, deles: Deles): string =>
  texto
    .replace(palavra("(my|your)\\s+([\\p{L}'’-]+)"), (dita, de: string, coisa: string) =>
      deles(dita) ? `${de.toLowerCase() === 'my' ? `${nome}'s` : 'my'} ${coisa}` : dita,
    )
    .replace(palavra('(?:of|at) (?:yours|mine)'), (dita) => (deles(dita) ? '' : dita))
    .replace(/\s+/g, ' ')
    .trim();

const emPortugues = (texto: string, nome: string, deles: Deles): string =>
  texto
    .replace(new RegExp(SEU.source, 'giu'), (dita, antes: string | undefined, de: string) => {
      if (!deles(dita)) return dita;
      if (/^aquel/i.test(antes ?? '')) return antes!; // "aquele seu livro" is the person's own
      const meu = /^[st]eu/i.test(de) ? 'meu' : 'minha';
      return [antes, de.endsWith('s') ? `${meu}s` : meu].filter(Boolean).join(' ');
    })
    .replace(MEU, (dita, de: string, coisa: string) => (deles(dita) ? `${ARTIGO.get(de.toLowerCase())} ${coisa} de ${nome}` : dita));

/** "Emprestar o livro de Ana para Ana" */
const semNomeDuasVezes = (texto: string, nome: string): string => {
  const fim = new RegExp(`\\s(?:para|for|to)\\s+${nome}$`, 'u');
  return texto.replace(fim, '').includes(nome) ? texto.replace(fim, '') : texto;
};

const primeiroNome = (quem: string): string => {
  const [nome = '', sobrenome = ''] = separar(quem.replace(/^~\s*/, ''));
  const inteiro = TRATAMENTO.test(nome) && sobrenome ? `${nome} ${sobrenome}` : nome; // "Dona Alzira"
  return /^\p{Lu}[\p{L}.'’ -]*$/u.test(inteiro) ? inteiro : '';
};
