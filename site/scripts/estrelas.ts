import { placeStars } from '../furniture.ts';

placeStars();
