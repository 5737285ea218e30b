// The rights that open each screen; any one of them is enough. Menus use this table too, so an entry only has to name its screen.

import type { Right } from '../../contracts/rights.ts';
import { isScreenId, ScreenId } from '../base/screenId.ts';

export type HasPermission = (code: Right) => boolean;

const SELL: readonly Right[] = ['ACCESS_POS'];
const BILLS: readonly Right[] = ['ACCESS_BILL_VIEW'];
const CUSTOMERS: readonly Right[] = ['ACCESS_CUSTOMER_VIEW'];
const PRODUCTS: readonly Right[] = ['ACCESS_PRODUCT_VIEW'];
const BUSINESS: readonly Right[] = ['ACCESS_BUSINESS_EDIT'];
const OFFICE: readonly Right[] = ['ACCESS_BACK_OFFICE'];
const EVERYBODY = null;

const REPORT_SCREENS = {
  [ScreenId.REPORT_DAY_WISE]: ['ACCESS_REPORT_DAILY_SALES_SUMMARY'],
  [ScreenId.REPORT_HOURLY]: ['ACCESS_REPORT_HOURLY_SALES'],
  [ScreenId.REPORT_BY_ITEM]: ['ACCESS_REPORT_SALESBY_ITEM_SUMMARY'],
  [ScreenId.REPORT_BY_CATEGORY]: ['ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY'],
  [ScreenId.REPORT_BY_PAYMENT_TYPE]: ['ACCESS_REPORT_SALESBY_PAYMENTTYPE'],
  [ScreenId.REPORT_BY_EMPLOYEE]: ['ACCESS_REPORT_SALES_BY_EMPLOYEE'],
  [ScreenId.REPORT_STAFF_DETAILED]: ['ACCESS_REPORT_SALES_BY_EMPLOYEE'],
  [ScreenId.REPORT_FAST_SELLING]: ['ACCESS_REPORT_FAST_SELLING_PRODUCTS'],
  [ScreenId.REPORT_ZERO_SALES]: ['ACCESS_REPORT_ZERO_SALES_PRODUCTS'],
  [ScreenId.REPORT_STOCK_HISTORY]: ['ACCESS_REPORT_STOCK_HISTORY'],
  [ScreenId.REPORT_STOCK_ALERT]: ['ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT'],
  [ScreenId.REPORT_OUT_OF_STOCK]: ['ACCESS_REPORT_OUT_OF_STOCK'],
  [ScreenId.REPORT_PROFIT_LOSS]: ['ACCESS_REPORT_PROFIT_AND_LOSS'],
  [ScreenId.REPORT_TAX_SUMMARY]: ['ACCESS_REPORT_TAX_SUMMARY'],
  [ScreenId.REPORT_DISCOUNT_SUMMARY]: ['ACCESS_REPORT_DISCOUNT_SUMMARY'],
  [ScreenId.REPORT_OUTSTANDING_CREDIT]: ['ACCESS_REPORT_OUTSTANDING_CREDIT_SUMMARY'],
  [ScreenId.REPORT_COLLECTIONS_DUE]: ['ACCESS_REPORT_OUTSTANDING_CREDIT_SUMMARY'],
  [ScreenId.REPORT_CREDIT_COLLECTION]: ['ACCESS_REPORT_CREDIT_COLLECTION'],
  [ScreenId.REPORT_SETTLEMENT_HISTORY]: ['ACCESS_REPORT_SETTLEMENT_HISTORY'],
  [ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY]: ['ACCESS_REPORT_CUSTOMER_LEDGER_HISTORY'],
  [ScreenId.REPORT_TOP_CUSTOMERS]: ['ACCESS_REPORT_TOP_CUSTOMERS'],
  [ScreenId.REPORT_VISIT_FREQUENCY]: ['ACCESS_REPORT_CUSTOMER_VISIT_FREQUENCY'],
} satisfies Partial<Record<ScreenId, readonly Right[]>>;

