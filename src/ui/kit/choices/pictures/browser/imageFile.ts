// Checks whether a chosen file really is a picture, and shrinks pictures until they fit into a request. Nothing is sent from here.

import {
  base64ByteLength,
  compressionLadder,
  fitWithin,
  IMAGE_HEAD_BYTES,
  IMAGE_MAX_SIDE,
  IMAGE_TARGET_BYTES,
  type ImageType,
  imageExtension,
  sniffImageType,
} from '../imageRules.ts';

export interface ImageCheck {
  readonly ok: boolean;
  /** The extension as the file's name has it; null when the file is refused. */
  readonly ext: ImageType | '.jpeg' | null;
}

export interface SmallImage {
  readonly base64: string;
  /** The same picture as a data URL, to be shown. */
  readonly dataUrl: string;
  readonly ext: ImageType;
  readonly bytes: number;
}

const DEFAULT_LIMIT_BYTES = 2 * 1024 * 1024;
const headOf = async (file: File) => new Uint8Array(await file.slice(0, IMAGE_HEAD_BYTES).arrayBuffer());

/** Also refuses files that can't be read. */
export async function checkImageFile(file: File | null | undefined, limitBytes = DEFAULT_LIMIT_BYTES): Promise<ImageCheck> {
  const fits = file && file.size > 0 && file.size <= limitBytes;
  const head = fits ? await headOf(file).catch(() => null) : null; // null when reading fails, as from a USB stick that was pulled out
  const ext = fits && head ? imageExtension(file.name, head) : null;
  return { ok: ext !== null, ext };
}

/** Throws an error that says why there is no picture. A small one is passed on as it is. */
export async function compressImage(
  file: File,
  targetBytes = IMAGE_TARGET_BYTES,
  longestSide = IMAGE_MAX_SIDE,
): Promise<SmallImage> {
  const picture = await decode(file);
  try {
    return await compressed(file, picture, targetBytes, longestSide);
  } finally {
    picture.close(); // a photo takes 50 MB of memory, and an owner may add a hundred in a row
  }
}

async function compressed(file: File, picture: ImageBitmap, targetBytes: number, longestSide: number): Promise<SmallImage> {
  const { width, height } = picture;
  if (file.size <= targetBytes && Math.max(width, height) <= longestSide) {
    const type = sniffImageType(await headOf(file));
    if (type) return small(await readAsDataUrl(file), type);
  }

  const canvas = document.createElement('canvas');
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('Canvas not available');
  const fitted = fitWithin(width, height, longestSide);
  let drawn = 0;
  for (const { side, quality } of compressionLadder(Math.max(fitted.width, fitted.height))) {
    if (side !== drawn) {
      Object.assign(canvas, fitWithin(width, height, side)); // setting the size also clears the canvas
      draw(picture, pen);
      drawn = side;
    }
    const image = small(canvas.toDataURL('image/jpeg', quality), '.jpg');
    const isJpeg = image.dataUrl.startsWith('data:image/jpeg'); // a browser that can't write one gives another type
    if (isJpeg && image.bytes > 0 && image.bytes <= targetBytes) return image;
  }
  throw new Error('Image could not be made small enough');
}

function draw(picture: ImageBitmap, pen: CanvasRenderingContext2D) {
  const { width, height } = pen.canvas;
  pen.fillStyle = '#ffffff'; // transparent parts would turn black
  pen.fillRect(0, 0, width, height);
  pen.imageSmoothingEnabled = true;
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(picture, 0, 0, width, height);
}

/** An `img` would not do: for a truncated file it shows the upper half and grey below. */
async function decode(file: File): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(file);
  } catch {
    throw new Error('Image could not be read');
  }
}

export function readAsDataUrl(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(new Error('Image could not be read'));
    reader.readAsDataURL(file);
  });
}

function small(dataUrl: string, ext: ImageType): SmallImage {
  const base64 = dataUrl.slice(dataUrl.indexOf(',') + 1);
  return { base64, dataUrl, ext, bytes: base64ByteLength(base64) };
}
