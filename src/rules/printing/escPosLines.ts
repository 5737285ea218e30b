// Text for the printer's own font. A name or a note may hold anything, so only printable ASCII and line feeds get through: no
// text can become a command. Widths count the text's characters before it is encoded.

const CHARS_58_MM = 32;
const CHARS_80_MM = 48;

const BIDI_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;
const LINE_FEED = '\n';
const PRINTABLE = /^[ -~]$/;
const CONTROL = /^[\x00-\x1f\x7f]$/;

const REPLACEMENTS: Readonly<Record<string, string>> = {
  '₹': 'Rs.',
  '€': 'EUR',
  '£': 'GBP',
  '\u2013': '-',
  '\u2014': '-',
  '\u2212': '-',
  '\u2018': "'",
  '\u2019': "'",
  '\u201c': '"',
  '\u201d': '"',
  '\u2026': '...',
  '\u00a0': ' ',
};

export const charsFor = (paper: string | undefined): number => (paper === '58mm' ? CHARS_58_MM : CHARS_80_MM);

function asciiOf(character: string): string {
  if (character === LINE_FEED || PRINTABLE.test(character)) return character;
  return REPLACEMENTS[character] ?? (CONTROL.test(character) ? '' : '?');
}

/** Whether the printer's own font can print the whole text; otherwise some letters would be printed as "?". */
export const isEncodable = (text: string): boolean =>
  Array.from(text.replace(BIDI_MARKS, '')).every((character) => character === '?' || asciiOf(character) !== '?');

export function encodeText(text: unknown): Uint8Array {
  return new TextEncoder().encode(Array.from(String(text ?? '').replace(BIDI_MARKS, ''), asciiOf).join(''));
}

/** One line with a text at each margin. When they don't fit, the left text is cut; the right one, an amount, never is. */
export function lineLR(left: string | null | undefined, right: string | null | undefined, width: number): string {
  const end = right ?? '';
  const start = (left ?? '').slice(0, Math.max(0, width - end.length - 1));
  return start + ' '.repeat(Math.max(1, width - start.length - end.length)) + end;
}

/** Like `lineLR`, but the left text is never cut: what doesn't fit beside the right text is printed on lines above it. */
export function linesLR(left: string | null | undefined, right: string | null | undefined, width: number): string[] {
  const room = Math.max(1, width - (right ?? '').length - 1);
  const whole = Math.max(1, width);
  const lines: string[] = [];
  let rest = left ?? '';
  while (rest.length > room) {
    const space = rest.lastIndexOf(' ', whole);
    const end = rest.length <= whole ? rest.length : space > 0 ? space : whole;
    lines.push(rest.slice(0, end).trimEnd());
    rest = rest.slice(end).trimStart();
  }
  return [...lines, lineLR(rest, right, width)];
}
