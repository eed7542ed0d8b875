/** What the app does, in three areas of three scenes. */
import { PEVANTO_RELEASES } from '../../panel/release-notes.ts';
import type { Say } from '../language.ts';
import { newest } from '../releases.ts';
import { icon, moon, planet } from './art.ts';
import { footer, fullHeader, type PageParts, type PageTools } from './frame.ts';
import { caption, dayPanel, distractionScene, invitation, meetingScene, promiseQuestion, rowLabel, rows } from './pieces.ts';

/**
 * Builds the parts of the features page, which pageOf later sets into the document. Three
 * functions each return an array of scenes, and area turns each array into a titled section in the
 * same order. The scenes are still drawings with a caption, put together from shared pieces and
 * fixed text, so nothing in them is computed from a real day. Only the version in the kicker comes
 * from data, the release notes.
 */
export function features(page: PageTools): PageParts {
  const { t, to, languages } = page;
  // Lands in a double-quoted content attribute as it is, so a double quote in either text would
  // cut it short. With no social text given here, it also serves as the description of shared
  // links.
  const description = t(
    'Tudo o que o Pevanto faz no canto da sua tela, no seu dia e com os seus dados.',
    'Everything Pevanto does in the corner of your screen, in your day and with your data.',
  );
  // The footer wraps these in its nav. This page leaves itself out and lists the home page
  // instead; languages is ready markup, not an address.
  const links = `
    <a href="${to.home}">${t('Início', 'Home')}</a>
    <a href="${to.news}">${t('Novidades', "What's new")}</a>
    <a href="${to.privacy}">${t('Privacidade', 'Privacy')}</a>
    <a href="${to.terms}">${t('Termos', 'Terms')}</a>
    ${languages}`;
  // The scripts run in the order of this list, after the markup. The id of the last section is
  // translated and must match the anchor in fullHeader's pill: "baixar" in Portuguese, "download"
  // in English.
  return {
    title: t('O que o Pevanto faz', 'What Pevanto does'),
    description,
    drawings: true,
    downloads: true,
    scripts: ['luna64', 'zalmir-gl', 'luna-gl', 'pets3d', 'recursos'],
    header: fullHeader(page, 'features'),
    main: `<main class="wrap" id="conteudo">
    <div class="page-head">
      <p class="kicker">${t('O QUE ELE FAZ', 'WHAT IT DOES')}${version(t)}</p>
      <h1>${t('O que o Pevanto faz.', 'What Pevanto does.')}</h1>
      <p class="lead">${t(
        'Grátis para Windows e Linux. O radar e o aviso de distração, por enquanto, só no Windows.',
        'Free for Windows and Linux. The radar and the distraction warning are on Windows only, for now.',
      )}</p>
    </div>
    ${area(t('No canto da tela', 'In the corner of your screen'), corner(page))}
    ${area(t('Seu dia', 'Your day'), day(page))}
    ${area(t('Confiança', 'Trust'), trust(page))}
    <section class="call" id="${t('baixar', 'download')}">
      ${invitation(t, t('Grátis, sem conta e sem chave nenhuma.', 'Free, no account, no keys.'))}
    </section>
  </main>`,
    footer: footer(page, links),
  };
}

/**
 * Brings its own separator, so that without a release the kicker ends cleanly after its words
 * instead of on a loose dot.
 */
function version(t: Say): string {
  const release = newest(PEVANTO_RELEASES, t);
  // Drops the last dot and the digits after it: "1.4.2" shows as "1.4", and "2.0.10" as "2.0". A
  // version of two numbers would lose its second one, and one that ends in letters stays whole.
  return release ? ` · ${t('VERSÃO', 'VERSION')} ${release.version.replace(/\.\d+$/, '')}` : '';
}

/**
 * Titles and scenes go in as raw markup. Each scene gets a div of its own, which keeps a drawing
 * and its caption together as one item of the row.
 */
const area = (title: string, scenes: string[]) => `<section class="area">
      <h2>${title}</h2>
      <div class="scenes">${scenes.map((scene) => `<div>${scene}</div>`).join('\n')}</div>
    </section>`;

/**
 * Each entry is a drawing followed by its caption, and the order here is the order on the page.
 * The two pets already hold a drawing inside pet-zal and pet-luna, so the figures are not empty
 * before a script runs.
 */
const corner = ({ t }: PageTools) => [
  `${meetingScene(t)}
  ${caption(t('A próxima reunião no balão', 'Your next meeting in the bubble'), t('Entra com um clique.', 'Join with one click.'))}`,
  `<div class="scene lit-room">
    <div class="pets">
      <figure><span id="pet-zal"><span class="pet fixed">${planet(4, 'day')}</span></span><figcaption>☀ Pevanto</figcaption></figure>
      <figure><span id="pet-luna"><span class="pet fixed moon">${moon('night')}</span></span><figcaption>☾ Luna</figcaption></figure>
    </div>
  </div>
  ${caption(t('Pevanto ou Luna', 'Pevanto or Luna'), t('A Luna segue a fase real da Lua.', 'Luna follows the real phase of the Moon.'))}`,
  `${distractionScene(t)}
  ${caption(t('Uma pergunta, nunca um bloqueio', 'A question, never a block'), t('Música de fundo não conta.', "Background music doesn't count."))}`,
];

