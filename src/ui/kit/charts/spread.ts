const LINE = 16; // two texts of 12 px one below the other

/** Moves the texts down until they no longer overlap, and all of them up again when the last one would leave the chart. */
export function spread(heights: readonly number[], lowest: number): readonly number[] {
  const places = heights.map((_, at) => at).sort((a, b) => (heights[a] ?? 0) - (heights[b] ?? 0));
  const out = [...heights];
  let above = Number.NEGATIVE_INFINITY;
  for (const at of places) {
    above = Math.max(heights[at] ?? 0, above + LINE);
    out[at] = above;
  }
  let below = lowest + LINE;
  for (const at of places.reverse()) {
    below = Math.min(out[at] ?? 0, below - LINE);
    out[at] = below;
  }
  return out;
}
