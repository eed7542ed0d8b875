/** Pouring out, typed or spoken, and what the pet says about it. */
export const despejar = {
  'Escreva ou fale sem preparar nem ordenar. Eu organizo; quem escolhe é você.':
    "Type or speak, no preparing, no sorting. I organize it; you're the one who chooses.",
  'O que tá na sua cabeça hoje? Joga tudo do seu jeito, bagunçado. Ex.: terminar o relatório até as 18h, responder os emails parados…':
    "What's on your mind today? Throw it all in, messy is fine. E.g. finish the report by 6pm, answer the emails piling up…",
  'organiza pra mim': 'organize it for me',
  LOCAL: 'LOCAL',
  'o texto e a voz ficam no seu computador: quem lê é o Osterlo, aqui mesmo.':
    'your text and voice stay on your computer: Osterlo reads them, right here.',
  'o texto e a voz ficam no seu computador: cada linha vira uma tarefa.':
    'your text and voice stay on your computer: each line becomes a task.',
  'Não consegui organizar agora. Sua anotação continua aqui; tente novamente.':
    "I couldn't organize it now. Your note is still here; try again.",
  'Não consegui organizar agora. Seu texto está no Despejar.': "I couldn't organize it now. Your text is in Dump.",

  // while it is organised
  'lendo suas notas aqui no computador…': 'reading your notes here on the computer…',
  'separando o que é de hoje…': 'picking out what belongs to today…',
  'guardando o que tem data ou é de outra pessoa…': "saving for later what has a date or is someone else's…",
  'lendo suas notas…': 'reading your notes…',
  'achando os projetos…': 'finding the projects…',
  'tirando um próximo passo de cada…': 'finding a next step for each…',
  'guardando o que tá com os outros…': 'saving for later what others have in hand…',

  // where it went
  'Fora da cabeça.': 'Out of your head.',
  'pra escolher': 'to choose',
  'pra hoje': 'for today',
  'com data': 'with a date',
  'volta sozinha dia {a}.': 'comes back by itself on {a}.',
  'Veio mais do que cabe num dia. Você marca quais ficam pra hoje.': 'More came than fits in a day. You mark what stays for today.',
  'Suas notas foram preservadas como tarefas.': 'Your notes were kept as tasks.',
  'Está na sua lista de hoje, na ordem em que veio.': "It's on your list for today, in the order it came.",
  'Não consegui ler direito desta vez. Mantive suas linhas como tarefas.': "I couldn't read it well this time. I kept your lines as tasks.",
  'O serviço estava indisponível. Mantive suas linhas como tarefas, sem priorização automática.':
    'The service was unavailable. I kept your lines as tasks, without automatic priorities.',
  'marcar as de hoje': "mark today's",

  // speaking
  'falar em vez de escrever': 'speak instead of typing',
  'falar em vez de escrever · o áudio fica no seu computador': 'speak instead of typing · the audio stays on your computer',
  'Pra entender sua voz': 'To understand your voice',
  'sem mandar o áudio pra lugar nenhum': 'without sending the audio anywhere',
  ', o Pevanto baixa um modelo de voz de': ', Pevanto downloads a voice model of',
  ', uma vez só. Depois disso, tudo acontece aqui no seu computador.': ', just once. After that, everything happens here on your computer.',
  'baixar agora': 'download now',
  'Baixando o modelo de voz…': 'Downloading the voice model…',
  'pode continuar usando o Pevanto enquanto isso.': 'you can keep using Pevanto meanwhile.',
  'Pronto. Agora é só tocar em falar.': 'Ready. Now just tap to speak.',
  'Não consegui baixar o modelo de voz.': "I couldn't download the voice model.",
  gravando: 'recording',
  descartar: 'discard',
  pronto: 'done',
  'transcrevendo aqui no seu computador…': 'turning it into text here on your computer…',
  'escrevendo o que você falou…': 'writing down what you said…',
  'organizando…': 'organizing…',
  'Confira o texto antes de organizar. O áudio já foi apagado.': 'Check the text before organizing. The audio is already deleted.',
  'Esta cópia não sabe ouvir. Escreva aqui: eu organizo do mesmo jeito.':
    "This copy can't listen. Type it here: I'll sort it out just the same.",
  'Organizei o que você falou. O áudio já foi apagado.': 'I organized what you said. The audio is already deleted.',
  'Não consegui transcrever essa fala.': "I couldn't turn that into text.",
  'Não ouvi nada. Tente de novo mais perto do microfone.': "I didn't hear anything. Try again closer to the microphone.",
  'O microfone está bloqueado. No Windows: Configurações → Privacidade → Microfone, e permita apps da área de trabalho.':
    'The microphone is blocked. On Windows: Settings → Privacy → Microphone, and allow desktop apps.',
  'Não achei um microfone neste computador.': "I couldn't find a microphone on this computer.",
  'Outro programa está usando o microfone. Feche-o e tente de novo.': 'Another program is using the microphone. Close it and try again.',
  'Não consegui usar o microfone agora.': "I couldn't use the microphone now.",

  // the model, in the privacy settings
  'Falar em vez de escrever': 'Speak instead of typing',
  '— em Despejar, a fala vira texto aqui no seu computador. O áudio fica nele e é apagado logo depois.':
    '— in Dump, speech becomes text here on your computer. The audio stays on it and is deleted right after.',
  'O modelo de voz (': 'The voice model (',
  'MB) está baixado.': 'MB) is downloaded.',
  'O modelo de voz ({a} MB) só é baixado se você usar a fala, com sua confirmação.':
    'The voice model ({a} MB) is downloaded only if you use speech, with your confirmation.',
  'apagar o modelo de voz': 'delete the voice model',
  'apagando…': 'deleting…',
};
