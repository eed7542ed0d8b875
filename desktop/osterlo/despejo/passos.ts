/** The way from the network's marks to the things of a dump. Each step answers one question about them, and has a file of its own. */
import { semApartes } from './apartes.ts';
import type { Coisa, Despejo, Passo } from './coisa.ts';
import { comQuando } from './de-que-dia.ts';
import { deQuem } from './de-quem.ts';
import { semFeitas } from './ja-feitas.ts';
import { coisasMarcadas } from './onde-comeca.ts';
import { comQuaseVistas } from './quase-vistas.ts';
import { comRotulo } from './rotulos.ts';
import { semCabecalhos } from './titulos.ts';

const PASSOS: Passo[] = [
  coisasMarcadas, // Which words are one thing? "ligar pro banco pagar a luz" → two
  comQuaseVistas, // What did the network overlook? "não paguei o jardineiro ainda" → "pagar o jardineiro"
  semCabecalhos, // Is it a heading? "MERCADO" over "leite" → only the milk
  comRotulo, // What is it about? "Elevador: [cobrar a empresa]" → one thing, with its label
  semApartes, // Is this only said of the thing before? "o laudo, [ela precisa] até sexta" → only the report
  comQuando, // Whose day is this? "sexta: dentista 14h, levar a Ana" → both on Friday
  deQuem, // Whose thing is it? "o técnico vem sábado 8h" → the person's own
  semFeitas, // Is it done already, or was it never to do? "luz, já paguei" → nothing
];

export const lerCoisas = (d: Despejo): Coisa[] => PASSOS.reduce<Coisa[]>((coisas, passo) => passo(coisas, d), []);
