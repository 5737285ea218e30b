// Removes secrets and customers' personal data from what is logged, because the log is read by people who help a shop. They are
// recognised by the name of a field and by what a text looks like; in doubt, too much is removed rather than too little.

const STRING_LENGTH = 1_000; // characters
const DEPTH = 5;
const ARRAY_LENGTH = 50;
const REDACTED = '[redacted]';

const SECRET_NAME = new RegExp(
  [
    'token|authori[sz]ation|password|passwd|pwd|secret|otp|pinhash|cookie|credential|basic|mobile|phone|e-?mail|whatsapp',
    'session[-_]?id|api[-_]?key|key[-_]?hex',
    '\\bpin\\b|^pin|pin$|^key$',
  ].join('|'),
  'i',
);

/** Applied to the whole text in this order. */
const RULES: readonly (readonly [RegExp, string])[] = [
  // The message of this error repeats the text that couldn't be parsed.
  [/Unexpected .* is not valid JSON/gs, 'unreadable JSON'],
  [/\b(Bearer|Basic)\s+[A-Za-z0-9+/=._-]{6,}/gi, `$1 ${REDACTED}`],
  [/\beyJ[\w-]{8,}\.[\w-]{8,}\.[\w-]{4,}/g, '[jwt]'],
  [/\bdsk:[\w-]{6,}/g, `dsk:${REDACTED}`],
  [/\b(otp|pin|password|passwd|token)\b(?:\s*[:=]\s*|\s+)\S+/gi, `$1=${REDACTED}`],
  [/[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,}/g, '[email]'],
  // Doesn't match a part of a longer number, so that receipt numbers and times stay readable.
  [/(?<![\w+-])(?:\+\d{1,3}[\s-]?)?\d{5}[\s-]?\d{5}(?!\w)/g, '[phone]'],
  [/(https?:\/\/[^\s?#"]+)\?[^\s#"]*/gi, '$1?[query]'],
];

export function scrubString(value: string): string {
  const short = value.length > STRING_LENGTH ? `${value.slice(0, STRING_LENGTH)}...[cut]` : value;
  return RULES.reduce((scrubbed, [pattern, replacement]) => scrubbed.replace(pattern, replacement), short);
}

const isEmpty = (value: unknown) => value == null || value === '';

/** Returns a scrubbed copy that contains only JSON values. */
export function scrub(value: unknown, depth = 0): unknown {
  if (value == null || typeof value === 'number' || typeof value === 'boolean') return value;
  if (typeof value === 'string') return scrubString(value);
  if (typeof value === 'bigint') return String(value);
  if (value instanceof Error) {
    return { name: value.name, code: 'code' in value ? value.code : undefined, message: scrubString(value.message) };
  }
  if (depth >= DEPTH) return '[deep]';
  if (Array.isArray(value)) return value.slice(0, ARRAY_LENGTH).map((entry) => scrub(entry, depth + 1));
  if (typeof value !== 'object') return `[${typeof value}]`;
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => [
      name,
      SECRET_NAME.test(name) && !isEmpty(entry) ? REDACTED : scrub(entry, depth + 1),
    ]),
  );
}
