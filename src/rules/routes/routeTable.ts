// Every endpoint that the pages may call: how it is answered (on this computer, from the last stored reply, or by the server
// alone), and what kind of request it is. Worker, main process and pages all read this list. The main process refuses requests
// that are not in it, and they are never answered or stored locally.

import { EntityType } from '../../contracts/outbox.ts';
import { type HttpMethod, type RouteEntry, RouteKind } from '../../contracts/requests.ts';
import type { Right } from '../../contracts/rights.ts';
import { matchRoute, pathOf } from './matchRoute.ts';
import { OnlineModule } from './onlineModules.ts';
import type { RouterText } from './routerTexts.ts';

/** The functions of the data worker that answer requests on this computer. */
export type HandlerName =
  | 'businessSettings'
  | 'cashCreate'
  | 'categoryList'
  | 'customerCreate'
  | 'customerDelete'
  | 'customerGet'
  | 'customerLedger'
  | 'customerList'
  | 'customerUpdate'
  | 'discountList'
  | 'ledgerCreate'
  | 'ledgerDelete'
  | 'ledgerUpdate'
  | 'modifierGet'
  | 'modifierList'
  | 'onlineOrderUsed'
  | 'orderCreate'
  | 'orderGet'
  | 'orderListPL'
  | 'orderListPM'
  | 'orderUpdate'
  | 'otherChargesList'
  | 'paymentTypeList'
  | 'pendingBills'
  | 'productGet'
  | 'productList'
  | 'productListPaged'
  | 'refundCreate'
  | 'shiftClose'
  | 'shiftCreate'
  | 'shiftCurrent'
  | 'taxList';

export interface DesktopRouteEntry extends RouteEntry {
  readonly handler?: HandlerName;
  /** The feature that the request belongs to; the refusal names it when there is no internet. */
  readonly module: OnlineModule;
  /** Any one of these rights admits the request; checked for local routes only, while offline. */
  readonly permission?: readonly Right[];
  /** Names a check of the request's body; when the check is true, this one request is sent to the server. */
  readonly onlineWhen?: 'loyaltyRedeem';
  /** Never sent from this computer: refused, or answered "not a platform administrator". */
  readonly deny?: 'forbidden' | 'notAdmin';
  /** A handler that may refuse the request before it is sent to the server. */
  readonly guard?: HandlerName;
  /** Answered by the server alone, without changing anything there, although the method isn't GET. */
  readonly isQuestion?: true;
  /**
   * Sends a message to a customer, which can't be taken back and may cost the shop money: when the answer is lost, the user is
   * told that the message may have been sent.
   */
  readonly isMessage?: true;
  /** Read while a bill is being made, so the cashier is waiting for the answer. */
  readonly isForBill?: true;
  /** The server adds up figures for it, so the other reads of the screens go first. */
  readonly isReport?: true;
  /** Goes as a form when it carries a file. */
  readonly takesFile?: true;
  /** Screens send this request by themselves, in the background: for how many ms all of them share one answer. */
  readonly servesMs?: number;
  /** The screen that has nothing to show without its answer. */
  readonly screen?: 'reports' | 'online';
  /** The message without internet, when the usual one doesn't fit. */
  readonly offlineText?: keyof typeof RouterText;
  /** The server's list in which a new record appears; read before a creation whose answer was lost is sent again. */
  readonly shownIn?: string;
}

type Route = Omit<DesktopRouteEntry, 'module'>;
type Options = Omit<Route, 'method' | 'pattern' | 'kind'>;

const entry = (kind: RouteKind, method: HttpMethod, pattern: string, { permission, ...options }: Options = {}): Route => ({
  method,
  pattern,
  kind,
  ...options,
  ...(permission && { permission: Object.freeze([...permission]) }),
});
const local = (method: HttpMethod, pattern: string, handler: HandlerName, options: Options = {}) =>
  entry(RouteKind.Local, method, pattern, { handler, ...options });
const cached = (method: HttpMethod, pattern: string, options?: Options) => entry(RouteKind.Cache, method, pattern, options);
const online = (method: HttpMethod, pattern: string, options?: Options) => entry(RouteKind.Online, method, pattern, options);

/** "POST /a", "GET /b" … as plain online routes. */
const onlineAll = (...calls: readonly `${HttpMethod} /${string}`[]): Route[] =>
  calls.map((call) => {
    const [method, pattern] = call.split(' ') as [HttpMethod, string];
    return online(method, pattern);
  });

const question = (pattern: string, options?: Options) => online('POST', pattern, { isQuestion: true, ...options });

