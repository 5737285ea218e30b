const WIDTHS: readonly (readonly [signs: RegExp, em: number])[] = [
  [/[0-9+−]/, 0.58],
  [/[.,\s]/, 0.29],
  [/-/, 0.39],
  [/[MW%]/, 0.94],
];
const LETTER = 0.68;

/** How wide a figure is drawn, in em, so that a sheet can take the largest size that fits. Digits of the till's face have one width. */
export function widthInEm(figure: string): number {
  return [...figure].reduce((width, sign) => width + (WIDTHS.find(([signs]) => signs.test(sign))?.[1] ?? LETTER), 0);
}
