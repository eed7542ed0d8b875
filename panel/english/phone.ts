/** The phone: its area of the settings, the Accessibility disclosure, and what only its own side says. */
export const phone = {
  'No celular': 'On the phone',
  'Radar, pet flutuante e widget': 'Radar, floating pet and widget',

  // settings
  'Ligado na Acessibilidade': 'On in Accessibility',
  'O Android deixa o Pevanto ver a mensagem que você envia nos aplicativos de conversa e qual aplicativo está na frente. É isso que faz o radar, o aviso de distração e o pet flutuante funcionarem.':
    'Android lets Pevanto see the message you send in chat apps and which app is in front. That is what makes the radar, the distraction warning and the floating pet work.',
  'Desligado na Acessibilidade': 'Off in Accessibility',
  'Sem isso o radar não lê suas mensagens e o pet não flutua. Toque abaixo, abra “Pevanto” e ligue “Usar Pevanto”.':
    "Without it the radar can't read your messages and the pet can't float. Tap below, open “Pevanto” and turn on “Use Pevanto”.",
  'abrir a Acessibilidade': 'open Accessibility',
  'ligar na Acessibilidade': 'turn on in Accessibility',
  'Se o Android disser que é uma “configuração restrita”: abra Informações do app do Pevanto, toque nos três pontinhos e em “Permitir configurações restritas”. Isso acontece com aplicativos instalados fora da loja.':
    "If Android says it is a “restricted setting”: open Pevanto's App info, tap the three dots and “Allow restricted settings”. This happens with apps installed outside the store.",
  'Pet flutuante': 'Floating pet',
  'Mostrar o pet por cima dos outros aplicativos': 'Show the pet over your other apps',
  '— toque nele para abrir o Pevanto, arraste para mudar de lugar, segure para ele sumir por 1 hora. O número nele é o que espera sua decisão. Ele sai da frente enquanto você digita.':
    '— tap it to open Pevanto, drag it to move it, hold it and it disappears for 1 hour. Its number is what waits for your decision. It gets out of the way while you type.',
  Widget: 'Widget',
  'O pet na tela inicial, com quantas tarefas estão abertas hoje e o que espera sua decisão.':
    'The pet on your home screen, with how many tasks are open today and what waits for your decision.',
  'pôr o widget na tela inicial': 'put the widget on the home screen',
  'Seu Android não deixou o app pôr o widget sozinho. Segure num espaço vazio da tela inicial, toque em Widgets e procure o Pevanto.':
    "Your Android didn't let the app place the widget by itself. Hold an empty spot on the home screen, tap Widgets and look for Pevanto.",

  // the disclosure
  'Antes de ligar: o que o Pevanto usa da Acessibilidade': 'Before you turn it on: what Pevanto uses from Accessibility',
  'O que ele lê': 'What it reads',
  'Com o radar de promessas ligado: o texto das mensagens que você envia no WhatsApp, Telegram, Teams, Slack, Discord, Gmail, Outlook, Mensagens, Messenger, Instagram e Google Chat, e o nome da conversa quando aparece na tela. Campos de senha e de busca, nunca.':
    "With the promise radar on: the text of the messages you send on WhatsApp, Telegram, Teams, Slack, Discord, Gmail, Outlook, Messages, Messenger, Instagram and Google Chat, and the chat's name when it is on screen. Password and search fields, never.",
  'Dos outros aplicativos': 'From your other apps',
  'Só qual aplicativo está na frente e se você está mexendo nele, para o aviso de distração. O que aparece na tela deles não é lido. É isso também que deixa o pet flutuar por cima.':
    'Only which app is in front and whether you are using it, for the distraction warning. What their screens show is not read. It is also what lets the pet float on top.',
  'Para quê': 'What for',
  'Achar promessas suas, como “mando amanhã”, e perguntar se viram tarefa. Nada vira tarefa sem você confirmar.':
    "To find your promises, like “I'll send it tomorrow”, and ask if they become tasks. Nothing becomes a task until you confirm.",
  'Onde fica': 'Where it stays',
  'Quem lê é o Osterlo, aqui no celular, e o texto é descartado em seguida. Só quando parece uma promessa a mensagem fica guardada, no celular, junto da sugestão que você vai decidir.':
    'Osterlo reads it, here on the phone, and the text is discarded right after. Only when it looks like a promise is the message kept, on the phone, next to the suggestion you will decide on.',
  'O que sai do celular': 'What leaves the phone',
  'Nenhum texto. Se as contagens anônimas estiverem ligadas, vai só quantas mensagens foram vistas, sem o conteúdo.':
    'No text. If anonymous counts are on, only how many messages were seen is sent, without their content.',
  'Dá pra desligar quando quiser, em Ajustes → No celular ou na Acessibilidade do Android.':
    "You can turn it off whenever you want, in Settings → On the phone or in Android's Accessibility.",
  'concordo, abrir a Acessibilidade': 'I agree, open Accessibility',

  // said by the phone's own side
  'Não consegui ler o link “{a}”. Confira o link e a internet.': "I couldn't read the link “{a}”. Check the link and your connection.",
  'indisponível no celular': 'not available on the phone',
  'falta espaço no celular para o modelo de voz': 'not enough storage space for the voice model',
  'a tela não montou': 'the screen did not start',
  'não carregou {a}': 'could not load {a}',
};
