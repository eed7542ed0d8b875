/** What fails, and what the person can do about it. */
export const health = {
  'Não estou conseguindo salvar o que você faz (pode ser falta de espaço). Libere espaço; eu tento de novo sozinho.':
    "I can't save what you do right now (the device may be out of space). Free some space; I'll keep trying by myself.",
  'Um arquivo seu estava danificado. Recuperei a última cópia boa; confere se falta alguma coisa.':
    'One of your files was damaged. I restored the last good copy; check whether anything is missing.',
  'Um arquivo seu estava danificado e não tinha cópia. Guardei o original, sem apagar nada.':
    'One of your files was damaged and had no copy. I kept the original and deleted nothing.',
  'Não consegui ler um arquivo seu, então agora não salvo o que você faz. Feche o Pevanto e abra de novo.':
    "I couldn't read one of your files, so I can't save what you do right now. Close Pevanto and open it again.",
  'Sua agenda parou de aparecer. {a}': 'Your calendar stopped showing up. {a}',
  'Minha IA está fora do ar. Guardei {n} promessa e tento de novo sozinho.': 'My AI is down. I saved {n} promise and will retry on my own.',
  'Minha IA está fora do ar. Guardei {n} promessas e tento de novo sozinho.':
    'My AI is down. I saved {n} promises and will retry on my own.',
  'Minha IA está fora do ar agora. Tento de novo sozinho, não precisa fazer nada.':
    "My AI is down right now. I'll retry on my own; you don't need to do anything.",
  '{n} promessa esperando a IA responder. Tento de novo sozinho.': "{n} promise waiting for the AI to answer. I'll retry on my own.",
  '{n} promessas esperando a IA responder. Tento de novo sozinho.': "{n} promises waiting for the AI to answer. I'll retry on my own.",
  'O radar do WhatsApp parou e estou tentando religar.': "The WhatsApp radar stopped and I'm trying to restart it.",

  'settings.json ilegível e sem cópia guardada; não sobrescrevo':
    "settings.json can't be read and there is no copy of it; I won't write over it",
  'não consegui gravar settings.json': "couldn't save settings.json",
};
