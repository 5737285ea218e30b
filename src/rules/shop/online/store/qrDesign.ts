// The design of the shop's QR code and its poster, as the server stores it. A design that phones could not read is replaced by
// black on white.

import { type JsonRecord, recordOf } from '../../../values.ts';
import { contrastRatio, hexColourOf } from './colours.ts';

export interface QrDesign {
  /** The colour of squares and corners, such as "#1d2321". */
  readonly fg: string;
  readonly bg: string;
  readonly dots: (typeof QR_DOT_STYLES)[number];
  /** The shape of the three corner marks. */
  readonly corners: (typeof QR_CORNER_STYLES)[number];
  /** The shop's initials in the middle. */
  readonly logo: boolean;
  /** The poster's call to action. */
  readonly cta: string;
  readonly poster: PosterColour;
}

export const QR_COLOURS = Object.freeze(['#1d2321', '#075e54', '#1e3a8a', '#7f1d1d', '#5b3a1e', '#5b21b6', '#c2410c'] as const);
export const QR_BACKGROUNDS = Object.freeze(['#ffffff', '#fffdf6'] as const);
export const QR_DOT_STYLES = Object.freeze(['square', 'rounded', 'dots'] as const);
export const QR_CORNER_STYLES = Object.freeze(['square', 'rounded', 'circle'] as const);

export const POSTER_COLOURS = Object.freeze({
  green: 'linear-gradient(160deg,#075e54,#008069 60%,#2a9461)',
  dark: 'linear-gradient(160deg,#111b21,#2b3a42)',
  navy: 'linear-gradient(160deg,#172554,#1e40af)',
  maroon: 'linear-gradient(160deg,#4c0519,#9f1239)',
  brown: 'linear-gradient(160deg,#3b2414,#7c4a24)',
  purple: 'linear-gradient(160deg,#2e1065,#6d28d9)',
  orange: 'linear-gradient(160deg,#9a3412,#ea580c)',
});
export type PosterColour = keyof typeof POSTER_COLOURS;
export const POSTER_NAMES = Object.freeze(Object.keys(POSTER_COLOURS) as PosterColour[]);

export const LONGEST_CTA = 30; // letters that fit on two lines of the poster

export const DEFAULT_QR_DESIGN: QrDesign = Object.freeze({
  fg: '#1d2321',
  bg: '#ffffff',
  dots: 'square',
  corners: 'square',
  logo: false,
  cta: 'Scan to order',
  poster: 'green',
});

const OLD_DEFAULT_FG = '#111827'; // of designs that were saved before shapes could be chosen
const LEAST_CONTRAST = 3; // below it phones begin to fail

export const isTooPale = ({ fg, bg }: Pick<QrDesign, 'fg' | 'bg'>): boolean => contrastRatio(fg, bg) < LEAST_CONTRAST;

const oneOf = <Value extends string>(values: readonly Value[], value: unknown) => values.find((known) => known === value);

function ctaOf(value: unknown): string {
  const letters = typeof value === 'string' ? [...value.trim()].slice(0, LONGEST_CTA).join('') : '';
  return letters === '' ? DEFAULT_QR_DESIGN.cta : letters;
}

function inkOf({ fg, dots, corners }: JsonRecord): string {
  const ink = hexColourOf(fg) ?? DEFAULT_QR_DESIGN.fg;
  const isOld = typeof dots !== 'string' && typeof corners !== 'string';
  return isOld && ink === OLD_DEFAULT_FG ? DEFAULT_QR_DESIGN.fg : ink;
}

/** Returns a valid design, whatever the server has stored. */
export function normaliseQrDesign(value: unknown): QrDesign {
  const given = recordOf(value);
  const design: QrDesign = {
    fg: inkOf(given),
    bg: hexColourOf(given.bg) ?? DEFAULT_QR_DESIGN.bg,
    dots: oneOf(QR_DOT_STYLES, given.dots) ?? DEFAULT_QR_DESIGN.dots,
    corners: oneOf(QR_CORNER_STYLES, given.corners) ?? DEFAULT_QR_DESIGN.corners,
    logo: typeof given.logo === 'boolean' ? given.logo : DEFAULT_QR_DESIGN.logo,
    cta: ctaOf(given.cta),
    poster: oneOf(POSTER_NAMES, given.poster) ?? DEFAULT_QR_DESIGN.poster,
  };
  return isTooPale(design) ? { ...design, fg: DEFAULT_QR_DESIGN.fg, bg: DEFAULT_QR_DESIGN.bg } : design;
}
