import { expect, test } from 'vitest';
import { readPaper } from '../../../../test/support/printerPaper.ts';
import { amountText, printedAtText, rows, shiftReportDocOf, shiftReportEscPos, shiftReportHtml } from './shiftReport.ts';
import { testSlip } from './testSlip.ts';

const shift = {
  shiftExist: true,
  uuid: 'b2f6',
  serverId: 0,
  shiftNumber: 12,
  shiftOpenedDate: '2026-01-05',
  shiftOpenedAtUtc: '2026-01-05T03:30:00.000Z',
  shiftOpenedUser: ' Meena ',
  cashOnStart: 1000,
  totalGrossSale: 520,
  totalDiscount: 20,
  totalTax: 24.76,
  totalNetSale: 500,
  totalRefund: -75.5,
  totalCashPayment: 300,
  totalCashRefund: 75.5,
  totalCashIn: 50,
  totalCashOut: 20,
  totalExpectedCashAmount: 1254.5,
  paymentTypeSummary: [
    { paymentTypeId: 2, paymentTypeName: 'Cash', totalSaleAmount: 300, netAmount: 224.5 },
    { paymentTypeId: 5, paymentTypeName: 'Food & <b>vouchers</b> of the city', totalSaleAmount: 200, netAmount: 200 },
    { paymentTypeId: 7, paymentTypeName: '', totalSaleAmount: 0, netAmount: -10 },
    { paymentTypeId: 9, paymentTypeName: 'Card', totalSaleAmount: 0, netAmount: 0.004 },
  ],
  desktopMoneyDecimals: 2,
};
const closeBody = { uuid: 'b2f6', cashOnEnd: 1250, closedDate: '2026-01-05T16:05:00.000Z', reason: null };

const docOf = (changes: object = {}, options?: Parameters<typeof shiftReportDocOf>[1]) => {
  const doc = shiftReportDocOf({ shift: { ...shift, ...changes } }, options);
  if (!doc) throw new Error('no shift');
  return doc;
};

