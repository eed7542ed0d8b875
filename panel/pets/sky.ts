/** The hour and the hemisphere that a pet lives in. */

export const lateNight = (time: Date | number = Date.now()) => lunaHour(time) === 'rest';

export type HourBand = 'morning' | 'afternoon' | 'night' | 'rest';
export function lunaHour(date: Date | number = Date.now()): HourBand {
  const hour = new Date(date).getHours();
  if (hour < 5 || hour >= 23) return 'rest';
  return hour < 12 ? 'morning' : hour < 18 ? 'afternoon' : 'night';
}

/** Time zones south of the equator; "*" takes any rest. */
const SOUTH: Record<string, string> = {
  America: `Sao_Paulo Argentina/* Buenos_Aires Cordoba Catamarca Jujuy Mendoza Santiago Punta_Arenas Montevideo Asuncion La_Paz
    Lima Guayaquil Bahia Recife Fortaleza Maceio Belem Santarem Manaus Cuiaba Campo_Grande Porto_Velho Rio_Branco Eirunepe
    Noronha Araguaina`,
  Australia: '*',
  Antarctica: '*',
  Pacific: `Auckland Chatham Fiji Tongatapu Apia Noumea Efate Port_Moresby Guadalcanal Tahiti Rarotonga Pago_Pago Easter
    Galapagos Norfolk Nauru Funafuti Wallis Fakaofo Niue Pitcairn Gambier Marquesas Bougainville`,
  Africa: `Johannesburg Maputo Harare Lusaka Windhoek Gaborone Maseru Mbabane Lubumbashi Luanda Kinshasa Brazzaville
    Dar_es_Salaam Nairobi Kigali Bujumbura Blantyre`,
  Indian: 'Antananarivo Mauritius Reunion Mayotte Comoro Kerguelen Chagos',
  Atlantic: 'St_Helena South_Georgia Stanley',
  Asia: 'Jakarta Makassar Jayapura Dili',
};
export const FUSO_SUL = new RegExp(
  `^(?:${Object.entries(SOUTH)
    .map(([area, places]) => `${area}/(?:${places.split(/\s+/).join('|').replaceAll('*', '.*')})`)
    .join('|')})$`,
);

/** Known from the time zone's name alone: no place is asked for. */
export const luaNoSul = () => {
  try {
    south ??= FUSO_SUL.test(Intl.DateTimeFormat().resolvedOptions().timeZone ?? '');
  } catch {}
  return south ?? false;
};
let south: boolean | undefined; // asked for at the first Moon: it takes a while

/** The lunar phase as the Moon is seen from here: south of the equator her other side is lit. */
export const luzDaLua = (phase: number, south = luaNoSul()) => (south ? (1 - phase) % 1 : phase);
