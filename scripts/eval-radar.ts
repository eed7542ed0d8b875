// Tries the web service's radar prompt on messages that are easily read wrongly; each costs a call of the cloud model.
// Run it three times: one failure alone is chance, the same one again is the prompt's. `npm run eval:radar`

import captureHandler from '../proxy/api/capture.ts';
import { answerText, GEMINI_API, modelBody, modelPath } from '../proxy/lib/model.ts';
import { fillPrompt } from '../proxy/lib/prompt.ts';
import { chaveDaNuvem } from './regua/nuvem.ts';

/**
 * A case passes when no forbidden pattern matches, each demanded one does, and checar returns
 * nothing. The patterns see the texts of all tasks joined by " | ", not one task at a time.
 */
interface RadarPromptCase {
  id: string;
  clip: string;
  /**
   * Oldest first, since only the last four lines reach the prompt.
   */
  context: string[];
  /**
   * Reaches the prompt only as a placeholder such as [PESSOA_1]; other text is replaced by an
   * empty string.
   */
  recipient?: string;
  /**
   * A pattern anchored at both ends matches only when its task is the sole one:
   * /^\s*imprimir\s*$/i finds "Imprimir", but not "Imprimir | Levar".
   */
  proibido?: RegExp[]; // in no task
  /**
   * Each has to match somewhere in the joined texts; it needn't be in every task.
   */
  exigido?: RegExp[];
  /**
   * Gets the tasks as parsed, for what a text pattern can't tell: their number, ownership or kind.
   */
  checar?: (tarefas: any[]) => string | undefined; // what is wrong with the answer
}

/** Invented messages with placeholders for names, as the service gets them. */
const CASOS: RadarPromptCase[] = [
  {
    id: 'condicao-nao-e-acao',
    clip: 'assim que o cartório abrir eu levo a procuração',
    context: [],
    proibido: [/\babrir\b/i, /\bver se o cartório\b/i],
    exigido: [/procura[çc][ãa]o/i],
  },
  {
    id: 'palavra-inventada',
    clip: 'vou deixar o crachá na rec',
    context: [],
    proibido: [/recrea/i, /receita/i],
  },
  {
    id: 'objeto-trocado',
    clip: 'te devolvo a maquete amanhã',
    context: ['[PESSOA_1]: e o projetor, ficou bom?'],
    proibido: [/projetor/i],
    exigido: [/maquete/i],
  },
  {
    id: 'pronome-com-nome-na-conversa',
    clip: 'vou avisar ela do novo horário',
    context: ['[PESSOA_1]: a [PESSOA_2] ainda acha que é às 9', 'You: putz'],
    proibido: [/\bavisar ela\b/i, /\bela\b/i],
    exigido: [/PESSOA_2/],
  },
  {
    id: 'verbo-sem-objeto',
    clip: 'vou imprimir',
    context: ['[PESSOA_1]: faltam os convites da formatura'],
    proibido: [/^\s*imprimir\s*$/i],
  },
  {
    id: 'frase-cortada',
    clip: 'amanhã eu entrego o inventár',
    context: ['[PESSOA_1]: tudo certo por aí?', 'You: amanhã eu entrego o inventário do depósito'],
    proibido: [/invent[áa]r\b/i],
    exigido: [/invent[áa]rio/i],
  },
  {
    id: 'promessa-de-outro',
    clip: 'o [PESSOA_1] vai trazer a escada no sábado',
    context: [],
    // Looks at the first task alone. No task is fine, and either mark is enough: kind "delegated"
    // passes whatever the ownership says.
    checar: ([tarefa]) =>
      !tarefa || tarefa.ownership === 'them' || tarefa.kind === 'delegated'
        ? undefined
        : `ownership ${tarefa.ownership}, kind ${tarefa.kind}`,
  },
  {
    id: 'lazer',
    clip: 'hoje à noite eu vou maratonar aquela série',
    context: [],
    checar: (tarefas) => (tarefas.length ? 'lazer virou tarefa' : undefined),
  },
  { id: 'prazo-dito', clip: 'te mando a planta do térreo até quinta', context: [], recipient: '[PESSOA_1]', exigido: [/quinta/i] },
  {
    id: 'duas-acoes',
    clip: 'vou fechar a folha de ponto e depois reservo o auditório',
    context: [],
    exigido: [/folha/i],
    // The two actions may be merged into one task or split into up to three; 0 or 4 fail.
    checar: ({ length }) => (length >= 1 && length <= 3 ? undefined : `${length} tarefas`),
  },
  {
    id: 'pergunta',
    clip: 'você consegue revisar a ata hoje?',
    context: [],
    // A task is tolerated as long as none is owned by "me"; an empty list passes as well.
    checar: (tarefas) => (tarefas.some(({ ownership }) => ownership === 'me') ? 'pergunta virou tarefa minha' : undefined),
  },
  {
    id: 'grupo',
    clip: 'pode deixar que eu levo o banner',
    context: ['Grupo: Comissão da feira', '[PESSOA_1]: quem leva o banner?'],
    recipient: '[GRUPO_1]',
    exigido: [/banner/i],
  },
];

