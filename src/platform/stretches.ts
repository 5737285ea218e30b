// A long document is drawn in stretches. The browser makes no picture of more than some 16,000 dots in height, and a bill of a thousand
// lines would take a gigabyte at once; whoever needs less than all its colours turns each stretch into what he keeps.

/** Rows of one length, from the top. */
export interface Rows {
  readonly height: number;
  readonly data: Uint8Array;
}

/** One below the other. `step` has to make whole rows of dots, or one is lost at each seam. */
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
