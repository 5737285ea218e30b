// The reports. Each comes as a file of its own, and is given the same.

import { lazyScreen, type ScreenFile } from '../base/LazyScreen.tsx';
import { ScreenId } from '../base/screenId.ts';
import type { ScreenProps } from './screenProps.ts';

export const REPORT_SCREENS = Object.freeze({
  [ScreenId.REPORTS]: lazyScreen(() => import('../shop/reports/menu/ReportsScreen.tsx'), 'ReportsScreen'),
  [ScreenId.REPORT_DAY_WISE]: lazyScreen(() => import('../shop/reports/sales/DayWiseSales.tsx'), 'DayWiseSales'),
  [ScreenId.REPORT_HOURLY]: lazyScreen(() => import('../shop/reports/sales/HourlySales.tsx'), 'HourlySales'),
  [ScreenId.REPORT_FAST_SELLING]: lazyScreen(
    () => import('../shop/reports/sales/FastSellingProducts.tsx'),
    'FastSellingProducts',
  ),
  [ScreenId.REPORT_DISCOUNT_SUMMARY]: lazyScreen(() => import('../shop/reports/sales/DiscountSummary.tsx'), 'DiscountSummary'),
  [ScreenId.REPORT_BY_ITEM]: lazyScreen(() => import('../shop/reports/sales/SalesByItem.tsx'), 'SalesByItem'),
  [ScreenId.REPORT_BY_CATEGORY]: lazyScreen(() => import('../shop/reports/sales/SalesByCategory.tsx'), 'SalesByCategory'),
  [ScreenId.REPORT_BY_PAYMENT_TYPE]: lazyScreen(
    () => import('../shop/reports/sales/SalesByPaymentType.tsx'),
    'SalesByPaymentType',
  ),
  [ScreenId.REPORT_ZERO_SALES]: lazyScreen(() => import('../shop/reports/stock/ZeroSalesProducts.tsx'), 'ZeroSalesProducts'),
  [ScreenId.REPORT_STOCK_HISTORY]: lazyScreen(() => import('../shop/reports/stock/StockHistory.tsx'), 'StockHistory'),
  [ScreenId.REPORT_STOCK_ALERT]: lazyScreen(() => import('../shop/reports/stock/StockAlert.tsx'), 'StockAlert'),
  [ScreenId.REPORT_OUT_OF_STOCK]: lazyScreen(() => import('../shop/reports/stock/OutOfStock.tsx'), 'OutOfStock'),
  [ScreenId.REORDER_LIST]: lazyScreen(() => import('../shop/reports/stock/reorder/ReorderListScreen.tsx'), 'ReorderListScreen'),
  [ScreenId.REPORT_STAFF_DETAILED]: lazyScreen(
    () => import('../shop/reports/staff/StaffDetailedReport.tsx'),
    'StaffDetailedReport',
  ),
  [ScreenId.REPORT_BY_EMPLOYEE]: lazyScreen(() => import('../shop/reports/sales/SalesByEmployee.tsx'), 'SalesByEmployee'),
  [ScreenId.REPORT_PROFIT_LOSS]: lazyScreen(() => import('../shop/reports/money/ProfitAndLoss.tsx'), 'ProfitAndLoss'),
  [ScreenId.REPORT_TAX_SUMMARY]: lazyScreen(() => import('../shop/reports/money/TaxSummary.tsx'), 'TaxSummary'),
  [ScreenId.REPORT_LOYALTY]: lazyScreen(() => import('../shop/reports/money/LoyaltyReport.tsx'), 'LoyaltyReport'),
  [ScreenId.REPORT_OUTSTANDING_CREDIT]: lazyScreen(
    () => import('../shop/reports/customers/OutstandingCredit.tsx'),
    'OutstandingCredit',
  ),
  [ScreenId.REPORT_CREDIT_COLLECTION]: lazyScreen(
    () => import('../shop/reports/customers/CreditCollection.tsx'),
    'CreditCollection',
  ),
  [ScreenId.REPORT_SETTLEMENT_HISTORY]: lazyScreen(
    () => import('../shop/reports/customers/SettlementHistory.tsx'),
    'SettlementHistory',
  ),
  [ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY]: lazyScreen(
    () => import('../shop/reports/customers/CustomerLedgerHistory.tsx'),
    'CustomerLedgerHistory',
  ),
  [ScreenId.REPORT_TOP_CUSTOMERS]: lazyScreen(() => import('../shop/reports/customers/TopCustomers.tsx'), 'TopCustomers'),
  [ScreenId.REPORT_VISIT_FREQUENCY]: lazyScreen(
    () => import('../shop/reports/customers/CustomerVisitFrequency.tsx'),
    'CustomerVisitFrequency',
  ),
} satisfies Partial<Record<ScreenId, ScreenFile<ScreenProps>>>);
