// Every endpoint that the pages may call, and how it is answered: on this computer, from the last stored reply, or by the
// server alone. Worker, main process and pages all read this one list; what it doesn't name is never answered or stored
// locally, and the main process refuses it.

import { EntityType } from '../../contracts/outbox.ts';
import { type HttpMethod, type RouteEntry, RouteKind } from '../../contracts/requests.ts';
import type { Right } from '../../contracts/rights.ts';

export interface DesktopRouteEntry extends RouteEntry {
  /** Any one of these codes admits the request; checked offline, on local routes only. */
  readonly permission?: readonly Right[];
  /** Names a body test that sends this one request to the server. */
  readonly onlineWhen?: 'loyaltyRedeem';
  /** Never sent from this computer: refused, or answered "not a platform administrator". */
  readonly deny?: 'forbidden' | 'notAdmin';
  /** A handler that may refuse an online write before it is sent. */
  readonly guard?: string;
  /** Only the server answers it, and it changes nothing there although it isn't a GET. */
  readonly isQuestion?: true;
  /** A message to a customer, which nobody takes back, and which the shop may pay for: one that may have gone out is told as such. */
  readonly isMessage?: true;
}

type Options = Omit<DesktopRouteEntry, 'method' | 'pattern' | 'kind'>;

const entry = (kind: RouteKind, method: HttpMethod, pattern: string, options: Options = {}): DesktopRouteEntry => {
  const { permission } = options;
  return Object.freeze({ method, pattern, kind, ...options, ...(permission && { permission: Object.freeze([...permission]) }) });
};
const local = (method: HttpMethod, pattern: string, handler: string, options: Options = {}) =>
  entry(RouteKind.Local, method, pattern, { handler, ...options });
const cached = (method: HttpMethod, pattern: string, options?: Options) => entry(RouteKind.Cache, method, pattern, options);
const online = (method: HttpMethod, pattern: string, options?: Options) => entry(RouteKind.Online, method, pattern, options);

/** "POST /a", "GET /b" … as plain online routes. */
const onlineAll = (...calls: readonly `${HttpMethod} /${string}`[]): DesktopRouteEntry[] =>
  calls.map((call) => {
    const [method, pattern] = call.split(' ') as [HttpMethod, string];
    return online(method, pattern);
  });

const questions = (...patterns: readonly `/${string}`[]): DesktopRouteEntry[] =>
  patterns.map((pattern) => online('POST', pattern, { isQuestion: true }));

const salesAndShifts = [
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
  local('GET', '/v3/Shift/GetActiveDetail', 'shiftCurrent', { permission: ['ACCESS_SHIFT_VIEW', 'ACCESS_POS'] }),
  local('POST', '/v3/Shift/Create', 'shiftCreate', { entityType: EntityType.Shift, permission: ['ACCESS_POS'] }),
  local('PUT', '/v3/Shift/Close', 'shiftClose', { entityType: EntityType.Shift, permission: ['ACCESS_POS'] }),
  local('POST', '/v3/Expense/Create', 'cashCreate', {
    entityType: EntityType.Cash,
    permission: ['ACCESS_EXPENSES_CREATE', 'ACCESS_POS'],
  }),
  cached('GET', '/v3/Sales/Order/Get/:id', { handler: 'orderGet' }),
  cached('POST', '/v3/Sales/Order/listPL', { handler: 'orderListPL' }),
  cached('POST', '/v3/Sales/Order/listPM', { handler: 'orderListPM' }),
  cached('POST', '/v3/Sales/Order/Customer'),
  cached('GET', '/v3/Sales/Order/Owners'),
  cached('GET', '/v3/Shift/list'),
  cached('GET', '/v3/list/Expense/Category'),
  cached('GET', '/v3/list/Expense/PaymentType'),
  ...onlineAll('POST /v3/Sales/Order/ChangeOwner', 'DELETE /v3/Sales/Order/Delete'),
  online('POST', '/v3/Sales/Order/SendReceipt', { isMessage: true }),
  online('POST', '/v3/Sales/Order/SendWhatsAppReceipt', { isMessage: true }),
  ...questions('/v3/Sales/Order/Download'),
];