/** Any one of these rights shows the reports menu. The last five are the names that the server's own back office uses for some of them. */
export const REPORT_SCREEN_CODES: readonly Right[] = Object.freeze([
  'ACCESS_REPORT_VIEW',
  ...new Set(Object.values(REPORT_SCREENS).flat()),
  'ACCESS_REPORT_SALESBY_POS_BACK_OFFICE',
  'ACCESS_REPORT_SALESBYITEM_BACK_OFFICE',
  'ACCESS_REPORT_SALESBYCATEGORY_BACK_OFFICE',
  'ACCESS_REPORT_SALESBYPAYMENTTYPE_BACK_OFFICE',
  'ACCESS_REPORT_MOSTVSLEASTSELLING_BACK_OFFICE',
]);

export const SCREEN_PERMISSIONS: Readonly<Record<ScreenId, readonly Right[] | typeof EVERYBODY>> = Object.freeze({
  [ScreenId.LOGIN]: EVERYBODY,
  [ScreenId.SELECTION]: EVERYBODY,
  [ScreenId.DASHBOARD]: EVERYBODY,
  [ScreenId.SHIFT]: ['ACCESS_POS', 'ACCESS_SHIFT_VIEW'],
  [ScreenId.SHIFT_LIST]: ['ACCESS_SHIFT_VIEW', 'ACCESS_POS'],
  [ScreenId.BILLING]: SELL,
  [ScreenId.COUNTER_BILLING]: SELL,
  [ScreenId.PAYMENT]: SELL,
  [ScreenId.PAYMENT_SUCCESS]: SELL,
  [ScreenId.CUSTOMER_SELECT]: SELL,
  [ScreenId.HELD_ORDERS]: SELL,
  [ScreenId.CUSTOMER_LIST]: CUSTOMERS,
  [ScreenId.CUSTOMER_DETAIL]: CUSTOMERS,
  [ScreenId.CUSTOMER_LEDGER]: ['ACCESS_CUSTOMER_LEDGER_VIEW', 'ACCESS_CUSTOMER_VIEW'],
  [ScreenId.WHATSAPP_OFFERS]: CUSTOMERS,
  [ScreenId.ORDER_HISTORY]: BILLS,
  [ScreenId.ORDER_DETAIL]: BILLS,
  [ScreenId.CREDIT_DUE]: BILLS,
  [ScreenId.ONLINE_ORDERS]: ['ACCESS_ONLINE_ORDER_VIEW'],
  [ScreenId.REFUND]: ['ACCESS_BILL_PROCESS_REFUND'],
  [ScreenId.ITEM_LOOKUP]: EVERYBODY, // `itemLookupRights` decides further
  [ScreenId.PRODUCTS]: PRODUCTS,
  [ScreenId.PRODUCT_DETAIL]: PRODUCTS,
  [ScreenId.LABEL_PRINT]: PRODUCTS,
  [ScreenId.SALES_PAGES]: PRODUCTS,
  [ScreenId.PRODUCT_FORM]: ['ACCESS_PRODUCT_CREATE', 'ACCESS_PRODUCT_EDIT'],
  [ScreenId.MENU_IMPORT]: ['ACCESS_PRODUCT_CREATE'],
  [ScreenId.CATEGORIES]: ['ACCESS_CATEGORY_VIEW'],
  [ScreenId.MODIFIERS]: ['ACCESS_MODIFIER_VIEW'],
  [ScreenId.MODIFIER_FORM]: ['ACCESS_MODIFIER_CREATE', 'ACCESS_MODIFIER_EDIT'],
  [ScreenId.TAX_LIST]: ['ACCESS_TAX_VIEW'],
  [ScreenId.DISCOUNT_LIST]: ['ACCESS_DISCOUNT_VIEW'],
  [ScreenId.PAYMENT_TYPE_LIST]: ['ACCESS_PAYMENTTYPE_VIEW'],
  [ScreenId.DINING_OPTION_LIST]: ['ACCESS_DININGOPTION_VIEW'],
  [ScreenId.TABLE_LIST]: ['ACCESS_DININGOPTION_VIEW'],
  [ScreenId.OTHER_CHARGES_LIST]: ['ACCESS_OTHERCHARESONBILL_VIEW'], // the server spells it so
  [ScreenId.RECEIPT_TEMPLATE]: ['ACCESS_POS', 'ACCESS_POSDEVICE_VIEW'],
  [ScreenId.REPORTS]: REPORT_SCREEN_CODES,
  ...REPORT_SCREENS,
  [ScreenId.REORDER_LIST]: ['ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT'],
  [ScreenId.REPORT_LOYALTY]: ['ACCESS_REPORT_SALESBY_PAYMENTTYPE', 'ACCESS_REPORT_PROFIT_AND_LOSS'],
  [ScreenId.REPORT_ORDER_COUNT]: ['ACCESS_REPORT_VIEW', 'ACCESS_REPORT_DAILY_SALES_SUMMARY'],
  [ScreenId.SETTINGS]: EVERYBODY,
  [ScreenId.SETTINGS_PROFILE]: EVERYBODY,
  [ScreenId.SETTINGS_BUSINESSES]: EVERYBODY,
  [ScreenId.CHANGE_PASSWORD]: EVERYBODY,
  [ScreenId.SETTINGS_POS_DISPLAY]: EVERYBODY,
  [ScreenId.SETTINGS_LOYALTY]: EVERYBODY,
  [ScreenId.SETTINGS_BUSINESS]: BUSINESS,
  [ScreenId.SETTINGS_GENERAL]: BUSINESS,
  [ScreenId.SETTINGS_RECEIPT]: BUSINESS,
  [ScreenId.SETTINGS_ONLINE_STORE]: BUSINESS,
  [ScreenId.SETTINGS_TV_MENU]: BUSINESS,
  [ScreenId.SETTINGS_SHARE]: BUSINESS,
  [ScreenId.EMPLOYEE_LIST]: ['ACCESS_EMPLOYEE_VIEW'],
  [ScreenId.ROLE_LIST]: ['ACCESS_ROLE_VIEW'],
  [ScreenId.AUDIT_LIST]: ['ACCESS_AUDIT_VIEW'],
  [ScreenId.WHATSAPP_RECHARGE]: OFFICE,
  [ScreenId.SETTINGS_OTHER_DEVICES]: OFFICE,
  [ScreenId.PAYMENT_RESULT]: EVERYBODY,
  [ScreenId.HELP]: EVERYBODY,
  [ScreenId.WIKI]: EVERYBODY,
  [ScreenId.DOWNLOAD_APPS]: EVERYBODY,
  [ScreenId.DOWNLOAD_LATEST]: EVERYBODY,
  [ScreenId.RELEASE_NOTES]: EVERYBODY,
});

