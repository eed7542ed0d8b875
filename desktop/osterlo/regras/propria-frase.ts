/** A promise that the model is sure of needs no verb: "os salgados ficam na minha conta" is the task as it stands. */
import { aparar, maiuscula, separar } from '../palavras.ts';
import { type Conversa, contextoParaModelo, dito, quemPediu, ultimaVez } from './conversa.ts';
import { type PartReading, textoDe } from './leitura.ts';
import { semSaudacao } from './limpeza.ts';
import { NAO_E_COISA } from './listas.ts';
import { recusa } from './recusas.ts';

const SEGURA = 0.9;
/** Alone and with the conversation. */
const ACEITA = 0.8;
const MEIO_CERTA = 0.5;
const MAIS_LONGA = 18; // words
/** "Mundico, traz camarão" */
const CHAMADO = /^\p{Lu}\p{Ll}+, (?=\p{Ll})/u;
/** "quem vai no almoço?" */
const QUEM_VAI = /^quem vai ((?:n[oa]|ao|à) .+?)\?*$/i;
const PONTAS = /[\s,.!:;-]/;
/** "sorry about the poster, doing it tonight" marks no thing, but says it. */
const DIZ_O_BASTANTE = 7;

/** "[no worries I'll] let the landlord know" */
const ABERTURA =
  /^(?:(?:ok(?:ay)?|sure(?: thing)?|no (?:worries|problem|probs?)|yeah|yep|yes|alright|cool|beleza|blz|fechado|combinado|tranquilo|certo|tá|sim)[\s,.!-]+)*(?:(?:i['’]?ll|i will|i['’]?m (?:gonna|going to)|gonna|vou)\s+)?/i;

export function comAPropriaFrase<T extends PartReading>(lida: T, frase: string, linhas?: Conversa): T {
  if (lida.promessa) return lida;
  const { objeto = [], prazo: quando = [] } = lida.partes ?? {};
  const temCoisa = objeto.some((coisa) => !NAO_E_COISA.has(textoDe(coisa).toLowerCase()));
  const aceito = temCoisa ? '' : pedidoAceito(lida, linhas);
  const [prazo = ''] = quando.map(textoDe);
  const comPrazo = prazo && ` (${prazo})`;
  if (aceito) return { ...lida, promessa: true, tarefa: aceito + comPrazo, contextLines: 1, quemPediu: quemPediu(linhas) };

  const dizAlgo = temCoisa || separar(frase).length >= DIZ_O_BASTANTE;
  const segura = Math.max(lida.confianca, lida.certeza ?? 0) >= SEGURA;
  if (!dizAlgo || !segura || recusa(frase, { ...lida, promessa: true })) return lida;
  const dita = separar(semSaudacao(frase).replace(ABERTURA, '')).slice(-MAIS_LONGA).join(' ');
  const semPrazo = aparar(prazo && dita.endsWith(prazo) ? dita.slice(0, -prazo.length) : dita, PONTAS);
  return { ...lida, promessa: true, tarefa: maiuscula(semPrazo) + comPrazo };
}

/** "on it" to "trash day": what was said to the person is the task as it stands. */
function pedidoAceito({ confianca, certeza = 0, partes }: PartReading, linhas: Conversa): string {
  const ditas = separar((ultimaVez(contextoParaModelo(linhas)).map(dito).at(-1) ?? '').replace(CHAMADO, '').replace(QUEM_VAI, 'ir $1'));
  const soAceita = !partes?.acao.length; // "that's my job for this evening"
  if (certeza < ACEITA || confianca < (soAceita ? MEIO_CERTA : ACEITA) || ditas.length < 2) return '';
  return maiuscula(aparar(ditas.slice(0, MAIS_LONGA).join(' '), PONTAS));
}
