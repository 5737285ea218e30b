/** How people here write an amount. */
export interface AmountStyle {
  /** Of the shop's money. */
  readonly decimals: number;
  /** What their language puts before the decimals. */
  readonly point: '.' | ',';
}
