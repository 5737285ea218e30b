// All reports, as the home of the reports lists them. Whoever may open none of a group doesn't see the group.

import type { Right } from '../../../../contracts/rights.ts';
import { ScreenId } from '../../../base/screenId.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { reorderText } from '../../../locales/features/reorder.ts';
import { staffReportText } from '../../../locales/features/staffReport.ts';
import type { Translate } from '../../../locales/translate.ts';

export interface MenuEntry {
  readonly screen: ScreenId;
  readonly titleOf: (t: Translate) => string;
  /** Any one of these opens it. */
  readonly permissions: readonly Right[];
  /** Only in a shop that gives points. */
  readonly ofLoyalty?: boolean;
}

export interface MenuGroup {
  readonly id: 'sales' | 'goods' | 'stock' | 'money' | 'credit' | 'customers';
  readonly titleKey: TextKey;
  readonly reports: readonly MenuEntry[];
}

const entry = (labelKey: TextKey, screen: ScreenId, ...permissions: readonly Right[]): MenuEntry => ({
  screen,
  titleOf: (t) => t(labelKey),
  permissions,
});

const OUTSTANDING = 'ACCESS_REPORT_OUTSTANDING_CREDIT_SUMMARY';
const STOCK_ALERT = 'ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT';
const BY_EMPLOYEE = 'ACCESS_REPORT_SALES_BY_EMPLOYEE';
const BY_PAYMENT_TYPE = 'ACCESS_REPORT_SALESBY_PAYMENTTYPE';
const PROFIT_AND_LOSS = 'ACCESS_REPORT_PROFIT_AND_LOSS';

export const REPORT_MENU: readonly MenuGroup[] = Object.freeze([
  {
    id: 'sales',
    titleKey: 'reports.catSalesReports',
    reports: [
      entry('reports.dayWiseSales', ScreenId.REPORT_DAY_WISE, 'ACCESS_REPORT_DAILY_SALES_SUMMARY'),
      entry('reports.hourlySales', ScreenId.REPORT_HOURLY, 'ACCESS_REPORT_HOURLY_SALES'),
      entry('reports.salesByItem', ScreenId.REPORT_BY_ITEM, 'ACCESS_REPORT_SALESBY_ITEM_SUMMARY'),
      entry('reports.salesByCategory', ScreenId.REPORT_BY_CATEGORY, 'ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY'),
      entry('reports.salesByPaymentType', ScreenId.REPORT_BY_PAYMENT_TYPE, BY_PAYMENT_TYPE),
      entry('reports.salesByEmployee', ScreenId.REPORT_BY_EMPLOYEE, BY_EMPLOYEE),
      { screen: ScreenId.REPORT_STAFF_DETAILED, titleOf: (t) => staffReportText(t, 'title'), permissions: [BY_EMPLOYEE] },
    ],
  },
  {
    id: 'goods',
    titleKey: 'reports.catProductAnalytics',
    reports: [
      entry('reports.fastSellingProducts', ScreenId.REPORT_FAST_SELLING, 'ACCESS_REPORT_FAST_SELLING_PRODUCTS'),
      entry('reports.zeroSalesProducts', ScreenId.REPORT_ZERO_SALES, 'ACCESS_REPORT_ZERO_SALES_PRODUCTS'),
    ],
  },
  {
    id: 'stock',
    titleKey: 'reports.catStockReports',
    reports: [
      entry('reports.stockHistory', ScreenId.REPORT_STOCK_HISTORY, 'ACCESS_REPORT_STOCK_HISTORY'),
      entry('reports.stockAlert', ScreenId.REPORT_STOCK_ALERT, STOCK_ALERT),
      entry('reports.outOfStock', ScreenId.REPORT_OUT_OF_STOCK, 'ACCESS_REPORT_OUT_OF_STOCK'),
      { screen: ScreenId.REORDER_LIST, titleOf: (t) => reorderText(t, 'title'), permissions: [STOCK_ALERT] },
    ],
  },
  {
    id: 'money',
    titleKey: 'reports.catFinancialReports',
    reports: [
      entry('reports.profitAndLoss', ScreenId.REPORT_PROFIT_LOSS, PROFIT_AND_LOSS),
      entry('reports.taxSummary', ScreenId.REPORT_TAX_SUMMARY, 'ACCESS_REPORT_TAX_SUMMARY'),
      entry('reports.discountSummary', ScreenId.REPORT_DISCOUNT_SUMMARY, 'ACCESS_REPORT_DISCOUNT_SUMMARY'),
      { ...entry('loyaltyReport.title', ScreenId.REPORT_LOYALTY, BY_PAYMENT_TYPE, PROFIT_AND_LOSS), ofLoyalty: true },
    ],
  },
  {
    id: 'credit',
    titleKey: 'reports.catCreditPayments',
    reports: [
      entry('reports.outstandingCredit', ScreenId.REPORT_OUTSTANDING_CREDIT, OUTSTANDING),
      entry('reports.collectionsDue', ScreenId.REPORT_COLLECTIONS_DUE, OUTSTANDING),
      entry('reports.creditCollection', ScreenId.REPORT_CREDIT_COLLECTION, 'ACCESS_REPORT_CREDIT_COLLECTION'),
      entry('reports.settlementHistory', ScreenId.REPORT_SETTLEMENT_HISTORY, 'ACCESS_REPORT_SETTLEMENT_HISTORY'),
      entry('reports.customerLedgerHistory', ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY, 'ACCESS_REPORT_CUSTOMER_LEDGER_HISTORY'),
    ],
  },
  {
    id: 'customers',
    titleKey: 'reports.catCustomerReports',
    reports: [
      entry('reports.topCustomers', ScreenId.REPORT_TOP_CUSTOMERS, 'ACCESS_REPORT_TOP_CUSTOMERS'),
      entry('reports.customerVisitFrequency', ScreenId.REPORT_VISIT_FREQUENCY, 'ACCESS_REPORT_CUSTOMER_VISIT_FREQUENCY'),
    ],
  },
]);

/** What this user may open. */
export const openReports = (hasPermission: (code: Right) => boolean, givesPoints: boolean): readonly MenuGroup[] =>
  REPORT_MENU.map((group) => ({
    ...group,
    reports: group.reports.filter(({ permissions, ofLoyalty }) => permissions.some(hasPermission) && (givesPoints || !ofLoyalty)),
  })).filter(({ reports }) => reports.length > 0);