/**
 * The drawings are aria-hidden and their captions stand outside them, so a screen reader gets the
 * caption alone. In the first scene the typed line "finish the report by 6pm" comes back as the
 * row "Finish the report" with the label "by 6pm"; both are written by hand and must be changed
 * together. The <br> tags sit inside the translated texts, which works because t's result is
 * placed as markup.
 */
const day = ({ t }: PageTools) => [
  `<div class="scene app" aria-hidden="true">
    <p class="dump">${t(
      'responder a contadora<br>ligar pro dentista, acho que amanhã<br>terminar o relatório até 18h',
      'reply to the accountant<br>call the dentist, maybe tomorrow<br>finish the report by 6pm',
    )}<i class="caret"></i></p>
    <span class="down">${icon('down', 22)}</span>
    <div class="panel one">${rows([
      { text: t('Terminar o relatório', 'Finish the report'), tint: '#e07a9a', label: rowLabel(t('até 18h', 'by 6pm')) },
    ])}</div>
  </div>
  ${caption(t('Escreva ou fale', 'Type or speak'), t('Bagunçado mesmo. Vira lista no seu PC.', 'Messy is fine. It becomes a list on your PC.'))}`,
  `<div class="scene app" aria-hidden="true">
    ${dayPanel(t, 4, [
      { text: t('Responder a contadora', 'Reply to the accountant'), tint: '#4fb0a6', done: true },
      { text: t('Enviar a proposta', 'Send the proposal'), tint: '#e8b24e' },
      { text: t('Ligar pro dentista', 'Call the dentist'), tint: '#dd7a52' },
      { text: t('Preparar a pauta', 'Prepare the agenda'), tint: '#6aa0e0' },
    ])}
  </div>
  ${caption(t('No máximo 6 por dia', '6 a day, at most'), t('Na ordem que você quiser.', 'In whatever order you like.'))}`,
  `<div class="scene focus app" aria-hidden="true">
    <span class="head">${t('concentrando · só isso', 'focusing · just this')}</span>
    <span class="what">${t('Preparar a pauta', 'Prepare the agenda')}</span>
    <span class="dial">18:42</span>
    <small>${t('um bloco. tô aqui com você.', "one block. I'm here with you.")}</small>
  </div>
  ${caption(t('Bloco de foco', 'Focus block'), t('O pet fica do seu lado.', 'The pet stays by your side.'))}`,
];

/**
 * Unlike the other two areas this needs a body, because two of its scenes show the same sent
 * message.
 */
function trust({ t, to }: PageTools) {
  const sent = `<p class="msg out">${t('Te mando a proposta hoje!', "I'll send you the proposal today!")}</p>`;
  const tags = [t('só Windows', 'Windows only'), t('dá pra desligar', 'can be turned off')];
  // Text first, then whether the switch is drawn as on. The flag only chooses a class: true gives
  // <li class="on">, false a bare <li>. They are pictures of switches and nothing reads them back.
  const switches: [string, boolean][] = [
    [t('Radar de compromissos', 'Promise radar'), false],
    [t('Aviso de distração', 'Distraction warning'), true],
    [t('Contagens anônimas', 'Anonymous counts'), true],
    [t('Texto pra melhorar o app', 'Text to improve the app'), false],
  ];
  // The tags and the policy link are passed through caption, outside the aria-hidden drawings. A
  // link inside such a drawing could still take the keyboard focus while screen readers were told
  // nothing is there.
  return [
    `<div class="scene app" aria-hidden="true">
      ${sent}
      ${promiseQuestion(t, t('Enviar a proposta', 'Send the proposal'), 'Velisa')}
    </div>
    ${caption(t('Promessa vira pergunta', 'A promise becomes a question'), `<p class="tags">${tags.map((tag) => `<span>${tag}</span>`).join('')}</p>`)}`,
    `<div class="scene lit-room app" aria-hidden="true">
      ${sent}
      <p class="osterlo">${icon('spark', 17)} ${t('Osterlo · neste PC · sem internet', 'Osterlo · on this PC · offline')}</p>
    </div>
    ${caption(
      t('O Osterlo, no seu PC', 'Osterlo, on your PC'),
      t('Um modelo pequeno e local. Suas conversas ficam no seu PC.', 'A small local model. Your chats stay on your PC.'),
    )}`,
    `<div class="scene app" aria-hidden="true">
      <ul class="panel switches">${switches.map(([name, on]) => `<li${on ? ' class="on"' : ''}>${name} <i></i></li>`).join('')}</ul>
    </div>
    ${caption(t('Você decide o que liga', "You decide what's on"), `<p>${t('Detalhes na', 'Details in the')} <a href="${to.privacy}">${t('política', 'policy')}</a>.</p>`)}`,
  ];
}
