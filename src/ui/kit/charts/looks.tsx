// The looks of the series in a chart. Each has its own colour, mark, line style and texture, so that a chart can be read by colour-blind
// people and on a grey printout.

import { useId } from 'react';

/** Which of the eight looks, counted from 0. A figure keeps its look in all charts of a page. */
export type Look = number;

const MARKS = [
  'm0-4a4 4 0 1 0 .01 0z',
  'm-3.5-3.5h7v7h-7z',
  'm0-4.5l4.5 8h-9z',
  'm0-5l5 5l-5 5l-5-5z',
  'm0 4.5l4.5-8h-9z',
  'm-1.5-4.5h3v3h3v3h-3v3h-3v-3h-3v-3h3z',
  'm-4-2l4-2.5l4 2.5v4.5l-4 2l-4-2z',
  'm-4.5-1.5h9v3h-9z',
];
const TEXTURES = [
  '',
  'M-2 10L10-2M4 16L16 4',
  'M4 4h.01M10 10h.01',
  'M0 3h12M0 9h12',
  'M-2 2L10 14M4-4L16 8',
  'M3 0v12M9 0v12',
  'M0 3h12M3 0v12M0 9h12M9 0v12',
  'M0 6h12M6 0v12',
];
const DOTS = 2;
const LINES = 3;

export const colourOf = (look: Look): string => `var(--c${(look % MARKS.length) + 1})`;
export const lineClass = (look: Look): string => `ln l${(look % LINES) + 1}`;

/** A mark, drawn from the path's current point. */
export const markPath = (look: Look): string => MARKS[look % MARKS.length] ?? '';

export interface Textures {
  readonly fill: (look: Look) => string;
  /** Has to be rendered in the same SVG. */
  readonly defs: React.ReactElement;
}

export function useTextures(looks: readonly Look[]): Textures {
  const id = useId();
  const places = [...new Set(looks.map((look) => look % TEXTURES.length))];
  const defs = (
    <defs>
      {places.map((place) => (
        <pattern key={place} id={`${id}${place}`} width="12" height="12" patternUnits="userSpaceOnUse">
          <path d="M0 0h12v12H0z" fill={colourOf(place)} />
          <path className="texture" d={TEXTURES[place]} strokeWidth={place === DOTS ? 3.2 : 1.6} />
        </pattern>
      ))}
    </defs>
  );
  return { fill: (look) => `url(#${id}${look % TEXTURES.length})`, defs };
}

export function Mark({ look }: { readonly look: Look }) {
  return (
    <svg width="10" height="10" aria-hidden="true">
      <path className="mk" d={`M5 5${markPath(look)}`} fill={colourOf(look)} />
    </svg>
  );
}
