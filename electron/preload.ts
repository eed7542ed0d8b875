/** The road to the main process; the page's first script builds the rest on it. */
import { contextBridge, ipcRenderer } from 'electron';
import type { Transport } from '../desktop/bridge/bridge.ts';

const transport: Transport = {
  ask: (name, args) => ipcRenderer.invoke('ask', name, args),
  tell: (name, args) => ipcRenderer.send('tell', name, args),
  hear(name, f) {
    const heard = (_event: unknown, pushed: string, value: unknown) => {
      if (pushed === name) f(value);
    };
    ipcRenderer.on('push', heard);
    return () => void ipcRenderer.off('push', heard);
  },
};
contextBridge.exposeInMainWorld('pevantoTransport', transport);
