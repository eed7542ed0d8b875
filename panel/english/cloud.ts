/** What the cloud client says when it can't help. */
export const cloud = {
  'sem chave e proxy indisponível': 'the AI service is unavailable',
  'sem conexão com o Pevanto': 'no connection to Pevanto',
  'resposta inválida': 'invalid answer',
};
