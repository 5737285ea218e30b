import fs from 'node:fs';
import { expect, onTestFinished, test } from 'vitest';
import { startNetworkPrinter } from '../../../test/support/networkPrinter.ts';
import { type Counter, type CounterOptions, okReply, openCounter, popupOf } from '../../../test/support/openPrinting.ts';
import { readPaper } from '../../../test/support/printerPaper.ts';
import { printWindowHtml, receiptElement, slipElement } from '../../../test/support/sampleReceipt.ts';
import type { RouterReply } from '../../contracts/requests.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';

const CREDIT = 1;
const CASH = 2;
const CARD = 3;
const SHARE = '\\\\localhost\\POS80';
const SHARE_DEVICE = '\\\\.\\UNC\\localhost\\POS80'; // the path under which the system writes to the share
const receipt = printWindowHtml(receiptElement());

/** A counter with automatic printing, whose drawer is connected to the printer. */
function openShop(settings: object, { copies = '1', ...options }: CounterOptions & { copies?: string } = {}) {
  const pulses: string[] = [];
  const counter = openCounter({
    system: 'win32',
    fs: {
      ...fs,
      promises: { ...fs.promises, writeFile: async (path) => void pulses.push(String(path)) },
    },
    ...options,
  });
  Object.assign(counter.kept, { 'RECEIPT.AUTOPRINTRECEIPT': '1', 'RECEIPT.NUMBEROFCOPIES': copies });
  expect(counter.bridge.setSettings({ drawerConnected: true, ...settings })).toMatchObject({ ok: true });
  return { ...counter, pulses };
}

async function withPrinter(options?: Parameters<typeof openShop>[1]) {
  const printer = await startNetworkPrinter();
  onTestFinished(printer.stop);
  const shop = openShop({ mode: 'tcp', host: printer.host, port: printer.port }, options);
  /** The printed jobs, one text for each: the receipt ("picture"), and whether the drawer opened. */
  const jobs = async () => {
    await shop.bridge.whenIdle();
    await printer.whole(printer.jobs().length);
    return printer.jobs().map((bytes) =>
      readPaper(bytes)
        .events.filter((event) => /picture|text|drawer/.test(event))
        .map((event) => event.split(' ')[0])
        .join(' '),
    );
  };
  return { ...shop, jobs };
}

let bills = 0;
function sell({ bridge }: Pick<Counter, 'bridge'>, paymentTypeId: number, status = 1): unknown {
  bills += 1;
  const data = { uuid: `bill-${bills}`, status, listOrderPayments: [{ paymentTypeId, paymentTotal: 100 }] };
  return bridge.afterRequest({ method: 'POST', url: '/v3/Sales/Order/Create', data }, okReply({ code: '0', salesOrder: data }));
}

const show = (counter: Counter, html: string | null = receipt, title?: string) =>
  counter.bridge.adoptPrintWindow(popupOf(counter, html, title));
const printed = ({ statuses }: Counter) => statuses.filter(({ state }) => state === 'printed').map(({ kind }) => kind);
const told = ({ statuses }: Counter) => statuses.map(({ kind, state, reason }) => [kind, state, reason ?? ''].join(' ').trim());

test('the drawer opens only with the last copy of the automatic receipt, or when that copy is printed again', async () => {
  const shop = await withPrinter({ copies: '2' });
  expect(sell(shop, CASH)).toBe('print+drawer');
  expect([await show(shop), await show(shop), await show(shop)]).toEqual(['queued', 'queued', 'queued']);
  expect(await shop.jobs()).toEqual(['picture', 'picture drawer', 'picture']);
  await shop.bridge.handle({ action: 'reprint', jobId: 2 }); // repeats all of the job
  expect((await shop.jobs()).at(-1)).toBe('picture drawer');
  expect(shop.statuses.filter(({ state }) => state === 'queued').map(({ auto }) => auto)).toEqual([true, true, false, false]);
  expect(shop.time.waiting).toBe(0);
});

