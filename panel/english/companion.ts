/** The pet, its ring and its balloons. */
export const companion = {
  'clique para abrir · arraste para mover': 'click to open · drag to move',
  'role para brincar': 'scroll to play',

  // ring
  'atalhos do pet': 'pet shortcuts',
  'esconder um tempo': 'hide for a while',
  'despejar escrevendo': 'dump by typing',
  'despejar falando': 'dump by speaking',
  'falar agora (eu anoto)': "speak now (I'll write it down)",
  'pausar o foco': 'pause the focus',
  'continuar o foco': 'go on with the focus',
  'foco: escolha a tarefa': 'focus: pick the task',
  'hoje · {n} aberta': 'today · {n} open',
  'hoje · {n} abertas': 'today · {n} open',
  'entrar: ': 'join: ',
  voltar: 'back',
  '15m': '15m',
  '1h': '1h',
  'esconder por 15 minutos': 'hide for 15 minutes',
  'esconder por 1 hora': 'hide for 1 hour',
  'esconder até amanhã (8h)': 'hide until tomorrow (8am)',

  // tour
  'eu sou {a} {b}. fico onde você me deixar e mostro quantas coisas estão abertas, sem abrir a lista inteira.':
    "I'm {b}. I stay wherever you put me and show how many things are open, without opening the whole list.",
  'clique em mim para ver Hoje e Despejar. arraste para me mudar de lugar. deixe o mouse parado em mim para ver os atalhos.':
    'click me to see Today and Dump. drag me to move me. rest the mouse on me for the shortcuts.',
  'também guardo aquilo que apareceu em outro app. e posso sumir um tempo, numa apresentação por exemplo.':
    'I also keep what shows up in another app. and I can vanish for a while, during a presentation for instance.',
  'o botão “?” mostra tudo isso, com os atalhos que funcionaram de verdade neste computador.':
    'the “?” button shows all of this, with the shortcuts that really worked on this computer.',
  'quando eu ganhar algo novo, explico sem palavras técnicas. depois dá pra ler de novo em Ajustes → Novidades.':
    "when I learn something new, I explain it without technical words. you can read it again in Settings → What's new.",
  pular: 'skip',
  começar: 'start',

  // notices
  'radar ligado': 'radar is on',
  'Eu leio aqui no seu PC as mensagens que você manda no WhatsApp, Teams e afins. Quando você promete algo, pergunto antes de virar tarefa.':
    'I read, here on your PC, the messages you send in WhatsApp, Teams and the like. When you promise something, I ask before it becomes a task.',
  desligar: 'turn off',
  ligar: 'turn on',
  ok: 'ok',
  'Radar desligado. Dá pra ligar de novo em Ajustes → Privacidade.': 'Radar is off. You can turn it on again in Settings → Privacy.',
  'Radar desligado até eu abrir de novo: não consegui salvar os ajustes.':
    "Radar is off until I start again: I couldn't save the settings.",
  '⬆ versão {a}': '⬆ version {a}',
  'Atualizando… a instalação abre em instantes e eu volto sozinho.': "Updating… the installer opens in a moment and I'll be right back.",
  'Tem uma versão nova prontinha, já baixada.': 'A new version is ready, already downloaded.',
  reiniciar: 'restart',
  reconectar: 'reconnect',
  'abrir pasta': 'open folder',

  // distraction warning
  '{a} e afins · {b} min': '{a} and the like · {b} min',
  'Seus sites': 'Your sites',
  'Isso faz parte do trabalho agora?': 'Is this part of your work right now?',
  'Tem 1 aberta hoje.': 'There is 1 open today.',
  'Tem {a} abertas hoje.': 'There are {a} open today.',
  'ver a lista': 'see the list',
  'é trabalho': "it's work",
  pausa: 'a break',

  // inbox
  '1 pra decidir': '1 to decide',
  '{a} pra decidir': '{a} to decide',
  'com {a}': 'with {a}',
  'hoje já tem {a}, está cheio': 'today already has {a}, it is full',
  'não é': 'not a task',
  depois: 'later',
  'Guardei {n} coisa que ficou 3 dias sem decisão. Está nas guardadas.':
    'I saved {n} thing for later: it had waited 3 days for a decision.',
  'Guardei {n} coisas que ficaram 3 dias sem decisão. Estão nas guardadas.':
    'I saved {n} things for later: they had waited 3 days for a decision.',

  // morning and idle
  'bom dia ☀': 'good morning ☀',
  '{a} {b} pra revisar': '{a} {b} to review',
  '{a} pra escolher': '{a} to choose from',
  '1 aberta hoje': '1 open today',
  '{a} abertas hoje': '{a} open today',
  'ver lista': 'see list',
  'ver a lista: {a}': 'see the list: {a}',
  ' · em {a}': ' · in {a}',
};