const of = (module: OnlineModule, ...routes: readonly Route[]): DesktopRouteEntry[] =>
  routes.map((route) => Object.freeze({ ...route, module }));

const FOR_BILL = { isForBill: true } as const;
const SIGN_IN = { offlineText: 'NEEDS_INTERNET_SIGN_IN' } as const;
const HALF_A_MINUTE_MS = 30_000;

const sales = [
  ...of(
    OnlineModule.Orders,
    local('POST', '/v3/Sales/Order/Create', 'orderCreate', {
      entityType: EntityType.Order,
      permission: ['ACCESS_POS'],
      onlineWhen: 'loyaltyRedeem',
    }),
    local('PUT', '/v3/Sales/Order/Update', 'orderUpdate', {
      entityType: EntityType.Order,
      permission: ['ACCESS_POS'],
      onlineWhen: 'loyaltyRedeem',
    }),
    local('POST', '/v3/Sales/Order/Refund', 'refundCreate', {
      entityType: EntityType.Refund,
      permission: ['ACCESS_BILL_PROCESS_REFUND'],
    }),
    cached('GET', '/v3/Sales/Order/Get/:id', { handler: 'orderGet', ...FOR_BILL }),
    cached('POST', '/v3/Sales/Order/listPL', { handler: 'orderListPL', ...FOR_BILL }),
    cached('POST', '/v3/Sales/Order/listPM', { handler: 'orderListPM', ...FOR_BILL }),
    cached('POST', '/v3/Sales/Order/Customer', FOR_BILL),
    cached('GET', '/v3/Sales/Order/Owners', FOR_BILL),
    ...onlineAll('POST /v3/Sales/Order/ChangeOwner', 'DELETE /v3/Sales/Order/Delete'),
    online('POST', '/v3/Sales/Order/SendReceipt', { isMessage: true }),
    question('/v3/Sales/Order/Download'),
  ),
  ...of(
    OnlineModule.Sales,
    local('GET', '/v3/Shift/GetActiveDetail', 'shiftCurrent', {
      permission: ['ACCESS_SHIFT_VIEW', 'ACCESS_POS'],
      ...FOR_BILL,
    }),
    local('POST', '/v3/Shift/Create', 'shiftCreate', { entityType: EntityType.Shift, permission: ['ACCESS_POS'] }),
    local('PUT', '/v3/Shift/Close', 'shiftClose', { entityType: EntityType.Shift, permission: ['ACCESS_POS'] }),
    local('POST', '/v3/Expense/Create', 'cashCreate', {
      entityType: EntityType.Cash,
      permission: ['ACCESS_EXPENSES_CREATE', 'ACCESS_POS'],
    }),
  ),
];

