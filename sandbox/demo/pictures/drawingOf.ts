// The demo shop's pictures by name.

import { CAFE } from './cafe.ts';
import type { Drawings } from './forms.ts';
import { GOODS } from './goods.ts';
import { PRODUCE } from './produce.ts';

const DRAWINGS: Drawings = { ...PRODUCE, ...GOODS, ...CAFE };

/** The drawing as an SVG document, or null. */
export function drawingOf(name: string): string | null {
  return Object.hasOwn(DRAWINGS, name) ? (DRAWINGS[name]?.() ?? null) : null;
}
