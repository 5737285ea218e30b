// The whole program prints receipts on stand-ins for real printers: a network printer that keeps the bytes it gets, and a print service
// with a driver.

import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { type AddressInfo, connect, createServer } from 'node:net';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import type { PrintJobStatus } from '../../src/contracts/printing.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { type CupsPrinter, cupsIsHere, startCupsPrinter } from '../support/cupsPrinter.ts';
import { type PrinterHabits, startNetworkPrinter } from '../support/networkPrinter.ts';
import { readPaper } from '../support/printerPaper.ts';
import { readCode, readPrintedCode } from '../support/readCode.ts';
import { printFromPage, receiptElement } from '../support/sampleReceipt.ts';
import { askTill, keep, signInAt } from '../support/tillPage.ts';
import { startTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const SALE_MS = 5_000; // also for a busy computer: a sale takes milliseconds, and one that waited for a printer would never end
const DOTS_PER_MM = 8;
const bill = createBillMaker();
const hasCups = cupsIsHere();

let cups: CupsPrinter | null = null;
let till: Till;
beforeAll(async () => {
  cups = hasCups ? await startCupsPrinter() : null;
  till = await startTill({ env: cups?.env });
  await signInAt(till.page());
  await keep(till.page(), 'RECEIPT.AUTOPRINTRECEIPT', '1');
  await till.page().evaluate('window.told = []; zelmarDesktop.print.onStatus((status) => told.push(status))');
});
afterAll(async () => {
  await till?.close();
  await cups?.stop();
});

const act = (request: object) => till.page().evaluate(`zelmarDesktop.print.action(${JSON.stringify(request)})`);
const told = () => till.page().evaluate<PrintJobStatus[]>('told');
const receiptOf = (saved?: JsonRecord) =>
  receiptElement({ logo: `${till.cloud.origin}/images/banyan-logo.svg`, lines: 12, bill: saved });

const idle = () => expect.poll(() => act({ action: 'status' }), PATIENCE).toMatchObject({ pending: 0 });

async function choosePrinter(settings: object): Promise<void> {
  await idle();
  expect(await act({ action: 'settings:set', settings })).toMatchObject({ ok: true });
  await till.page().evaluate('told.length = 0');
}

async function startPrinter(habits?: PrinterHabits) {
  const printer = await startNetworkPrinter(habits);
  onTestFinished(printer.stop);
  await choosePrinter({ mode: 'tcp', host: printer.host, port: printer.port, drawerConnected: true });
  return printer;
}

/** Saves a cash sale and prints its receipt, as the payment screen does. */
async function sell(page: Page): Promise<JsonRecord> {
  const began = performance.now();
  const body = bill([
    ['basmati', 1],
    ['milk', 2],
  ]);
  expect(await askTill(page, 'POST', '/v3/Sales/Order/Create', body)).toMatchObject({ ok: true, data: { code: '0' } });
  expect(performance.now() - began).toBeLessThan(SALE_MS);
  await printFromPage(page, receiptOf(body));
  return body;
}

/** Expects the whole receipt of this bill, then the cut and the pulse that opens the drawer. */
function expectReceipt(bytes: Uint8Array, { receiptNumber }: JsonRecord): void {
  const { picture, events } = readPaper(bytes);
  expect(events).toEqual(['picture', 'feed 3', 'cut', 'drawer 0 25 250']);
  expect([picture?.width, picture && readPrintedCode(picture)]).toEqual([576, receiptNumber]);
}

test('the receipt of a cash sale is printed once and cut, and the drawer opens', async () => {
  const printer = await startPrinter();
  const sold = await sell(till.page());
  expectReceipt(await printer.whole(1), sold);
  await idle();
  expect([printer.jobs().length, (await told()).map(({ state }) => state)]).toEqual([1, ['queued', 'printing', 'printed']]);
});

test('a printer that sends its status unasked and never disconnects still prints the next receipt', async () => {
  const printer = await startPrinter({ says: Uint8Array.of(0x14, 0, 0, 0x0f), closesLate: true });
  const first = await sell(till.page());
  const second = await sell(till.page()); // nobody waits for the first receipt
  expectReceipt(await printer.whole(1), first);
  expectReceipt(await printer.whole(2), second);
  await idle();
  expect(printer.jobs().length).toBe(2);
});

test('a printer without paper delays no sale, and prints each receipt once after a refill', async () => {
  const printer = await startPrinter();
  const paper = Promise.withResolvers<void>();
  const empty = createServer({ pauseOnConnect: true, allowHalfOpen: true }, (socket) => {
    paper.promise.then(() => socket.pipe(connect(printer.port, printer.host)).pipe(socket));
  }).listen(0, '127.0.0.1');
  onTestFinished(() => void empty.close());
  await once(empty, 'listening');
  await choosePrinter({ mode: 'tcp', host: '127.0.0.1', port: (empty.address() as AddressInfo).port, drawerConnected: true });
  const first = await sell(till.page());
  const second = await sell(till.page());
  paper.resolve();
  expectReceipt(await printer.whole(1), first);
  expectReceipt(await printer.whole(2), second);
  await idle();
  expect(printer.jobs().length).toBe(2);
});

test('a receipt of two metres is printed down to its barcode', async () => {
  const printer = await startPrinter();
  await printFromPage(till.page(), receiptElement({ lines: 350 }));
  const { picture, events } = readPaper(await printer.whole(1));
  const { height = 0, bytesPerRow = 0, data = new Uint8Array() } = picture ?? {};
  expect(events).toEqual(['picture', 'feed 3', 'cut']);
  expect(height).toBeGreaterThan(2000 * DOTS_PER_MM);
  const end = { width: 576, height: 800, bytesPerRow, data: data.subarray(-800 * bytesPerRow) };
  expect(readPrintedCode(end)).toBe('10494');
});

test('when the printer is off, the cashier reads that the bill is saved, and can print it later', async () => {
  const off = await startNetworkPrinter();
  await off.stop();
  await choosePrinter({ mode: 'tcp', host: off.host, port: off.port });
  await till.page().getByRole('button', { name: 'Get the apps' }).press('Enter');
  const dialog = till.page().getByRole('dialog');
  await dialog.waitFor();
  const { receiptNumber } = await sell(till.page());
  await expect
    .poll(async () => (await told()).at(-1), PATIENCE)
    .toMatchObject({
      state: 'failed',
      reason: 'unreachable',
      attempt: 3,
      message: 'The printer did not answer. The bill is saved. Check the cable / network, then Reprint.',
    });
  const notice = 'The printer did not answer. The bill is saved.';
  await expect.poll(() => shownAbovePage(till.page()), PATIENCE).toContain(notice);
  await pressAbovePage(till.page(), 'Close');
  await expect.poll(() => shownAbovePage(till.page()), PATIENCE).not.toContain(notice);
  await expect.poll(() => dialog.count()).toBe(1);
  await till.page().keyboard.press('Escape');
  const { id } = (await told())[0]!;
  const printer = await startPrinter();
  expect(await act({ action: 'reprint', jobId: id })).toMatchObject({ ok: true });
  expect(readPrintedCode(readPaper(await printer.whole(1)).picture!)).toBe(receiptNumber);
});

/** Sells, and saves a copy of the receipt. */
async function savePdf() {
  await startPrinter();
  const sold = await sell(till.page());
  await expect.poll(async () => (await told()).at(-1), PATIENCE).toMatchObject({ state: 'printed' });
  const { id } = (await told())[0]!;
  const saved = act({ action: 'pdf:lastReceipt' });
  const box = await till.page().context().waitForEvent('page');
  await box.getByRole('button', { name: 'Save' }).click();
  const path = join(till.dataDir, `receipts/Receipt-${id}.pdf`);
  expect(await saved).toMatchObject({ ok: true, path });
  return { sold, pdf: await readFile(path) };
}

test('a copy of the last receipt can be saved as a PDF', async () => {
  const { pdf } = await savePdf();
  expect(pdf.subarray(0, 5).toString()).toBe('%PDF-');
});

test.skipIf(!hasCups)('the text in the saved PDF of a receipt can be searched', async () => {
  const { pdf, sold } = await savePdf();
  const text = execFileSync('pdftotext', ['-layout', '-', '-'], { input: pdf }).toString();
  const words = `TAX INVOICE[^]*${sold.receiptNumber}[^]*Milk[^]*GRAND TOTAL +₹${sold.netPrice}[^]*CGST`;
  expect(text).toMatch(new RegExp(words, 'i'));
});

/** A printed page as the printer's dots. */
function dotsOf(pdf: Buffer): { readonly light: Uint8ClampedArray; readonly width: number } {
  const drawn = execFileSync('pdftoppm', ['-gray', '-r', '203', '-singlefile'], { input: pdf, maxBuffer: 2 ** 26 });
  const [head = '', width] = /^P5\s+(\d+)\s+\d+\s+\d+\s/.exec(drawn.toString('latin1', 0, 40)) ?? [];
  return { light: Uint8ClampedArray.from(drawn.subarray(head.length)), width: Number(width) };
}

test.skipIf(!hasCups)('a printer with a driver that was chosen by name prints the same receipt', async () => {
  const status = await act({ action: 'status' });
  expect(status).toMatchObject({ printers: [{ name: cups?.name }] });
  await choosePrinter({ mode: 'os', deviceName: cups?.name });
  const { receiptNumber } = await sell(till.page());
  const paper = await cups!.paper();
  const { light, width: dots } = dotsOf(paper);
  expect(readCode(light, dots)).toBe(receiptNumber);
  const page = execFileSync('pdfinfo', ['-'], { input: paper }).toString();
  const [, width, height] = /Page size: +([\d.]+) x ([\d.]+)/.exec(page)?.map(Number) ?? [];
  expect([Math.round(((width ?? 0) / 72) * 25.4), (height ?? 0) < 600]).toEqual([80, true]); // as long as the receipt, not the driver's usual page
  await idle();
  expect((await told()).map(({ state }) => state)).toEqual(['queued', 'printing', 'printed']);
});

/** Includes the notices that the program shows above the page, which the page itself can't see. */
async function snapshot(page: Page) {
  const devTools = await page.context().newCDPSession(page);
  const taken = await devTools.send('DOMSnapshot.captureSnapshot', { computedStyles: [] });
  await devTools.detach();
  return taken;
}

const shownAbovePage = async (page: Page) => (await snapshot(page)).strings.join('\n');

async function pressAbovePage(page: Page, text: string): Promise<void> {
  const { documents, strings } = await snapshot(page);
  const layout = documents[0]?.layout;
  const place = layout?.text.findIndex((at) => strings[at] === text) ?? -1;
  const [x = 0, y = 0, width = 0, height = 0] = layout?.bounds[place] ?? [];
  await page.mouse.click(x + width / 2, y + height / 2);
}
