// The rights that open each report, dashboard card and receipt when this computer answers. Online, the server checks the same
// rights itself; offline, its last stored reply would otherwise be open to everybody at the counter.

import type { HttpMethod } from '../../../contracts/requests.ts';
import type { Right } from '../../../contracts/rights.ts';
import { matchRoute } from '../../routes/matchRoute.ts';

export const RuleKind = Object.freeze({
  Dashboard: 'dashboard',
  Report: 'report',
  Receipts: 'receipts',
  Receipt: 'receipt',
  ShiftList: 'shiftList',
  Audit: 'audit',
});
export type RuleKind = (typeof RuleKind)[keyof typeof RuleKind];

export interface ReportRule {
  readonly method: HttpMethod;
  /** Written as in the route table. */
  readonly pattern: string;
  readonly kind: RuleKind;
  /** Any one of these codes opens the request; a refusal names the first. */
  readonly permission: readonly Right[];
  /** A successful answer also tells what isn't uploaded yet and is therefore missing in its figures. */
  readonly strip: boolean;
}

type Options = Partial<Pick<ReportRule, 'kind' | 'permission' | 'strip'>>;

const REPORT_VIEW = 'ACCESS_REPORT_VIEW';
const BILL_VIEW = 'ACCESS_BILL_VIEW';
const COUNTER = 'ACCESS_POS';
const DASHBOARD = 'ACCESS_DASHBOARD_BACK_OFFICE';
const AUDIT_VIEW = 'ACCESS_AUDIT_VIEW';

/** Older rights, each of which still opens the reports of its group. */
const SALES_FAMILY = 'ACCESS_REPORT_SALESBY_POS_BACK_OFFICE';
const ITEM_FAMILY = 'ACCESS_REPORT_SALESBYITEM_BACK_OFFICE';
const CATEGORY_FAMILY = 'ACCESS_REPORT_SALESBYCATEGORY_BACK_OFFICE';
const PAYMENT_FAMILY = 'ACCESS_REPORT_SALESBYPAYMENTTYPE_BACK_OFFICE';
const MOST_AND_LEAST_FAMILY = 'ACCESS_REPORT_MOSTVSLEASTSELLING_BACK_OFFICE';

const alsoGrantedBy = (...codes: readonly Right[]) => Object.freeze(codes);

/** The other rights that open a report, as on the server. The general report right also opens those that aren't listed. */
const REPORT_ALIASES: Readonly<Partial<Record<Right, readonly Right[]>>> = Object.freeze({
  ACCESS_REPORT_DAILY_SALES_SUMMARY: alsoGrantedBy(REPORT_VIEW, SALES_FAMILY),
  ACCESS_REPORT_HOURLY_SALES: alsoGrantedBy(REPORT_VIEW, SALES_FAMILY),
  ACCESS_REPORT_SALES_BY_EMPLOYEE: alsoGrantedBy(REPORT_VIEW, SALES_FAMILY),
  ACCESS_REPORT_SALESBY_ITEM_SUMMARY: alsoGrantedBy(REPORT_VIEW, ITEM_FAMILY),
  ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY: alsoGrantedBy(REPORT_VIEW, CATEGORY_FAMILY),
  ACCESS_REPORT_SALESBY_PAYMENTTYPE: alsoGrantedBy(REPORT_VIEW, PAYMENT_FAMILY),
  ACCESS_REPORT_FAST_SELLING_PRODUCTS: alsoGrantedBy(REPORT_VIEW, MOST_AND_LEAST_FAMILY),
  ACCESS_REPORT_ZERO_SALES_PRODUCTS: alsoGrantedBy(REPORT_VIEW, MOST_AND_LEAST_FAMILY),
});

function rule(
  method: HttpMethod,
  pattern: string,
  { kind = RuleKind.Report, permission = [], strip = false }: Options,
): ReportRule {
  return Object.freeze({ method, pattern, kind, permission: Object.freeze([...permission]), strip });
}

const dash = (method: HttpMethod, pattern: string, overrides: Options = {}) =>
  rule(method, pattern, { kind: RuleKind.Dashboard, permission: [DASHBOARD], strip: true, ...overrides });

/** The rules for a report and for its download. The rights in `viewOnly` don't open the download. */
function report(
  name: string,
  code: Right,
  { viewOnly = [], strip = false }: { viewOnly?: readonly Right[]; strip?: boolean } = {},
) {
  const permission = [code, ...(REPORT_ALIASES[code] ?? [REPORT_VIEW])];
  return [
    rule('POST', `/v1/Report/${name}`, { permission: [...permission, ...viewOnly], strip }),
    rule('POST', `/v1/Report/${name}/Download`, { permission }),
  ];
}

const AT_THE_COUNTER = [COUNTER, DASHBOARD] as const;

