/** A task is read again on other days. "me dá carona amanhã?", sent on a Thursday, asks for Friday: "me dá carona sexta?" */
import { palavra } from '../palavras.ts';

const AMANHA = palavra(
  '(?:(depois de )|(the day after ))?(?:(amanh[ãa]|amnh[ãa]?|amh)|tomorrow|tmrw|tmr|tmoro|tomoz|2mor(?:r?ow?)|2mrw|the m[ao]rra|the morn|kesho)',
  'gi',
);
const DIAS = 'domingo segunda terça quarta quinta sexta sábado'.split(' ');
const DAYS = 'Sunday Monday Tuesday Wednesday Thursday Friday Saturday'.split(' ');

export const comDiaCerto = (texto: string, dito: Date): string =>
  texto.replace(AMANHA, (_, depois?: string, after?: string, amanha?: string) => {
    const dia = (dito.getDay() + (depois || after ? 2 : 1)) % 7;
    return (amanha ? DIAS : DAYS)[dia]!;
  });
