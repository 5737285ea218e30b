// Compares every report about customers with the demo shop's stored bills and account entries, in whole paise.

import { readSheet } from 'read-excel-file/node';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createTestTill, type TestTill } from '../../sandbox/testTill.ts';
import { readCustomer } from '../../src/rules/shop/customers/customerRecord.ts';
import { readLedgerEntry } from '../../src/rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline } from '../../src/rules/shop/customers/ledgerTimeline.ts';
import { type JsonRecord, numberOf, parseRecord, recordsOf } from '../../src/rules/values.ts';
import { customerRowMaker, summaryOf } from '../../src/ui/shop/customers/directory/customerRows.ts';
import { CREDIT, paidWith, type StoredBill, storedBills } from '../support/shopBooks.ts';

const NOW = Date.parse('2026-12-30T21:00:00+05:30');
const MONTH = { fromDate: '2026-12-01', toDate: '2026-12-30' };
const EVER = { fromDate: null, toDate: null };
const IN = 1;

let cloud: Sandbox;
let till: TestTill;
let bills: readonly StoredBill[];
let entries: readonly JsonRecord[];
let customers: readonly JsonRecord[];

const inMonth = ({ day }: { readonly day?: unknown }) => String(day) >= MONTH.fromDate && String(day) <= MONTH.toDate;
/** The date in the shop's time zone. */
const dayOf = (ms: unknown) => new Date(numberOf(ms) + 5.5 * 3_600_000).toISOString().slice(0, 10);
const paise = (amount: unknown) => Math.round(numberOf(amount) * 100);
const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);
const sumOf = (rows: readonly JsonRecord[], field: string) => sum(rows.map((row) => paise(row[field])));

const report = async (name: string, more: object = MONTH) =>
  (await till.send('POST', `/v1/Report/${name}`, { page: 1, pageSize: 10_000, ...more })).body;
const rowsOf = async (name: string, more?: object) => recordsOf((await report(name, more)).data);

beforeAll(async () => {
  cloud = await startSandbox({ now: () => NOW, seed: 1 });
  till = createTestTill(cloud, 'till-1');
  await till.signIn();
  bills = await storedBills(cloud);
  entries = recordsOf(await cloud.steer('GET', '/state?kind=ledger&businessId=101')).map(({ fields }) => {
    const entry = parseRecord(fields);
    return { ...entry, day: entry.paymentDate ?? dayOf(entry.madeAt) };
  });
  customers = recordsOf((await till.send('GET', '/v3/Customer/list')).body.data);
});
afterAll(() => cloud.stop());

test('the credit, payments and returns of a month match the bills and the accounts', async () => {
  const nameOf = (id: unknown) => customers.find(({ serverId }) => serverId === id)?.displayName;
  const moved = entries.filter(inMonth);
  const expected = [...Map.groupBy(moved, ({ customerId }) => customerId)].map(([id, of]) => {
    const total = (is: (entry: JsonRecord) => boolean) => sumOf(of.filter(is), 'amount');
    const given = total(({ type }) => type !== IN);
    const paid = total(({ type, billId }) => type === IN && billId === null);
    const returned = total(({ type, billId }) => type === IN && billId !== null);
    return [nameOf(id), given, paid, returned, given - paid - returned];
  });
  const told = await rowsOf('OutstandingCreditSummary');
  const fields = ['totalCredit', 'totalPaid', 'totalReturned', 'outstandingBalance'];
  expect(told.map((row) => [row.customerName, ...fields.map((field) => paise(row[field]))]).sort()).toEqual(expected.sort());
  const onCredit = (isSale: boolean) =>
    sum(bills.filter((bill) => bill.isSale === isSale && inMonth(bill)).map((bill) => paise(paidWith(bill, CREDIT))));
  expect([sumOf(told, 'totalCredit'), sumOf(told, 'totalReturned')]).toEqual([onCredit(true), onCredit(false)]);

  const { data, summary } = await report('CreditCollection');
  const days = recordsOf(data);
  const payments = await rowsOf('SettlementHistory');
  const paid = sumOf(told, 'totalPaid');
  expect([
    sumOf(days, 'totalCollections'),
    sumOf(payments, 'totalPaymentAmount'),
    sumOf([parseRecord(summary)], 'totalCollected'),
  ]).toEqual([paid, paid, paid]);
  expect(sum(days.map(({ numberOfPayments }) => numberOf(numberOfPayments)))).toBe(payments.length);
});

test('what customers owe is the same on the reports, the customer list and the dashboard', async () => {
  const list = customers.map(readCustomer).map(customerRowMaker({ todayKey: () => MONTH.toDate, toDateKey: () => null }));
  const toReceive = paise(summaryOf(list).toReceive);
  const owed = await rowsOf('OutstandingCreditSummary', EVER);
  const { cashPosition } = parseRecord((await till.send('GET', '/v1/Dashboard/Summary')).body.data);
  const { summary } = await report('CreditCollection');
  expect(toReceive).toBeGreaterThan(0);
  expect(sumOf(owed, 'outstandingBalance')).toBe(toReceive);
  expect(paise(parseRecord(cashPosition).customerCredit)).toBe(toReceive);
  expect(paise(parseRecord(summary).totalOutstanding)).toBe(toReceive);
  // A period without an end is ignored: the report covers all time.
  expect(await rowsOf('OutstandingCreditSummary', { fromDate: '2026-12-15', toDate: null })).toEqual(owed);
});

