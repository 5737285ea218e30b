import { afterAll, beforeAll, expect, it } from 'vitest';
import type { JsonRecord } from '../src/rules/values.ts';
import { recordOf, recordsOf } from '../src/rules/values.ts';
import { type Sandbox, startSandbox } from './startSandbox.ts';
import { createBillMaker, createTestTill, demoUuid, type TestTill } from './testTill.ts';

// A day at the counter, call by call, with bodies as the till makes them. Each case names the fields that the till reads from the
// reply; values that later calls need are kept by name.

const NOW = Date.UTC(2026, 11, 30, 6, 0);
const billOf = createBillMaker(NOW);
const uuid = (last: number) => `00000000-0000-4000-8000-${String(last).padStart(12, '0')}`;
const [SHIFT, CUSTOMER, PAYMENT, PRODUCT] = [uuid(1), uuid(2), uuid(3), uuid(4)];
const stamps = { updatedDate: '2026-12-30 06:00:00' };

const cashBill = billOf([
  ['tomato', 1.35],
  ['milk', 2],
]);
const clashing = { ...billOf([['salt', 1]]), receiptNumber: cashBill.receiptNumber };
const sameShift = { shiftUUID: SHIFT, shiftID: null };
const creditBill: JsonRecord = {
  ...billOf([['basmati', 1]], { customerUuid: CUSTOMER, paid: [{ paymentTypeId: 1 }] }),
  ...sameShift,
};
const splitBill: JsonRecord = {
  ...billOf([['plumCake', 3]], { customerUuid: CUSTOMER, paid: [{ paymentTypeId: 2, share: 0.5 }, { paymentTypeId: 1 }] }),
  ...sameShift,
};

/** Refunds this quantity of the bill's first line. */
const refundOf = (bill: JsonRecord, refundUuid: string, refundQuantity: number): JsonRecord => ({
  uuid: refundUuid,
  originalOrderUUID: bill.uuid,
  reason: 'Not fresh',
  items: [{ orderItemUUID: recordsOf(bill.listOrderItems)[0]?.uuid, refundQuantity }],
  ...sameShift,
  ...stamps,
  channelType: 102,
});

type Kept = Readonly<Record<string, number>>;
interface Case {
  readonly call: string;
  readonly what?: string;
  readonly body?: JsonRecord | ((kept: Kept) => JsonRecord);
  readonly path?: (kept: Kept) => string;
  readonly reply: JsonRecord;
  /** Values to keep for later calls: name → where the reply has the number. */
  readonly keep?: Readonly<Record<string, (reply: JsonRecord) => unknown>>;
}

const id = expect.any(Number);
const ok = { code: '0' };
const detailId = (reply: JsonRecord) => recordOf(reply.details).id;
const data = (...rows: unknown[]) => ({
  ...ok,
  data: expect.arrayContaining(rows.map((row) => expect.objectContaining(row as object))),
});

