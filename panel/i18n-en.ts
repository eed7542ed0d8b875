/** The English table: one file an area of the program, joined here. */
import { stored } from './english/stored.ts';

export const EN: Record<string, string> = { ...stored };
