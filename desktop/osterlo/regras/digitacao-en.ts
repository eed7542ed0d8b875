import { conjunto } from '../palavras.ts';

/** Words that only English writes; "me" counts, although Portuguese has it too. */
export const SO_EN = conjunto(`
  the i i'm i'll i've i'd you you're your will would should could can't don't won't it it's is are was were be been have has had this that
  these those with for of and or but we we'll they he she his her my me our us what when where which who how please thanks thank just about
  from by on at if not get send let know sure okay tomorrow today tonight morning later soon`);