const customers = [
  local('GET', '/v3/Customer/list', 'customerList', {
    permission: ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS', 'ACCESS_DASHBOARD_BACK_OFFICE'],
  }),
  local('GET', '/v3/Customer/Get/:id', 'customerGet', { permission: ['ACCESS_CUSTOMER_VIEW', 'ACCESS_POS'] }),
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
  cached('GET', '/v1/list/Country'),
  cached('GET', '/v1/list/CustomerLedger/PaymentType'),
  cached('GET', '/v3/Ledger/customer/:customerId/', { handler: 'customerLedger' }),
  cached('GET', '/v1/Ledger/customer/:customerId/pending-payments', { handler: 'pendingBills' }),
  online('DELETE', '/v3/Customer/Delete', { guard: 'customerDelete' }),
  ...onlineAll(
    'POST /v3/Customer/ImportSave',
    'GET /v3/Ledger/customer/:customerId/:exportType/download',
    'GET /v3/Ledger/Receipt/Download/:ledgerEntryId',
  ),
  ...questions('/v3/Customer/ImportPreview'),
];

const catalog = [
  local('GET', '/v3/Product/list', 'productList'),
  local('POST', '/v3/Product/listM', 'productListPaged'),
  local('GET', '/v3/Product/Get/:id', 'productGet'),
  local('GET', '/v3/Category/list', 'categoryList'),
  local('GET', '/v3/Tax/list', 'taxList'),
  local('GET', '/v3/Discount/list', 'discountList'),
  local('GET', '/v3/Modifier/list', 'modifierList'),
  local('GET', '/v3/Modifier/Get/:id', 'modifierGet'),
  local('GET', '/v3/OtherCharges/list', 'otherChargesList'),
  local('GET', '/v3/PaymentType/list', 'paymentTypeList'),
  cached('GET', '/v3/Product/Stats'),
  cached('GET', '/v1/list/Unit'),
  cached('GET', '/v3/list/DiningOption'),
  ...onlineAll(
    'POST /v3/Product/Create',
    'PUT /v3/Product/Update',
    'DELETE /v3/Product/Delete',
    'POST /v3/Product/AddStockInStockOut',
    'POST /v3/Product/LocalName',
  ),
  ...['Category', 'Tax', 'Discount', 'Modifier', 'OtherCharges', 'PaymentType', 'DiningOption'].flatMap((name) =>
    onlineAll(`POST /v3/${name}/Create`, `PUT /v3/${name}/Update`, `DELETE /v3/${name}/Delete`),
  ),
  ...onlineAll('POST /v3/Menu/ImportSave', 'GET /v3/Menu/ImportRead/:jobId', 'GET /v3/Menu/PacketRead/:jobId'),
  ...questions('/v3/Menu/ImportRead', '/v3/Menu/PacketRead', '/v1/Report/StockTimeline'),
];

const businessAndStaff = [
  cached('GET', '/v1/Business/Detail'),
  cached('GET', '/v1/Business/Setting', { handler: 'businessSettings' }),
  cached('GET', '/v1/Business/list'),
  cached('GET', '/v1/Manage/Profile'),
  cached('GET', '/v1/Manage/MyPermissions'),
  cached('GET', '/v1/list/BusinessType'),
  cached('GET', '/v3/Employee/list'),
  cached('GET', '/v3/Employee/Get/:id'),
  cached('GET', '/V1/Role/list'),
  ...onlineAll(
    'POST /v1/Business/Switch',
    'POST /v1/Business/Create',
    'PUT /v1/Business/EditLoyaltySetting',
    'PUT /v3/Manage/EditBusinessProfile',
    'PUT /v3/Manage/EditGeneralSetting',
    'PUT /v3/Manage/EditReceiptSetting',
    'PUT /v3/Manage/EditBillingLayoutSetting',
    'PUT /v1/Manage/ChangePassword',
    'PUT /v1/Manage/ChangeEmail',
    'PUT /v1/Manage/ChangeEmailValidotp',
    'PUT /v1/Manage/ChangeMobileNumber',
    'PUT /v1/Manage/ChangeMobileNumberValidotp',
    'POST /v3/Employee/Create',
    'PUT /v3/Employee/Update',
    'PUT /v3/Employee/ResetPassword',
    'DELETE /v3/Employee/Delete',
    'POST /V1/Role/Create',
    'PUT /V1/Role/Update',
    'DELETE /V1/Role/Delete',
    'GET /v3/Storefront/Settings',
    'POST /v3/Storefront/Settings',
    'GET /v3/Storefront/TvDisplay',
    'POST /v3/Storefront/TvDisplay',
    'GET /v3/Storefront/QrDesign',
    'POST /v3/Storefront/QrDesign',
    'GET /v3/Storefront/Preview',
    'GET /v1/WhatsApp/Setting',
    'POST /v1/WhatsApp/Setting/Save',
    'GET /v1/WhatsApp/Balance',
    'GET /v1/WhatsApp/Packs',
    'GET /v1/WhatsApp/History',
    'POST /v1/Pay/WhatsAppRecharge',
  ),
];

