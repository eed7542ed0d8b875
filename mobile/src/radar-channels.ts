/** The chat and mail apps that the phone's radar reads, and under which name each is counted. */
const pairs = (lines: string) =>
  new Map(
    lines
      .trim()
      .split('\n')
      .map((line) => line.trim().split(' ') as [string, string]),
  );

export const CANAIS = pairs(`
  com.whatsapp whatsapp
  com.whatsapp.w4b whatsapp
  org.telegram.messenger telegram
  org.thunderdog.challegram telegram
  com.microsoft.teams teams
  com.Slack slack
  com.discord discord
  com.google.android.gm email
  com.microsoft.office.outlook email
  com.google.android.apps.messaging sms
  com.samsung.android.messaging sms
  com.instagram.android instagram
  com.facebook.orca messenger
  com.google.android.apps.dynamite googlechat`);
export const channelOfApp = (pacote: string): string => CANAIS.get(pacote) ?? 'outro';

/** "outro" is in none. */
export const GRUPO_DO_CANAL = pairs(`
  whatsapp whatsapp
  email email
  discord discord
  telegram telegram
  sms sms
  teams chat
  slack chat
  googlechat chat
  instagram social
  messenger social`);
