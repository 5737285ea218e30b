const WIDTHS: readonly (readonly [signs: RegExp, em: number])[] = [
  [/[0-9+−]/, 0.58],
  [/[.,\s]/, 0.29],
  [/-/, 0.39],
  [/[MW%]/, 0.94],
];
const LETTER = 0.68;

/** The width of a number in em, so that a style can use the largest font size that fits. All digits of the till's font are equally wide. */
export function widthInEm(figure: string): number {
  return [...figure].reduce((width, sign) => width + (WIDTHS.find(([signs]) => signs.test(sign))?.[1] ?? LETTER), 0);
}
