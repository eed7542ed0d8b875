import { chromiumShell } from '../../../desktop/shell/chromium.ts';
import { launch } from '../../../desktop/start/launch.ts';

const shell = chromiumShell({ root: 'dist/page', userData: 'nowhere', version: '1.2.3', headless: true });
process.on('SIGTERM', () => shell.quit());
process.on('disconnect', () => shell.quit()); // the tests are gone
process.on('message', async ({ id, script }: any) => {
  try {
    process.send!({ id, value: await shell.window()!.run(script) });
  } catch (e) {
    process.send!({ id, error: (e as Error).message });
  }
});
await (await launch(shell))?.();
shell.window()?.on('ready', () => process.send!('ready'));