/** Nobody but the server knows their figures; each can be had as a file. */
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

const dashboardAndReports = [
  cached('POST', '/v1/Dashboard/BusinessSummary'),
  cached('GET', '/v1/Dashboard/Summary'),
  cached('GET', '/v1/Dashboard/StockAlerts'),
  cached('GET', '/v1/Dashboard/RecentOrders'),
  cached('GET', '/v1/Dashboard/PaymentBreakdown'),
  cached('GET', '/v1/Dashboard/SalesSummary'),
  cached('GET', '/v1/Dashboard/TopProducts'),
  cached('GET', '/v1/Dashboard/TopCategories'),
  cached('GET', '/v3/Dashboard/SalesByDateHour'),
  cached('POST', '/v1/Report/DayWiseSales'),
  cached('POST', '/v1/Report/SalesByPaymentType'),
  ...REPORTS_FROM_SERVER.flatMap((name) => questions(`/v1/Report/${name}`, `/v1/Report/${name}/Download`)),
  ...questions(
    '/v1/Report/DayWiseSales/Download',
    '/v1/Report/SalesByPaymentType/Download',
    '/v1/Report/SalesOrder/Export',
    '/v1/Report/SalesOrderByItem/Export',
    '/v1/Report/StaffDetailed',
    '/v1/Report/StaffDetailed/Download',
    '/v3/Audit/list',
  ),
  ...onlineAll(
    'GET /v3/Report/Loyalty',
    'GET /v3/Audit/Detail/:auditId',
    'GET /v3/Audit/Types',
    'GET /v1/OnlineOrder/Summary',
    'GET /v1/Insights/DailySummary',
    'GET /v1/Insights/Reorder',
    'POST /v1/Insights/Reorder/settings',
    'GET /v1/Customers/Offers/Audience',
    'GET /v1/Support/CallBack',
    'POST /v1/Support/CallBack',
  ),
];

