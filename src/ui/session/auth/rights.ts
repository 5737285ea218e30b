// Which screens the codes of a role open. The rule is the server's, as the data worker applies it. Report screens ask for finer codes than
// older roles contain, so the table below names the broader codes that are accepted too.

import { matchesPermission } from '../../../rules/session/permissions.ts';

const ALL_REPORTS = 'ACCESS_REPORT_VIEW';
const SALES = 'ACCESS_REPORT_SALESBY_POS_BACK_OFFICE';
const MOST_AND_LEAST = 'ACCESS_REPORT_MOSTVSLEASTSELLING_BACK_OFFICE';

const ALSO: Readonly<Record<string, string | null>> = Object.freeze({
  ACCESS_REPORT_DAILY_SALES_SUMMARY: SALES,
  ACCESS_REPORT_HOURLY_SALES: SALES,
  ACCESS_REPORT_SALES_BY_EMPLOYEE: SALES,
  ACCESS_REPORT_SALESBY_ITEM_SUMMARY: 'ACCESS_REPORT_SALESBYITEM_BACK_OFFICE',
  ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY: 'ACCESS_REPORT_SALESBYCATEGORY_BACK_OFFICE',
  ACCESS_REPORT_SALESBY_PAYMENTTYPE: 'ACCESS_REPORT_SALESBYPAYMENTTYPE_BACK_OFFICE',
  ACCESS_REPORT_FAST_SELLING_PRODUCTS: MOST_AND_LEAST,
  ACCESS_REPORT_ZERO_SALES_PRODUCTS: MOST_AND_LEAST,
  ACCESS_REPORT_STOCK_HISTORY: null,
  ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT: null,
  ACCESS_REPORT_OUT_OF_STOCK: null,
  ACCESS_REPORT_PROFIT_AND_LOSS: null,
  ACCESS_REPORT_TAX_SUMMARY: null,
  ACCESS_REPORT_DISCOUNT_SUMMARY: null,
  ACCESS_REPORT_OUTSTANDING_CREDIT_SUMMARY: null,
  ACCESS_REPORT_CREDIT_COLLECTION: null,
  ACCESS_REPORT_SETTLEMENT_HISTORY: null,
  ACCESS_REPORT_CUSTOMER_LEDGER_HISTORY: null,
  ACCESS_REPORT_TOP_CUSTOMERS: null,
  ACCESS_REPORT_CUSTOMER_VISIT_FREQUENCY: null,
});

export function mayDo(held: readonly string[], roleId: number | null, code: string): boolean {
  const asked = code.trim().toUpperCase();
  const area = ALSO[asked];
  const enough = area === undefined ? [asked] : [asked, ALL_REPORTS, ...(area === null ? [] : [area])];
  return enough.some((one) => matchesPermission(held, one, roleId));
}

/** The codes in a form that doesn't depend on order, case and spaces. */
const plain = (codes: readonly string[]) => [...new Set(codes.map((code) => code.trim().toUpperCase()))].sort().join();

export const areSameRights = (some: readonly string[], others: readonly string[]): boolean => plain(some) === plain(others);
