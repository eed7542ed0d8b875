/** What the data files have to say when they can't be read or written. */
export const data = {
  'settings.json ilegível e sem cópia guardada; não sobrescrevo':
    "settings.json can't be read and there is no copy of it; I won't write over it",
  'não consegui gravar settings.json': "couldn't save settings.json",
};
