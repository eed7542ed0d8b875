/** The last script of the page: mounts everything that is seen. */
import { createRoot } from 'react-dom/client';
import { App } from '../page/app.tsx';
import { brain, outside } from '../page/globals.ts';
import { createPage } from '../page/page.ts';

const data = outside.ZALMIR_DATA;
if (!data) throw new Error('ZALMIR_DATA is missing');
createRoot(document.getElementById('root')!).render(<App page={createPage(data, brain)} />);
