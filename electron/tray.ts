/*
 * Shows the program's icon in the system tray and returns the functions that change it. One native
 * tray is made per call and kept in their closure, so menu, tooltip, picture and balloon all
 * belong to the same icon. Pictures come as data URLs with a scale each; on Windows the list is
 * first cut down to a single one.
 */
import { Menu, nativeImage, screen, Tray } from 'electron';
import type { Shell, Tray as ShellTray } from '../desktop/shell/shell.ts';

type Picture = Parameters<ShellTray['setImage']>[0][number];

export const createTray: Shell['tray'] = (imageFile, click) => {
  const tray = new Tray(nativeImage.createFromPath(imageFile));
  tray.on('click', click);
  return {
    setMenu: (items) =>
      tray.setContextMenu(Menu.buildFromTemplate(items.map(({ separator, ...item }) => (separator ? { type: 'separator' } : item)))),
    setTooltip: (text) => tray.setToolTip(text),
    setImage(pictures) {
      const image = nativeImage.createEmpty();
      for (const { scale: scaleFactor, dataUrl: dataURL } of process.platform === 'win32' ? forWindows(pictures) : pictures)
        image.addRepresentation({ scaleFactor, dataURL });
      // An empty list of pictures leaves the present icon standing.
      if (!image.isEmpty()) tray.setImage(image);
    },
    balloon(title, content) {
      if (process.platform === 'win32') tray.displayBalloon({ title, content, iconType: 'info' });
    },
  };
};

/** It takes the picture of scale 1 alone and stretches that over the larger icons of a sharp screen. */
function forWindows(pictures: Picture[]): Picture[] {
  const { scaleFactor } = screen.getPrimaryDisplay();
  // This relies on ascending scales: for a screen at 1.5, pictures of 1 and 2 give the one of 2;
  // for a screen at 3, none is large enough and the last is taken.
  const fitting = pictures.find(({ scale }) => scale >= scaleFactor) ?? pictures.at(-1);
  return fitting ? [{ ...fitting, scale: 1 }] : [];
}
