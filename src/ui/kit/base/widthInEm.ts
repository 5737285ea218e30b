/** How wide a figure is drawn, in em, so that a sheet can take the largest size that fits. Digits of the till's face have one width. */
export function widthInEm(figure: string): number {
  return [...figure].reduce((width, sign) => width + (/[0-9]/.test(sign) ? 0.58 : /[.,\s]/.test(sign) ? 0.29 : 0.68), 0);
}