test('an unpaid bill prints no receipt by itself, also when the computer clock is set back right after it', async () => {
  const shop = openShop({ mode: 'os' });
  sell(shop, CREDIT);
  shop.time.setWall(shop.time.clock.now() - 1000);
  expect([await show(shop), printed(shop)]).toEqual(['skipped', []]);
});

test('the drawer opens by itself after ten seconds when no receipt comes', async () => {
  const shop = await withPrinter();
  sell(shop, CASH);
  await shop.time.advance(9_999);
  expect(await shop.jobs()).toEqual([]);
  await shop.time.advance(1);
  await show(shop);
  expect(await shop.jobs()).toEqual(['drawer', 'picture']);
  sell(shop, CASH);
  shop.bridge.close(); // the program ends
  expect(shop.time.waiting).toBe(0);
});

test('after two quick sales the drawer opens twice: with the receipt, and ten seconds after the sale without one', async () => {
  const shop = await withPrinter();
  sell(shop, CASH);
  await shop.time.advance(3_000);
  sell(shop, CASH);
  await show(shop); // the second sale's: a newer sale takes over the automatic print
  expect(await shop.jobs()).toEqual(['picture drawer']);
  await shop.time.advance(7_000);
  expect(await shop.jobs()).toEqual(['picture drawer', 'drawer']);
});

test('with a printer driver, the drawer opens through its own share right after the receipt', async () => {
  const shop = openShop({ mode: 'os', drawerShare: SHARE });
  sell(shop, CASH);
  await show(shop);
  await shop.bridge.whenIdle();
  expect([printed(shop), shop.pulses]).toEqual([['receipt', 'drawer'], [SHARE_DEVICE]]);
});

test('where the print dialog shows, or no receipt prints by itself, the drawer opens at once', async () => {
  const dialog = openShop({ mode: 'dialog', drawerShare: SHARE });
  expect(sell(dialog, CASH)).toBe('print+drawer');
  const manual = openShop({ mode: 'os', drawerShare: SHARE });
  manual.kept['RECEIPT.AUTOPRINTRECEIPT'] = '0';
  expect(sell(manual, CASH)).toBe('drawer');
  for (const shop of [dialog, manual]) {
    await shop.bridge.whenIdle();
    expect(printed(shop)).toEqual(['drawer']);
  }
});

test.each([
  ['credit', CREDIT, 1, 'unpaid'],
  ['a held bill', CASH, 0, 'held'],
])(
  'the automatic receipt of %s stays unprinted; one that the cashier asks for prints',
  async (_what, payment, status, reason) => {
    const shop = openShop({ mode: 'os' });
    expect(sell(shop, payment, status)).toBe('skip');
    expect([await show(shop), await show(shop)]).toEqual(['skipped', 'queued']);
    await shop.bridge.whenIdle();
    expect(told(shop).slice(0, 2)).toEqual(Array(2).fill(`receipt skipped ${reason}`));
    expect([printed(shop), shop.boxes()]).toEqual([['receipt'], []]);
  },
);

test('a drawer that can’t be reached is reported after a cash sale, but not after cash in', async () => {
  const shop = openShop({ mode: 'os' });
  const cashIn = () => shop.bridge.afterRequest({ method: 'POST', url: '/v3/Expense/Create', data: {} }, okReply({ code: '0' }));
  expect([cashIn(), sell(shop, CARD), sell(shop, CASH)]).toEqual([null, 'print', 'print+drawer']);
  await shop.bridge.whenIdle();
  expect(told(shop)).toEqual(['drawer queued', 'drawer printing', 'drawer failed not-configured']);
  expect(shop.boxes()).toEqual([[expect.stringContaining('The bill is saved'), 'Close']]);
  shop.bridge.setSettings({ mode: 'os', drawerConnected: true, drawerShare: SHARE });
  expect(cashIn()).toBe('drawer');
});

test('a refused sale prints nothing and opens no drawer', () => {
  const shop = openShop({ mode: 'os' });
  const request = { method: 'POST', url: '/v3/Sales/Order/Create', data: { listOrderPayments: 7 } };
  const error: RouterReply = { ok: false, error: { message: 'no', type: 'BUSINESS_ERROR', errorList: null, code: null } };
  expect([okReply({ code: -1 }), error].map((reply) => shop.bridge.afterRequest(request, reply))).toEqual([null, null]);
  expect(shop.statuses).toEqual([]);
});

