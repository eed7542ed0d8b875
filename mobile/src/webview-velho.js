// biome-ignore-all lint: the words of the oldest web views, which know no newer ones
// The page's first script: a web view too old for the rest says so, and how to mend it.
(function () {
  var version = Number((/Chrome\/(\d+)/.exec(navigator.userAgent) || [])[1] || 0);
  if (!version || version >= WEBVIEW_MINIMO) return;
  window.PEVANTO_VELHO = version;
  var words = /^pt/i.test(navigator.language)
    ? [
        'O Pevanto precisa de um Android System WebView mais novo',
        'O navegador interno do seu celular está na versão ' +
          version +
          '. Atualize o “Android System WebView” (ou o Chrome) na Play Store e abra o Pevanto de novo.',
        'abrir a Play Store',
      ]
    : [
        'Pevanto needs a newer Android System WebView',
        "Your phone's built-in browser is version " +
          version +
          '. Update “Android System WebView” (or Chrome) in the Play Store and open Pevanto again.',
        'open the Play Store',
      ];
  document.addEventListener('DOMContentLoaded', function () {
    document.body.innerHTML =
      '<div style="position:fixed;top:0;right:0;bottom:0;left:0;overflow:auto;padding:72px 32px 32px;background:#14121c;color:#f2eefb;font:17px/1.5 sans-serif">' +
      '<h1 style="margin:0 0 16px;font-size:26px;line-height:1.25">' +
      words[0] +
      '</h1><p style="margin:0 0 28px">' +
      words[1] +
      '</p><a href="https://play.google.com/store/apps/details?id=com.google.android.webview" ' +
      'style="display:inline-block;padding:14px 22px;border-radius:12px;background:#e8b24e;color:#14121c;text-decoration:none;font-weight:600">' +
      words[2] +
      '</a></div>';
  });
})();
