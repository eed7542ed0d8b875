/** The last script of the page: mounts everything that is seen. */
import { createRoot } from 'react-dom/client';
import { App } from '../page/app.tsx';
import { brain, outside } from '../page/globals.ts';
import { guardPresses } from '../page/one-press.ts';
import { createPage } from '../page/page.ts';

const data = outside.ZALMIR_DATA;
if (!data) throw new Error('ZALMIR_DATA is missing');
guardPresses();
createRoot(document.getElementById('root')!).render(<App page={createPage(data, brain)} />);
