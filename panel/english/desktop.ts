/** The tray, the quick capture and updates. */
export const desktop = {
  '◎ Aviso de distração ligado': '◎ Distraction check-in on',
  '◉ Radar de compromissos (beta) ativo': '◉ Commitment radar (beta) on',
  '⬆  Atualizando…': '⬆  Updating…',
  '⬆  Reiniciar para atualizar': '⬆  Restart to update',
  '✨ Guardar tela/seleção pro pet': '✨ Save screen/selection to the pet',
  'Mostrar o pet': 'Show the pet',
  'Esconder (estou apresentando)': "Hide (I'm presenting)",
  'Limpar todas as tarefas': 'Clear all tasks',
  '🩺 Diagnóstico (pra reportar bug)': '🩺 Diagnostics (to report a bug)',
  'Sair do Pevanto': 'Quit Pevanto',
  'Pevanto — atualização pronta': 'Pevanto — update ready',
  'Pevanto — {n} novo compromisso': 'Pevanto — {n} new commitment',
  'Pevanto — {n} novos compromissos': 'Pevanto — {n} new commitments',
  'Pevanto — seu companheiro': 'Pevanto — your companion',
  'O Pevanto tá na sua bandeja': 'Pevanto is in your tray',
  'Clica no ícone da bandeja pra chamar seu pet. Ele fica escondido enquanto você apresenta.':
    'Click the tray icon to call your pet. It stays hidden while you present.',
  'Antes, autorize a captura de tela em Ajustes › Privacidade': 'First, allow screen capture in Settings › Privacy',
  'não consegui salvar a tarefa capturada': "couldn't save the captured task",
  'não achei nada pra capturar — copie um trecho antes (Ctrl+C)': 'nothing to capture — copy some text first (Ctrl+C)',
  'peguei ✓ — decida no balão': 'got it ✓ — decide in the bubble',
  'não vi nada acionável aí — copie o trecho (Ctrl+C) e tente de novo':
    "I didn't see anything actionable — copy the text (Ctrl+C) and try again",
  'não consegui guardar — {a}': "couldn't save it — {a}",
  'Pevanto atualizado ✨': 'Pevanto updated ✨',
  'Nova versão pronta — clique para reiniciar e aplicar.': 'New version ready — click to restart and apply it.',
};
