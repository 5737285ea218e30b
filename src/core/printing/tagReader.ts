// Reads one tag of markup, as tolerant as a browser: values may have either kind of quotes or none, odd characters are skipped,
// and a quote that is never closed runs to the end. Only what was read here may be written again.

export interface TagAttribute {
  readonly name: string;
  /** Null when it has none. */
  readonly value: string | null;
}

export interface Tag {
  readonly name: string;
  readonly isEnd: boolean;
  readonly isSelfClosing: boolean;
  readonly attributes: readonly TagAttribute[];
  /** The index after the tag. */
  readonly end: number;
}

const TAG_START = /<(\/?)([a-z][a-z\d:-]{0,63})/iy;
const BETWEEN = /[\s/]*/y;
const ATTRIBUTE_NAME = /[^\s"'>/=]{1,256}/y;
const EQUALS = /\s*=\s*/y;
const UNQUOTED_VALUE = /[^\s>]*/y;

function matchAt(pattern: RegExp, markup: string, at: number): RegExpExecArray | null {
  pattern.lastIndex = at;
  return pattern.exec(markup);
}

/** The tag that begins at `at`, or null when the "<" there is text. */
export function readTag(markup: string, at: number): Tag | null {
  const start = matchAt(TAG_START, markup, at);
  if (!start) return null;
  const [whole, slash, name = ''] = start;
  const attributes: TagAttribute[] = [];
  let next = at + whole.length;
  let isSelfClosing = false;
  while (next < markup.length) {
    const between = matchAt(BETWEEN, markup, next)?.[0] ?? '';
    next += between.length;
    if (markup[next] === '>') {
      isSelfClosing = between.endsWith('/');
      next += 1;
      break;
    }
    const attribute = matchAt(ATTRIBUTE_NAME, markup, next)?.[0];
    if (attribute === undefined) {
      next += 1; // a stray quote or "="
      continue;
    }
    next += attribute.length;
    const { value, end } = readValue(markup, next);
    attributes.push({ name: attribute, value });
    next = end;
  }
  return { name, isEnd: slash === '/', isSelfClosing, attributes, end: next };
}

function readValue(markup: string, at: number): { readonly value: string | null; readonly end: number } {
  const equals = matchAt(EQUALS, markup, at);
  if (!equals) return { value: null, end: at };
  const start = at + equals[0].length;
  const quote = markup[start];
  if (quote === '"' || quote === "'") {
    const close = markup.indexOf(quote, start + 1);
    return close < 0
      ? { value: markup.slice(start + 1), end: markup.length }
      : { value: markup.slice(start + 1, close), end: close + 1 };
  }
  const value = matchAt(UNQUOTED_VALUE, markup, start)?.[0] ?? '';
  return { value, end: start + value.length };
}
