/*
 * Publishes mount as the global SitePets, through which the features page places its pets.
 */
import type {} from '../page-globals.ts';
import { mount } from '../pets/site-pet.ts';

globalThis.SitePets = { mount };