const customers = of(
  OnlineModule.Customers,
  local('GET', '/v3/Customer/list', 'customerList', {
    permission: ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS', 'ACCESS_DASHBOARD_BACK_OFFICE'],
    ...FOR_BILL,
  }),
  local('GET', '/v3/Customer/Get/:id', 'customerGet', { permission: ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS'], ...FOR_BILL }),
  local('POST', '/v3/Customer/Create', 'customerCreate', {
    entityType: EntityType.Customer,
    permission: ['ACCESS_CUSTOMER_CREATE'],
  }),
  local('PUT', '/v3/Customer/Update', 'customerUpdate', {
    entityType: EntityType.Customer,
    permission: ['ACCESS_CUSTOMER_EDIT'],
  }),
  local('POST', '/v3/Ledger/Create', 'ledgerCreate', {
    entityType: EntityType.Ledger,
    permission: ['ACCESS_CUSTOMER_LEDGER_CREATE'],
  }),
  local('PUT', '/v3/Ledger/Update', 'ledgerUpdate', {
    entityType: EntityType.Ledger,
    permission: ['ACCESS_CUSTOMER_LEDGER_EDIT'],
  }),
  local('DELETE', '/v3/Ledger/Delete', 'ledgerDelete', {
    entityType: EntityType.Ledger,
    permission: ['ACCESS_CUSTOMER_LEDGER_DELETE'],
  }),
  cached('GET', '/v3/Customer/LoyaltyHistory/:id'),
  cached('GET', '/v3/Ledger/customer/:customerId/', { handler: 'customerLedger' }),
  cached('GET', '/v1/Ledger/customer/:customerId/pending-payments', { handler: 'pendingBills' }),
  online('DELETE', '/v3/Customer/Delete', { guard: 'customerDelete' }),
  ...onlineAll(
    'POST /v3/Customer/ImportSave',
    'GET /v3/Ledger/customer/:customerId/:exportType/download',
    'GET /v3/Ledger/Receipt/Download/:ledgerEntryId',
  ),
  question('/v3/Customer/ImportPreview', { takesFile: true }),
);

const lists = of(
  OnlineModule.Lists,
  cached('GET', '/v3/list/Expense/Category'),
  cached('GET', '/v3/list/Expense/PaymentType'),
  cached('GET', '/v1/list/Country'),
  cached('GET', '/v1/list/CustomerLedger/PaymentType'),
  cached('GET', '/v1/list/Unit'),
  cached('GET', '/v3/list/DiningOption', FOR_BILL),
  cached('GET', '/v1/list/BusinessType'),
);

/** Create, update and delete for one kind of setup record; `shownIn` is the list in which such records appear. */
const setUp = (name: string, shownIn = `/v3/${name}/list`): Route[] => [
  online('POST', `/v3/${name}/Create`, { shownIn }),
  ...onlineAll(`PUT /v3/${name}/Update`, `DELETE /v3/${name}/Delete`),
];

const catalog = [
  ...of(
    OnlineModule.Catalog,
    local('GET', '/v3/Product/list', 'productList', FOR_BILL),
    local('POST', '/v3/Product/listM', 'productListPaged', FOR_BILL),
    local('GET', '/v3/Product/Get/:id', 'productGet', FOR_BILL),
    local('GET', '/v3/Category/list', 'categoryList', FOR_BILL),
    local('GET', '/v3/Tax/list', 'taxList'),
    local('GET', '/v3/Discount/list', 'discountList', FOR_BILL),
    local('GET', '/v3/Modifier/list', 'modifierList', FOR_BILL),
    local('GET', '/v3/Modifier/Get/:id', 'modifierGet'),
    local('GET', '/v3/OtherCharges/list', 'otherChargesList', FOR_BILL),
    cached('GET', '/v3/Product/Stats', FOR_BILL),
    ...['Product', 'Category', 'Tax', 'Discount', 'Modifier', 'OtherCharges'].flatMap((name) => setUp(name)),
    ...setUp('DiningOption', '/v3/list/DiningOption'),
    online('POST', '/v3/Product/LocalName'),
  ),
  ...of(OnlineModule.PaymentTypes, local('GET', '/v3/PaymentType/list', 'paymentTypeList', FOR_BILL), ...setUp('PaymentType')),
  ...of(
    OnlineModule.Stock,
    online('POST', '/v3/Product/AddStockInStockOut'),
    question('/v1/Report/StockTimeline', { isReport: true, offlineText: 'NEEDS_INTERNET_REPORTS' }),
  ),
  ...of(
    OnlineModule.MenuImport,
    ...onlineAll('POST /v3/Menu/ImportSave', 'GET /v3/Menu/ImportRead/:jobId', 'GET /v3/Menu/PacketRead/:jobId'),
    question('/v3/Menu/ImportRead', { takesFile: true }),
    question('/v3/Menu/PacketRead', { takesFile: true }),
  ),
];

const businessAndStaff = [
  ...of(
    OnlineModule.Business,
    cached('GET', '/v1/Business/Detail', { servesMs: HALF_A_MINUTE_MS }),
    cached('GET', '/v1/Business/Setting', { handler: 'businessSettings', servesMs: HALF_A_MINUTE_MS }),
    cached('GET', '/v1/Business/list'),
  ),
  ...of(
    OnlineModule.Profile,
    cached('GET', '/v1/Manage/Profile'),
    cached('GET', '/v1/Manage/MyPermissions'),
    ...onlineAll(
      'PUT /v1/Manage/ChangePassword',
      'PUT /v1/Manage/ChangeEmail',
      'PUT /v1/Manage/ChangeEmailValidotp',
      'PUT /v1/Manage/ChangeMobileNumber',
      'PUT /v1/Manage/ChangeMobileNumberValidotp',
    ),
  ),
  ...of(
    OnlineModule.Settings,
    ...onlineAll(
      'PUT /v1/Business/EditLoyaltySetting',
      'PUT /v3/Manage/EditBusinessProfile',
      'PUT /v3/Manage/EditGeneralSetting',
      'PUT /v3/Manage/EditReceiptSetting',
      'PUT /v3/Manage/EditBillingLayoutSetting',
      'POST /v1/Insights/Reorder/settings',
      'POST /v1/OnlineOrders/settings',
    ),
  ),
  ...of(
    OnlineModule.Employees,
    cached('GET', '/v3/Employee/list'),
    cached('GET', '/v3/Employee/Get/:id'),
    ...setUp('Employee'),
    online('PUT', '/v3/Employee/ResetPassword'),
  ),
  ...of(
    OnlineModule.Roles,
    cached('GET', '/V1/Role/list'),
    online('POST', '/V1/Role/Create', { shownIn: '/V1/Role/list' }),
    ...onlineAll('PUT /V1/Role/Update', 'DELETE /V1/Role/Delete'),
  ),
  ...of(
    OnlineModule.Storefront,
    ...onlineAll(
      'GET /v3/Storefront/Settings',
      'POST /v3/Storefront/Settings',
      'GET /v3/Storefront/TvDisplay',
      'POST /v3/Storefront/TvDisplay',
      'GET /v3/Storefront/QrDesign',
      'POST /v3/Storefront/QrDesign',
      'GET /v3/Storefront/Preview',
    ),
  ),
  ...of(
    OnlineModule.WhatsApp,
    online('GET', '/v1/WhatsApp/Setting', { servesMs: HALF_A_MINUTE_MS }),
    online('GET', '/v1/WhatsApp/Balance', { servesMs: 0 }),
    online('GET', '/v1/WhatsApp/Packs', { screen: 'online' }),
    online('POST', '/v3/Sales/Order/SendWhatsAppReceipt', { isMessage: true }),
    ...onlineAll('POST /v1/WhatsApp/Setting/Save', 'GET /v1/WhatsApp/History', 'POST /v1/Pay/WhatsAppRecharge'),
  ),
];

/** Reports that only the server can compute; each can also be downloaded as a file. */
export const REPORTS_FROM_SERVER = [
  'HourlySales',
  'SalesByItem',
  'SalesByCategory',
  'SalesByEmployee',
  'FastSellingProducts',
  'ZeroSalesProducts',
  'StockHistory',
  'StockAlert',
  'OutOfStock',
  'ProfitAndLoss',
  'TaxSummary',
  'DiscountSummary',
  'OutstandingCreditSummary',
  'CreditCollection',
  'SettlementHistory',
  'CustomerLedgerHistory',
  'TopCustomers',
  'CustomerVisitFrequency',
] as const;

const FROM_SERVER = { offlineText: 'NEEDS_INTERNET_REPORTS' } as const;
const REPORT = { isReport: true, screen: 'reports', ...FROM_SERVER } as const;
const FIGURES = { isReport: true } as const;
const downloadOf = (report: string) => question(`/v1/Report/${report}/Download`, FIGURES);

const dashboardAndReports = [
  ...of(
    OnlineModule.Dashboard,
    cached('POST', '/v1/Dashboard/BusinessSummary', FIGURES),
    cached('GET', '/v1/Dashboard/Summary', FIGURES),
    cached('GET', '/v1/Dashboard/StockAlerts', FIGURES),
    cached('GET', '/v1/Dashboard/RecentOrders', FIGURES),
    cached('GET', '/v1/Dashboard/PaymentBreakdown', FIGURES),
    cached('GET', '/v1/Dashboard/SalesSummary', FIGURES),
    cached('GET', '/v1/Dashboard/TopProducts', FIGURES),
    cached('GET', '/v1/Dashboard/TopCategories', FIGURES),
    cached('GET', '/v3/Dashboard/SalesByDateHour', FIGURES),
  ),
  ...of(
    OnlineModule.Reports,
    ...['DayWiseSales', 'SalesByPaymentType'].flatMap((name) => [cached('POST', `/v1/Report/${name}`, REPORT), downloadOf(name)]),
    ...[...REPORTS_FROM_SERVER, 'StaffDetailed'].flatMap((name) => [question(`/v1/Report/${name}`, REPORT), downloadOf(name)]),
    online('GET', '/v3/Report/Loyalty', REPORT),
    question('/v1/Report/SalesOrder/Export', { ...FIGURES, ...FROM_SERVER }),
    question('/v1/Report/SalesOrderByItem/Export', { ...FIGURES, ...FROM_SERVER }),
    cached('GET', '/v3/Shift/list', FROM_SERVER),
    question('/v3/Audit/list', FROM_SERVER),
    online('GET', '/v3/Audit/Detail/:auditId', FROM_SERVER),
    online('GET', '/v3/Audit/Types', FROM_SERVER),
  ),
  ...of(OnlineModule.Insights, ...onlineAll('GET /v1/Insights/DailySummary', 'GET /v1/Insights/Reorder')),
  ...of(OnlineModule.Offers, online('GET', '/v1/Customers/Offers/Audience')),
  ...of(OnlineModule.Support, ...onlineAll('GET /v1/Support/CallBack', 'POST /v1/Support/CallBack')),
];

const accountAndOnlineOrders = [
  ...of(
    OnlineModule.OnlineOrder,
    local('POST', '/v1/OnlineOrder/Code/:code/used', 'onlineOrderUsed', { entityType: EntityType.OnlineOrderUsed }),
    online('GET', '/v1/OnlineOrder/Summary', { screen: 'reports' }),
    online('GET', '/v1/OnlineOrders/Count', { servesMs: 0 }),
    ...onlineAll(
      'GET /v1/OnlineOrder/Code/:code',
      'GET /v1/OnlineOrders',
      'GET /v1/OnlineOrders/settings',
      'POST /v1/OnlineOrders/blocks/remove',
      'POST /v1/OnlineOrders/test',
      'GET /v1/OnlineOrders/:id',
      'GET /v1/OnlineOrders/:id/cart',
      'POST /v1/OnlineOrders/:id/accept',
      'POST /v1/OnlineOrders/:id/reject',
      'POST /v1/OnlineOrders/:id/status',
      'POST /v1/OnlineOrders/:id/cancel',
      'POST /v1/OnlineOrders/:id/bill-lock',
    ),
  ),
  ...of(
    OnlineModule.Auth,
    online('POST', '/v1/account/logonE', SIGN_IN),
    online('POST', '/v1/account/logonM', SIGN_IN),
    online('POST', '/v1/account/Signout', SIGN_IN),
    online('POST', '/v1/Business/Switch', { offlineText: 'NEEDS_INTERNET_SWITCH' }),
    online('POST', '/v1/Business/Create', { offlineText: 'NEEDS_INTERNET_ADD_BUSINESS' }),
  ),
  ...of(
    OnlineModule.SignUp,
    online('POST', '/v1/account/Register/Email', SIGN_IN),
    online('POST', '/v1/account/Register/MobileNumber', SIGN_IN),
    online('POST', '/v1/account/Register/verify', SIGN_IN),
    online('POST', '/v1/account/Register/business', SIGN_IN),
  ),
  ...of(OnlineModule.Payment, online('GET', '/v1/Pay/Status/:paymentId')),
  ...of(
    OnlineModule.Assistant,
    question('/v1/Assistant/Ask'),
    ...onlineAll('POST /v1/Assistant/Feedback', 'GET /v1/Assistant/Questions', 'GET /v2/Assistant/Usage'),
  ),
  ...of(
    OnlineModule.Admin,
    online('GET', '/v1/Admin/Organizations', { deny: 'forbidden' }),
    online('GET', '/v1/Admin/Plans/IsAdmin', { deny: 'notAdmin' }),
  ),
];

export const ROUTES: readonly DesktopRouteEntry[] = Object.freeze([
  ...sales,
  ...customers,
  ...lists,
  ...catalog,
  ...businessAndStaff,
  ...dashboardAndReports,
  ...accountAndOnlineOrders,
]);

const hasParams = ({ pattern }: RouteEntry) => pattern.includes(':');
const ROUTES_WITH_PARAMS = ROUTES.filter(hasParams);
/** The routes without parameters, found by key: comparing the whole table for each request would hold up the screens. */
const PLAIN_ROUTES: ReadonlyMap<string, DesktopRouteEntry> = new Map(
  ROUTES.filter((route) => !hasParams(route)).map((route) => [keyOf(route.method, route.pattern), route]),
);

function keyOf(method: string, url: string): string {
  return `${method.toUpperCase()} ${pathOf(url).toLowerCase()}`;
}

/** The request's entry in the table; null when it has none. */
export function routeOf(method: string, url: string): DesktopRouteEntry | null {
  return PLAIN_ROUTES.get(keyOf(method, url)) ?? matchRoute(ROUTES_WITH_PARAMS, method, url)?.entry ?? null;
}

export function kindOf(table: readonly DesktopRouteEntry[], method: unknown, url: unknown): RouteKind {
  return matchRoute(table, method, url)?.entry.kind ?? RouteKind.Online;
}

/**
 * Whether a request only reads. Requests that are not in the table count as reads only when they are GETs; cached routes and
 * local ones without a record type always do.
 */
export function isRead(method: string, url: string): boolean {
  if (method.toUpperCase() === 'GET') return true;
  const route = routeOf(method, url);
  if (!route) return false;
  return route.isQuestion === true || route.kind === RouteKind.Cache || (route.kind === RouteKind.Local && !route.entityType);
}

export function countsByKind(table: readonly DesktopRouteEntry[] = ROUTES) {
  const count = (kind: RouteKind) => table.filter((route) => route.kind === kind).length;
  return { local: count(RouteKind.Local), cache: count(RouteKind.Cache), online: count(RouteKind.Online), total: table.length };
}
