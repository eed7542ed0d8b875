/** The English table: one file an area of the program, joined here. */
import { cloud } from './english/cloud.ts';
import { stored } from './english/stored.ts';

export const EN: Record<string, string> = { ...stored, ...cloud };
