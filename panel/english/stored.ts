/** Sentences that the stores write into data files, translated where they are shown. */
export const stored = {
  'guardado por você': 'saved by you',
  'hoje já tinha 6': 'today already had 6',
  'não marcada pra hoje': 'not marked for today',
  'ficou de um despejo anterior, sem escolha': 'left over from an earlier dump, not chosen',
  'ficou do despejo de ontem, sem escolha': "left over from yesterday's dump, not chosen",
  'guardei sozinho: 3 dias sem decisão': 'saved automatically: 3 days without a decision',
  'depende de outra pessoa': 'depends on someone else',
  'trazida das guardadas': 'brought back from saved for later',
  'Uma mensagem enviada parece assumir uma responsabilidade.': 'A message you sent seems to take on a responsibility.',
  'Tarefa capturada anteriormente; ainda precisa de auditoria.': 'Task captured earlier; still needs a review.',
  'Captura anterior ainda não auditada.': 'Earlier capture not reviewed yet.',
};
