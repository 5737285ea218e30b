// Makes a photo smaller before it is sent: twelve megapixels take a minute over a shop's line, and are read no better than three.

import { fitWithin } from '../../../../kit/choices/pictures/imageRules.ts';
import { FileKind, fileKindOf, isTooLarge } from '../fileKinds.ts';

const SHRINK_MAX_SIDE = 2000;
const SHRINK_JPEG_QUALITY = 0.85;

/** Returns the file itself when it is small enough, or can't be made smaller. */
export async function shrinkImageForUpload(file: File): Promise<File> {
  if (fileKindOf(file.name, file.type) !== FileKind.IMAGE) return file;
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture) return file;
  try {
    const { width, height } = picture;
    if (Math.max(width, height) <= SHRINK_MAX_SIDE && !isTooLarge(file.size)) return file;
    const size = fitWithin(width, height, SHRINK_MAX_SIDE);
    const canvas = new OffscreenCanvas(size.width, size.height);
    const pen = canvas.getContext('2d');
    if (!pen) return file;
    pen.fillStyle = '#ffffff'; // transparent parts would turn black
    pen.fillRect(0, 0, size.width, size.height);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(picture, 0, 0, size.width, size.height);
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: SHRINK_JPEG_QUALITY }).catch(() => null);
    return jpeg ? new File([jpeg], `${file.name.replace(/(.)\.[^.]*$/, '$1') || 'menu'}.jpg`, { type: 'image/jpeg' }) : file;
  } finally {
    picture.close();
  }
}
