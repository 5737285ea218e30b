// Cleans style text so that it can load nothing from the network. Each step searches the text that the steps before it have left.
// So no step may join two harmless parts into a forbidden word, or leave a backslash with which only the browser would read such
// a word.

const HEX_ESCAPE = /\\([\da-f]{1,6})\s?/gi;
const IMPORT = /@import[^;]*;?/gi;
// Such a backslash has no effect, unless removed text has turned it into an escape.
const BEFORE_A_LETTER = /(?<!\\)\\+(?=[\w-])/g;
const URL_START = /url\(\s*/gi;
const URL_VALUE = /(?:"([^"\\\n\r\f]*)"|'([^'\\\n\r\f]*)'|([^\s"'()\\]*))\s*\)/y;
const INLINE_IMAGE = /^\s*(?:data:image\/|app-img:)/i;
const MAX_CODE_POINT = 0x10ffff;
const BACKSLASH = 0x5c;

export function sanitiseCss(css: string): string {
  const plain = withoutComments(css.replace(HEX_ESCAPE, (_, hex: string) => characterOf(hex)))
    .replace(IMPORT, '')
    .replace(BEFORE_A_LETTER, '')
    .replace(/@import/gi, 'x-');
  return withInlineImagesOnly(plain)
    .replace(/(?:expression|image-set)\s*\(|behavior\s*:|-moz-binding/gi, 'x-')
    .replace(/(?:javascript|vbscript)\s*:/gi, 'blocked:');
}

function characterOf(hex: string): string {
  const code = Number.parseInt(hex, 16);
  return code === 0 || code === BACKSLASH || code > MAX_CODE_POINT ? '' : String.fromCodePoint(code);
}

function withoutComments(css: string): string {
  const parts: string[] = [];
  let at = 0;
  for (;;) {
    const open = css.indexOf('/*', at);
    const close = open < 0 ? -1 : css.indexOf('*/', open + 2);
    if (close < 0) return parts.join('') + css.slice(at);
    parts.push(css.slice(at, open));
    at = close + 2;
  }
}

function withInlineImagesOnly(css: string): string {
  const parts: string[] = [];
  let at = 0;
  for (;;) {
    URL_START.lastIndex = at;
    const start = URL_START.exec(css);
    if (!start) return parts.join('') + css.slice(at);
    URL_VALUE.lastIndex = URL_START.lastIndex;
    const value = URL_VALUE.exec(css);
    const isInline = value !== null && INLINE_IMAGE.test(value[1] ?? value[2] ?? value[3] ?? '');
    const close = css.indexOf(')', URL_START.lastIndex);
    const end = value ? URL_VALUE.lastIndex : close < 0 ? css.length : close + 1;
    parts.push(css.slice(at, start.index), isInline ? css.slice(start.index, end) : 'none');
    at = end;
  }
}
