/** Why the radar proposes something. */
export const radar = {
  'Você parece ter aceitado ou prometido uma próxima ação nesta conversa.':
    'You seem to have accepted or promised a next step in this conversation.',
  'Esta mensagem parece dizer que você entregou algo que estava pendente.':
    'This message seems to say you delivered something that was pending.',
  'Esta mensagem pode mudar um compromisso aberto.': 'This message may change an open commitment.',
};
