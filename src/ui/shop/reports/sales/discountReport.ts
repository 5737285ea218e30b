import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import type { ReportView } from '../frame/reportDesk.ts';

const readDiscounts = rowsBy((row) => ({
  ...textsIn(row, 'name'),
  ...figuresIn(row, 'orderCount', 'totalDiscount', 'avgDiscount'),
}));

export const readDiscountSummary = (answer: JsonRecord) => ({
  ...readDiscounts(answer),
  overview: isRecord(answer.overview)
    ? figuresIn(answer.overview, 'ordersWithDiscount', 'totalDiscountAmount', 'avgDiscountPerOrder', 'discountPercentOfGross')
    : null,
});

/** The server's number for the overview. */
export const DISCOUNT_OVERVIEW = 1;

/** The sums of all discounts; null while the answer is that of another view, or has none. */
export const discountOverview = ({
  extraParams,
  answer,
}: Pick<ReportView<ReturnType<typeof readDiscountSummary>>, 'extraParams' | 'answer'>) =>
  extraParams.groupBy === DISCOUNT_OVERVIEW ? answer.overview : null;
