// The screens of the back office. Each is loaded as a file of its own, and all get the same props.

import { lazyScreen, type ScreenFile } from '../base/LazyScreen.tsx';
import type { HandedOver } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import type { ScreenProps } from './screenProps.ts';

export type OfficeScreenProps = ScreenProps & { readonly screenData: HandedOver };

export const OFFICE_SCREENS = Object.freeze({
  [ScreenId.CREDIT_DUE]: lazyScreen(() => import('../shop/customers/dues/CreditDue.tsx'), 'CreditDue'),
  [ScreenId.REPORT_COLLECTIONS_DUE]: lazyScreen(() => import('../shop/customers/dues/CollectionsDue.tsx'), 'CollectionsDue'),
  [ScreenId.SHIFT_LIST]: lazyScreen(() => import('../shop/shifts/list/ShiftList.tsx'), 'ShiftList'),
  [ScreenId.CUSTOMER_LEDGER]: lazyScreen(() => import('../shop/customers/ledger/screen/CustomerLedger.tsx'), 'CustomerLedger'),
  [ScreenId.CUSTOMER_LIST]: lazyScreen(() => import('../shop/customers/directory/CustomerList.tsx'), 'CustomerList'),
  [ScreenId.CUSTOMER_DETAIL]: lazyScreen(() => import('../shop/customers/detail/CustomerDetail.tsx'), 'CustomerDetail'),
  [ScreenId.WHATSAPP_OFFERS]: lazyScreen(() => import('../shop/online/offers/WhatsAppOffersScreen.tsx'), 'WhatsAppOffersScreen'),
  [ScreenId.WHATSAPP_RECHARGE]: lazyScreen(() => import('../shop/online/messages/WhatsAppRecharge.tsx'), 'WhatsAppRecharge'),
  [ScreenId.PAYMENT_RESULT]: lazyScreen(() => import('../shop/online/messages/PaymentResultScreen.tsx'), 'PaymentResultScreen'),
  [ScreenId.ITEM_LOOKUP]: lazyScreen(() => import('../shop/products/ItemLookupScreen.tsx'), 'ItemLookupScreen'),
  [ScreenId.PRODUCTS]: lazyScreen(() => import('../shop/products/list/ProductList.tsx'), 'ProductList'),
  [ScreenId.PRODUCT_FORM]: lazyScreen(() => import('../shop/products/form/ProductForm.tsx'), 'ProductForm'),
  [ScreenId.LABEL_PRINT]: lazyScreen(() => import('../shop/products/labels/LabelPrintScreen.tsx'), 'LabelPrintScreen'),
  [ScreenId.PRODUCT_DETAIL]: lazyScreen(() => import('../shop/products/detail/ProductDetail.tsx'), 'ProductDetail'),
  [ScreenId.ORDER_HISTORY]: lazyScreen(() => import('../shop/receipts/history/OrderHistory.tsx'), 'OrderHistory'),
  [ScreenId.ORDER_DETAIL]: lazyScreen(() => import('../shop/receipts/history/OrderDetail.tsx'), 'OrderDetail'),
  [ScreenId.REFUND]: lazyScreen(() => import('../shop/refunds/RefundScreen.tsx'), 'RefundScreen'),
  [ScreenId.CATEGORIES]: lazyScreen(() => import('../shop/products/options/CategoryList.tsx'), 'CategoryList'),
  [ScreenId.DISCOUNT_LIST]: lazyScreen(() => import('../shop/products/options/DiscountList.tsx'), 'DiscountList'),
  [ScreenId.OTHER_CHARGES_LIST]: lazyScreen(() => import('../shop/products/options/OtherChargesList.tsx'), 'OtherChargesList'),
  [ScreenId.DINING_OPTION_LIST]: lazyScreen(() => import('../shop/products/options/DiningOptionList.tsx'), 'DiningOptionList'),
  [ScreenId.MODIFIERS]: lazyScreen(() => import('../shop/products/options/modifiers/ModifierList.tsx'), 'ModifierList'),
  [ScreenId.MODIFIER_FORM]: lazyScreen(() => import('../shop/products/options/modifiers/ModifierForm.tsx'), 'ModifierForm'),
  [ScreenId.SALES_PAGES]: lazyScreen(() => import('../shop/products/salesPages/SalesPagesScreen.tsx'), 'SalesPagesScreen'),
  [ScreenId.MENU_IMPORT]: lazyScreen(() => import('../shop/products/menuImport/MenuImport.tsx'), 'MenuImport'),
  [ScreenId.ONLINE_ORDERS]: lazyScreen(() => import('../shop/online/inbox/OnlineOrdersScreen.tsx'), 'OnlineOrdersScreen'),
  [ScreenId.SETTINGS]: lazyScreen(() => import('../settings/SettingsHome.tsx'), 'SettingsHome'),
  [ScreenId.SETTINGS_PROFILE]: lazyScreen(() => import('../settings/account/PersonalInfo.tsx'), 'PersonalInfo'),
  [ScreenId.CHANGE_PASSWORD]: lazyScreen(() => import('../settings/account/ChangePassword.tsx'), 'ChangePassword'),
  [ScreenId.AUDIT_LIST]: lazyScreen(() => import('../settings/audit/AuditList.tsx'), 'AuditList'),
  [ScreenId.SETTINGS_OTHER_DEVICES]: lazyScreen(() => import('../settings/OtherDevicesSettings.tsx'), 'OtherDevicesSettings'),
  [ScreenId.SETTINGS_GENERAL]: lazyScreen(() => import('../settings/general/GeneralSettings.tsx'), 'GeneralSettings'),
  [ScreenId.SETTINGS_LOYALTY]: lazyScreen(() => import('../settings/loyalty/LoyaltySettings.tsx'), 'LoyaltySettings'),
  [ScreenId.SETTINGS_POS_DISPLAY]: lazyScreen(
    () => import('../settings/billingLayout/PosDisplaySettings.tsx'),
    'PosDisplaySettings',
  ),
  [ScreenId.SETTINGS_BUSINESS]: lazyScreen(() => import('../settings/business/EditBusiness.tsx'), 'EditBusiness'),
  [ScreenId.SETTINGS_BUSINESSES]: lazyScreen(() => import('../settings/business/MyBusinesses.tsx'), 'MyBusinesses'),
  [ScreenId.PAYMENT_TYPE_LIST]: lazyScreen(() => import('../settings/paymentTypes/PaymentTypeList.tsx'), 'PaymentTypeList'),
  [ScreenId.TAX_LIST]: lazyScreen(() => import('../settings/taxes/TaxList.tsx'), 'TaxList'),
  [ScreenId.TABLE_LIST]: lazyScreen(() => import('../settings/tables/TableList.tsx'), 'TableList'),
  [ScreenId.SETTINGS_RECEIPT]: lazyScreen(
    () => import('../shop/receipts/settings/content/ReceiptSettings.tsx'),
    'ReceiptSettings',
  ),
  [ScreenId.EMPLOYEE_LIST]: lazyScreen(() => import('../settings/staff/employees/EmployeeList.tsx'), 'EmployeeList'),
  [ScreenId.ROLE_LIST]: lazyScreen(() => import('../settings/staff/roles/RoleList.tsx'), 'RoleList'),
  [ScreenId.SETTINGS_ONLINE_STORE]: lazyScreen(
    () => import('../shop/online/storeSettings/OnlineStoreSettings.tsx'),
    'OnlineStoreSettings',
  ),
  [ScreenId.SETTINGS_TV_MENU]: lazyScreen(() => import('../shop/online/tvMenu/TvMenuSettings.tsx'), 'TvMenuSettings'),
  [ScreenId.SETTINGS_SHARE]: lazyScreen(() => import('../shop/online/store/ShareSettings.tsx'), 'ShareSettings'),
  [ScreenId.RECEIPT_TEMPLATE]: lazyScreen(
    () => import('../shop/receipts/settings/printers/ReceiptTemplateScreen.tsx'),
    'ReceiptTemplateScreen',
  ),
  [ScreenId.HELP]: lazyScreen(() => import('../help/support/HelpScreen.tsx'), 'HelpScreen'),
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
} satisfies Partial<Record<ScreenId, ScreenFile<OfficeScreenProps>>>);

/** The most used ones load one after the other while the cashier does nothing. */
export const EARLY_SCREENS = [
  ScreenId.CUSTOMER_LIST,
  ScreenId.CUSTOMER_DETAIL,
  ScreenId.CUSTOMER_LEDGER,
  ScreenId.PRODUCTS,
  ScreenId.ORDER_HISTORY,
  ScreenId.ORDER_DETAIL,
  ScreenId.REPORTS,
  ScreenId.SETTINGS,
  ScreenId.CATEGORIES,
  ScreenId.SHIFT_LIST,
  ScreenId.REFUND,
  ScreenId.CREDIT_DUE,
].map((id) => OFFICE_SCREENS[id]);
