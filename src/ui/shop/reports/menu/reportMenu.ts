// All reports in their groups, as the list of reports shows them. A group is left out when the user may open none of its reports.

import { ScreenId } from '../../../base/screenId.ts';
import { canOpenScreen, type HasPermission } from '../../../frame/screenRights.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { reorderText } from '../../../locales/features/reorder.ts';
import { staffReportText } from '../../../locales/features/staffReport.ts';
import type { Translate } from '../../../locales/translate.ts';

export interface MenuEntry {
  readonly screen: ScreenId;
  readonly titleOf: (t: Translate) => string;
  /** Only in a shop that gives points. */
  readonly ofLoyalty?: boolean;
}

export interface MenuGroup {
  readonly id: 'sales' | 'goods' | 'stock' | 'money' | 'credit' | 'customers';
  readonly titleKey: TextKey;
  readonly reports: readonly MenuEntry[];
}

const entry = (labelKey: TextKey, screen: ScreenId): MenuEntry => ({ screen, titleOf: (t) => t(labelKey) });

export const REPORT_MENU: readonly MenuGroup[] = Object.freeze([
  {
    id: 'sales',
    titleKey: 'reports.catSalesReports',
    reports: [
      entry('reports.dayWiseSales', ScreenId.REPORT_DAY_WISE),
      entry('reports.hourlySales', ScreenId.REPORT_HOURLY),
      entry('reports.salesByItem', ScreenId.REPORT_BY_ITEM),
      entry('reports.salesByCategory', ScreenId.REPORT_BY_CATEGORY),
      entry('reports.salesByPaymentType', ScreenId.REPORT_BY_PAYMENT_TYPE),
      entry('reports.salesByEmployee', ScreenId.REPORT_BY_EMPLOYEE),
      { screen: ScreenId.REPORT_STAFF_DETAILED, titleOf: (t) => staffReportText(t, 'title') },
    ],
  },
  {
    id: 'goods',
    titleKey: 'reports.catProductAnalytics',
    reports: [
      entry('reports.fastSellingProducts', ScreenId.REPORT_FAST_SELLING),
      entry('reports.zeroSalesProducts', ScreenId.REPORT_ZERO_SALES),
    ],
  },
  {
    id: 'stock',
    titleKey: 'reports.catStockReports',
    reports: [
      entry('reports.stockHistory', ScreenId.REPORT_STOCK_HISTORY),
      entry('reports.stockAlert', ScreenId.REPORT_STOCK_ALERT),
      entry('reports.outOfStock', ScreenId.REPORT_OUT_OF_STOCK),
      { screen: ScreenId.REORDER_LIST, titleOf: (t) => reorderText(t, 'title') },
    ],
  },
  {
    id: 'money',
    titleKey: 'reports.catFinancialReports',
    reports: [
      entry('reports.profitAndLoss', ScreenId.REPORT_PROFIT_LOSS),
      entry('reports.taxSummary', ScreenId.REPORT_TAX_SUMMARY),
      entry('reports.discountSummary', ScreenId.REPORT_DISCOUNT_SUMMARY),
      { ...entry('loyaltyReport.title', ScreenId.REPORT_LOYALTY), ofLoyalty: true },
    ],
  },
  {
    id: 'credit',
    titleKey: 'reports.catCreditPayments',
    reports: [
      entry('reports.outstandingCredit', ScreenId.REPORT_OUTSTANDING_CREDIT),
      entry('reports.collectionsDue', ScreenId.REPORT_COLLECTIONS_DUE),
      entry('reports.creditCollection', ScreenId.REPORT_CREDIT_COLLECTION),
      entry('reports.settlementHistory', ScreenId.REPORT_SETTLEMENT_HISTORY),
      entry('reports.customerLedgerHistory', ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY),
    ],
  },
  {
    id: 'customers',
    titleKey: 'reports.catCustomerReports',
    reports: [
      entry('reports.topCustomers', ScreenId.REPORT_TOP_CUSTOMERS),
      entry('reports.customerVisitFrequency', ScreenId.REPORT_VISIT_FREQUENCY),
    ],
  },
]);

/** The reports that this user may open. */
export const openReports = (hasPermission: HasPermission, givesPoints: boolean): readonly MenuGroup[] =>
  REPORT_MENU.map((group) => ({
    ...group,
    reports: group.reports.filter(({ screen, ofLoyalty }) => canOpenScreen(screen, hasPermission) && (givesPoints || !ofLoyalty)),
  })).filter(({ reports }) => reports.length > 0);
