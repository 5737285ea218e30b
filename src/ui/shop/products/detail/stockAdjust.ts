// Stock that is added, removed or counted. The server knows only the first two, so a count is sent as its difference from the stock, with a
// reason by which the history recognises it.

import { roundQuantity } from '../../../../rules/rounding.ts';

/** The first two are the server's numbers. */
export const StockAdjustType = Object.freeze({ ADD: 1, REDUCE: 2, SET_COUNT: 3 });
export type StockAdjustType = (typeof StockAdjustType)[keyof typeof StockAdjustType];

const { ADD, REDUCE, SET_COUNT } = StockAdjustType;

/** Each is the end of a text's key. */
export const StockAdjustProblem = Object.freeze({
  INVALID_QUANTITY: 'invalidQuantity',
  REDUCE_EXCEEDS_STOCK: 'reduceExceedsStock',
  NO_CHANGE: 'stockCountNoChange',
});
export type StockAdjustProblem = (typeof StockAdjustProblem)[keyof typeof StockAdjustProblem];

export interface StockChange {
  readonly before: number;
  readonly after: number;
  /** Negative when there is less than before. */
  readonly difference: number;
}

export interface StockAdjustment extends StockChange {
  readonly type: typeof ADD | typeof REDUCE;
  /** Always positive. */
  readonly quantity: number;
}

export type StockAdjustPlan = StockAdjustment | { readonly problem: StockAdjustProblem };

export const COUNT_FIX_REASON = 'Count fix';

/** Reasons are stored as they are and read on other devices, so they are always in English. */
export const STOCK_REASON_PRESETS: Readonly<Record<StockAdjustType, readonly string[]>> = Object.freeze({
  [ADD]: ['Purchase', 'Customer return', 'Correction', 'Other'],
  [REDUCE]: ['Damaged', 'Expired', 'Lost or stolen', 'Used in the shop', 'Return to supplier', 'Correction', 'Other'],
  [SET_COUNT]: [COUNT_FIX_REASON, 'Other'],
});

const ALL_PRESETS: readonly string[] = Object.values(STOCK_REASON_PRESETS).flat();

export const defaultReasonOf = (type: StockAdjustType): string => (type === SET_COUNT ? COUNT_FIX_REASON : '');

/** A typed reason stays when the type changes. One that was picked stays only if the new type offers it too. */
export function reasonUnder(type: StockAdjustType, reason: string): string {
  const isTyped = reason.trim() !== '' && !ALL_PRESETS.includes(reason);
  return isTyped || STOCK_REASON_PRESETS[type].includes(reason) ? reason : defaultReasonOf(type);
}

/** The stock that the typed quantity would lead to, even where that is not allowed; null when it is no quantity. */
export function stockChangeOf(type: StockAdjustType, stock: number | null, typed: string): StockChange | null {
  const quantity = typed.trim() === '' ? Number.NaN : roundQuantity(Number(typed));
  if (!Number.isFinite(quantity) || quantity < 0 || (quantity === 0 && type !== SET_COUNT)) return null;
  const before = roundQuantity(stock ?? 0);
  const after = type === SET_COUNT ? quantity : roundQuantity(type === ADD ? before + quantity : before - quantity);
  return { before, after, difference: roundQuantity(after - before) };
}

export function planStockAdjust(type: StockAdjustType, stock: number | null, typed: string): StockAdjustPlan {
  const change = stockChangeOf(type, stock, typed);
  if (!change) return { problem: StockAdjustProblem.INVALID_QUANTITY };
  if (type === REDUCE && change.after < 0) return { problem: StockAdjustProblem.REDUCE_EXCEEDS_STOCK };
  if (change.difference === 0) return { problem: StockAdjustProblem.NO_CHANGE };
  return { ...change, type: change.difference > 0 ? ADD : REDUCE, quantity: Math.abs(change.difference) };
}
