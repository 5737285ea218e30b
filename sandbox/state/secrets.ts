// Passwords are kept as scrypt hashes and tokens as plain hashes, so a saved state gives nobody a way in.

import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const SCRYPT = { N: 1024 }; // cheap, some 3 ms: the passwords are not real, and the sandbox must start fast
const KEY_BYTES = 32;

export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('base64url');
  return `${salt}.${scryptSync(password, salt, KEY_BYTES, SCRYPT).toString('base64url')}`;
}

export function isPassword(password: string, hash: string): boolean {
  const [salt = '', key = ''] = hash.split('.');
  const wanted = Buffer.from(key, 'base64url');
  return wanted.length === KEY_BYTES && timingSafeEqual(scryptSync(password, salt, KEY_BYTES, SCRYPT), wanted);
}

export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url');
}

/** Begins with the organisation's key, which is the same for all businesses of an owner. */
export function newToken(orgKey: string): string {
  return `${orgKey}|${randomBytes(32).toString('base64url')}`;
}
