// The features whose requests may need the server. When a request is refused because there is no internet, the refusal names its
// feature, and the feature's screens look for that name.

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

/** Modules in which a change alters what the shop sells, or how. */
export const SETUP_MODULES: ReadonlySet<OnlineModule> = new Set([
  OnlineModule.Catalog,
  OnlineModule.Stock,
  OnlineModule.MenuImport,
  OnlineModule.Settings,
  OnlineModule.Employees,
  OnlineModule.Roles,
  OnlineModule.PaymentTypes,
  OnlineModule.Storefront,
]);