/** No two patterns match the same path. */
export const REPORT_RULES: readonly ReportRule[] = Object.freeze([
  dash('POST', '/v1/Dashboard/BusinessSummary'),
  dash('GET', '/v1/Dashboard/Summary'),
  dash('GET', '/v1/Dashboard/StockAlerts', { strip: false }),
  dash('GET', '/v1/Dashboard/RecentOrders'),
  dash('GET', '/v1/Dashboard/PaymentBreakdown'),
  dash('GET', '/v1/Dashboard/SalesSummary'),
  dash('GET', '/v1/Dashboard/TopProducts'),
  dash('GET', '/v1/Dashboard/TopCategories'),
  dash('GET', '/v3/Dashboard/SalesByDateHour'),

  ...report('DayWiseSales', 'ACCESS_REPORT_DAILY_SALES_SUMMARY', { strip: true }),
  ...report('SalesByPaymentType', 'ACCESS_REPORT_SALESBY_PAYMENTTYPE', { viewOnly: AT_THE_COUNTER, strip: true }),
  ...report('HourlySales', 'ACCESS_REPORT_HOURLY_SALES'),
  ...report('SalesByItem', 'ACCESS_REPORT_SALESBY_ITEM_SUMMARY'),
  ...report('SalesByCategory', 'ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY'),
  ...report('SalesByEmployee', 'ACCESS_REPORT_SALES_BY_EMPLOYEE'),
  ...report('FastSellingProducts', 'ACCESS_REPORT_FAST_SELLING_PRODUCTS', { viewOnly: AT_THE_COUNTER }),
  ...report('ZeroSalesProducts', 'ACCESS_REPORT_ZERO_SALES_PRODUCTS'),
  ...report('StockHistory', 'ACCESS_REPORT_STOCK_HISTORY'),
  ...report('StockAlert', 'ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT'),
  ...report('OutOfStock', 'ACCESS_REPORT_OUT_OF_STOCK'),
  ...report('ProfitAndLoss', 'ACCESS_REPORT_PROFIT_AND_LOSS'),
  ...report('TaxSummary', 'ACCESS_REPORT_TAX_SUMMARY'),
  ...report('DiscountSummary', 'ACCESS_REPORT_DISCOUNT_SUMMARY'),
  ...report('OutstandingCreditSummary', 'ACCESS_REPORT_OUTSTANDING_CREDIT_SUMMARY'),
  ...report('CreditCollection', 'ACCESS_REPORT_CREDIT_COLLECTION'),
  ...report('SettlementHistory', 'ACCESS_REPORT_SETTLEMENT_HISTORY'),
  ...report('CustomerLedgerHistory', 'ACCESS_REPORT_CUSTOMER_LEDGER_HISTORY'),
  ...report('TopCustomers', 'ACCESS_REPORT_TOP_CUSTOMERS'),
  ...report('CustomerVisitFrequency', 'ACCESS_REPORT_CUSTOMER_VISIT_FREQUENCY'),
  ...report('StaffDetailed', 'ACCESS_REPORT_SALES_BY_EMPLOYEE'),

  rule('POST', '/v1/Report/StockTimeline', {
    permission: [
      'ACCESS_REPORT_STOCK_HISTORY',
      'ACCESS_PRODUCT_VIEW',
      'ACCESS_CATEGORY_VIEW',
      'ACCESS_TAX_VIEW',
      'ACCESS_DISCOUNT_VIEW',
      'ACCESS_OTHERCHARESONBILL_VIEW', // misspelt like this on the server
      'ACCESS_PAYMENTTYPE_VIEW',
      'ACCESS_MODIFIER_VIEW',
    ],
  }),
  rule('POST', '/v1/Report/SalesOrder/Export', { permission: [BILL_VIEW] }),
  rule('POST', '/v1/Report/SalesOrderByItem/Export', { permission: [BILL_VIEW] }),
  rule('POST', '/v3/Audit/list', { kind: RuleKind.Audit, permission: [AUDIT_VIEW] }),
  rule('GET', '/v3/Audit/Detail/:auditId', { kind: RuleKind.Audit, permission: [AUDIT_VIEW] }),
  rule('GET', '/v3/Audit/Types', { kind: RuleKind.Audit, permission: [AUDIT_VIEW] }),
  rule('GET', '/v3/Shift/list', { kind: RuleKind.ShiftList, permission: ['ACCESS_SHIFT_VIEW'] }),
  rule('POST', '/v3/Sales/Order/listPM', { kind: RuleKind.Receipts, permission: [BILL_VIEW] }),
  rule('POST', '/v3/Sales/Order/listPL', { kind: RuleKind.Receipts, permission: [BILL_VIEW] }),
  rule('GET', '/v3/Sales/Order/Get/:id', { kind: RuleKind.Receipt, permission: [BILL_VIEW, COUNTER] }),
]);

export interface ReportMatch {
  readonly rule: ReportRule;
  readonly params: Readonly<Record<string, string>>;
}

/** Null when the request is not a report. */
export function matchReportRule(method: unknown, url: unknown): ReportMatch | null {
  const match = matchRoute(REPORT_RULES, method, url);
  return match && { rule: match.entry, params: match.params };
}

const BEGINS_WITH_DAY = /^(\d{4})-(\d{2})-(\d{2})/;

/** Midnight UTC of the day that a text begins with; a day 32 rolls over into the next month. Null for any other text. */
export function dayKeyMs(key: unknown): number | null {
  const day = BEGINS_WITH_DAY.exec(String(key ?? '').trim());
  return day && Date.UTC(Number(day[1]), Number(day[2]) - 1, Number(day[3]));
}
