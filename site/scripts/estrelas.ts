/*
 * Sets out the stars, then writes the year, as soon as it loads.
 */
import { placeStars, writeYear } from '../furniture.ts';

placeStars();
writeYear();
