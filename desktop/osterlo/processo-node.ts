/** Starts the model's process under plain Node.js; another host may bring its own starter of the same form. */
import { fork } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import type { StartProcess } from './processo.ts';

/** By default the worker's bundle beside the program's; a path, as Electron starts itself anew when given a URL. */
export const nodeProcess =
  (modulo = fileURLToPath(new URL('./worker.js', import.meta.url))): StartProcess =>
  () => {
    const filho = fork(modulo, [], {
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
      execArgv: [],
      env: {
        ...process.env,
        ELECTRON_RUN_AS_NODE: '1', // there the program file is the whole program
        ORT_DISABLE_TELEMETRY: '1', // a library on Windows sees only what stands here before it starts
      },
    });
    // A process that couldn't start says so by 'error' alone.
    const saiu = new Set<(codigo: number | null) => void>();
    let acabou = false;
    const acabar = (codigo: number | null) => {
      if (acabou) return;
      acabou = true;
      for (const f of saiu) f(codigo);
    };
    filho.on('exit', acabar);
    filho.on('error', () => {
      if (!filho.pid) acabar(-1);
    });
    return {
      pid: filho.pid,
      postMessage: (pedido) => filho.send(pedido, () => {}), // one that died meanwhile tells so by its exit
      kill: () => filho.kill('SIGKILL'),
      on: (evento: string, f: any) => (evento === 'exit' ? saiu.add(f) : filho.on(evento, f)),
    };
  };
