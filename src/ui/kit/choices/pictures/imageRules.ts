// Decides which files are pictures, and how far a picture is shrunk until it fits into a request. The first bytes of a file have to match
// the type that its name claims.

export const IMAGE_ACCEPT = 'image/jpeg, image/png, image/webp';
export const IMAGE_TARGET_BYTES = 200 * 1024; // small enough for the body of a request
export const IMAGE_MAX_SIDE = 1024;
export const IMAGE_HEAD_BYTES = 12;

export type ImageType = '.jpg' | '.png' | '.webp';

const IMAGE_EXTENSIONS: Readonly<Record<string, ImageType>> = { jpg: '.jpg', jpeg: '.jpg', png: '.png', webp: '.webp' };
const PNG_SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const JPEG_START = [0xff, 0xd8, 0xff];
const RIFF = [0x52, 0x49, 0x46, 0x46];
const WEBP = [0x57, 0x45, 0x42, 0x50];

export function sniffImageType(head: Uint8Array): ImageType | null {
  const holds = (bytes: readonly number[], from = 0) => bytes.every((byte, at) => head[from + at] === byte);
  if (holds(JPEG_START)) return '.jpg';
  if (holds(PNG_SIGNATURE)) return '.png';
  return holds(RIFF) && holds(WEBP, 8) ? '.webp' : null;
}

/** The extension, as the name has it, when it agrees with the first bytes; null for any other file. */
export function imageExtension(name: string, head: Uint8Array): ImageType | '.jpeg' | null {
  const ending = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  const type = Object.hasOwn(IMAGE_EXTENSIONS, ending) ? IMAGE_EXTENSIONS[ending] : undefined;
  if (type === undefined || type !== sniffImageType(head)) return null;
  return ending === 'jpeg' ? '.jpeg' : type;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** The largest size whose longer side is within `longest`; a smaller picture keeps its size. */
export function fitWithin(width: number, height: number, longest: number): Size {
  const [w, h] = [wholePixels(width), wholePixels(height)];
  const scale = Math.min(1, longest / Math.max(w, h));
  return { width: wholePixels(w * scale), height: wholePixels(h * scale) };
}

const wholePixels = (length: number) => Math.max(1, Math.round(length) || 1);

export interface Try {
  readonly side: number;
  readonly quality: number;
}

const QUALITIES = [0.85, 0.75, 0.65, 0.55, 0.45];
const SMALLEST_SIDE = 200;
const STEP = 0.8;

/** The steps by which a picture is made to fit: first lower quality, then smaller size. */
export function compressionLadder(start: number): readonly Try[] {
  const sides = [wholePixels(start)];
  for (let side = sides[0] ?? 1; side > SMALLEST_SIDE; sides.push(side)) side = Math.max(SMALLEST_SIDE, Math.round(side * STEP));
  return sides.flatMap((side) => QUALITIES.map((quality) => ({ side, quality })));
}

/** The number of bytes that a base64 text decodes to. */
export function base64ByteLength(text: string): number {
  const packed = text.replace(/\s/g, '');
  const padding = packed.endsWith('==') ? 2 : packed.endsWith('=') ? 1 : 0;
  return Math.floor((packed.length * 3) / 4) - padding;
}
