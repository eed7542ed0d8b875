/** Portuguese phrases that name a day. */
import { semAcento } from '../palavras.ts';
import { type Calendario, calendario } from '../quando/calendario.ts';
import { type Frase, leitorDeFrases, umDe } from '../quando/frases.ts';
import { MES, MESES, NUMERO, numero } from './numeros.ts';

const mesDe = (nome: string): number => MESES.findIndex((mes) => semAcento(mes).startsWith(nome.slice(0, 3)));

/** Each weekday from Sunday on: its name, and how people shorten it. */
const SEMANA: [nome: string, curto: string][] = [
  ['domingo', 'dom'],
  ['segunda', 'seg|2[ªaf]'],
  ['terça', 'ter(?! (?!às |as |de |cedo)[a-z])|3[ªaf]'], // "até ter resposta" is no Tuesday,
  ['quarta', 'qua|4[ªaf]'],
  ['quinta', 'qui|5[ªaf]'],
  ['sexta', 'sex|6[ªaf]|sexat'],
  ['sábado', 'sab'],
];
const FEIRA = '(?:[ -]?feira)?';
const QUE_VEM = '(?:que|q) (?:vem|entra)';
const SEMANA_QUE_VEM = `(?:semana ${QUE_VEM}|próxima semana|outra semana)`;
/** "segunda via", "quinta série": no weekdays. */
const ORDINAL =
  '(?! (?:via|vez|parte|dose|fase|etapa|opção|mão|chance|camada|prova|parcela|chamada|temporada|série|aula|versão|metade|feira livre))';
/** "sex 15h", "no dom", "ter:" are days; "dom", "ter" and "sex" alone may be anything. */
const curtoNoTexto = (curto: string) =>
  `(?:(?:n[ao]|até|pr[ao]) )(?:${curto})${FEIRA}(?= *(?:$|[,.;:!?)/\\n-]|às? |as |\\d|de |cedo))|(?:${curto})(?:[ -]feira|(?= *(?:[:/]|às? \\d|as \\d|\\d{1,2}(?:h|:\\d\\d))))|^(?:${curto})$`;

/** "no natal", but neither "árvore de natal" nor "voo pra Natal" */
const EM = '(?<=(?:no|na|até o|até a|antes do|antes da) )';
const FERIADOS: Frase<Date | null, Calendario>[] = [
  { diz: 'antevéspera d[eo] natal', vale: (_, hoje) => hoje.escrita(23, 11) },
  { diz: 'véspera d[eo] natal', vale: (_, hoje) => hoje.escrita(24, 11) },
  { diz: 'véspera d[eo] ano[ -]novo|réveillon', vale: (_, hoje) => hoje.escrita(31, 11) },
  { diz: 'natal', noTexto: `${EM}natal`, vale: (_, hoje) => hoje.escrita(25, 11) },
  { diz: 'ano[ -]novo', noTexto: `${EM}ano[ -]novo`, vale: (_, hoje) => hoje.escrita(1, 0) },
  { diz: 'dia de reis', vale: (_, hoje) => hoje.escrita(6, 0) },
  {
    diz: 'dia d[oe]s? professor(?:es)?',
    noTexto: '(?<=^|\\n|(?:no|até o|antes do) )dia d[oe]s? professor(?:es)?',
    vale: (_, hoje) => hoje.escrita(15, 9),
  },
  { diz: 'dia das bruxas|halloween', vale: (_, hoje) => hoje.escrita(31, 9) },
  { diz: 'terça(?:-feira)? de carnaval', vale: (_, hoje) => hoje.daPascoa(-47) },
  { diz: 'quarta(?:[ -]feira)? de cinzas', vale: (_, hoje) => hoje.daPascoa(-46) },
  { diz: '(?:feriado d[aeo] )?(?:proclamação da república)', vale: (_, hoje) => hoje.escrita(15, 10) },
  { diz: '(?:feriado|dia) da consciência negra', vale: (_, hoje) => hoje.escrita(20, 10) },
  { diz: 'dia das crianças', vale: (_, hoje) => hoje.escrita(12, 9) },
  { diz: 'dia dos namorados', vale: (_, hoje) => hoje.escrita(12, 5) },
  { diz: 'finados', vale: (_, hoje) => hoje.escrita(2, 10) },
  { diz: 'sexta[ -]feira santa', vale: (_, hoje) => hoje.daPascoa(-2) },
  { diz: 'páscoa', noTexto: `${EM}páscoa`, vale: (_, hoje) => hoje.daPascoa(0) },
  { diz: 'carnaval', noTexto: `${EM}carnaval`, vale: (_, hoje) => hoje.daPascoa(-50) }, // it begins on a Saturday
  { diz: 'corpus christi', vale: (_, hoje) => hoje.daPascoa(60) },
];

