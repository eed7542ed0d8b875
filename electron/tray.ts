import { Menu, nativeImage, Tray } from 'electron';
import type { Shell } from '../desktop/shell/shell.ts';

export const createTray: Shell['tray'] = (imageFile, click) => {
  const tray = new Tray(nativeImage.createFromPath(imageFile));
  tray.on('click', click);
  return {
    setMenu: (items) =>
      tray.setContextMenu(Menu.buildFromTemplate(items.map(({ separator, ...item }) => (separator ? { type: 'separator' } : item)))),
    setTooltip: (text) => tray.setToolTip(text),
    setImage(pictures) {
      const image = nativeImage.createEmpty();
      for (const { scale: scaleFactor, dataUrl: dataURL } of pictures) image.addRepresentation({ scaleFactor, dataURL });
      if (!image.isEmpty()) tray.setImage(image);
    },
    balloon(title, content) {
      if (process.platform === 'win32') tray.displayBalloon({ title, content, iconType: 'info' });
    },
  };
};