test('the report of a closed shift prints all its figures on a 58 mm roll', () => {
  const doc = docOf({}, { closeBody, printedAt: '2026-01-05 21:35' });
  const { lines, events } = readPaper(shiftReportEscPos(doc, { paper: '58mm', endLines: 1 })!, 32);
  expect(lines.map(({ text }) => text)).toEqual([
    'SHIFT REPORT',
    '--------------------------------',
    'Shift                        #12',
    'Opened                2026-01-05',
    'Opened by                  Meena',
    'Closed  2026-01-05T16:05:00.000Z',
    '--------------------------------',
    'SALES',
    'Gross sales               520.00',
    'Discounts                  20.00',
    'Refunds                   -75.50',
    'Taxes                      24.76',
    'Net sales                 424.50',
    '--------------------------------',
    'PAYMENTS',
    'Cash                      224.50',
    'Food & <b>vouchers</b> of the',
    'city                      200.00',
    '#7                        -10.00',
    '--------------------------------',
    'CASH DRAWER',
    'Opening cash             1000.00',
    'Cash sales                300.00',
    'Cash in                    50.00',
    'Cash out                   20.00',
    'Cash refunds               75.50',
    'Expected cash            1254.50',
    'Counted cash             1250.00',
    'Difference                 -4.50',
    '--------------------------------',
    'Printed         2026-01-05 21:35',
  ]);
  expect(lines.filter(({ bold }) => bold).map(({ text }) => text.split('  ')[0])).toEqual([
    'SHIFT REPORT',
    'SALES',
    'Net sales',
    'PAYMENTS',
    'CASH DRAWER',
    'Expected cash',
    'Difference',
  ]);
  expect(events).toEqual(['text', 'feed 4', 'cut']);
  const html = shiftReportHtml(doc);
  expect(html).toContain(
    '<div class="r"><span>Food &amp; &lt;b&gt;vouchers&lt;/b&gt; of the city</span><span>200.00</span></div>',
  );
  expect(html.match(/<div class="[rct]|<hr>/g)).toHaveLength(30 - 3); // every row but the headings
});

test('the report of an open shift has no counted cash, but a drawer that was counted as empty shows 0', () => {
  const labelsOf = (options?: Parameters<typeof shiftReportDocOf>[1]) =>
    rows(docOf({ shiftNumber: 0, paymentTypeSummary: null }, options)).map(([, left]) => left);
  expect(labelsOf()).toEqual(
    expect.not.arrayContaining(['Shift', 'Closed', 'PAYMENTS', 'Counted cash', 'Difference', 'Printed']),
  );
  expect(docOf({}, { closeBody: { cashOnEnd: '' } }).cash.countedCash).toBeNull();
  expect(docOf({}, { closeBody: { cashOnEnd: 0 } }).cash).toMatchObject({ countedCash: 0, difference: -1254.5 });
  const named = docOf({}, { closeBody, businessName: ' Tea House ', closedBy: 'Ravi', closedAt: '21:30' });
  expect(rows(named, { labels: { closedBy: 'By' }, fmt: (amount) => `₹${amount}` })).toEqual(
    expect.arrayContaining([
      ['center', 'Tea House', ''],
      ['lr', 'Closed', '21:30'],
      ['lr', 'By', 'Ravi'],
      ['bold', 'Expected cash', '₹1254.5'],
    ]),
  );
});

test('a report can be made from the reply or from the shift record in it, and without a shift there is none', () => {
  expect(shiftReportDocOf(shift)).toEqual(docOf());
  for (const none of [null, [], {}, { shift: {} }, { shift: { ...shift, shiftExist: false } }, 'x']) {
    expect(shiftReportDocOf(none)).toBeNull();
  }
  const older = { uuid: 'a', netSales: 424.5, grossSales: 1, openingCash: 2, expectedCash: 3 };
  expect(shiftReportDocOf(older)).toMatchObject({
    sales: { netSales: 424.5, grossSales: 1 },
    cash: { openingCash: 2, expectedCash: 3 },
  });
  const bad = docOf({ totalTax: 'x', totalNetSale: 'x', totalRefund: null, desktopMoneyDecimals: 5 });
  expect([bad.decimals, bad.sales.taxes, bad.sales.netSales]).toEqual([3, 0, 0]);
});

test.each([
  [7.345, 3, '7.345'],
  [7.345, 2, '7.35'],
  [-7.345, 2, '-7.35'],
  [1.005, undefined, '1.01'],
  [-0.004, 2, '0.00'],
  [1234.5, 0, '1235'],
  [5, '', '5.00'],
])('the amount %d with %s decimals prints as %s', (amount, decimals, text) => {
  expect(amountText(amount, decimals)).toBe(text);
});

test.each([
  ['Asia/Kolkata', '2026-01-05 15:00'],
  ['Asia/Tokyo', '2026-01-05 18:30'],
  ['Pacific/Auckland', '2026-01-05 22:30'],
  ['America/Los_Angeles', '2026-01-05 01:30'],
  [null, '2026-01-05 09:30 UTC'],
  ['Nowhere/Town', '2026-01-05 09:30 UTC'],
])('a slip shows the time in the zone %s, or in UTC when there is no such zone', (zone, text) => {
  expect(printedAtText(Date.UTC(2026, 0, 5, 9, 30), zone)).toBe(text);
});

test('midnight prints as 00:00, and an unknown time as nothing', () => {
  expect(printedAtText(Date.UTC(2026, 0, 5, 18, 30), 'Asia/Kolkata')).toBe('2026-01-06 00:00');
  expect(printedAtText(Number.NaN, 'Asia/Kolkata')).toBe('');
});

test('the test slip names the printer that it should come out of', () => {
  const plain = testSlip();
  expect(readPaper(plain.escpos()).lines.map(({ text }) => text)).toEqual([
    'Zelmar POS - test print',
    'Printer: Windows default printer',
    'Paper: 80mm',
    'If you can read this, printing works.',
  ]);
  const slip = testSlip({ paper: '58mm', printerLabel: 'Küche <2>', when: '2026-01-05 09:30 UTC' });
  expect(slip.html).toContain('<div>Printer: Küche &lt;2&gt;</div><div>Paper: 58mm</div><div>Time: 2026-01-05 09:30 UTC</div>');
  expect(readPaper(slip.escpos({ cut: false, endLines: 2 }), 32).events).toEqual(['text', 'feed 5']);
});
