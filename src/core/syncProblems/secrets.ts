// Removes secrets from the exported file: it goes to people who help the shop, so no password, code or sign-in token may be in
// it. A stored payload is whatever a page once sent, so secrets are found by the name of their field, and by their shape where
// the name says nothing.

export const REMOVED = '[removed]';

const SECRET_WORDS =
  /token|password|passwd|passcode|secret|cookie|cvv|signature|credential|authori[sz]ation|(?:api|private)[-_]?key|card[-_]?number/i;
const SECRET_NAMES: ReadonlySet<string> = new Set([
  'pin',
  'otp',
  'otpcode',
  'pincode',
  'mpin',
  'upipin',
  'basic',
  'auth',
  'key',
  'session',
  'sessionid',
  'sid',
]);
const CODE_AT_THE_END = /(?:_pin|_otp|Pin|Otp|PIN|OTP)$/;
/** "pinHash" and "pin_hash", but not "shipping", and not the "pinCodeArea" of an address. */
const PIN_PART = /(?:^pin|_pin|Pin|PIN)(?=$|[A-Z_\d-])(?!Code|CODE|_code|_CODE)/;
const BASIC_PAIR_NAME = /basic[-_]?(?:pair|auth|cred)/i;

const WEB_TOKEN = String.raw`eyJ[\w-]{5,}\.[\w-]{5,}\.[\w-]{5,}`;
const CREDENTIALS = [/^\s*bearer\s+\S/i, /^basic\s+[A-Za-z0-9+/=]{8,}\s*$/i, new RegExp(`^${WEB_TOKEN}$`)];
const BASE64 = /^[A-Za-z0-9+/]+={0,2}$/;
const BASE64_LENGTH = { least: 8, most: 400 };
const USER_AND_PASSWORD = /^[\x21-\x39\x3b-\x7e]{1,128}:[\x20-\x7e]{1,256}$/;

/** Applied to the whole text in this order. */
const IN_TEXT: readonly (readonly [RegExp, string])[] = [
  [/bearer\s+[\w.~+/=-]+/gi, `Bearer ${REMOVED}`],
  [/\bbasic\s+[\w+/=.-]{6,}/gi, `Basic ${REMOVED}`],
  [new RegExp(WEB_TOKEN, 'g'), REMOVED],
  [/\b(otp|pin|password|token)\s*[:=]\s*\S+/gi, `$1: ${REMOVED}`],
];

const MAX_DEPTH = 40; // a deeper payload could exhaust the stack

export function isSecretKey(key: string): boolean {
  return (
    SECRET_WORDS.test(key) ||
    SECRET_NAMES.has(key.toLowerCase()) ||
    CODE_AT_THE_END.test(key) ||
    PIN_PART.test(key) ||
    BASIC_PAIR_NAME.test(key)
  );
}

function isBasicPair(value: string): boolean {
  const { length } = value;
  if (length < BASE64_LENGTH.least || length > BASE64_LENGTH.most || length % 4 !== 0 || !BASE64.test(value)) return false;
  return USER_AND_PASSWORD.test(Buffer.from(value, 'base64').toString('latin1'));
}

function isSecretValue(value: unknown): boolean {
  return typeof value === 'string' && (CREDENTIALS.some((shape) => shape.test(value)) || isBasicPair(value.trim()));
}

/** Decodes only the characters that credentials contain when they are part of an address. */
function decodeLoose(value: string): string {
  return value.replace(/%(?:20|3a|3d|2b|2f)/gi, decodeURIComponent);
}

/** The text decoded, without the credentials in it. */
export function scrubText(value: unknown): string {
  const decoded = decodeLoose(String(value ?? ''));
  return IN_TEXT.reduce((scrubbed, [pattern, replacement]) => scrubbed.replace(pattern, replacement), decoded);
}

function scrubString(value: string): string {
  const decoded = decodeLoose(value);
  if (isSecretValue(value) || isSecretValue(decoded)) return REMOVED;
  const scrubbed = scrubText(value);
  return scrubbed === decoded ? value : scrubbed;
}

/** A copy of any JSON value without its secrets. */
export function scrubSecrets(value: unknown, depth = 0): unknown {
  if (depth > MAX_DEPTH) return REMOVED;
  if (typeof value === 'string') return scrubString(value);
  if (Array.isArray(value)) return value.map((entry) => scrubSecrets(entry, depth + 1));
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, entry]) => [key, isSecretKey(key) ? REMOVED : scrubSecrets(entry, depth + 1)]),
  );
}
