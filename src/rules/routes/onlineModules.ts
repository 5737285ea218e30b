// Which online-only feature a request belongs to. A refusal for want of the internet names it, and a setup write gets other
// words than everything else. Unknown paths stay online.

import { RouterText } from './routerTexts.ts';
import { pathOf } from './routeTable.ts';

export const OnlineModule = Object.freeze({
  Auth: 'auth',
  SignUp: 'signUp',
  Profile: 'profile',
  Business: 'business',
  Payment: 'payment',
  WhatsApp: 'whatsapp',
  Assistant: 'assistant',
  Admin: 'admin',
  Catalog: 'catalog',
  Stock: 'stock',
  MenuImport: 'menuImport',
  Settings: 'settings',
  Employees: 'employees',
  Roles: 'roles',
  PaymentTypes: 'paymentTypes',
  Storefront: 'storefront',
  OnlineOrder: 'onlineOrder',
  Insights: 'insights',
  Support: 'support',
  Offers: 'offers',
  Reports: 'reports',
  Dashboard: 'dashboard',
  Orders: 'orders',
  Customers: 'customers',
  Sales: 'sales',
  Lists: 'lists',
  Other: 'other',
});
export type OnlineModule = (typeof OnlineModule)[keyof typeof OnlineModule];

export const SETUP_WRITE_MODULES: ReadonlySet<OnlineModule> = new Set([
  OnlineModule.Catalog,
  OnlineModule.Stock,
  OnlineModule.MenuImport,
  OnlineModule.Settings,
  OnlineModule.Employees,
  OnlineModule.Roles,
  OnlineModule.PaymentTypes,
  OnlineModule.Storefront,
]);

interface ModuleRule {
  readonly module: OnlineModule;
  readonly method: string;
  readonly path: RegExp;
}

const rule = (module: OnlineModule, path: string, method = '*'): ModuleRule =>
  Object.freeze({ module, method, path: new RegExp(`^/v\\d+/${path}`, 'i') });

/** The first rule that matches wins, so the order carries meaning. */
export const MODULE_RULES: readonly ModuleRule[] = Object.freeze([
  rule(OnlineModule.SignUp, 'account/Register(/|$)'),
  rule(OnlineModule.Auth, 'account/'),
  rule(OnlineModule.Auth, 'Business/(Switch|Create)$'),
  rule(OnlineModule.Profile, 'Manage/(Profile|MyPermissions|Change[a-z]*)$'),
  rule(OnlineModule.WhatsApp, 'Pay/WhatsAppRecharge$'),
  rule(OnlineModule.Payment, 'Pay/'),
  rule(OnlineModule.WhatsApp, 'WhatsApp/'),
  rule(OnlineModule.WhatsApp, 'Sales/Order/SendWhatsAppReceipt$'),
  rule(OnlineModule.Assistant, 'Assistant/'),
  rule(OnlineModule.Admin, 'Admin/'),
  rule(OnlineModule.Settings, 'OnlineOrders/settings$', 'POST'),
  rule(OnlineModule.Settings, 'Insights/Reorder/settings$', 'POST'),
  rule(OnlineModule.OnlineOrder, 'OnlineOrders?(/|$)'),
  rule(OnlineModule.Insights, 'Insights/'),
  rule(OnlineModule.Support, 'Support/'),
  rule(OnlineModule.Offers, 'Customers/Offers/'),
  rule(OnlineModule.Storefront, 'Storefront/'),
  rule(OnlineModule.Stock, 'Product/AddStockInStockOut$'),
  rule(OnlineModule.Stock, 'Report/StockTimeline$'),
  rule(OnlineModule.MenuImport, 'Menu/(Import|PacketRead)'),
  rule(OnlineModule.PaymentTypes, 'PaymentType/'),
  rule(OnlineModule.Catalog, '(Product|Category|Tax|Discount|Modifier|OtherCharges|DiningOption)/'),
  rule(OnlineModule.Settings, 'Business/EditLoyaltySetting$'),
  rule(OnlineModule.Settings, 'Manage/Edit[a-z]*$'),
  rule(OnlineModule.Business, 'Business/'),
  rule(OnlineModule.Employees, 'Employee/'),
  rule(OnlineModule.Roles, 'Role/'),
  rule(OnlineModule.Dashboard, 'Dashboard/'),
  rule(OnlineModule.Reports, '(Report|Audit)/'),
  rule(OnlineModule.Reports, 'Shift/list$'),
  rule(OnlineModule.Orders, 'Sales/Order/'),
  rule(OnlineModule.Customers, '(Customer|Ledger)/'),
  rule(OnlineModule.Sales, '(Shift|Expense)/'),
  rule(OnlineModule.Lists, 'list/', 'GET'),
]);

export function onlineModuleOf(method: unknown, path: unknown): OnlineModule {
  const wanted = typeof method === 'string' ? method.toUpperCase() : '';
  const plain = pathOf(path);
  const found = MODULE_RULES.find((each) => (each.method === '*' || each.method === wanted) && each.path.test(plain));
  return found?.module ?? OnlineModule.Other;
}

export function isSetupWrite(method: unknown, path: unknown): boolean {
  const isRead = typeof method === 'string' && method.toUpperCase() === 'GET';
  return !isRead && SETUP_WRITE_MODULES.has(onlineModuleOf(method, path));
}

export function needsInternetFor(method: unknown, path: unknown): { readonly message: string; readonly module: OnlineModule } {
  return {
    message: isSetupWrite(method, path) ? RouterText.NEEDS_INTERNET_WRITE : RouterText.NEEDS_INTERNET,
    module: onlineModuleOf(method, path),
  };
}

const NOT_OFFLINE: ReadonlySet<string> = new Set([RouterText.CHECK_CLOCK, RouterText.NOT_TRUSTED]);

/**
 * Offline words for a request that can't be made: sign-in, business switch, a new business and reports have their own. Who has a line and
 * must not look for one is told so everywhere.
 */
export function needsInternetTextFor(reason: string | null, path: string, fallback: string = RouterText.NEEDS_INTERNET): string {
  if (NOT_OFFLINE.has(fallback)) return fallback;
  const plain = (path.split('?', 1)[0] ?? '').toLowerCase();
  if (/^\/v\d+\/business\/switch$/.test(plain)) return RouterText.NEEDS_INTERNET_SWITCH;
  if (/^\/v\d+\/business\/create$/.test(plain)) return RouterText.NEEDS_INTERNET_ADD_BUSINESS;
  if (reason === OnlineModule.Auth || reason === OnlineModule.SignUp || /^\/v\d+\/account\//.test(plain)) {
    return RouterText.NEEDS_INTERNET_SIGN_IN;
  }
  if ((reason === OnlineModule.Reports || /^\/v\d+\/report\//.test(plain)) && !plain.endsWith('/download')) {
    return RouterText.NEEDS_INTERNET_REPORTS;
  }
  return fallback;
}
