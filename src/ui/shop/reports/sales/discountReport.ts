import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import type { ReportView } from '../frame/reportDesk.ts';

const readDiscounts = (row: JsonRecord) => ({
  ...textsIn(row, 'name'),
  ...figuresIn(row, 'orderCount', 'totalDiscount', 'avgDiscount'),
});
export type DiscountRow = ReturnType<typeof readDiscounts>;

const readOverview = (overview: JsonRecord) =>
  figuresIn(overview, 'ordersWithDiscount', 'totalDiscountAmount', 'avgDiscountPerOrder', 'discountPercentOfGross');
export type DiscountOverview = ReturnType<typeof readOverview>;

export const readDiscountSummary = (answer: JsonRecord) => ({
  ...rowsBy(readDiscounts)(answer),
  overview: isRecord(answer.overview) ? readOverview(answer.overview) : null,
});

/** As the server numbers its views. */
export const DISCOUNT_OVERVIEW = 1;

/** The sums of all discounts; null as long as nobody has told them, as after the answer to another view. */
export const discountOverview = ({
  extraParams,
  answer,
}: Pick<ReportView<ReturnType<typeof readDiscountSummary>>, 'extraParams' | 'answer'>): DiscountOverview | null =>
  extraParams.groupBy === DISCOUNT_OVERVIEW ? answer.overview : null;
