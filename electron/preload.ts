/** The road to the main process; the page's first script builds the rest on it. */
import { contextBridge, ipcRenderer } from 'electron';
import type { Transport } from '../desktop/bridge/bridge.ts';
import { createListeners } from '../desktop/bridge/page-listeners.ts';

const { hear, push } = createListeners();
ipcRenderer.on('push', (_event, name, value) => push(name, value));

const transport: Transport = {
  ask: (name, args) => ipcRenderer.invoke('ask', name, args),
  tell: (name, args) => ipcRenderer.send('tell', name, args),
  hear,
};
contextBridge.exposeInMainWorld('pevantoTransport', transport);
