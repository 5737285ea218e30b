// Five people of one shop send every request that a page can send: each gets what his role allows, and the worker or the cloud refuses the
// rest.

import { afterAll, beforeAll, expect, it } from 'vitest';
import { ApiErrorType } from '../../src/contracts/requests.ts';
import { ROUTES } from '../../src/rules/routes/routeTable.ts';
import { hireStaff, type StaffRole } from '../support/fiveRoles.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
let staff: Awaited<ReturnType<typeof hireStaff>>;
beforeAll(async () => {
  till = await openWorkerTill();
  staff = await hireStaff(till.cloud);
});
afterAll(() => till.close());

/** Sends the request without data, so that it changes nothing where it is allowed. */
async function isRefused(request: string): Promise<boolean> {
  const [method = '', pattern = ''] = request.split(' ');
  const reply = await till.ask(method, pattern.replace(/:\w+/g, '1'), method === 'GET' ? undefined : {});
  if (!reply.ok && reply.error.type !== ApiErrorType.FORBIDDEN) throw new Error(`${request}: ${reply.error.message}`);
  return !reply.ok;
}

/** Requests that selling or the frame of every page needs. */
const FOR_EVERYBODY = [
  ...['Product/list', 'Product/Get/:id', 'Product/Stats', 'Category/list', 'Tax/list', 'Discount/list', 'Modifier/list'],
  ...['Modifier/Get/:id', 'OtherCharges/list', 'PaymentType/list', 'list/DiningOption', 'Employee/list', 'list/Expense/Category'],
  ...['list/Expense/PaymentType', 'Storefront/Settings', 'Storefront/TvDisplay', 'Storefront/QrDesign', 'Storefront/Preview'],
].map((path) => `GET /v3/${path}`);
const OWN_AND_COMMON = [
  ...['GET /V1/Role/list', 'POST /v3/Product/listM', 'POST /v1/OnlineOrder/Code/:code/used', 'GET /v1/WhatsApp/Setting'],
  ...['Business/Detail', 'Business/Setting', 'Business/list', 'Manage/Profile', 'Manage/MyPermissions'].map(
    (path) => `GET /v1/${path}`,
  ),
  ...['BusinessType', 'Country', 'Unit', 'CustomerLedger/PaymentType'].map((path) => `GET /v1/list/${path}`),
  ...['Email', 'EmailValidotp', 'MobileNumber', 'MobileNumberValidotp', 'Password'].map((what) => `PUT /v1/Manage/Change${what}`),
  ...['POST /v1/Assistant/Ask', 'POST /v1/Assistant/Feedback', 'GET /v1/Assistant/Questions'], // checks the rights for each answer
];
/** Requests that no page sends, or that belong to the sign-in itself. */
const NOT_ASKED =
  /account\/|Business\/Switch|Order\/(Owners|ChangeOwner|Delete)|Ledger\/Receipt|DiningOption\/|Employee\/Get|BusinessSummary|ByItem\/Export|OnlineOrder\/Summary|Assistant\/Usage|\/Admin\//;

it('a user without any right gets only what everybody needs', async () => {
  await till.signIn(staff.nobody.email, { ...staff.nobody });
  const answered: string[] = [];
  for (const { method, pattern } of ROUTES) {
    const request = `${method} ${pattern}`;
    if (!NOT_ASKED.test(pattern) && !(await isRefused(request))) answered.push(request);
  }
  expect(answered.toSorted()).toEqual([...FOR_EVERYBODY, ...OWN_AND_COMMON].toSorted());
});

const WHO: readonly (readonly [StaffRole | 'owner', string])[] = [
  ['owner', 'O'],
  ['manager', 'M'],
  ['cashier', 'C'],
  ['stockKeeper', 'S'],
];
const MAY_ASK: Readonly<Record<string, string>> = {
  'POST /v3/Sales/Order/Create': 'OMC',
  'POST /v3/Sales/Order/Refund': 'OM',
  'POST /v3/Shift/Create': 'OMC',
  'POST /v3/Expense/Create': 'OMC',
  'POST /v3/Sales/Order/listPM': 'OMC',
  'POST /v3/Customer/Create': 'OMC',
  'PUT /v3/Customer/Update': 'OM',
  'DELETE /v3/Customer/Delete': 'O',
  'POST /v3/Ledger/Create': 'OM',
  'DELETE /v3/Ledger/Delete': 'O',
  'GET /v1/Ledger/customer/:customerId/pending-payments': 'OMC',
  'POST /v3/Product/Create': 'OMS',
  'POST /v3/Product/AddStockInStockOut': 'OMS',
  'DELETE /v3/Product/Delete': 'O',
  'POST /v3/Menu/ImportSave': 'OMS',
  'POST /v3/Category/Create': 'OM',
  'POST /v3/Tax/Create': 'O',
  'PUT /v3/PaymentType/Update': 'O',
  'PUT /v3/Manage/EditGeneralSetting': 'OM',
  'PUT /v3/Manage/EditReceiptSetting': 'OM',
  'PUT /v1/Business/EditLoyaltySetting': 'O',
  'POST /v3/Storefront/Settings': 'OM',
  'POST /v1/Business/Create': 'O',
  'POST /v3/Employee/Create': 'O',
  'PUT /v3/Employee/ResetPassword': 'O',
  'POST /V1/Role/Create': 'O',
  'POST /v3/Audit/list': 'O',
  'GET /v1/Dashboard/Summary': 'OM',
  'POST /v1/Report/ProfitAndLoss': 'OM',
  'POST /v1/Report/OutOfStock': 'OMS',
  'GET /v1/OnlineOrders': 'OM',
  'POST /v1/OnlineOrders/:id/cancel': 'O',
  'GET /v1/WhatsApp/History': 'O',
  'POST /v1/Pay/WhatsAppRecharge': 'O',
};

it('each role is allowed its own requests and no others', async () => {
  const answered = Object.fromEntries(Object.keys(MAY_ASK).map((request) => [request, '']));
  for (const [role, letter] of WHO) {
    await (role === 'owner' ? till.signIn() : till.signIn(staff[role].email, { ...staff[role] }));
    for (const request of Object.keys(answered)) if (!(await isRefused(request))) answered[request] += letter;
  }
  expect(answered).toEqual(MAY_ASK);
});
