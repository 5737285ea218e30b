// Fonts for scripts that a system may lack. By itself, the browser takes any installed font that has a letter, even one with only
// some letters of the script: a name then prints as empty boxes. So the program has its own fonts for the scripts of its
// languages. They come before those that a receipt names, but only for the letters of their scripts.

/** One font family for all scripts; the browser loads a file only when its letters occur. */
export const OWN_LETTERS = 'OwnLetters';

interface Face {
  readonly file: string;
  readonly letters: string;
  /** Makes the letters match Latin ones of the same font size. */
  readonly size: string;
}

interface Script {
  readonly plain: Face;
  readonly bold: Face;
}

function noto(script: string, block: string, size = '100%'): Script {
  const file = `@fontsource-variable/noto-sans-${script}/files/noto-sans-${script}-${script}-wght-normal.woff2`;
  const face = { file, letters: `${block},U+200C-200D`, size };
  return { plain: face, bold: face };
}

function plex(script: string, letters: string): Script {
  const files = `@fontsource/ibm-plex-sans-${script}/files/ibm-plex-sans-${script}-${script}`;
  const cut = (weight: number): Face => ({ file: `${files}-${weight}-normal.woff2`, letters, size: '100%' });
  return { plain: cut(500), bold: cut(700) };
}

const SCRIPTS: readonly Script[] = [
  plex('arabic', 'U+0600-06FF,U+0750-077F,U+FB50-FDFF,U+FE70-FEFC'),
  plex('devanagari', 'U+0900-097F,U+1CD0-1CF9,U+200C-200D,U+A8E0-A8FF'),
  noto('tamil', 'U+0B80-0BFF', '94%'),
  noto('telugu', 'U+0C00-0C7F', '96%'),
  noto('kannada', 'U+0C80-0CFF', '96%'),
  noto('malayalam', 'U+0D00-0D7F', '92%'),
  noto('gujarati', 'U+0A80-0AFF'),
  noto('bengali', 'U+0980-09FF'),
];

/** The pages' Latin font, for other things that the program draws. Receipts are printed in the fonts that they name. */
export const TILL_LETTERS = 'Till';
const LATIN: Face = {
  file: '@fontsource-variable/ibm-plex-sans/files/ibm-plex-sans-latin-standard-normal.woff2',
  letters: 'U+0000-00FF,U+2000-206F,U+20AC,U+2190-2193,U+2212',
  size: '100%',
};

const FOLDER = '/faces/';
const nameOf = (file: string) => file.slice(file.lastIndexOf('/') + 1);

const rule = ({ file, letters, size }: Face, weight: string, family = OWN_LETTERS) =>
  `@font-face{font-family:${family};src:url(${FOLDER}${nameOf(file)}) format("woff2");` +
  `font-weight:${weight};size-adjust:${size};unicode-range:${letters}}`;

/**
 * Font rules for any page of the program: the file addresses are relative to the page's host. Plain text gets weight 500, since a
 * thermal printer breaks thinner strokes. All scripts declare the same weights, or the browser would ignore some of them.
 */
export const OWN_LETTERS_CSS = SCRIPTS.map(({ plain, bold }) => rule(plain, '500 599') + rule(bold, '700 900')).join('');

export const TILL_LETTERS_CSS = rule(LATIN, '100 700', TILL_LETTERS);

/** Paths within the npm packages. */
export const FACE_FILES: readonly string[] = Object.freeze([
  ...new Set([LATIN, ...SCRIPTS.flatMap(({ plain, bold }) => [plain, bold])].map(({ file }) => file)),
]);

/** The font file for a request's path; null for any other path. */
export function faceFileOf(path: string): string | null {
  return FACE_FILES.find((file) => path === FOLDER + nameOf(file)) ?? null;
}

/**
 * Puts `family` first in every font list of a style text, but not in `@font-face` rules. Pages get this function as source text,
 * so it must not use anything from outside itself.
 */
export function withOwnLetters(css: string, family: string): string {
  const families =
    /@font-face|(?<![\w-])(?:font-family\s*:|font\s*:[^;{}"']{0,60}?\d(?:px|pt|em|rem|mm|%)(?:\s*\/\s*[\d.]+[a-z%]*)?(?=\s))(?!\s*(?:inherit|initial|unset|revert))/gi;
  const parts: string[] = [];
  let at = 0;
  for (let found = families.exec(css); found; found = families.exec(css)) {
    if (found[0].startsWith('@')) {
      const end = css.indexOf('}', families.lastIndex);
      families.lastIndex = end < 0 ? css.length : end;
    } else {
      parts.push(css.slice(at, families.lastIndex), ` ${family},`);
      at = families.lastIndex;
    }
  }
  return parts.join('') + css.slice(at);
}
