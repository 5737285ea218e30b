// Reads typed PINs and stored PIN hashes, for lock screen and data worker alike. Digits may be typed in any script.

export const PIN_LENGTH = 4;
export const PIN_MAX_ATTEMPTS = 3;
export const PIN_LOCKOUT_MS = 30_000;
/** Iterations of a new hash: few, because the lock screen must answer at once, and three wrong PINs lock it anyway. */
export const PIN_ITERATIONS = 10_000;
/** A stored hash with more iterations is refused, so that none can keep the computer busy. */
export const MAX_ITERATIONS = 1_000_000;
export const PIN_HASH_NAME = 'pbkdf2-sha256';

/** The zeros of ASCII, the Arabic and Indic scripts, Thai and full width; nine more digits follow each. */
const SCRIPT_ZEROS = [0x30, 0x660, 0x6f0, 0x966, 0x9e6, 0xa66, 0xae6, 0xb66, 0xbe6, 0xc66, 0xce6, 0xd66, 0xe50, 0xff10];

export interface PinHash {
  readonly iterations: number;
  readonly salt: Uint8Array;
  readonly key: Uint8Array;
}

export function normalizePin(raw: unknown): string {
  return [...String(raw ?? '').trim()].map(asciiDigit).join('');
}

/** Reduces what was typed or pasted into a PIN field to at most four ASCII digits. */
export const sanitizePinInput = (typed: string): string =>
  normalizePin(typed)
    .replace(/[^0-9]/g, '')
    .slice(0, PIN_LENGTH);

/** Expects a normalised PIN. */
export function isValidPin(pin: string): boolean {
  return /^[0-9]{4}$/.test(pin);
}

/** Name, iterations, salt and key, joined by "$"; null when the text is no usable hash. */
export function parsePinHash(encoded: string): PinHash | null {
  const [name, count = '', salt = '', key = '', ...more] = encoded.split('$');
  const iterations = /^[0-9]+$/.test(count) ? Number(count) : 0;
  if (name !== PIN_HASH_NAME || more.length > 0 || iterations < 1 || iterations > MAX_ITERATIONS) return null;
  const hash = { iterations, salt: bytesOf(salt), key: bytesOf(key) };
  return hash.salt.length > 0 && hash.key.length > 0 ? hash : null;
}

function bytesOf(base64: string): Uint8Array {
  try {
    return Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0));
  } catch {
    return new Uint8Array(0);
  }
}

function asciiDigit(sign: string): string {
  const point = sign.codePointAt(0) ?? 0;
  const zero = SCRIPT_ZEROS.find((first) => point >= first && point <= first + 9);
  return zero === undefined ? sign : String(point - zero);
}
