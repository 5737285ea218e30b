// Makes a PNG of a picture, because every chat and printer accepts one.

/** Returns a data URL; rejects when the page can't draw the picture. */
export async function svgToPng(address: string, side: number): Promise<string> {
  const image = new Image(side, side);
  image.src = address;
  await image.decode();
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: side, height: side });
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('This page can draw no pictures.');
  pen.drawImage(image, 0, 0, side, side);
  return canvas.toDataURL('image/png');
}
