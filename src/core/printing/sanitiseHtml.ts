// Cleans receipt markup for printing. It contains text that many people typed, so it is never trusted: it is read once from left
// to right and written anew, without scripts, links and anything that loads. So the parts around something removed can never join
// into a new tag. Text between tags prints exactly as it stands.

import { appImgUrlFor } from '../net/appImageAddress.ts';
import { sanitiseCss } from './sanitiseCss.ts';
import { readTag, type Tag, type TagAttribute } from './tagReader.ts';

/** The address from which a receipt's image may load, or nothing. */
export type MapImage = (address: string) => string | null | undefined;

const DROP_WITH_CONTENT: ReadonlySet<string> = new Set(
  `script iframe object embed frame frameset noscript template applet math portal xmp noembed textarea select button form title
   plaintext noframes foreignobject animate animatetransform animatemotion set use discard handler listener`.split(/\s+/),
);
const DROP_TAG_ONLY: ReadonlySet<string> = new Set(
  'link meta base input source track param html head body a option optgroup dialog slot'.split(' '),
);
const DROP_ATTRS: ReadonlySet<string> = new Set(
  `srcdoc formaction action xlink:href href ping background poster srcset data dynsrc lowsrc codebase manifest is autofocus
   contenteditable`.split(/\s+/),
);
const ELEMENT_NAME = /^[a-z][a-z\d-]*(?::[a-z][a-z\d-]*)?$/i;
const ATTR_NAME_RE = /^[a-z_:][\w:.-]*$/i;

const ENTITY = /&(?:#x([\da-f]+)|#(\d+)|(amp|lt|gt|quot|apos|nbsp|tab|newline|colon|lpar|rpar));?/gi;
const NAMED: Readonly<Record<string, string>> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00a0',
  tab: '\t',
  newline: '\n',
  colon: ':',
  lpar: '(',
  rpar: ')',
};
const IGNORED_IN_SCHEMES = /[\x00-\x20\x7f-\x9f]+/g;
const SCRIPT_SCHEME = /javascript:|vbscript:|livescript:|data:\s*text\/html/i;
const MAX_CODE_POINT = 0x10ffff;

const HTML_CHARACTERS: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
  '`': '&#96;',
};

export function escapeHtml(value: unknown): string {
  return String(value ?? '').replace(/[&<>"'`]/g, (character) => HTML_CHARACTERS[character] ?? character);
}

/** Decodes an attribute's value as the browser will, so that no entity hides a scheme such as "javascript:". */
function decodeEntities(value: string): string {
  return value.replace(ENTITY, (_, hex?: string, decimal?: string, name?: string) => {
    if (name !== undefined) return NAMED[name.toLowerCase()] ?? '';
    const code = hex === undefined ? Number.parseInt(decimal ?? '', 10) : Number.parseInt(hex, 16);
    return code >= 1 && code <= MAX_CODE_POINT ? String.fromCodePoint(code) : '';
  });
}

/** Keeps inline pictures. A web address, such as that of the shop's logo, is replaced by one in this computer's image cache. */
export const printImageSrc: MapImage = (address) => {
  const trimmed = address.trim();
  if (/^(?:data:image\/|app-img:)/i.test(trimmed)) return trimmed;
  return /^https?:\/\//i.test(trimmed) ? appImgUrlFor(trimmed) : null;
};

export interface SanitiseOptions {
  readonly mapImage?: MapImage;
  /** Changes each style text after it has been cleaned. */
  readonly mapStyle?: (css: string) => string;
}

export function sanitiseHtml(markup: unknown, { mapImage = printImageSrc, mapStyle }: SanitiseOptions = {}): string {
  const cleanCss = (css: string) => (mapStyle ? mapStyle(sanitiseCss(css)) : sanitiseCss(css));
  const html = String(markup ?? '');
  const out: string[] = [];
  let at = 0;
  while (at < html.length) {
    const open = html.indexOf('<', at);
    out.push(html.slice(at, open < 0 ? html.length : open).replaceAll('>', '&gt;'));
    if (open < 0) break;
    const declarationEnd = endOfDeclaration(html, open);
    if (declarationEnd !== null) {
      at = declarationEnd;
      continue;
    }
    const tag = readTag(html, open);
    if (tag) {
      at = writeTag(tag);
    } else {
      out.push('&lt;');
      at = open + 1;
    }
  }
  return out.join('');

  /** Writes the allowed parts of the tag and of the content that belongs to it; returns where to read on. */
  function writeTag(tag: Tag): number {
    const name = tag.name.toLowerCase();
    const opens = !tag.isEnd && !tag.isSelfClosing;
    if (DROP_WITH_CONTENT.has(name)) return opens ? endTagOf(html, name, tag.end).end : tag.end;
    if (!ELEMENT_NAME.test(name) || DROP_TAG_ONLY.has(name)) return tag.end;
    if (tag.isEnd) {
      out.push(`</${tag.name}>`);
      return tag.end;
    }
    const isStyle = name === 'style';
    // Outside an SVG, browsers read it as a start tag, and the rest of the receipt as style text.
    if (isStyle && !opens) return tag.end;
    const attributes = tag.attributes.map((attribute) => attributeText(attribute, name, mapImage, cleanCss));
    out.push(`<${tag.name}${attributes.join('')}${tag.isSelfClosing ? '/>' : '>'}`);
    if (!isStyle) return tag.end;
    const { start, end } = endTagOf(html, name, tag.end);
    out.push(styleText(cleanCss(html.slice(tag.end, start))), `</${tag.name}>`);
    return end;
  }
}

/** Where reading goes on after a comment, a declaration or the like; null when there is none at `open`. */
function endOfDeclaration(html: string, open: number): number | null {
  const after = (mark: string, from: number) => {
    const found = html.indexOf(mark, from);
    return found < 0 ? html.length : found + mark.length;
  };
  if (html.startsWith('<!--', open)) return after('-->', open + 4);
  if (html.startsWith('<![CDATA[', open)) return after(']]>', open);
  return html[open + 1] === '!' || html[open + 1] === '?' ? after('>', open) : null;
}

function endTagOf(html: string, name: string, from: number): { readonly start: number; readonly end: number } {
  const endTag = new RegExp(`</${name}\\s*>`, 'gi');
  endTag.lastIndex = from;
  const found = endTag.exec(html);
  return found ? { start: found.index, end: endTag.lastIndex } : { start: html.length, end: html.length };
}

/** Inside an SVG, browsers read style text as markup, so no tag and no entity may be left in it. */
function styleText(cleaned: string): string {
  return cleaned
    .replace(/<\/?style/gi, '')
    .replace(/<(?=[a-z/!?])/gi, '\\3C ')
    .replace(/&(?=[a-z#])/gi, '\\26 ');
}

type CleanCss = (css: string) => string;

function attributeText({ name, value }: TagAttribute, element: string, mapImage: MapImage, cleanCss: CleanCss): string {
  const known = name.toLowerCase();
  if (!ATTR_NAME_RE.test(name) || known.startsWith('on') || DROP_ATTRS.has(known)) return '';
  if (value === null) return ` ${name}`;
  const decoded = decodeEntities(value);
  if (SCRIPT_SCHEME.test(decoded.replace(IGNORED_IN_SCHEMES, ''))) return '';
  const safe = known === 'style' ? cleanCss(decoded) : safeValue(known, decoded, element, mapImage);
  if (safe == null) return '';
  const escaped = safe.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
  return ` ${name}="${escaped}"`;
}

function safeValue(name: string, value: string, element: string, mapImage: MapImage): string | null | undefined {
  if (name === 'src') return element === 'img' ? mapImage(value) : null;
  return value;
}
