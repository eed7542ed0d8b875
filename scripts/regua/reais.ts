/** The developer's own reviewed captures: real messages, so no text of them is ever printed or kept in the project. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { installedData } from '../installed.ts';

export interface CapturaRevisada {
  origin: 'commitment-radar';
  evidence: string;
  reviewStatus: 'accepted' | 'rejected';
  text?: string;
  person?: string;
}

export const livroDeCompromissos = (env: NodeJS.ProcessEnv) => env.PEVANTO_COMMITMENTS || join(installedData(env), 'commitments.json');

export function capturasRevisadas(arquivo: string): CapturaRevisada[] {
  const { commitments = [] } = JSON.parse(readFileSync(arquivo, 'utf8'));
  return commitments.filter(
    (c: any) => c?.origin === 'commitment-radar' && c.evidence && (c.reviewStatus === 'accepted' || c.reviewStatus === 'rejected'),
  );
}
