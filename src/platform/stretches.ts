// Draws a long document in parts. The browser makes no picture higher than about 16,000 dots, and a bill of a thousand lines
// would take a gigabyte at once; a caller that doesn't need all colours can reduce each part as soon as it is drawn.

/** Rows of equal length, from top to bottom. */
export interface Rows {
  readonly height: number;
  readonly data: Uint8Array;
}

/** Draws the parts and joins them. `step` must be a whole number of dot rows, or one row is lost at each seam. */
export async function drawInStretches<Part extends Rows>(
  height: number,
  step: number,
  draw: (top: number, height: number) => Promise<Part>,
): Promise<Part> {
  const first = await draw(0, Math.min(step, height));
  if (height <= step) return first;
  const parts = [first];
  for (let top = step; top < height; top += step) parts.push(await draw(top, Math.min(step, height - top)));
  const rows = parts.reduce((sum, part) => sum + part.height, 0);
  return { ...first, height: rows, data: Buffer.concat(parts.map(({ data }) => data)) };
}