/** The collections report is made from the list of customers, which needs one of these rights. */
const CUSTOMER_LIST_CODES: readonly Right[] = ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS', 'ACCESS_DASHBOARD_BACK_OFFICE'];

/** An address that belongs to no screen is open to everybody. */
export function canOpenScreen(screen: string, hasPermission: HasPermission): boolean {
  if (screen === ScreenId.REPORT_COLLECTIONS_DUE && !CUSTOMER_LIST_CODES.some(hasPermission)) return false;
  const codes = isScreenId(screen) ? SCREEN_PERMISSIONS[screen] : EVERYBODY;
  return codes === EVERYBODY || codes.some((code) => hasPermission(code));
}

const ITEM_LOOKUP_CODE = 'ACCESS_ITEM_LOOKUP';
const ITEM_LOOKUP_COST_CODE = `${ITEM_LOOKUP_CODE}_COST`;

/** Roles older than the item lookup have none of its codes but may use it all the same; only a role with one of them can lack the right. */
export function itemLookupRights(permissions: readonly string[], hasPermission: HasPermission) {
  const knowsLookup = permissions.some((code) => code.trim().toUpperCase().startsWith(ITEM_LOOKUP_CODE));
  return { canOpen: hasPermission(ITEM_LOOKUP_CODE) || !knowsLookup, canSeeCost: hasPermission(ITEM_LOOKUP_COST_CODE) };
}