const CASES: readonly Case[] = [
  { call: 'GET /v1/Manage/Profile', reply: { ...ok, user: { userId: 1, userName: 'Asha', roleId: 1 } } },
  { call: 'GET /v1/Manage/MyPermissions', reply: { ...ok, roleId: 1, permissions: expect.stringContaining('ACCESS_POS') } },
  { call: 'GET /v1/Business/Setting', reply: data({ name: 'GENERAL.TIMEZONEID', value: '92' }) },
  { call: 'GET /v1/Business/Detail', reply: { ...ok, business: { businessId: 101, businessTypeId: 1 } } },
  { call: 'GET /v1/Business/list', reply: { ...ok, business: [{ businessId: 101, selected: true }, { businessId: 102 }] } },
  { call: 'GET /v1/list/Country', reply: data({ phoneCode: '91', currencyCode: 'INR' }) },
  { call: 'GET /v1/list/BusinessType', reply: data({ businessTypeId: 1 }) },
  { call: 'GET /v1/AppUpdate/0', reply: ok },
  {
    call: 'GET /V1/Role/list',
    reply: { ...ok, role: expect.any(Array), accessCode: expect.any(Array), data: expect.any(Array) },
  },
  { call: 'GET /v3/Employee/list', reply: data({ employeeId: 4, status: 2, businessIds: '101' }) },
  { call: 'GET /v3/list/DiningOption', reply: data({ diningOptionid: 1, name: 'Dine in' }) },
  { call: 'GET /v1/list/Unit', reply: data({ id: 2, code: 'kg' }) },
  { call: 'GET /v3/list/Expense/Category', reply: data({ id: 2, type: 2 }) },
  { call: 'GET /v3/list/Expense/PaymentType', reply: data({ name: 'Online' }) },
  { call: 'GET /v1/list/CustomerLedger/PaymentType', reply: data({ ledgerPaymentTypeId: 3, name: 'Cash' }) },

  { call: 'GET /v3/Shift/GetActiveDetail', what: 'none yet', reply: { code: -1, message: 'Shift does not exist' } },
  {
    call: 'POST /v3/Shift/Create',
    body: { uuid: SHIFT, cashOnStart: 500, openedDate: '2026-12-30T05:30:00.000Z', ...stamps },
    reply: { ...ok, details: { id } },
  },
  {
    call: 'POST /v3/Shift/Create',
    what: 'a second one',
    body: { uuid: uuid(9), cashOnStart: 0, openedDate: '2026-12-30 05:40:00' },
    reply: { code: -1, message: expect.stringContaining('already has a shift open') },
  },
  {
    call: 'POST /v3/Sales/Order/Create',
    what: 'cash',
    body: { ...cashBill, ...sameShift },
    reply: {
      ...ok,
      salesOrder: {
        salesOrderId: id,
        uuid: cashBill.uuid,
        receiptNumber: cashBill.receiptNumber,
        invoiceNo: expect.stringMatching(/^BC-\d+$/),
        paymentStatus: 11,
        status: 1,
        channelType: 102,
        loyaltyPointUsed: 0,
        loyaltyPointEarned: 0,
        loyaltyBalance: null,
      },
    },
    keep: { cashBill: (reply) => recordOf(reply.salesOrder).salesOrderId },
  },
  {
    call: 'POST /v3/Sales/Order/Create',
    what: 'a receipt number that is taken',
    body: clashing,
    reply: { ...ok, salesOrder: { receiptNumber: `${cashBill.receiptNumber}-2` } },
  },
  { call: 'POST /v3/Sales/Order/Create', what: 'again', body: cashBill, reply: { code: -1, message: 'uuid already exists' } },
  {
    call: 'POST /v3/Sales/Order/Create',
    what: 'credit for nobody known',
    body: creditBill,
    reply: { code: -1, message: expect.stringContaining('customer') },
  },
  {
    call: 'POST /v3/Customer/Create',
    body: {
      uuid: CUSTOMER,
      displayName: 'Nandini Das',
      mobileNumberCountryCode: '91',
      mobileNumber: '9000099999',
      email: null,
      gender: 2,
      dob: null,
      enableCreditLimit: true,
      creditLimit: 900,
      whatsappOptOut: false,
      ...stamps,
    },
    reply: { ...ok, details: { id } },
    keep: { customer: detailId },
  },
  {
    call: 'POST /v3/Customer/Create',
    what: 'a number that is taken',
    body: { uuid: uuid(8), displayName: 'Someone', mobileNumberCountryCode: '91', mobileNumber: '90000 99999' },
    reply: { code: -1, message: 'A customer with this mobile number already exists.' },
  },
  {
    call: 'POST /v3/Customer/Create',
    what: 'an unknown country',
    body: { uuid: uuid(8), displayName: 'Someone', mobileNumberCountryCode: '999', mobileNumber: '1' },
    reply: { code: 101, errorList: [{ field: 'mobileNumberCountryCode', errors: [expect.any(String)] }] },
  },
  {
    call: 'PUT /v3/Customer/Update',
    what: 'what the body leaves out stays',
    body: ({ customer }) => ({ serverId: customer, displayName: 'Nandini Das', note: 'Rings twice', ...stamps }),
    reply: { ...ok, details: { id } },
  },
  {
    call: 'POST /v3/Sales/Order/Create',
    what: 'on credit: no invoice number before it is paid',
    body: creditBill,
    reply: { ...ok, salesOrder: { paymentStatus: 10, invoiceNo: null, loyaltyBalance: 0 } },
    keep: { creditBill: (reply) => recordOf(reply.salesOrder).salesOrderId },
  },
  {
    call: 'POST /v3/Sales/Order/Create',
    what: 'half on credit',
    body: splitBill,
    reply: { ...ok, salesOrder: { paymentStatus: 12, invoiceNo: null } },
  },
  {
    call: 'PUT /v3/Sales/Order/Update',
    what: 'an unknown bill is made, a known one replaced',
    body: { ...clashing, note: 'Corner table' },
    reply: { ...ok, salesOrder: { receiptNumber: `${cashBill.receiptNumber}-2` } },
  },
  {
    call: 'GET /v1/Ledger/customer/:id/pending-payments',
    path: ({ customer }) => `/v1/Ledger/customer/${customer}/pending-payments`,
    reply: data({ uuid: creditBill.uuid, pendingAmount: 142 }, { uuid: splitBill.uuid, pendingAmount: 95 }),
  },
  {
    call: 'POST /v3/Ledger/Create',
    what: 'more than is pending',
    body: {
      uuid: PAYMENT,
      customerUUId: CUSTOMER,
      type: 1,
      amount: 500,
      paymentTypeId: 3,
      settlements: [{ orderUUId: creditBill.uuid, amount: 143 }],
    },
    reply: { code: -1, message: expect.stringContaining('pending') },
  },
  {
    call: 'POST /v3/Ledger/Create',
    what: 'settles one bill, keeps the rest as an advance',
    body: {
      uuid: PAYMENT,
      customerUUId: CUSTOMER,
      type: 1,
      amount: 200,
      paymentTypeId: 3,
      comment: 'Paid at the door',
      paymentDate: '2026-12-30',
      settlements: [{ orderUUId: creditBill.uuid, amount: 142 }],
      ...stamps,
    },
    reply: {
      ...ok,
      details: { id, settlements: [{ orderUUId: creditBill.uuid, invoiceNo: expect.stringMatching(/^BC-\d+$/) }] },
    },
    keep: { payment: detailId },
  },
  {
    call: 'POST /v3/Ledger/Create',
    what: 'again: the stored entry',
    body: { uuid: PAYMENT, customerUUId: CUSTOMER, type: 1, amount: 999 },
    reply: { ...ok, details: { id } },
  },
  {
    call: 'GET /v3/Ledger/customer/:id/',
    path: ({ customer }) => `/v3/Ledger/customer/${customer}/`,
    reply: data(
      { uuid: PAYMENT, type: 1, credit: 200, canDelete: true, paymentTypeName: 'Cash' },
      { type: 2, debit: 142, dueState: 'paid', canDelete: false, dueReceiptNumber: creditBill.receiptNumber },
    ),
  },
  {
    call: 'GET /v3/Ledger/customer/:id/1/download',
    path: ({ customer }) => `/v3/Ledger/customer/${customer}/1/download`,
    reply: { ...ok, contentType: 'application/pdf', content: expect.stringMatching(/^JVBERi0/) },
  },
  {
    call: 'GET /v3/Customer/Get/:id',
    path: ({ customer }) => `/v3/Customer/Get/${customer}`,
    reply: {
      ...ok,
      customer: { uuid: CUSTOMER, totalBalance: -37, totalOrders: 2, creditLimit: 900, note: 'Rings twice', loyaltyPoints: 1.42 },
    },
  },
  {
    call: 'POST /v3/Expense/Create',
    what: 'category 0 stands for the default of its type',
    body: {
      uuid: uuid(5),
      ...sameShift,
      type: 2,
      amount: 60,
      comment: 'Milk van',
      categoryId: 0,
      paymentTypeId: 1,
      paymentDate: '2026-12-30',
      ...stamps,
    },
    reply: { ...ok, details: { id } },
  },
  {
    call: 'GET /v3/Shift/GetActiveDetail',
    // Cash: 500 at the start, 107 from the first bill, 94 from the split one, 200 from a credit payment, minus 60 for the milk
    // van.
    reply: {
      ...ok,
      shift: {
        uuid: SHIFT,
        shiftExist: true,
        shiftNumber: 1,
        shiftOpenedUser: 'Asha',
        shiftOpenedAtUtc: '2026-12-30T05:30:00.000Z',
        shiftClosingDate: null,
        totalCashPayment: 201,
        totalCashIn: 200,
        totalCashOut: 60,
        totalExpectedCashAmount: 841,
        totalNetSale: 438,
        totalCard: 237,
        duePaymentSummary: [{ paymentTypeId: 3, isCash: true, amount: 200 }],
        item: [{ uuid: uuid(5), type: 2, amount: 60 }],
      },
    },
  },
  {
    call: 'POST /v3/Sales/Order/Refund',
    what: 'a part of what was half on credit',
    body: refundOf(splitBill, uuid(21), 1),
    reply: {
      ...ok,
      salesOrder: {
        salesOrderId: id,
        uuid: uuid(21),
        receiptNumber: `R-${splitBill.receiptNumber}`,
        netPrice: 63,
        status: 2,
        paymentStatus: 11,
        invoiceNo: null,
      },
    },
  },
  {
    call: 'POST /v3/Sales/Order/Refund',
    what: 'again',
    body: refundOf(splitBill, uuid(21), 1),
    reply: { code: -1, message: 'This refund was already processed' },
  },
  {
    call: 'POST /v3/Sales/Order/Refund',
    what: 'more than is left',
    body: refundOf(splitBill, uuid(22), 3),
    reply: { code: -1, message: expect.stringContaining('exceeds') },
  },
  {
    call: 'POST /v3/Sales/Order/Refund',
    what: 'the rest: together what was paid, and nothing is owed any more',
    body: refundOf(splitBill, uuid(23), 2),
    reply: { ...ok, salesOrder: { receiptNumber: `R-${splitBill.receiptNumber}-2`, netPrice: 126 } },
  },
  {
    call: 'GET /v3/Customer/Get/:id',
    what: 'after the refunds',
    path: ({ customer }) => `/v3/Customer/Get/${customer}`,
    reply: { ...ok, customer: { totalBalance: 58, returnsAmount: 189, returnsCount: 2, loyaltyPoints: 1.42 } },
  },
  {
    call: 'PUT /v3/Shift/Close',
    body: { uuid: SHIFT, cashOnEnd: 746, closedDate: '2026-12-30 06:10:00', reason: 'One rupee short', ...stamps },
    reply: { ...ok, details: { id } },
  },
  {
    call: 'PUT /v3/Shift/Close',
    what: 'unknown',
    body: { uuid: uuid(7) },
    reply: { code: -1, message: 'Unable to find shift details' },
  },
  {
    call: 'GET /v3/Shift/list?allUsers=true',
    reply: data({ uuid: SHIFT, cashOnEnd: 746, difference: -1, reason: 'One rupee short' }),
  },

  {
    call: 'POST /v3/Sales/Order/listPL',
    body: { page: 1, pageSize: 100, fromDate: '2026-12-30', toDate: '2026-12-30' },
    reply: {
      ...ok,
      data: expect.arrayContaining([
        expect.objectContaining({
          uuid: cashBill.uuid,
          createdByUserId: 1,
          listOrderItems: expect.arrayContaining([expect.objectContaining({ productUUId: demoUuid('product', 'tomato') })]),
          listOrderPayments: [expect.objectContaining({ name: 'Cash' })],
        }),
      ]),
      info: expect.objectContaining({ page: 1, totalRecords: 6, pendingCount: 0, refundCount: 2 }),
    },
  },
  {
    call: 'POST /v3/Sales/Order/listPM',
    what: 'by receipt number',
    body: { page: 1, pageSize: 10, referenceNumber: `${cashBill.receiptNumber}-2` },
    reply: { ...ok, data: [expect.not.objectContaining({ listOrderItems: expect.anything() })] },
  },
  {
    call: 'GET /v3/Sales/Order/Get/:id',
    path: ({ creditBill: bill }) => `/v3/Sales/Order/Get/${bill}`,
    reply: { ...ok, salesOrder: { uuid: creditBill.uuid, paymentStatus: 11 }, refundInfo: { refundedNetTotal: 0 } },
  },
  {
    call: 'POST /v3/Sales/Order/SendReceipt',
    body: ({ creditBill: salesOrderId }) => ({ salesOrderId, email: 'meera@example.com' }),
    reply: ok,
  },
  {
    call: 'POST /v3/Sales/Order/SendReceipt',
    what: 'of a bill that is not there yet',
    body: { salesOrderId: cashBill.uuid, email: 'meera@example.com' },
    reply: { code: -1, message: 'No data found' },
  },
  {
    call: 'POST /v3/Sales/Order/SendWhatsAppReceipt',
    body: ({ creditBill: salesOrderId }) => ({ salesOrderId, countryCode: '91', mobileNumber: '9845011276' }),
    reply: { ...ok, remainingBalance: 41 },
  },
  {
    call: 'POST /v3/Sales/Order/Download',
    body: ({ creditBill: salesOrderId }) => ({ salesOrderId }),
    reply: { ...ok, contentType: 'application/pdf', content: expect.stringMatching(/^JVBERi0/) }, // "%PDF-"
  },
  {
    call: 'POST /v1/Report/SalesOrder/Export',
    body: { fromDate: '2000-01-01', toDate: '2099-12-31', exportType: 2 },
    reply: { ...ok, fileName: 'Receipts-2000-01-01-2099-12-31.xlsx', content: expect.stringMatching(/^UEsDB/) }, // "PK", a zip
  },
  { call: 'GET /v1/WhatsApp/Setting', reply: { ...ok, setting: expect.objectContaining({ enabled: true }) } },
  { call: 'GET /v3/Sales/Order/Get/999', reply: { code: -1, message: 'No data found' } },
  {
    call: 'GET /v3/Customer/LoyaltyHistory/:id',
    path: ({ customer }) => `/v3/Customer/LoyaltyHistory/${customer}`,
    reply: data({ points: 1.42, balanceAfter: 1.42 }),
  },
  {
    call: 'PUT /v3/Ledger/Update',
    what: 'only the comment changes',
    body: ({ payment }) => ({ serverId: payment, comment: 'Paid by her son', amount: 1, ...stamps }),
    reply: ok,
  },
  { call: 'DELETE /v3/Ledger/Delete', body: ({ payment }) => ({ serverId: payment, ...stamps }), reply: ok },
  { call: 'DELETE /v3/Ledger/Delete', what: 'again', body: ({ payment }) => ({ serverId: payment }), reply: ok },
  {
    call: 'GET /v1/Ledger/customer/:id/pending-payments',
    what: 'the settled bill is owed again',
    path: ({ customer }) => `/v1/Ledger/customer/${customer}/pending-payments`,
    reply: data({ uuid: creditBill.uuid, pendingAmount: 142 }),
  },
  {
    call: 'DELETE /v3/Customer/Delete',
    what: 'who still owes',
    body: ({ customer }) => ({ serverId: customer }),
    reply: { code: -1 },
  },

  {
    call: 'POST /v3/Product/Create',
    body: {
      uuid: PRODUCT,
      title: 'Ragi flour 1 kg',
      categoryId: demoUuid('category', 'staples'),
      soldBy: 0,
      unitId: 4,
      sellingPrice: 88,
      purchasePrice: 70,
      barCode: '',
      skuCode: '',
      trackStock: true,
      openingStockQty: 12,
      isTaxFree: true,
      listTaxes: [demoUuid('tax', 'cgst25'), demoUuid('tax', 'sgst25')],
      listModifiers: [],
      photoDisplayType: 1,
      image: 'iVBORw0KGgo=',
      imageExtension: '.png',
      ...stamps,
    },
    reply: {
      ...ok,
      product: {
        uuid: PRODUCT,
        serverId: id,
        stockInHand: 12,
        isTaxFree: true,
        photo: expect.stringMatching(/^http:\/\/localhost:\d+\/images\/.+\.png$/),
        category: { name: 'Staples' },
        unit: { code: 'pkt' },
        listTaxes: [{ price: 2.5, type: 0 }, { price: 2.5 }],
      },
    },
    keep: { product: (reply) => recordOf(reply.product).serverId },
  },
  {
    call: 'POST /v3/Product/Create',
    what: 'a name that is taken',
    body: { uuid: uuid(6), title: 'Ragi flour 1 kg' },
    reply: { code: -1, message: "An item named 'Ragi flour 1 kg' already exists." },
  },
  {
    call: 'POST /v3/Product/AddStockInStockOut',
    body: { uuid: uuid(6), productUUId: PRODUCT, type: 2, quantity: 2, reason: 'Damaged', movementDate: '2026-12-30 07:00:00' },
    reply: ok,
  },
  {
    call: 'POST /v3/Product/LocalName',
    body: ({ product }) => ({ items: [{ productId: product, localName: 'ರಾಗಿ ಹಿಟ್ಟು' }] }),
    reply: ok,
  },
  {
    call: 'POST /v1/Report/StockTimeline',
    body: ({ product }) => ({ productId: product, page: 1, pageSize: 500, fromDate: '2026-12-29', toDate: '2026-12-31' }),
    reply: {
      ...ok,
      data: [
        { type: 'Reduce Stock', quantity: 2, reason: 'Damaged', runningQty: 10 },
        { type: 'Add Stock', quantity: 12, reason: 'Opening stock', runningQty: 12 },
      ],
      info: { totalPages: 1 },
    },
  },
  {
    call: 'POST /v3/Product/listM',
    body: { page: 1, pageSize: 10, title: 'ragi' },
    reply: { ...ok, data: [{ uuid: PRODUCT, localName: 'ರಾಗಿ ಹಿಟ್ಟು', stockInHand: 10 }], info: { totalRecords: 1 } },
  },
  { call: 'GET /v3/Product/Stats', reply: { ...ok, stats: { total: 61, lowStock: 3, outOfStock: 3, notTracked: 14 } } },
  { call: 'DELETE /v3/Product/Delete', body: ({ product }) => ({ serverId: product }), reply: ok },
  {
    call: 'POST /v3/Tax/Create',
    body: { uuid: uuid(11), name: 'Cess 1%', type: 1, percentage: 1, ...stamps },
    reply: { ...ok, details: { id } },
    keep: { tax: detailId },
  },
  { call: 'PUT /v3/Tax/Update', body: ({ tax }) => ({ serverId: tax, name: 'Cess', type: 1, percentage: 2 }), reply: ok },
  { call: 'GET /v3/Tax/list', reply: data({ uuid: uuid(11), name: 'Cess', percentage: 2 }) },
  { call: 'DELETE /v3/Tax/Delete', body: ({ tax }) => ({ serverId: tax }), reply: ok },
  { call: 'DELETE /v3/Category/Delete', what: 'in use', body: { serverId: 1 }, reply: { code: -1 } },
  {
    call: 'POST /v3/Modifier/Create',
    body: { uuid: uuid(12), name: 'Spice', modifierItem: [{ uuid: uuid(13), name: 'Hot', price: 0 }], ...stamps },
    reply: { ...ok, details: { id } },
    keep: { modifier: detailId },
  },
  {
    call: 'GET /v3/Modifier/Get/:id',
    path: ({ modifier }) => `/v3/Modifier/Get/${modifier}`,
    reply: { ...ok, data: { name: 'Spice', modifierItem: [{ name: 'Hot', serverId: id }] } },
  },
  { call: 'POST /v3/PaymentType/Create', body: { name: 'Meal card', status: true }, reply: { ...ok, details: { id } } },
  { call: 'DELETE /v3/PaymentType/Delete', what: 'a built-in one', body: { paymentTypeId: 2 }, reply: { code: -1 } },

  { call: 'PUT /v3/Manage/EditGeneralSetting', body: { roundOffMode: 0, enableSaveOrder: false }, reply: ok },
  {
    call: 'PUT /v3/Manage/EditReceiptSetting',
    body: { footer: 'Come again', receiptIdPrefix: 'BX/', billLogo: 'data:image/png;base64,iVBORw0KGgo=' },
    reply: ok,
  },
  { call: 'PUT /v3/Manage/EditBillingLayoutSetting', body: { showPriceOnCard: false }, reply: ok },
  { call: 'PUT /v1/Business/EditLoyaltySetting', body: { loyaltyPercentage: 2.25 }, reply: ok },
  {
    call: 'GET /v1/Business/Setting',
    what: 'after the changes',
    reply: data(
      { name: 'GENERAL.ROUNDOFF', value: '0' },
      { name: 'GENERAL.ENABLESAVEORDER', value: '0' },
      { name: 'GENERAL.ENABLEDININGOPTION', value: '1' },
      { name: 'GENERAL.LOYALTYPERCENTAGE', value: '2.25' },
      { name: 'RECEIPT.FOOTER', value: 'Come again' },
      { name: 'RECEIPT.INVOICEPREFIX', value: 'BX/' },
      { name: 'RECEIPT.BILLLOGOWEBURL', value: expect.stringMatching(/\/images\/.+\.png$/) },
    ),
  },
  {
    call: 'POST /V1/Role/Create',
    body: { name: 'Stock keeper', description: '', functionCode: 'ACCESS_PRODUCT_VIEW' },
    reply: { ...ok, details: { id } },
    keep: { role: detailId },
  },
  {
    call: 'POST /v3/Employee/Create',
    body: ({ role }) => ({
      displayName: 'Kiran',
      email: 'kiran@banyan.example',
      mobileNumber: '9000000005',
      password: 'k',
      roleId: role,
      status: 1,
      businessIds: '101',
    }),
    reply: { ...ok, details: { id } },
  },
  { call: 'DELETE /V1/Role/Delete', what: 'held by someone', body: ({ role }) => ({ roleId: role }), reply: { code: -1 } },

  {
    call: 'POST /v1/OnlineOrder/Code/AB12CD/used',
    body: { orderUuid: cashBill.uuid, receiptNumber: cashBill.receiptNumber },
    reply: { ...ok, data: { used: true, alreadyMarked: false } },
  },
  { call: 'POST /v1/OnlineOrder/Code/ab12cd/used', what: 'again', reply: { ...ok, data: { alreadyMarked: true } } },
  { call: 'GET /v1/OnlineOrders/Count', reply: { ...ok, data: { waiting: 0, open: 0, setUp: true } } },
  { call: 'GET /v1/Nowhere', reply: { code: 404 } },
  { call: 'POST /v1/Dashboard/BusinessSummary', what: 'known, not built: an empty read', reply: { ...ok, data: [] } },
];