const accountAndOnlineOrders = [
  local('POST', '/v1/OnlineOrder/Code/:code/used', 'onlineOrderUsed', { entityType: EntityType.OnlineOrderUsed }),
  ...onlineAll(
    'POST /v1/account/logonE',
    'POST /v1/account/logonM',
    'POST /v1/account/Signout',
    'POST /v1/account/Register/Email',
    'POST /v1/account/Register/MobileNumber',
    'POST /v1/account/Register/verify',
    'POST /v1/account/Register/business',
    'GET /v1/Pay/Status/:paymentId',
    'GET /v1/OnlineOrder/Code/:code',
    'POST /v1/Assistant/Feedback',
    'GET /v1/Assistant/Questions',
    'GET /v2/Assistant/Usage',
    'GET /v1/OnlineOrders',
    'GET /v1/OnlineOrders/Count',
    'GET /v1/OnlineOrders/settings',
    'POST /v1/OnlineOrders/settings',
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
  ...questions('/v1/Assistant/Ask'),
  online('GET', '/v1/Admin/Organizations', { deny: 'forbidden' }),
  online('GET', '/v1/Admin/Plans/IsAdmin', { deny: 'notAdmin' }),
];

export const ROUTES: readonly DesktopRouteEntry[] = Object.freeze([
  ...salesAndShifts,
  ...customers,
  ...catalog,
  ...businessAndStaff,
  ...dashboardAndReports,
  ...accountAndOnlineOrders,
]);

/** The path of a relative URL, without query and one trailing "/". */
export function pathOf(url: unknown): string {
  const path = typeof url === 'string' ? (url.split(/[?#]/, 1)[0] ?? '') : '';
  return path.length > 1 && path.endsWith('/') ? path.slice(0, -1) : path;
}

export function queryOf(url: unknown): Record<string, string> {
  const whole = typeof url === 'string' ? url : '';
  const start = whole.indexOf('?');
  if (start < 0) return {};
  const query = whole.slice(start + 1).split('#', 1)[0] ?? '';
  const values: Record<string, string> = {};
  for (const pair of query.split('&')) {
    if (pair === '') continue;
    const equals = pair.indexOf('=');
    const name = decodeForm(equals < 0 ? pair : pair.slice(0, equals));
    const value = equals < 0 ? '' : decodeForm(pair.slice(equals + 1));
    Object.defineProperty(values, name, { value, enumerable: true, configurable: true, writable: true });
  }
  return values;
}

// Bytes, not decodeURIComponent: a stray "%" stays as written and broken UTF-8 becomes U+FFFD instead of an exception.
function decodeForm(text: string): string {
  const bytes: number[] = [];
  const encoded = new TextEncoder().encode(text.replaceAll('+', ' '));
  for (let i = 0; i < encoded.length; i++) {
    const hex = encoded[i] === 0x25 ? String.fromCharCode(encoded[i + 1] ?? 0, encoded[i + 2] ?? 0) : '';
    if (/^[0-9a-f]{2}$/i.test(hex)) {
      bytes.push(Number.parseInt(hex, 16));
      i += 2;
    } else bytes.push(encoded[i] ?? 0);
  }
  return new TextDecoder('utf-8', { ignoreBOM: true }).decode(new Uint8Array(bytes));
}

const segmentsOf = (path: unknown) => pathOf(path).split('/').slice(1);

/** The decoded parameters of a match (empty for a pattern without any), or null. */
export function matchPattern(pattern: unknown, path: unknown): Record<string, string> | null {
  return matchSegments(segmentsOf(pattern), segmentsOf(path));
}

function matchSegments(wanted: readonly string[], given: readonly string[]): Record<string, string> | null {
  if (wanted.length !== given.length) return null;
  const params: Record<string, string> = {};
  for (const [i, part] of wanted.entries()) {
    const segment = given[i] ?? '';
    if (part.startsWith(':')) {
      if (segment === '') return null;
      try {
        params[part.slice(1)] = decodeURIComponent(segment);
      } catch {
        return null;
      }
    } else if (part !== segment && part.toLowerCase() !== segment.toLowerCase()) return null;
  }
  return params;
}

export interface RouteMatch<E> {
  readonly entry: E;
  readonly params: Readonly<Record<string, string>>;
}

/** The matching entry with the most literal segments; the first of equals. */
export function matchRoute<E extends { readonly method: string; readonly pattern: string }>(
  table: readonly E[],
  method: unknown,
  url: unknown,
): RouteMatch<E> | null {
  const wanted = typeof method === 'string' ? method.toUpperCase() : '';
  const given = segmentsOf(url);
  let best: RouteMatch<E> | null = null;
  let bestLiterals = -1;
  for (const candidate of table) {
    if (candidate.method !== wanted) continue;
    const pattern = segmentsOf(candidate.pattern);
    const params = matchSegments(pattern, given);
    if (!params) continue;
    const literals = pattern.filter((part) => !part.startsWith(':')).length;
    if (literals > bestLiterals) {
      best = { entry: candidate, params };
      bestLiterals = literals;
    }
  }
  return best;
}

export function kindOf(table: readonly DesktopRouteEntry[], method: unknown, url: unknown): RouteKind {
  return matchRoute(table, method, url)?.entry.kind ?? RouteKind.Online;
}

/** False for what the table doesn't name, unless it is a GET. A stored reply or one of this computer's own tables answers questions alone. */
export function isRead(method: string, url: string): boolean {
  if (method.toUpperCase() === 'GET') return true;
  const entry = matchRoute(ROUTES, method, url)?.entry;
  if (!entry) return false;
  return entry.isQuestion === true || entry.kind === RouteKind.Cache || (entry.kind === RouteKind.Local && !entry.entityType);
}

export function countsByKind(table: readonly DesktopRouteEntry[] = ROUTES) {
  const count = (kind: RouteKind) => table.filter((route) => route.kind === kind).length;
  return { local: count(RouteKind.Local), cache: count(RouteKind.Cache), online: count(RouteKind.Online), total: table.length };
}
