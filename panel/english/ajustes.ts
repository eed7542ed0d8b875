/** "Ajustes": its menu, every area, and what's new. */
export const ajustes = {
  // menu
  Aparência: 'Appearance',
  'Tema, cores e o pet': 'Theme, colors and the pet',
  Calendário: 'Calendar',
  'Calendários conectados': 'Connected calendars',
  'Suas reuniões por link iCal': 'Your meetings by iCal link',
  Privacidade: 'Privacy',
  'Dados, voz e aprendizado': 'Data, voice and learning',
  Novidades: "What's new",
  'O que mudou em cada versão': 'What changed in each version',
  Ajuda: 'Help',
  'O que o Pevanto faz e atalhos': 'What Pevanto does, and shortcuts',
  'O que o Pevanto faz': 'What Pevanto does',
  'Mande uma ideia ou um problema': 'Send an idea or a problem',
  'Escolha uma área. O restante fica fora da vista.': 'Pick an area. The rest stays out of sight.',
  'áreas dos ajustes': 'settings areas',
  'voltar para os ajustes': 'back to settings',
  'Nada mudou: {a}': 'Nothing changed: {a}',
  'não consegui salvar os ajustes': "couldn't save your settings",

  // appearance
  Idioma: 'Language',
  'Idioma do app': 'App language',
  'O app reinicia a tela para trocar o idioma.': 'The app reloads the screen to change the language.',
  'não consegui trocar o idioma': "couldn't change the language",
  'Tema da interface': 'Interface theme',
  Sistema: 'System',
  Claro: 'Light',
  Escuro: 'Dark',
  claro: 'light',
  escuro: 'dark',
  'Acompanha o computador; agora está {a}.': "Follows the computer; right now it's {a}.",
  'A escolha vale somente neste computador.': 'This choice stays on this computer.',
  'Cores acompanham o pet': 'Colors follow the pet',
  '— Pevanto usa âmbar e espaço profundo; Luna usa lavanda e azul-noturno. O sprite original não é alterado. Desative para manter uma cor fixa.':
    "— Pevanto wears amber and deep space; Luna wears lavender and night blue. The pet itself doesn't change. Turn it off to keep one fixed color.",
  'Cor fixa': 'Fixed color',
  'Cor fixa da interface': 'Fixed interface color',
  'Seu companheiro': 'Your companion',
  'Escolher companheiro': 'Choose a companion',
  'cada tarefa acende uma luz no anel': 'each task turns on a light in the ring',
  'fase lunar real · offline': 'real moon phase · offline',
  'A Luna acompanha a fase real da Lua usando somente a data do computador. Clique no pet para abrir; arraste para deixá-lo em outra posição.':
    "Luna follows the Moon's real phase using only your computer's date. Click the pet to open; drag it to leave it somewhere else.",
  'ainda não está nesta cópia': 'not in this copy yet',
  'Visual da Luna': "Luna's look",
  'Visual do Pevanto': "Pevanto's look",
  restaurar: 'restore',
  'Só muda o visual neste computador. O Pixel é mais leve: usa menos memória e dispensa a placa de vídeo. Trocar reabre o pet em um segundo.':
    'Only changes the look on this computer. Pixel is lighter: it uses less memory and no video card. Switching reopens the pet in a second.',
  'O que lidera no balão': 'What leads in the balloon',
  'com o pet fechado, ele mostra': 'with the pet closed, it shows',
  'quantas tarefas': 'how many tasks',
  'estão abertas ou sua próxima': 'are open or your next',
  '. você escolhe qual fica em destaque — a reunião': '. you choose which one stands out — the meeting',
  sempre: 'always',
  'aparece.': 'shows.',
  Inteligente: 'Smart',
  Tarefas: 'Tasks',
  Reunião: 'Meeting',
  'Inteligente = reunião quando está perto, senão quantas estão abertas.':
    'Smart = the meeting when it is near, otherwise how many are open.',
  'Como o Pevanto começa o dia': 'How Pevanto starts the day',
  'Como começar o dia': 'How to start the day',
  'Acompanhar automaticamente': 'Follow along by itself',
  'abre o que já está pendente e recebe capturas ou compromissos do radar. Despejar continua opcional.':
    "opens what's already pending and takes in captures or promises from the radar. Dumping stays optional.",
  'Pedir um despejo diário': 'Ask for a daily dump',
  'pergunta o que está na sua cabeça uma vez por dia. Você ainda pode pular quando não quiser.':
    "asks what's on your mind once a day. You can still skip it when you don't feel like it.",
  'não consegui salvar como o dia começa': "couldn't save how the day starts",
  'O radar vem ligado (dá pra desligar em Privacidade) e observa mensagens que você envia em aplicativos compatíveis, mais as últimas linhas visíveis da conversa para entender o contexto; nunca o histórico inteiro.':
    'The radar comes turned on (you can turn it off in Privacy) and looks at messages you send in supported apps, plus the last visible lines of the chat to understand the context; never the whole history.',
  'Dicas ao passar o mouse': 'Tips on hover',
  '— os balõezinhos dourados que explicam cada botão. somem sozinhos quando você pega o jeito.':
    '— the little golden balloons that explain each button. they go away by themselves once you get the hang of it.',
  'Abrir junto com o sistema': 'Open with the system',
  '— inicia o Pevanto quando você entra no': '— starts Pevanto when you sign in to',
  '↺ ver a introdução de novo': '↺ see the introduction again',
  'reroda a apresentação do começo — útil pra rever o que cada coisa faz.':
    'plays the first introduction again — handy to recall what each thing does.',

  // calendar
  'parou de responder.': 'stopped responding.',
  'No celular a agenda entra por link iCal: cole abaixo o endereço da sua agenda. O Pevanto só lê os títulos e horários, para mostrar as reuniões no Hoje.':
    "On the phone, calendars come in by iCal link: paste your calendar's address below. Pevanto only reads titles and times, to show the meetings in Today.",
  'Conecte uma vez. O Pevanto acompanha as reuniões.': 'Connect once. Pevanto keeps track of the meetings.',
  'Acesso somente de leitura. O app não cria, altera nem apaga eventos.':
    "Read-only access. The app doesn't create, change or delete events.",
  'Antes de conectar': 'Before you connect',
  'O Pevanto acessa o e-mail da conta, a lista de calendários e os títulos e horários dos eventos visíveis. Isso serve para mostrar reuniões e evitar conflitos no seu plano. Os tokens ficam criptografados neste computador; os dados não são usados para anúncios nem vendidos.':
    "Pevanto reads the account's e-mail address, the list of calendars, and the titles and times of visible events. That's for showing meetings and avoiding conflicts in your plan. The tokens stay encrypted on this computer; the data isn't used for ads or sold.",
  'Como seus dados são usados': 'How your data is used',
  'Google conectado': 'Google connected',
  'Microsoft conectado': 'Microsoft connected',
  'desconectar conta': 'disconnect account',
  desconectar: 'disconnect',
  'não consegui desconectar a conta': "couldn't disconnect the account",
  'abrindo o Google…': 'opening Google…',
  'conectar outra conta Google': 'connect another Google account',
  'Conectar Google Agenda': 'Connect Google Calendar',
  'abrindo a Microsoft…': 'opening Microsoft…',
  'Conectar Outlook': 'Connect Outlook',
  'A conexão direta não está configurada nesta cópia. O link iCal continua disponível abaixo.':
    "Direct connection isn't set up in this copy. The iCal link still works, below.",
  'Veja como conectar': 'See how to connect',
  'a prévia toca ao passar o mouse; clique no vídeo para controlar': 'the preview plays on hover; click the video for its controls',
  'Outra opção: link iCal': 'Another way: iCal link',
  '{n} conectado': '{n} connected',
  '{n} conectados': '{n} connected',
  'para Outlook, iCloud ou Google': 'for Outlook, iCloud or Google',
  'Use esta opção quando não quiser entrar com uma conta ou quando o provedor não tiver conexão direta.':
    "Use this when you'd rather not sign in with an account, or when your provider has no direct connection.",
  'onde encontro o link?': 'where do I find the link?',
  'Google Agenda': 'Google Calendar',
  '⚙ Configurações → escolha a agenda →': '⚙ Settings → choose the calendar →',
  'Integrar agenda': 'Integrate calendar',
  '→ copie o': '→ copy the',
  'Endereço secreto no formato iCal': 'Secret address in iCal format',
  'Configurações → Calendário →': 'Settings → Calendar →',
  'Calendários compartilhados': 'Shared calendars',
  '→ publique a agenda e copie o link': '→ publish the calendar and copy the link',
  'icloud.com → Calendário → ícone de compartilhar da agenda →': "icloud.com → Calendar → the calendar's share icon →",
  'Calendário Público': 'Public Calendar',
  '→ copie o link': '→ copy the link',
  'Nome (ex: Trabalho)': 'Name (e.g. Work)',
  'https://exemplo.com/agenda/basic.ics': 'https://example.com/calendar/basic.ics',
  'remover calendário': 'remove calendar',
  '+ adicionar link iCal': '+ add iCal link',
  'salvar links': 'save links',
  'salvo ✓': 'saved ✓',
  'salvo ✓ {n} evento no calendário': 'saved ✓ {n} event on the calendar',
  'salvo ✓ {n} eventos no calendário': 'saved ✓ {n} events on the calendar',
  'salvo, mas não consegui ler {n} link. Confira o endereço e a internet.':
    "saved, but I couldn't read {n} link. Check the address and your connection.",
  'salvo, mas não consegui ler {n} links. Confira os endereços e a internet.':
    "saved, but I couldn't read {n} links. Check the addresses and your connection.",
  'erro: {a}': 'error: {a}',
  'conta conectada ✓': 'account connected ✓',
  'O Google não liberou esta conexão ou o acesso foi cancelado. Veja os detalhes na aba do navegador.':
    "Google didn't allow this connection, or the access was canceled. See the details in the browser tab.",
  'A Microsoft não liberou esta conexão ou o acesso foi cancelado. Veja os detalhes na aba do navegador.':
    "Microsoft didn't allow this connection, or the access was canceled. See the details in the browser tab.",
  'conexão cancelada — nada foi alterado': 'connection canceled — nothing was changed',
  'este sistema não ofereceu armazenamento seguro; use iCal por enquanto': 'this system offered no secure storage; use iCal for now',
  'a conexão Google desta versão precisa ser configurada pelo desenvolvedor':
    "this version's Google connection has to be set up by the developer",
  'a conexão Microsoft desta versão precisa ser configurada pelo desenvolvedor':
    "this version's Microsoft connection has to be set up by the developer",
  'o login demorou demais; tente novamente': 'signing in took too long; try again',
  'não foi possível conectar ao Google — tente novamente': "couldn't connect to Google — try again",
  'não foi possível conectar à Microsoft — tente novamente': "couldn't connect to Microsoft — try again",
  'não foi possível abrir o login do Google': "couldn't open the Google sign-in",
  'não foi possível abrir o login da Microsoft': "couldn't open the Microsoft sign-in",

  // privacy
  'Fica no seu computador': 'Stays on your computer',
  'Suas tarefas. O que você despeja, escrito ou falado: a fala vira texto aqui (Whisper) e quem organiza é o Osterlo, o modelo do Pevanto, também aqui. As conversas que o radar lê. O aviso de distração.':
    "Your tasks. What you dump, written or spoken: speech turns into text here (Whisper), and Osterlo, Pevanto's model, sorts it, also here. The chats the radar reads. The distraction warning.",
  'Fica no seu celular': 'Stays on your phone',
  'Tudo: suas tarefas, o que você despeja, as mensagens que o radar lê e o aviso de distração. Quem lê é o Osterlo, aqui mesmo.':
    'Everything: your tasks, what you dump, the messages the radar reads and the distraction warning. Osterlo does the reading, right here.',
  'Vai pra internet só': 'Only this goes online',
  '“Guardar pro pet”, quando você usa. O texto de uma tarefa, quando você pede pra quebrar em passos. A leitura das agendas que você conectar. O download do modelo de voz, uma vez, se você usar a fala. A mensagem de Feedback, quando você envia. As contagens anônimas, só números, se ligadas. E a busca por atualização.':
    '“Save for the pet”, when you use it. The text of a task, when you ask to break it into steps. Reading the calendars you connect. The voice model download, once, if you use speech. Your Feedback message, when you send it. The anonymous counts, numbers only, if on. And the check for updates.',
  'A leitura dos links de agenda que você colocar. O download do modelo de voz, uma vez, se você usar a fala. A mensagem de Feedback, quando você envia. E as contagens anônimas, só números, se ligadas.':
    'Reading the calendar links you add. The voice model download, once, if you use speech. Your Feedback message, when you send it. And the anonymous counts, numbers only, if on.',
  'Contagens anônimas de uso': 'Anonymous usage counts',
  '— só números, como quantas tarefas você concluiu ou quantas mensagens o radar viu, sob um código aleatório. Nunca o que você escreve. Vem ligado; desligue quando quiser.':
    '— only numbers, like how many tasks you finished or how many messages the radar saw, under a random code. Never what you write. Comes on; turn it off whenever you like.',
  'Ajudar a melhorar o Pevanto': 'Help improve Pevanto',
  '— permite armazenar seus despejos e planos sob um código aleatório. Pode conter nomes ou informações que você escreveu; vem desligado por padrão.':
    '— lets your dumps and plans be stored under a random code. They may hold names or details you wrote; off by default.',
  'O Despejar funciona sem internet. Links secretos e credenciais do calendário ficam no computador.':
    'Dump works offline. Secret links and calendar credentials stay on the computer.',
  'Política de privacidade': 'Privacy policy',
  'Termos de uso': 'Terms of use',
  'Permitir “Guardar pro pet”': 'Allow “Save for the pet”',
  '— ao usar': '— when you use',
  'o menu da bandeja': 'the tray menu',
  ', uma imagem da tela principal e o texto copiado são enviados uma vez para extrair a tarefa. A imagem não é salva pelo Pevanto.':
    ", one picture of the main screen and the copied text are sent once to find the task in them. Pevanto doesn't keep the picture.",
  'Revise o que está visível antes de capturar. Senhas, conversas e documentos abertos podem aparecer na imagem.':
    "Check what's visible before you capture. Passwords, chats and open documents can show in the picture.",
  'Microfone no atalho do pet': "Microphone in the pet's shortcuts",
  'Gravar ali mesmo': 'Record right there',
  'Abrir o Despejar': 'Open Dump',
  'Ali mesmo: você fala, eu escrevo e organizo sem abrir o painel. Se algo falhar, o texto espera no Despejar.':
    'Right there: you speak, I write and sort it without opening the panel. If something fails, the text waits in Dump.',
  'Radar de compromissos (beta)': 'Commitment radar (beta)',
  '— no Windows, observa a mensagem que você envia em aplicativos de comunicação compatíveis e procura promessas que podem virar trabalho seu. Não captura teclas, ignora senhas e vem ligado; desligue quando quiser.':
    "— on Windows, looks at the message you send in supported chat and e-mail apps and searches for promises that could become work for you. It doesn't capture keys, ignores passwords and comes on; turn it off whenever you like.",
  'Lido aqui, pelo Osterlo. A conversa fica no seu computador.': 'Read here, by Osterlo. The chat stays on your computer.',
  'Para entender o que “isso” ou “ela” significam, o radar lê as últimas 4 linhas visíveis (incluindo mensagens de outras pessoas), usa naquele instante e descarta: delas só pode ficar, no texto da tarefa, o que pediram ou perguntaram a você e do que se trata, e o diagnóstico anota apenas quantas linhas foram usadas. Funciona sem internet. Sem screenshot. A sua própria mensagem fica salva, como evidência da tarefa, e a decisão continua sua em':
    "To understand what “that” or “she” means, the radar reads the last 4 visible lines (other people's messages included), uses them in that moment and drops them: of them, only what you were asked, and what it is about, can stay, in the task's text, and the log notes only how many lines were used. Works offline. No screenshot. Your own message is kept, as evidence for the task, and the decision stays yours in",
  'Ler mensagens de qualquer app': 'Read messages from any app',
  '— além de WhatsApp, Teams, Slack, Discord e e-mail, o radar lê a mensagem que você envia em qualquer programa de conversa (Telegram, Messenger, Google Chat…). Só conta como enviada quando o texto aparece na conversa.':
    '— besides WhatsApp, Teams, Slack, Discord and e-mail, the radar reads the message you send in any chat program (Telegram, Messenger, Google Chat…). It only counts as sent once the text shows in the chat.',
  'Nunca lê: terminal, editor de código, Word, Excel, PowerPoint, documentos e planilhas online, gerenciador de senhas, banco, conversa com IA e o próprio Pevanto. Vem desligado.':
    'Never reads: terminals, code editors, Word, Excel, PowerPoint, online documents and spreadsheets, password managers, banks, AI chats and Pevanto itself. Comes off.',
  'Aviso de distração': 'Distraction warning',
  '— se você passar': '— if you spend',
  'min rolando os sites marcados, o pet pergunta se aquilo é trabalho, pausa ou se você quer ver sua lista. Vem ligado; desligue quando quiser.':
    "min scrolling the marked sites, the pet asks whether it's work, a break, or whether you'd like to see your list. Comes on; turn it off whenever you like.",
  'Quais sites contam': 'Which sites count',
  'Nenhum site marcado: o aviso não procura nada.': "No site marked: the warning isn't looking for anything.",
  'Avisar depois de': 'Warn after',
  'Só conta quando você está mexendo.': "It only counts while you're active.",
  'Música tocando em outra aba ou um vídeo rodando sem você encostar em nada não contam, e trocar de aba não zera a conta.':
    "Music playing in another tab or a video running while you touch nothing don't count, and switching tabs doesn't reset the count.",
  'Nada sai do seu computador:': 'Nothing leaves your computer:',
  'um helper do Windows confere só se a janela da frente é de um navegador num site marcado e descarta o título na hora. Não lê endereço nem conteúdo da página, não captura teclas, não tira screenshot e não olha a sua rede. No computador fica só quantas vezes você respondeu, e o diagnóstico anota o site e os minutos quando o aviso aparece.':
    "a Windows helper only checks whether the front window is a browser on a marked site, and drops the title right away. It reads neither the address nor the page, captures no keys, takes no screenshot and doesn't look at your network. Only how many times you answered stays on the computer, and the log notes the site and the minutes when the warning shows.",
  'Aprendizado pessoal local': 'Personal learning, kept here',
  'ajustes de duração ·': 'duration corrections ·',
  'ajustes de ordem. Fica somente neste computador.': 'order corrections. Stays on this computer only.',
  'apagar aprendizado': 'delete learning',
  'confirmar exclusão': 'confirm deletion',
  'não consegui apagar o aprendizado': "couldn't delete the learning",
  'código de dados:': 'data code:',
  '. Use este código no Feedback para pedir a exclusão das contagens.': '. Use this code in Feedback to ask for the counts to be deleted.',
  '. Use este código no Feedback para pedir a exclusão dos registros de melhoria.':
    '. Use this code in Feedback to ask for the improvement records to be deleted.',

  // what's new
  'Esta versão não tem notas publicadas.': 'This version has no published notes.',
  'O que mudou — e por que isso importa': 'What changed — and why it matters',
  'Cada atualização vem com um resumo curto, em linguagem simples. Sem lista de arquivos ou termos técnicos.':
    'Each update comes with a short summary in plain language. No file lists, no technical terms.',
  versão: 'version',
  'Você encontra esta página novamente em Ajustes → Novidades.': "You'll find this page again in Settings → What's new.",

  // help
  'Guardar algo de qualquer aplicativo': 'Save something from any app',
  'Selecione e copie um trecho. Depois use': 'Select and copy some text. Then use',
  'menu da bandeja': 'the tray menu',
  '. Com sua autorização, a tela dá contexto e o Pevanto cria uma tarefa.':
    '. With your permission, the screen gives context and Pevanto makes a task.',
  'Mover o companheiro': 'Move your companion',
  'Segure e arraste o pet. A posição fica guardada para a próxima vez; um clique curto continua abrindo o painel.':
    'Hold and drag the pet. Its place is remembered for next time; a short click still opens the panel.',
  'Esconder durante uma apresentação': 'Hide it during a presentation',
  'Clique no ícone do Pevanto perto do relógio ou abra o menu com o botão direito e escolha “Esconder”. Clique no ícone novamente para chamar o pet.':
    "Click Pevanto's icon near the clock, or right-click it and choose “Hide”. Click the icon again to call the pet back.",
  'Encontrar tudo na bandeja': 'Find everything in the tray',
  'O menu do ícone também oferece captura, diagnóstico e encerramento completo do aplicativo.':
    "The icon's menu also has capture, diagnostics and quitting the app for good.",
  'O pet por cima dos outros aplicativos': 'The pet on top of other apps',
  'Toque nele para abrir o Pevanto, arraste para mudar de lugar e segure para ele sumir por 1 hora. O número nele é o que espera sua decisão.':
    'Tap it to open Pevanto, drag it somewhere else, and hold it to send it away for 1 hour. The number on it is what awaits your decision.',
  'Promessas das suas conversas': 'Promises from your chats',
  'Quando você promete algo no WhatsApp, Telegram, Teams e afins, eu anoto e pergunto aqui antes de virar tarefa. Precisa estar ligado em Ajustes → No celular.':
    'When you promise something on WhatsApp, Telegram, Teams and the like, I write it down and ask here before it becomes a task. It has to be on in Settings → On the phone.',
  'No Despejar, toque no microfone. A fala vira texto aqui no celular.':
    'In Dump, tap the microphone. Speech turns into text here on the phone.',
  'Na tela inicial': 'On the home screen',
  'O widget mostra o pet e o que está aberto hoje. Ponha em Ajustes → No celular.':
    "The widget shows the pet and what's open today. Add it in Settings → On the phone.",
  '↺ rever a apresentação': '↺ see the introduction again',

  // feedback
  'o que tá bom, o que te irritou, uma ideia — vai direto pro desenvolvedor.':
    "what's good, what annoyed you, an idea — it goes straight to the developer.",
  'manda ver…': 'go ahead…',
  'enviar feedback': 'send feedback',
  'enviando…': 'sending…',
  'valeu! recebido ✓': 'thanks! received ✓',
  'Sua mensagem continua aqui; dá pra tentar de novo mais tarde.': 'Your message is still here; you can try again later.',
};