const lerFeriado = leitorDeFrases(FERIADOS);

const ATE_O_DIA = '(?: ?(?:a|e|-|até) ?\\d{1,2})?';

export const DIAS: Frase<Date | null, Calendario>[] = [
  {
    // "ter 6/10 - mudança"
    diz: `(?:${SEMANA.map(([nome]) => `${nome}|${semAcento(nome).slice(0, 3)}`).join('|')})${FEIRA}[.,]? (\\d{1,2})/(\\d{1,2})(?![\\d/])`,
    vale: ([dia, mes], hoje) => hoje.escrita(Number(dia), Number(mes) - 1),
  },
  {
    // "5/10", "05/10/2026", "dia 5/12"; no "1/2 xícara", no "3/4 do livro"
    diz: '(?:dia )?(?<![\\d/.,])(\\d{1,2}) ?/ ?(\\d{1,2})(?:/(\\d{4}|\\d{2}))?(?![\\d/])',
    noTexto: `(?:dia )?(?<![\\d/.,])(?!24/7)(?:0?[1-9]|[12]\\d|3[01])/(?:0?[1-9]|1[0-2])(?:/(?:\\d{4}|\\d{2}))?(?![\\d/%])(?! (?:d[aeo]s? (?!manhã|tarde|noite)|kg|g |litro|xícara|colher|hora|copo))`,
    vale: ([dia, mes, ano], hoje) => hoje.escrita(Number(dia), Number(mes) - 1, ano),
  },
  {
    // "12 de outubro", "qua. 21 de out", "dia 5 de dezembro de 2027", "1º de nov", "3 out", "23 a 25 de outubro"
    diz: `(?:dias? )?(\\d{1,2}|primeiro|${NUMERO})[ºo°]?${ATE_O_DIA} ?(?:de )?(${MES})(?: (?:de )?(20\\d\\d))?`,
    noTexto: `(?:(?:seg|ter|qua|qui|sex|sáb|dom)\\. )?(?:dias? )?(?:\\d{1,2}[ºo°]?${ATE_O_DIA} ?(?:de )?(?:${MES})|(?:primeiro|${NUMERO}) de (?:${umDe(MESES)}))(?: (?:de )?20\\d\\d)?`, // not "um mar de gente"
    vale: ([dia = '', mes = '', ano], hoje) => hoje.escrita(dia === 'primeiro' ? 1 : numero(dia), mesDe(mes), ano),
  },
  {
    // "dia 20 do mês que vem"
    diz: `dia (\\d{1,2}) d(?:o|e) (?:mês ${QUE_VEM}|próximo mês)`,
    vale: ([dia], hoje) => hoje.doMes(1, Number(dia)),
  },
  {
    // "daqui a 3 dias", "em duas semanas", "daqui um mês"
    diz: `(?:daqui(?: a)?|dentro de|em) (?:uns |umas )?(\\d{1,2}|${NUMERO}) (dia|semana|mês)(?:es|s)?`,
    vale: ([quantos, unidade], hoje) => {
      const n = numero(quantos);
      return unidade === 'mes' ? hoje.emMeses(n) : hoje.em(unidade === 'semana' ? 7 * n : n);
    },
  },
  {
    // "doze do dez", "dia 8 do 11"
    diz: `(?:dia )?(\\d{1,2}|${NUMERO}) do (${NUMERO}|1[0-2]|[1-9])`,
    noTexto: `(?:${NUMERO} do (?:sete|oito|nove|dez|onze|doze)|dia (?:\\d{1,2}|${NUMERO}) do (?:${NUMERO}|1[0-2]|[1-9]))(?![a-z0-9]| e )`,
    vale: ([dia, mes], hoje) => hoje.escrita(numero(dia), numero(mes) - 1),
  },
  {
    // "última sexta de outubro"
    diz: `(primeir|segund|terceir|quart|últim)[oa] (${umDe(SEMANA.map(([nome]) => nome))})${FEIRA} de (${umDe(MESES)})`,
    vale([qual = '', dia = '', mes = ''], hoje) {
      const n = ['primeir', 'segund', 'terceir', 'quart'].indexOf(qual);
      return hoje.qualDoMes(
        SEMANA.findIndex(([nome]) => semAcento(nome) === semAcento(dia)),
        mesDe(mes),
        n,
      );
    },
  },
  // "até o fim de outubro"
  { diz: `(?:fim|final|último dia) de (${umDe(MESES)})`, vale: ([mes = ''], hoje) => hoje.fimDe(mesDe(mes)) },
  {
    // "uma semana antes do natal", "no dia seguinte ao natal"
    diz: `(?:(?:(\\d{1,2}|uma?|dois|duas|três|quatro|cinco) )?(dia|semana)s? (antes|depois) d[aeo]s? |dia seguinte (?:ao|à) )(${FERIADOS.map(({ diz }) => diz).join('|')})`,
    vale([quantos, unidade, lado, feriado = ''], hoje) {
      const dia = lerFeriado(feriado, hoje);
      const dias = (numero(quantos) || 1) * (unidade === 'semana' ? 7 : 1) * (lado === 'antes' ? -1 : 1);
      return dia && calendario(dia).em(dias);
    },
  },
  ...FERIADOS,
  {
    diz: `de hoje a (${NUMERO}|\\d{1,2}) (dia|semana)s?`,
    vale: ([quantos, unidade], hoje) => hoje.em(numero(quantos) * (unidade === 'semana' ? 7 : 1)),
  },
  // "de hoje a oito" counts today
  { diz: 'de hoje a (?:oito|8)(?: dias)?', vale: (_, hoje) => hoje.em(7) },
  { diz: 'de hoje a (?:quinze|15)(?: dias)?', vale: (_, hoje) => hoje.em(14) },
  { diz: '(?:depois|dps) de amanhã', vale: (_, hoje) => hoje.em(2) },
  { diz: 'amanhã{1,4}|amnhã?|amn|amahã|amanh', vale: (_, hoje) => hoje.em(1) },
  {
    diz: 'hoje|hj|(?:esta|essa) (?:tarde|noite)',
    noTexto: '(?:hoje|hj)(?: ainda)?|(?:esta|essa) (?:tarde|noite)|até o (?:fim|final) do dia',
    vale: (_, hoje) => hoje.em(0),
  },
  {
    // "dia 5", "dia 1º"
    diz: `dias? (\\d{1,2}|primeiro|${NUMERO})[ºo°]?`,
    vale: ([dia], hoje) => hoje.noDia(dia === 'primeiro' ? 1 : numero(dia)),
  },
  // "terça da semana que vem", "quinta da outra semana", "semana que vem na terça"
  ...SEMANA.map(([nome, curto], qual) => ({
    diz: `(?:${nome}|${curto})${FEIRA} (?:d?a )?${SEMANA_QUE_VEM}|${SEMANA_QUE_VEM},? (?:n[ao] )?${nome}${FEIRA}`,
    vale: (_: string[], hoje: Calendario) => hoje.em(hoje.segunda + ((qual + 6) % 7)),
  })),
  { diz: `fim da ${SEMANA_QUE_VEM}`, vale: (_, hoje) => hoje.em(hoje.segunda + 4) },
  { diz: SEMANA_QUE_VEM, vale: (_, hoje) => hoje.em(hoje.segunda) },
  { diz: `(?:fim|final) do (?:mês ${QUE_VEM}|próximo mês)`, vale: (_, hoje) => hoje.doMes(2, 0) },
  { diz: `mês ${QUE_VEM}|próximo mês`, vale: (_, hoje) => hoje.doMes(1, 1) },
  { diz: '(?:fim|final) da semana|es[st]a semana', vale: (_, hoje) => hoje.proximo(5) },
  { diz: '(?:fim|final) de semana|fds|findi', vale: (_, hoje) => hoje.proximo(6) },
  { diz: '(?:fim|final) do mês', vale: (_, hoje) => hoje.doMes(1, 0) },
  // "sexta que vem": the Friday of the week after this one, which began on Sunday; but nobody means a Saturday 13 days on.
  // Two weekdays go by the week's order.
  ...SEMANA.map(([nome, curto], qual) => ({
    diz: `(?:${nome}|(?:${curto})(?![a-z]))${FEIRA}.{0,20} ${QUE_VEM}`,
    noTexto: `(?:${nome}|(?:${curto})(?![a-z]))${FEIRA} ${QUE_VEM}`,
    vale: (_: string[], hoje: Calendario) => hoje.em(qual - hoje.semana === 6 ? 6 : 7 - hoje.semana + qual),
  })),
  ...SEMANA.map(([nome, curto], qual) => ({
    diz: `${nome}s?${FEIRA}|${curto}`,
    noTexto: `(?:próxim[ao] )?${nome}${FEIRA}(?: ${QUE_VEM})?${ORDINAL}|${curtoNoTexto(curto)}`,
    vale: (_: string[], hoje: Calendario) => hoje.proximo(qual),
  })),
  { diz: '(?:fim|final) do dia', noTexto: '', vale: (_, hoje) => hoje.em(0) }, // "sexta no fim do dia" is on Friday
];
