import type { Plugin } from 'esbuild';

export const WEBVIEW_MINIMO: number;
export const phoneModules: Plugin;
export const PHONE_DEFINES: Record<string, string>;
export function phonePage(page: string): string;