/** Dates and balances of a customer's ledger, as his own page computes them. */
async function ownLedger({ serverId, totalBalance }: JsonRecord) {
  const own = recordsOf((await till.send('GET', `/v3/Ledger/customer/${serverId}/`)).body.data);
  const toDateKey = (value: unknown) => (/ /.test(String(value)) ? dayOf(Date.parse(`${value}Z`)) : String(value));
  const rows = buildLedgerTimeline(own.map(readLedgerEntry), numberOf(totalBalance), { toDateKey, decimals: 2 });
  return rows.map(({ dayKey, balanceAfter }) => [dayKey, paise(balanceAfter)]);
}
const balancesOf = (rows: readonly JsonRecord[]) => rows.map(({ date, runningBalance }) => [date, paise(runningBalance)]);

test('each balance in the ledger history is that of the customer’s own page, also for one month', async () => {
  let compared = 0;
  for (const customer of customers) {
    const { serverId: customerId } = customer;
    const rows = await rowsOf('CustomerLedgerHistory', { ...EVER, customerId });
    expect(balancesOf(rows)).toEqual(await ownLedger(customer));
    const ofMonth = await rowsOf('CustomerLedgerHistory', { ...MONTH, customerId, orderSource: 1 });
    expect(rows).toEqual(expect.arrayContaining(ofMonth));
    expect(ofMonth.every(({ date, orderSource }) => inMonth({ day: date }) && orderSource === 1)).toBe(true);
    compared += rows.length;
  }
  expect(compared).toBe(entries.length);
});

test('both reports on what customers bought match the bills', async () => {
  const named = new Map(customers.map(({ uuid, displayName }) => [uuid, displayName]));
  const bought = Map.groupBy(bills.filter(inMonth), ({ body }) => named.get(body.customerUUID));
  bought.delete(undefined);
  const expected = [...bought].map(([name, of]) => {
    const total = (isSale: boolean) => sum(of.filter((bill) => bill.isSale === isSale).map((bill) => paise(paidWith(bill))));
    return [name, of.filter(({ isSale }) => isSale).length, total(true), total(false), total(true) - total(false)];
  });
  const figures = (rows: readonly JsonRecord[], net: string) =>
    rows.map((row) => [
      row.customerName,
      row.totalVisits,
      ...['salesTotal', 'returnsTotal', net].map((field) => paise(row[field])),
    ]);
  const best = await rowsOf('TopCustomers');
  expect(figures(best, 'netSpend').sort()).toEqual(expected.sort());
  expect(best.map(({ netSpend }) => netSpend)).toEqual(best.map(({ netSpend }) => numberOf(netSpend)).sort((a, b) => b - a));

  expect(best.some(({ hasEarlierReturns }) => hasEarlierReturns)).toBe(false);

  const { data, bandSummary } = await report('CustomerVisitFrequency');
  const visits = recordsOf(data);
  expect(figures(visits, 'totalSpend').sort()).toEqual(expected);
  for (const { band, customerCount } of recordsOf(bandSummary)) {
    const ofBand = await rowsOf('CustomerVisitFrequency', { ...MONTH, frequencyBand: band });
    expect(ofBand).toEqual(visits.filter(({ frequencyBand }) => frequencyBand === band));
    expect(ofBand).toHaveLength(numberOf(customerCount));
  }
});

test('a return of an earlier purchase is marked, and a customer who no longer comes is counted as lost', async () => {
  const [back, ...others] = await rowsOf('TopCustomers', { fromDate: '2026-12-30', toDate: '2026-12-30' }).then((rows) =>
    rows.filter(({ hasEarlierReturns }) => hasEarlierReturns),
  );
  expect(others).toEqual([]);
  expect(back).toMatchObject({ totalVisits: 0, returnsCount: 1, avgOrderValue: null });
  expect(numberOf(back?.netSpend)).toBeLessThan(0);
  const nextSpring = await rowsOf('CustomerVisitFrequency', { fromDate: '2027-04-01', toDate: '2027-04-30' });
  expect(nextSpring.length).toBeGreaterThan(0);
  expect(nextSpring.every(({ frequencyBand, totalVisits }) => frequencyBand === 'Churned' && totalVisits === 0)).toBe(true);
});

test('the exported list of payments names the bills that they paid', async () => {
  const rows = await rowsOf('SettlementHistory');
  const { content } = await report('SettlementHistory/Download', { ...MONTH, exportType: 2 });
  const [heads, ...cells] = await readSheet(Buffer.from(String(content), 'base64'));
  expect(heads).toEqual(['Customer Name', 'Payment Date', 'Payment Comment', 'Invoice No', 'Total Payment Amount']);
  expect(cells.map((row) => row[3])).toEqual(rows.map(({ settlements }) => recordsOf(settlements)[0]?.invoiceNo));
});

test('a payment that is entered late appears on the day on which it was made', async () => {
  const ganesh = customers.find(({ displayName }) => displayName === 'Ganesh Tiffin Room');
  const payment = { type: IN, amount: 100.1, paymentTypeId: 1, comment: 'Found in the tray', paymentDate: '2026-12-10' };
  const sent = {
    ...payment,
    uuid: crypto.randomUUID(),
    customerUUId: ganesh?.uuid,
    settlements: [],
    updatedDate: '2026-12-30 10:00:00',
  };
  expect((await till.send('POST', '/v3/Ledger/Create', sent)).body.code).toBe('0');
  const rows = await rowsOf('CustomerLedgerHistory', { ...EVER, customerId: ganesh?.serverId });
  expect(balancesOf(rows)).toEqual(await ownLedger({ ...ganesh, totalBalance: numberOf(ganesh?.totalBalance) + payment.amount }));
  expect((await rowsOf('CreditCollection')).find(({ collectionDate }) => collectionDate === '2026-12-10')?.totalCollections).toBe(
    100.1,
  );
});
