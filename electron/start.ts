/** The program as people install it. */
import { app } from 'electron';
import { launch } from '../desktop/start/launch.ts';
import { electronShell } from './shell.ts';

const shell = electronShell();
// Electron waits for this module before it gets ready: what must come before is awaited here, the rest can't be.
const begin = await launch(shell, undefined, { appFolder: app.isPackaged ? app.getAppPath() : '' });
begin?.().catch((e) => {
  console.error(e);
  app.exit(1);
});