const shift = {
  shiftExist: true,
  uuid: 's1',
  shiftNumber: 12,
  cashOnStart: 500,
  totalExpectedCashAmount: 730,
  desktopTimeZone: 'Asia/Kolkata',
};

test('the slip of a closed shift has the figures from before the close and the counted cash', async () => {
  const printer = await startNetworkPrinter();
  onTestFinished(printer.stop);
  const shop = openShop(
    { mode: 'tcp', host: printer.host, port: printer.port, printShiftReport: true },
    { answer: () => okReply({ code: '0', shift }) },
  );
  const request = { method: 'PUT', url: '/v3/Shift/Close', data: { cashOnEnd: 700, closedDate: '2026-01-05T09:00:00.000Z' } };
  const close = (reply: RouterReply) => {
    shop.bridge.beforeRequest(request);
    return shop.bridge.afterRequest(request, reply);
  };
  expect([close(okReply({ code: -1 })), close(okReply({ code: '0' }))]).toEqual([null, 'shift']);
  const { lines } = readPaper(await printer.whole(1));
  const texts = lines.map(({ text }) => text.replace(/\s+/g, ' '));
  expect(texts).toEqual(
    expect.arrayContaining(['Shift #12', 'Expected cash 730.00', 'Counted cash 700.00', 'Difference -30.00']),
  );
  expect(texts).toEqual(expect.arrayContaining(['Closed 2026-01-05 14:30', 'Printed 2026-01-05 14:30']));
  expect(shop.asked).toEqual(Array(2).fill('/v3/Shift/GetActiveDetail'));

  shop.bridge.beforeRequest(request); // its reply never comes
  shop.bridge.setSettings({ mode: 'os', printShiftReport: false });
  expect([close(okReply({ code: '0' })), shop.asked.length]).toEqual([null, 3]);
});

test.each([
  ['Asha, 5 ₹', 'text'],
  ['ஆஷா', 'picture'],
])('a receipt printer gets the shift slip of %s as a %s', async (shiftOpenedUser, kind) => {
  const shop = await withPrinter({ answer: () => okReply({ code: '0', shift: { ...shift, shiftOpenedUser } }) });
  expect(await shop.bridge.handle({ action: 'shift:report' })).toMatchObject({ ok: true });
  expect(await shop.jobs()).toEqual([expect.stringMatching(`^${kind}`)]);
});

test.each<[string, () => RouterReply]>([
  ['there is no open shift', () => okReply({ code: -1, shift: {} })],
  ['not all figures are known', () => okReply({ shift: { ...shift, desktopFiguresMissing: 'Some bills are not here yet.' } })],
  [
    'the data worker restarts',
    () => {
      throw new Error('Worker port closed');
    },
  ],
])('the cashier is told when a shift closes without its slip, since %s', async (_why, answer) => {
  const shop = openShop({ mode: 'os', printShiftReport: true }, { answer });
  const request = { method: 'PUT', url: '/v3/Shift/Close', data: { cashOnEnd: 700 } };
  shop.bridge.beforeRequest(request);
  shop.bridge.afterRequest(request, okReply({ code: '0' }));
  await expect.poll(shop.boxes).toEqual([[PrintText.noShiftReport, 'Close']]);
  expect(shop.statuses).toEqual([]);
});

test.each([
  [' Receipt ', receipt, 'queued'],
  ['Receipt', printWindowHtml(slipElement), 'queued'],
  ['Receipt 12', receipt, 'dialog'],
  ['Receipt', '', 'ignored'],
  ['Receipt', null, 'ignored'],
])('a page’s print window titled "%s" is printed, shown in the dialog or ignored', async (title, html, end) => {
  const shop = openShop({ mode: 'os' });
  sell(shop, CARD);
  const popup = popupOf(shop, html, title);
  expect([await shop.bridge.adoptPrintWindow(popup), popup.gone()]).toEqual([end, true]);
  expect(shop.statuses.some(({ state }) => state === 'failed')).toBe(html === '');
});
