/** Deciding what was captured, and what the radar believes to have heard. */
export const revisar = {
  // the inbox
  'Entrada ·': 'Inbox ·',
  'Hoje já tem': 'Today already has',
  ', está cheio. Conclua ou guarde uma para abrir espaço.': ', it is full. Finish one or save one for later to make room.',
  'com {a} ·': 'with {a} ·',
  'chegou hoje': 'arrived today',
  'chegou ontem': 'arrived yesterday',
  'há {a} dias': '{a} days ago',
  editar: 'edit',
  'O que precisa acontecer': 'What needs to happen',
  'Para quem / contexto': 'For whom / context',
  'Pessoa, grupo ou empresa': 'Person, group or company',
  'Ver evidência local': 'See the local evidence',

  // the card of a promise
  Revisão: 'Review',
  '· {a} pendentes': '· {a} pending',
  'possível entrega': 'maybe delivered',
  'possível confirmação': 'maybe confirmed',
  'possível cancelamento': 'maybe canceled',
  'possível progresso': 'maybe in progress',
  'possível delegação': 'maybe handed over',
  'ação voltou para você': 'it came back to you',
  'mudança sugerida': 'suggested change',
  'novo compromisso': 'new commitment',
  legado: 'legacy',
  'Por que apareceu': 'Why it showed up',
  'Novo prazo': 'New deadline',
  'O Pevanto encontrou sinais de responsabilidade nesta interação.': 'Pevanto found signs of a responsibility in this exchange.',
  'Manter como está': 'Keep as it is',
  'Confirmar mudança': 'Confirm change',
  'O que aconteceu com isso?': 'What happened with this?',
  'não era compromisso': 'not a commitment',
  'já resolvi': 'already done',
  'continua aberto': 'still open',
  'Salvando…': 'Saving…',
  'Decisão salva.': 'Decision saved.',
  'Sua decisão ajusta a confiança do detector neste computador. Nenhuma conversa completa é guardada.':
    "Your decision adjusts the detector's confidence on this computer. No whole conversation is kept.",

  // nothing to review
  'Quando o Pevanto perceber uma promessa ou uma possível entrega, ele mostra aqui o que entendeu.':
    'When Pevanto notices a promise or a possible delivery, it shows here what it understood.',
  'Nada para revisar agora.': 'Nothing to review now.',
  'Aprendizado local:': 'Learned locally:',
  'correções suas.': 'corrections of yours.',
};
