// Writes a verb list, form → base, for models trained on the batches in lotes/: `node ml/ingles/verbos_en.mjs OUT.json`.
// The shipped list is longer: ml/modelo/verb_files.py writes it, from the lists below and its own.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

/**
 * Resolved from this module, so the script runs from any folder. The closing slash matters:
 * without it, file names would resolve beside the folder instead of inside it.
 */
const LOTES = new URL('./lotes/', import.meta.url);

/** Verbs that the task rules must know even when no batch used them. */
const EXTRA = `
  call email text message ring phone remind ask tell help meet invite notify thank brief contact update reply respond answer follow sort handle
  take look check confirm review read sign approve prepare print scan upload download share forward return give show pass hand lend drop pick
  fix finish start draft edit send book schedule cancel move order buy pay collect deliver test try chase nudge loop cover swap file submit
  renew clean wash cook walk bake mow kick turn focus film record compress finalise finalize organise organize post launch research create
  design add remove join explain translate publish wrap compile type shorten attach remember narrate sketch brainstorm rerun rename install
  restart reboot repair replace paint tidy iron feed water plant vacuum mop host arrange announce judge vote search google summarize summarise
  outline proofread`
  .trim()
  .split(/\s+/);

/** Forms that the regular rules don't give. */
const IRREGULARES = `
  cut | let | put | read | set | shut | hit | split | quit | upset | be am is are was were been being | bring brought | buy bought
  catch caught | come came | do does did done doing | draw drew drawn | drive drove driven | eat ate eaten | find found
  forget forgot forgotten | get got gotten getting | give gave given | go went gone goes | have has had | hear heard | hold held | keep kept
  know knew known | lay laid | lead led | leave left | lend lent | lose lost | make made | meet met | pay paid | ring rang rung
  run ran running | say said | see saw seen | sell sold | send sent | show shown | sit sat | speak spoke spoken | spend spent | stand stood
  swing swung | take took taken | teach taught | tell told | think thought | throw threw thrown | understand understood | wake woke woken
  wear wore worn | win won | write wrote written | sweep swept | sleep slept | feed fed | fly flew flown | grab grabbed grabbing
  plan planned planning | drop dropped dropping | ship shipped shipping | chat chatted chatting | submit submitted submitting
  swap swapped swapping | stop stopped stopping | prep prepped prepping | jot jotted jotting | ping pinged pinging | pop popped popping`
  .trim()
  .split(/\s*[|\n]\s*/)
  .map((linha) => linha.split(' '));

/**
 * Collects the verbs of the items in the radar batches, repeats included. Case and spacing are
 * evened out first, so " Follow  Up" becomes "follow up"; what then holds a digit or an accent is
 * dropped. A line that isn't JSON ends the run.
 */
function verbosDosLotes() {
  const arquivos = readdirSync(LOTES).filter((nome) => nome.startsWith('radar'));
  const linhas = arquivos.sort().flatMap((nome) => readFileSync(new URL(nome, LOTES), 'utf8').split('\n'));
  return linhas
    .filter((linha) => linha.trim())
    .flatMap((linha) => JSON.parse(linha).items ?? [])
    .map((item) =>
      String(item?.verb ?? '')
        .trim()
        .toLowerCase()
        .replace(/\s+/g, ' '),
    )
    .filter((verbo) => /^[a-z][a-z' -]*$/.test(verbo));
}

/**
 * Gives the -s, -ed and -ing forms by spelling alone: "carry" gives carries, carried, carrying;
 * "bake" gives bakes, baked, baking; "agree" keeps its double e in agreeing. Final consonants
 * aren't doubled, so "planned" has to come from IRREGULARES.
 */
function regulares(base) {
  const y = /[^aeiou]y$/.test(base) && `${base.slice(0, -1)}i`;
  return [
    y ? `${y}es` : base + (/(?:s|sh|ch|x|z|o)$/.test(base) ? 'es' : 's'),
    y ? `${y}ed` : `${base.replace(/e$/, '')}ed`,
    `${/[^e]e$/.test(base) ? base.slice(0, -1) : base}ing`,
  ];
}

/**
 * The only argument is the file to write; without it the script stops before reading any batch.
 */
const [saida] = process.argv.slice(2);
if (!saida) {
  console.error('usage: node ml/ingles/verbos_en.mjs <out.json>');
  process.exit(2);
}
/**
 * Maps each base to the particles seen with it. A verb that stands in both lists gets one entry,
 * and the sets start empty because only the batches bring particles.
 */
const bases = new Map([...EXTRA, ...IRREGULARES.map(([base]) => base)].map((base) => [base, new Set()]));
for (const verbo of verbosDosLotes()) {
  // Only the first word is the verb: "follow up" adds "up" to `follow`, and a verb that neither
  // list has gets its entry here.
  const [base, ...particula] = verbo.split(' ');
  if (!bases.has(base)) bases.set(base, new Set());
  if (particula.length) bases.get(base).add(particula.join(' '));
}
const irregulares = new Map(IRREGULARES.map(([base, ...formas]) => [base, formas]));
const formas = new Map();
// Irregular forms are added to the regular ones, not put in their place. Should two bases share a
// form, the later base keeps it, and those found only in batches come last.
for (const base of bases.keys()) for (const forma of [base, ...regulares(base), ...(irregulares.get(base) ?? [])]) formas.set(forma, base);
/**
 * The sets become arrays because JSON would write a set as an empty object.
 */
const comParticula = [...bases].filter(([, particulas]) => particulas.size).map(([base, particulas]) => [base, [...particulas]]);

// Forms and particles share one object. `_particulas` can't clash with a form, since no verb let
// through from the batches holds an underscore.
writeFileSync(saida, JSON.stringify({ ...Object.fromEntries(formas), _particulas: Object.fromEntries(comParticula) }));
console.log(`${bases.size} verbos, ${formas.size} formas, ${comParticula.length} com partícula -> ${saida}`);
