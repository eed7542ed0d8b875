/** A sent message read by the cloud model as the radar does it, with the web service's handler inside this process. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createCloudReader } from '../../desktop/radar/cloud.ts';
import captureHandler from '../../proxy/api/capture.ts';
import type { ServiceResponse } from '../../proxy/lib/http.ts';
import { installedData } from '../installed.ts';

export const chaveDaNuvem = (env: NodeJS.ProcessEnv) =>
  readFileSync(env.GEMINI_KEY_FILE || join(installedData(env), 'gemini-key.txt'), 'utf8').trim();

/** Each message costs a call, paid by whoever owns the key; `GEMINI_API_KEY` must hold it. */
export function criarNuvem(quemResponde: string) {
  let chamadas = 0;
  const leitor = createCloudReader({
    log: () => {},
    count: () => {},
    clock: () => 0,
    random: () => 1, // no second opinion
    async captureShot(body) {
      captureHandler._resetRateLimitForTests();
      chamadas++;
      let status = 200;
      let resposta: any;
      const res: ServiceResponse = {
        setHeader: () => {},
        status(codigo) {
          status = codigo;
          return res;
        },
        json: (corpo) => {
          resposta = corpo;
        },
        end: () => {},
      };
      await captureHandler({ method: 'POST', headers: { 'x-forwarded-for': `198.51.100.${chamadas % 250}` }, body }, res);
      if (status !== 200) throw new Error(`${quemResponde} respondeu ${status} ${JSON.stringify(resposta)}`);
      return resposta;
    },
  });

  /** The person's own tasks, with the names put back. */
  return async (text: string, context: string[], pessoa: string, confidence: 'high' | 'medium'): Promise<string[]> => {
    leitor.forgetCalls();
    const { tasks } = await leitor.read({ text, context, eventType: 'PROMISE', confidence, reason: '' }, pessoa);
    return tasks.map((tarefa) => tarefa.text);
  };
}