let sandbox: Sandbox;
let till: TestTill;
const kept: Record<string, number> = {};

beforeAll(async () => {
  sandbox = await startSandbox({ now: () => NOW, seed: 0 });
  till = createTestTill(sandbox, 'till-1');
  await till.signIn();
});
afterAll(() => sandbox.stop());

it.each(CASES.map((one) => [`${one.call}${one.what ? `: ${one.what}` : ''}`, one] as const))(
  'the sandbox answers %s',
  async (_name, one) => {
    const [method = '', path = ''] = one.call.split(' ');
    const body = typeof one.body === 'function' ? one.body(kept) : one.body;
    const answer = await till.send(method, one.path?.(kept) ?? path, body);
    expect(answer.body).toMatchObject(one.reply);
    expect(answer.headers.get('date')).toBe(new Date(NOW).toUTCString());
    for (const [name, read] of Object.entries(one.keep ?? {})) kept[name] = Number(read(answer.body));
  },
);

it('a broken or unauthorised request gets an error status, and an endpoint that is not built gets 501', async () => {
  const call = (path: string, init: RequestInit) => fetch(sandbox.origin + path, init);
  const { username, password } = sandbox.pair!;
  const Authorization = `Basic ${Buffer.from(`${username}:${password}`).toString('base64')}`;
  const broken = await call('/v3/Sales/Order/Create', { method: 'POST', headers: { Authorization }, body: '{"uuid":' });
  expect([broken.status, recordOf(await broken.json()).code]).toEqual([400, 101]);
  const unpaired = await call('/v1/AppUpdate/0', { headers: { Authorization: 'Basic eDp5' } });
  expect([unpaired.status, await unpaired.text()]).toEqual([401, expect.not.stringContaining('{')]);
  const later = (token: string) =>
    call('/v3/DiningOption/Create', {
      method: 'POST',
      headers: { Authorization, 'zelm-pos-vq-authorization': token },
      body: '{}',
    });
  expect((await later('')).status).toBe(401);
  expect((await later(String(recordOf((await till.signIn()).detail).token))).status).toBe(501);
  const picture = await call('/images/tomato.svg', {});
  expect([picture.status, picture.headers.get('content-type')]).toEqual([200, 'image/svg+xml']);
  expect((await call('/images/lost-picture.svg', {})).status).toBe(404);
});

it('the sandbox keeps passwords and tokens out of its log of calls', async () => {
  await till.signIn('ravi@banyan.example');
  const log = JSON.stringify(await sandbox.steer('GET', '/requests'));
  expect(log).toContain('ravi@banyan.example');
  expect(log).not.toMatch(/Ravi-2468|banyan\|/);
  expect(recordsOf(await sandbox.steer('GET', '/requests')).length).toBeGreaterThan(50);
});
