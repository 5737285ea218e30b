import { expect, test } from 'vitest';
import { accepted, offline, openPageShop, type PageShopOptions } from '../../../../../test/support/pageShop.ts';
import { readShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { desktopText } from '../../../base/api/apiError.ts';
import { createTranslations, type Translate } from '../../../locales/translate.ts';
import type { PrintDocument } from '../../../printing/printDocument.ts';
import { createSlips } from './slips.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;

const STORED = {
  businesses: JSON.stringify([
    { businessId: 3, businessName: 'Harbour Tea' },
    { businessId: 7, businessName: ' Corner ' },
  ]),
  businessId: '7',
};
const settings = { 'GENERAL.TIMEZONEID': 'Asia/Kolkata' };

function openSlips(
  options: PageShopOptions = {},
  print = async (): Promise<{ success: boolean; error?: string }> => ({ success: true }),
) {
  const papers: PrintDocument[] = [];
  const answer = () => accepted({ user: { userName: 'Ravi' } });
  const { shop, logged } = openPageShop({ answer, stored: STORED, settings, ...options });
  const slips = createSlips({
    shop,
    printer: () => ({
      t,
      say: (key) => desktopText('en', key),
      isolate: (text) => text,
      print: (rows) => {
        papers.push(rows);
        return print();
      },
    }),
  });
  const lines = () =>
    papers[0]?.map(([kind, left, right]) => (kind === 'rule' ? '---' : right === '' ? left : `${left} | ${right}`));
  return { slips, logged, papers, lines };
}

const iceBought = { uuid: 'b', isIn: false, amount: 240, comment: 'Ice', paymentDate: '2026-12-30 05:50:00' };

test('the slip of cash taken out names shop, cashier, shift and reason', async () => {
  const { slips, lines } = openSlips();
  await slips.printCashSlip(iceBought, 18);
  const date = 'Date | 30-Dec-2026 11:20 AM';
  expect(lines()).toEqual([
    'Cash Out',
    'Corner',
    '---',
    date,
    'Shift # | 18',
    'Cashier | Ravi',
    '---',
    'Amount | ₹240.00',
    'Reason: Ice',
  ]);
});

test('a slip has no lines for unknown values', async () => {
  const { slips, lines } = openSlips({ stored: {}, answer: () => offline });
  await slips.printCashSlip({ ...iceBought, isIn: true, comment: null }, 0);
  expect(lines()).toEqual(['Cash In', '---', 'Date | 30-Dec-2026 11:20 AM', '---', 'Amount | ₹240.00']);
});

const shift = readShift({
  uuid: 'a',
  sequenceNo: 18,
  shiftOpenedUser: 'Asha',
  shiftOpenedAtUtc: '2026-12-30T02:32:00.000Z',
  openingBalance: 2000,
  totalCashPayment: 420.5,
  totalCashRefund: 90,
  totalCashIn: 700,
  totalCashOut: 240,
  totalExpectedCashAmount: 2790.5,
  totalGrossSale: 500,
  totalDiscount: 20,
  totalTax: 24,
  totalNetSale: 504,
  totalRefund: 90,
  duePaymentSummary: [{ isCash: true, amount: 200 }],
  paymentTypeSummary: [
    { paymentTypeId: 2, paymentTypeName: 'Cash', totalSaleAmount: 420.5, netAmount: 330.5 },
    { paymentTypeId: 3, paymentTypeName: 'Card', totalSaleAmount: 0, netAmount: 0 },
    { paymentTypeId: 9, paymentTypeName: '', totalSaleAmount: 83.5, netAmount: 83.5 },
  ],
  item: [{ type: 2, amount: 240, paymentDate: '2026-12-30 05:50:00' }],
});
const counted = { countedCash: 2740.5, notes: ' One note of 50 ' };

test('the report of a closed shift lists the drawer, its difference, the sales and the payments', async () => {
  const { slips, lines } = openSlips();
  await slips.printAtClose(shift, counted, new Set());
  expect(lines()).toEqual([
    'SHIFT REPORT',
    'Corner',
    '---',
    'Shift number: | 18',
    'Shift opened: | Asha 30-Dec-2026 08:02 AM',
    expect.stringMatching(/^Shift closed: \| Ravi \d\d-/),
    '---',
    'Cash Drawer',
    'Starting cash | ₹2000.00',
    'Cash payments | ₹420.50',
    'Cash refunds | ₹90.00',
    'Paid in | ₹500.00',
    'Due collected (cash) | ₹200.00',
    'Paid out | ₹240.00',
    'Cash expected in drawer | ₹2790.50',
    'Actual cash amount | ₹2740.50',
    'Difference | Short by ₹50.00',
    'Reason: One note of 50',
    '---',
    'Sales Summary',
    'Gross sales | ₹500.00',
    'Discounts | - ₹20.00',
    'Taxes | + ₹24.00',
    'Refunds | - ₹90.00',
    'Net sales | ₹414.00',
    '---',
    'Payments by Type',
    'Cash | ₹330.50',
    '#9 | ₹83.50',
    '---',
    'Pay In / Pay Out',
    'Pay Out 30-Dec-2026 11:20 AM | ₹240.00',
  ]);
});

test('the report says that figures are unknown instead of printing 0', async () => {
  const { slips, lines } = openSlips();
  const unknown = readShift({
    uuid: 'a',
    cashOnStart: 2000,
    totalExpectedCashAmount: null,
    item: null,
    desktopFiguresMissing: 'In English.',
  });
  await slips.printAtClose(unknown, counted, new Set());
  expect(lines()?.slice(-5)).toEqual([
    'Cash Drawer',
    'Actual cash amount | ₹2740.50',
    'Reason: One note of 50',
    '---',
    expect.stringMatching(/not known here yet/),
  ]);
  expect(lines()?.join()).not.toContain('₹0.00');
});

test.each([
  ['0', 0],
  ['1', 1],
  [null, 1],
])('with automatic printing set to %s, a shift that is closed twice prints %d reports', async (set, times) => {
  const { slips, papers } = openSlips({ stored: set === null ? STORED : { ...STORED, 'RECEIPT.AUTOPRINTSHIFTCLOSE': set } });
  const printed = new Set<string>();
  await slips.printAtClose(shift, counted, printed);
  await slips.printAtClose(shift, counted, printed);
  expect(papers).toHaveLength(times);
});

test.each([
  ['refuses', async () => ({ success: false, error: 'No paper' })],
  ['breaks', () => Promise.reject(new Error('No window'))],
])('a printer that %s leaves a line in the log', async (_, print) => {
  const { slips, logged } = openSlips({}, print);
  await slips.printCashSlip(iceBought, 18);
  await slips.printAtClose(shift, counted, new Set());
  expect(logged).toEqual(['shifts.cashSlipNotPrinted', 'shifts.reportNotPrinted']);
});
