import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../../contracts/requests.ts';
import { readBillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { createCreditDueDesk } from './creditDueDesk.ts';
import { dueBills, duePage, NO_FILTERS, openAmountOf, totalToCollect } from './creditDueRows.ts';

const bill = (salesOrderId: number, customerId: number | null, more: JsonRecord = {}) => ({
  salesOrderId,
  uuid: `b${salesOrderId}`,
  customerId,
  receiptNumber: `R-${salesOrderId}`,
  orderedDate: `2026-03-0${salesOrderId} 08:00:00`,
  paymentStatus: 10,
  ...more,
});
const LISTS: Readonly<Record<string, RouterReply>> = {
  10: accepted({ data: [bill(1, 7), bill(4, 8), bill(5, null)], info: { totalPages: 1 } }),
  12: accepted({ data: [bill(2, 7, { paymentStatus: 12 }), bill(3, 9)], info: {} }),
};
const ACCOUNTS: Readonly<Record<string, RouterReply>> = {
  7: accepted({
    data: [
      { salesOrderId: 1, pendingAmount: 100.1 },
      { orderUUId: 'b2', pendingAmount: 50.2 },
    ],
  }),
  8: offline,
  9: accepted({ data: [] }), // paid meanwhile
};

function openDesk(seesAccounts = true, answer?: (request: DesktopRequest) => RouterReply | undefined) {
  const page = openPageShop({
    answer: (request) => {
      const { url, data } = request;
      const own = answer?.(request);
      if (own) return own;
      if (url.endsWith('listPL')) return LISTS[String(isRecord(data) && data.paymentStatus)] ?? offline;
      return ACCOUNTS[url.split('/').at(-2) ?? ''] ?? offline;
    },
  });
  const desk = createCreditDueDesk({ ...page.shop, seesAccounts });
  const end = desk.open?.();
  const settled = () => page.time.advance(60_000);
  return { desk, end, settled, ...page };
}

test('unpaid and partly paid bills are listed newest first, each with its open amount', async () => {
  const { desk, settled, sent } = openDesk();
  await settled();
  const { bills, open } = desk.view();
  const shown = dueBills(bills ?? [], open, NO_FILTERS);
  expect(shown.map((one) => [one.salesOrderId, openAmountOf(open, one)])).toEqual([
    [5, null], // a bill without a customer
    [4, null], // the customer's account could not be read
    [2, 50.2],
    [1, 100.1],
  ]);
  expect(totalToCollect(shown, open, 2)).toBe(150.3);
  expect(sent.filter(({ url }) => url.endsWith('pending-payments'))).toHaveLength(3);
});

test('a user who may not see customers’ accounts sees the bills without open amounts', async () => {
  const { desk, settled } = openDesk(false);
  await settled();
  expect([desk.view().bills?.length, desk.view().open.size]).toEqual([5, 0]);
});

test('a failed refresh keeps the bills and says why', async () => {
  let isDown = false;
  const { desk, settled } = openDesk(true, () => (isDown ? offline : undefined));
  await settled();
  isDown = true;
  desk.load();
  await settled();
  expect([desk.view().bills?.length, desk.view().problem !== null, desk.view().isLoading]).toEqual([5, true, false]);
});

test('a collected amount is taken off its bill at once, even when the list can’t be reloaded', async () => {
  let isDown = false;
  const { desk, settled } = openDesk(true, () => (isDown ? offline : undefined));
  await settled();
  isDown = true;
  desk.collected(readBillHead(bill(1, 7)), 100.1);
  desk.collected(readBillHead(bill(2, 7)), 20.1);
  await settled();
  const { bills, open } = desk.view();
  const shown = dueBills(bills ?? [], open, NO_FILTERS);
  expect(shown.map((one) => [one.salesOrderId, openAmountOf(open, one)])).toEqual([
    [5, null],
    [4, null],
    [2, 30.1],
  ]);
});

test.each([
  [{ typed: ' R-2 ' }, [2]],
  [{ typed: '98' }, [3]],
  [{ typed: 'nila' }, [1]],
  [{ paymentStatus: '12' }, [2]],
  [{ source: '2' }, [3]],
])('the filter %j shows %j', (filters, ids) => {
  const bills = [
    bill(1, 7, { customerName: 'Nila' }),
    bill(2, 7, { paymentStatus: 12 }),
    bill(3, 7, { customerMobile: 9876, orderSource: 2 }),
  ].map(readBillHead);
  expect(dueBills(bills, new Map(), { ...NO_FILTERS, ...filters }).map(({ salesOrderId }) => salesOrderId)).toEqual(ids);
});

test('when the bills of the last page were paid, the page before it is shown', () => {
  const bills = Array.from({ length: 26 }, (_, at) => readBillHead(bill(at, 7)));
  expect(duePage(bills, 2)).toMatchObject({ before: 25, page: 2, rows: [{ salesOrderId: 25 }] });
  expect(duePage(bills.slice(1), 2)).toMatchObject({ before: 0, page: 1, pages: 1 });
  expect(duePage([], 1)).toMatchObject({ page: 1, pages: 1 });
});

test.each([
  ['none', [], [], 0],
  ['one of which nobody knows the amount', [1], [], null],
  ['two, one of them known', [1, 2], [[2, 40.5]], 40.5],
] as const)('the total of unpaid bills: %s', (_, ids, open, total) => {
  const bills = ids.map((salesOrderId) => readBillHead({ salesOrderId }));
  expect(totalToCollect(bills, new Map(open), 2)).toBe(total);
});
