import { mount } from '../pets/site-pet.ts';
import type {} from './page-globals.ts';

globalThis.SitePets = { mount };
