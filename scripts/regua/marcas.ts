/** Texts whose parts are marked by signs around them, as the models are trained on. */
export interface Marca {
  sinal: string; // that opens it
  ini: number;
  fim: number;
  dito: string; // without the marks in it
}
export interface Marcado {
  texto: string;
  marcas: Marca[];
}

/** "[pagar a luz ^hoje^]" → its text, and where what stands; inner marks come first. What `padrao` finds without a group is plain text. */
export function semMarcas(marcado: string, padrao: RegExp): Marcado {
  const marcas: Marca[] = [];
  let [texto, ate] = ['', 0];
  for (const m of marcado.matchAll(padrao)) {
    const marcada = m.slice(1).find(Boolean);
    texto += marcado.slice(ate, m.index);
    const ini = texto.length;
    const dentro = marcada ? semMarcas(marcada, padrao) : { texto: m[0], marcas: [] };
    const dito = dentro.marcas.reduceRight((resto, { ini, fim }) => resto.slice(0, ini) + resto.slice(fim), dentro.texto);
    texto += dentro.texto;
    marcas.push(...mover(dentro.marcas, ini));
    if (marcada) marcas.push({ sinal: m[0][0]!, ini, fim: texto.length, dito });
    ate = m.index + m[0].length;
  }
  return { texto: texto + marcado.slice(ate), marcas };
}

export const mover = (marcas: readonly Marca[], por: number): Marca[] =>
  marcas.map((marca) => ({ ...marca, ini: marca.ini + por, fim: marca.fim + por }));
