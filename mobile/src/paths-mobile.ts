/** In place of the desktop's `paths`. */
export const DATA_DIR = '/data';
export const APP_DIR = '/';
export const helperPath = (name: string): string => `/${name}`;
