import type { RECEIPT_TEMPLATES } from '../../../../base/receipt/receiptForms.ts';

export type TemplateId = (typeof RECEIPT_TEMPLATES)[number]['id'];

/** Bars as [x, y, width, height], on a sheet of 40 by 44. */
const BARS: Readonly<Record<TemplateId, readonly (readonly [number, number, number, number])[]>> = {
  standard: [
    [12, 5, 16, 3],
    [8, 11, 24, 1],
    [5, 15, 17, 2],
    [29, 15, 6, 2],
    [5, 20, 14, 2],
    [29, 20, 6, 2],
    [5, 25, 30, 1],
    [5, 29, 12, 3],
    [25, 29, 10, 3],
    [10, 36, 20, 4],
  ],
  modern: [
    [4, 4, 32, 8],
    [5, 16, 17, 3],
    [29, 16, 6, 3],
    [5, 22, 14, 3],
    [29, 22, 6, 3],
    [4, 30, 32, 10],
  ],
  detailed: [
    [5, 4, 14, 3],
    [4, 10, 32, 3],
    ...[16, 21, 26, 31].flatMap((y) => [4, 9, 19, 25, 31].map((x) => [x, y, x === 9 ? 8 : 4, 2] as const)),
    [22, 37, 14, 3],
  ],
  invoice: [
    [9, 4, 22, 3],
    [4, 9, 32, 1],
    [4, 13, 24, 2],
    ...[4, 13, 22, 31].map((x) => [x, 17, 5, 2] as const),
    [4, 22, 20, 2],
    ...[4, 13, 22, 31].map((x) => [x, 26, 5, 2] as const),
    [4, 31, 32, 1],
    [4, 35, 12, 2],
    [26, 35, 10, 2],
  ],
};

/** A tiny picture of a receipt in which only its lines are seen. */
export function TemplatePicture({ id }: { readonly id: TemplateId }) {
  return (
    <svg width="40" height="44" viewBox="0 0 40 44" aria-hidden="true">
      <rect width="40" height="44" rx="2" fill="#fff" stroke="currentColor" strokeOpacity="0.45" />
      {BARS[id].map(([x, y, width, height]) => (
        <rect key={`${x} ${y}`} x={x} y={y} width={width} height={height} fill="currentColor" />
      ))}
    </svg>
  );
}
