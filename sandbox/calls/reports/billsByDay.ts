import { STATUS_REFUND, STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Bill, Business } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { type SalesFigures, salesFigures } from '../../trade/salesFigures.ts';

export interface DatedBill {
  readonly bill: Bill;
  /** The shop's day, "YYYY-MM-DD". */
  readonly day: string;
}

/** Sales and refunds between two days, both included; an empty day means no limit. */
export function billsByDay(cloud: Cloud, business: Business, from = '', to = ''): DatedBill[] {
  const dayOf = dayFormatter(business.timeZone);
  return cloud.tables.bill
    .all(business.businessId)
    .filter(({ fields }) => fields.status === STATUS_SALE || fields.status === STATUS_REFUND)
    .map(({ fields }) => ({ bill: fields, day: dayOf(fields.orderedAt) }))
    .filter(({ day }) => day >= from && (to === '' || day <= to));
}

export const figuresOf = (business: Business, bills: readonly DatedBill[]): SalesFigures =>
  salesFigures(
    bills.map(({ bill }) => bill),
    decimalsOf(business),
  );
