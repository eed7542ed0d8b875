/** Calendars: sign-in, their problems, the alert before a meeting. */
export const calendars = {
  'Conectado ✓': 'Connected ✓',
  'Não conectou': 'Not connected',
  'Pode fechar esta aba e voltar ao Pevanto.': 'You can close this tab and go back to Pevanto.',
  'A autorização foi cancelada. Pode fechar esta aba e voltar ao Pevanto.':
    'The authorization was canceled. You can close this tab and go back to Pevanto.',
  'A resposta de segurança não corresponde à solicitação.': "The security response doesn't match the request.",
  'O Google recusou a troca de autorização. Volte ao Pevanto para ver o detalhe.':
    'Google refused the authorization exchange. Go back to Pevanto to see the details.',
  'Não foi possível concluir a conexão. Volte ao Pevanto para tentar novamente.':
    "Couldn't finish connecting. Go back to Pevanto to try again.",
  'armazenamento seguro indisponível neste sistema; use o link iCal por enquanto':
    "secure storage isn't available on this system; use the iCal link for now",
  'não consegui salvar a conta conectada': "couldn't save the connected account",
  'não consegui salvar o token atualizado': "couldn't save the refreshed sign-in",
  'não consegui salvar a remoção da conta': "couldn't save removing the account",
  'A autorização expirou. Reconecte a conta para as reuniões voltarem.':
    'The authorization expired. Reconnect the account to get your meetings back.',
  'Não consegui falar com o Google agora. Deve voltar sozinho.': "I couldn't reach Google right now. It should come back on its own.",
  'O Google recusou ler a agenda por um problema do lado do app, não da sua conta. Reconectar não resolve.':
    "Google refused to read the calendar because of a problem on the app's side, not your account. Reconnecting won't fix it.",
  'O Google pediu uma pausa nas leituras da agenda. Volta sozinho em alguns minutos.':
    'Google asked for a pause in calendar reads. It comes back on its own in a few minutes.',
  'Faltou permissão de leitura da agenda. Reconecte para autorizar.': 'Calendar read permission is missing. Reconnect to allow it.',
  'A conexão com a agenda parou de funcionar. Tente reconectar.': 'The calendar connection stopped working. Try reconnecting.',
  'Meu calendário': 'My calendar',
  'Calendário {n}': 'Calendar {n}',
  'link de reunião indisponível': 'meeting link unavailable',
  'não consegui abrir o link da reunião': "couldn't open the meeting link",
  'Reunião em {n} min': 'Meeting in {n} min',
};
