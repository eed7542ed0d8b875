/**
 * The model folder's verb table: word form → infinitive or base form. People can type "constructor",
 * so only a record's own keys count.
 */
export type Verbos = Readonly<Record<string, unknown>> | ReadonlyMap<string, string>;

export function formaDe(verbos: Verbos | null | undefined, palavra: string): string {
  if (!verbos) return '';
  const valor = verbos instanceof Map ? verbos.get(palavra) : Object.hasOwn(verbos, palavra) ? (verbos as any)[palavra] : '';
  return typeof valor === 'string' ? valor : '';
}

const conhecidos = new WeakMap<object, ReadonlySet<string>>();
/** Every infinitive that the table knows. */
export function infinitivosDe(verbos: Verbos | null | undefined): ReadonlySet<string> {
  if (!verbos) return new Set();
  let lista = conhecidos.get(verbos);
  if (!lista) {
    const valores = verbos instanceof Map ? [...verbos.values()] : Object.values(verbos);
    lista = new Set(valores.filter((v) => typeof v === 'string'));
    conhecidos.set(verbos, lista);
  }
  return lista;
}
