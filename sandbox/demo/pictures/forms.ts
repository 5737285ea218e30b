// Basic shapes of the shop's pictures, so that all look alike: an object on a soft background, lit from one side. Coordinates are
// in a field of 240 by 240.

const fill = (color: string, more = '') => `fill="${color}"${more}`;
export const path = (d: string, color: string, more = '') => `<path d="${d}" ${fill(color, more)}/>`;
export const line = (d: string, color: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
export const circle = (x: number, y: number, r: number, color: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" ${fill(color, more)}/>`;
export const oval = (x: number, y: number, rx: number, ry: number, color: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" ${fill(color, more)}/>`;
export const box = (x: number, y: number, width: number, height: number, radius: number, color: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${fill(color, more)}/>`;
export const turned = (degrees: number, x: number, y: number, ...parts: string[]) =>
  `<g transform="rotate(${degrees} ${x} ${y})">${parts.join('')}</g>`;
export const moved = (x: number, y: number, scale: number, ...parts: string[]) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${parts.join('')}</g>`;
export const faint = (opacity: number) => ` opacity="${opacity}"`;

export const WHITE = '#ffffff';
export const LEAF = '#5a9e48';
export const DARK_LEAF = '#3f7d34';

/** An object on its background, with its shadow. */
export function scene(ground: string, shadowWidth: number, ...parts: string[]): string {
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480">',
    box(0, 0, 240, 240, 0, ground),
    circle(120, 112, 96, WHITE, faint(0.45)),
    oval(120, 204, shadowWidth, 9, '#2b2b2b', faint(0.13)),
    ...parts,
    '</svg>',
  ].join('');
}

export const leaf = (x: number, y: number, degrees: number, size = 1) =>
  turned(
    degrees,
    x,
    y,
    moved(x, y, size, path('M0 0C10-22 36-24 50-6 36 12 12 12 0 0Z', LEAF), line('M4-1C18-6 32-8 44-6', DARK_LEAF, 2)),
  );

/** Functions by picture name; each returns a complete SVG document. */
export type Drawings = Readonly<Record<string, () => string>>;
