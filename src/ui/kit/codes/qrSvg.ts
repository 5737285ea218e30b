// Draws a QR code in a shop's own colours and shapes. The three corner marks are drawn as a whole, the rest square by square; the unit is
// one square.

import { encode } from 'uqr';

export interface QrStyle {
  /** The colour of the squares and corner marks, "#1d2321". */
  readonly fg: string;
  readonly bg: string;
  readonly dots: 'square' | 'rounded' | 'dots';
  /** The shape of the three corner marks. */
  readonly corners: 'square' | 'rounded' | 'circle';
  /** Initials in the middle. They cover part of the code, so it is then written with more error correction. */
  readonly logo: boolean;
}

const QUIET = 3; // the empty margin that readers need to find the code
const EYE = 7;

/** The picture as SVG. Throws when the text is too long for any code. */
export function qrSvg(text: string, style: QrStyle, initials: string): string {
  const { fg, bg, dots, logo } = style;
  const { data, size } = encode(text, { ecc: logo ? 'H' : 'M', border: 0 });
  const hole = logo ? holeOf(size) : null;
  const squares = data.flatMap((row, r) =>
    row.flatMap((dark, c) =>
      dark && !inEye(r, c, size) && !(hole && inHole(r, c, hole)) ? [DOTS[dots](c + QUIET, r + QUIET)] : [],
    ),
  );
  const eyes = [eye(style, 0, 0), eye(style, size - EYE, 0), eye(style, 0, size - EYE)];
  const side = size + 2 * QUIET;
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}"`,
    ` shape-rendering="${dots === 'square' ? 'crispEdges' : 'geometricPrecision'}">`,
    `<rect width="${side}" height="${side}" fill="${bg}"/>`,
    `<g fill="${fg}">${squares.join('')}${eyes.join('')}</g>`,
    hole ? plate(style, hole, initials) : '',
    '</svg>',
  ].join('');
}

export const svgDataUrl = (svg: string): string => `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;

const inEye = (row: number, column: number, size: number) =>
  (row < EYE && (column < EYE || column >= size - EYE)) || (row >= size - EYE && column < EYE);

interface Hole {
  /** The same for rows and columns. */
  readonly start: number;
  readonly side: number;
}

const HOLE_SHARE = 0.22; // the share that can be missing at the highest level of error correction

function holeOf(size: number): Hole {
  const near = Math.round(size * HOLE_SHARE);
  const side = near % 2 === 0 ? near + 1 : near; // codes have an odd side, so an odd hole sits exactly in the middle
  return { start: Math.floor((size - side) / 2), side };
}

const inHole = (row: number, column: number, { start, side }: Hole) =>
  row >= start && row < start + side && column >= start && column < start + side;

/** Rounded, to remove the errors of binary fractions. */
const n = (value: number) => String(Math.round(value * 1000) / 1000);

const rect = (x: number, y: number, side: number, more: string) =>
  `<rect x="${n(x)}" y="${n(y)}" width="${n(side)}" height="${n(side)}"${more}/>`;
const circle = (x: number, y: number, radius: number, more = '') => `<circle cx="${n(x)}" cy="${n(y)}" r="${n(radius)}"${more}/>`;

const DOTS: Record<QrStyle['dots'], (x: number, y: number) => string> = {
  square: (x, y) => rect(x, y, 1.02, ''), // a little too large, or seams show between neighbours
  rounded: (x, y) => rect(x + 0.06, y + 0.06, 0.88, ' rx="0.32"'),
  dots: (x, y) => circle(x + 0.5, y + 0.5, 0.42),
};

function eye({ fg, corners }: QrStyle, column: number, row: number): string {
  const [x, y] = [column + QUIET, row + QUIET];
  const ring = ` fill="none" stroke="${fg}" stroke-width="1"`;
  if (corners === 'circle') return circle(x + 3.5, y + 3.5, 3, ring) + circle(x + 3.5, y + 3.5, 1.5);
  const [outer, inner] = corners === 'rounded' ? [2, 0.9] : [0, 0];
  return rect(x + 0.5, y + 0.5, 6, ` rx="${outer}"${ring}`) + rect(x + 2, y + 2, 3, ` rx="${inner}"`);
}

function plate({ fg, bg }: QrStyle, { start, side }: Hole, initials: string): string {
  const p = start + QUIET;
  const middle = n(p + side / 2);
  return [
    rect(p - 0.4, p - 0.4, side + 0.8, ` rx="${n(side * 0.22)}" fill="${bg}"`),
    rect(p + 0.4, p + 0.4, side - 0.8, ` rx="${n(side * 0.18)}" fill="${fg}"`),
    `<text x="${middle}" y="${middle}" text-anchor="middle" dominant-baseline="central" fill="${bg}"`,
    ` font-family="Poppins,Arial,sans-serif" font-weight="600" font-size="${n(side * 0.38)}">${escaped(initials)}</text>`,
  ].join('');
}

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => ENTITIES[sign] ?? sign);
