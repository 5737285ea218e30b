// Creates and checks the hash of a PIN. Because of the salt, two cashiers with the same digits have different hashes.

import { isValidPin, PIN_HASH_NAME, PIN_ITERATIONS, parsePinHash } from '../../../rules/session/pin.ts';

export interface PinHasher {
  createPinHash(pin: string): Promise<string>;
  /** Also false when `hash` has the wrong format. */
  verifyPin(pin: string, hash: string): Promise<boolean>;
}

const SALT_BYTES = 16;
const KEY_BITS = 256;

const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));

/** Null when the browser offers no cryptography; no PIN can be stored then. */
export function createPinHasher(platform: Partial<Pick<typeof crypto, 'subtle' | 'getRandomValues'>>): PinHasher | null {
  const { subtle } = platform;
  if (!subtle || !platform.getRandomValues) return null;

  async function derive(pin: string, salt: Uint8Array<ArrayBuffer>, iterations: number): Promise<Uint8Array> {
    const key = await subtle!.importKey('raw', new TextEncoder().encode(pin), 'PBKDF2', false, ['deriveBits']);
    return new Uint8Array(await subtle!.deriveBits({ name: 'PBKDF2', hash: 'SHA-256', salt, iterations }, key, KEY_BITS));
  }

  return Object.freeze<PinHasher>({
    async createPinHash(pin) {
      const salt = platform.getRandomValues!(new Uint8Array(SALT_BYTES));
      const key = await derive(pin, salt, PIN_ITERATIONS);
      return [PIN_HASH_NAME, PIN_ITERATIONS, base64(salt), base64(key)].join('$');
    },
    async verifyPin(pin, hash) {
      const stored = parsePinHash(hash);
      if (!stored || !isValidPin(pin)) return false;
      const key = await derive(pin, new Uint8Array(stored.salt), stored.iterations);
      let difference = key.length ^ stored.key.length;
      for (const [at, byte] of key.entries()) difference |= byte ^ (stored.key[at] ?? 0);
      return difference === 0;
    },
  });
}