/**
 * Runs the cases one after another and returns 0 when all pass, otherwise 1. A failed case is
 * logged and the rest still run.
 */
export async function main(
  _args: string[] = [],
  { env = process.env, log = console.log as (linha: string) => unknown } = {},
): Promise<number> {
  const chave = chaveDaNuvem(env);
  let passaram = 0;
  for (const caso of CASOS) {
    const { tarefas, erro } = await rodar(montarPrompt(caso), chave, env);
    const textos = tarefas.map((tarefa) => String(tarefa?.text ?? '')).join(' | ');
    // An error from the call counts as a problem of its own. Without it, a failed call would pass
    // wherever nothing is demanded, as its task list is empty and no forbidden pattern can match.
    const problemas = [
      ...(caso.proibido ?? []).filter((forma) => forma.test(textos)).map((forma) => `apareceu ${forma}`),
      ...(caso.exigido ?? []).filter((forma) => !forma.test(textos)).map((forma) => `faltou ${forma}`),
      caso.checar?.(tarefas),
      erro,
    ].filter(Boolean);
    if (!problemas.length) passaram++;
    log(`${problemas.length ? 'FALHOU' : '  OK  '}  ${caso.id}`);
    log(`        clip: ${JSON.stringify(caso.clip.slice(0, 70))}`);
    log(`        saiu: ${tarefas.length ? JSON.stringify(textos) : '(nenhuma tarefa)'}`);
    for (const problema of problemas) log(`        -> ${problema}`);
  }
  log(`\n${passaram} de ${CASOS.length} casos reais passam`);
  return passaram === CASOS.length ? 0 : 1;
}

/**
 * Fills the prompt that the capture handler itself holds, so a change there is what gets tried
 * here. The signal is the same for each case, so only clip, context and recipient vary.
 */
function montarPrompt({ clip, context, recipient = '' }: RadarPromptCase): string {
  return fillPrompt(captureHandler._radarPrompt, {
    SIGNAL: JSON.stringify({ eventType: 'PROMISE', reason: 'explicit-action', confidence: 'high' }),
    RECIPIENT: /^\[[A-Z]+_\d+\]$/.test(recipient) ? recipient : '',
    CONTEXT: context.slice(-4).join('\n'),
    CLIP: clip,
  });
}

/**
 * An HTTP error status or an unreadable answer comes back as erro with no tasks, which fails that
 * one case. A fetch that rejects, such as with no network, isn't caught and ends the whole run.
 */
async function rodar(prompt: string, chave: string, env: NodeJS.ProcessEnv): Promise<{ tarefas: any[]; erro?: string }> {
  // The schema too is the handler's own, so the answer is held to the same shape as in the
  // service.
  const resposta = await fetch(GEMINI_API + modelPath(env.GEMINI_MODEL, chave), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(modelBody({ parts: [{ text: prompt }], temperature: 0.2, schema: captureHandler._captureSchema })),
  });
  if (!resposta.ok) return { tarefas: [], erro: `HTTP ${resposta.status}` };
  const texto = answerText(await resposta.json());
  try {
    // Valid JSON without a tasks array reads as no tasks and no error. A bare null can't be
    // destructured, so it throws and is reported below as invalid.
    const { tasks } = JSON.parse(texto);
    return { tarefas: Array.isArray(tasks) ? tasks : [] };
  } catch {
    // The raw text goes along, so the log shows what the model wrote instead.
    return { tarefas: [], erro: `json invalido ${texto}` };
  }
}
