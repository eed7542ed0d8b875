/** Speech on this computer: the model's download and the transcription. */
export const voice = {
  'o download já está em andamento': 'the download is already running',
  'falta espaço no disco para o modelo de voz': 'not enough disk space for the voice model',
  cancelado: 'canceled',
  'o arquivo baixado não conferiu; tente de novo': "the downloaded file didn't check out; try again",
  'não consegui baixar o modelo de voz; confira a conexão': "couldn't download the voice model; check your connection",
  'o áudio chegou inválido': 'the recording was not valid',
  'fala de até 10 minutos por vez': 'up to 10 minutes of speech at a time',
  'a transcrição não está disponível nesta cópia': "transcription isn't available in this copy",
  'o modelo de voz ainda não foi baixado': "the voice model hasn't been downloaded yet",
  'já estou transcrevendo outra fala': "I'm already transcribing something else",
  'a transcrição demorou demais': 'transcription took too long',
  'não consegui transcrever essa fala': "couldn't transcribe that",
  'não entendi nada nessa gravação; tente falar mais perto do microfone':
    "I couldn't make out anything in that recording; try speaking closer to the microphone",
};
