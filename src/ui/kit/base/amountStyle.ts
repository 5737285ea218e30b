/** How amounts are written in the shop's currency and the user's language. */
export interface AmountStyle {
  /** The number of decimals in the shop's currency. */
  readonly decimals: number;
  /** The decimal separator of the user's language. */
  readonly point: '.' | ',';
}
