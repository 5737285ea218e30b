import fs, { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { fullStick } from '../../../test/support/fullStick.ts';
import { okReply, openCounter, popupOf } from '../../../test/support/openPrinting.ts';
import { printWindowHtml, receiptElement } from '../../../test/support/sampleReceipt.ts';
import { PrintIpcChannel } from '../../contracts/channels.ts';
import { PrintAction } from '../../contracts/printing.ts';

const receipt = printWindowHtml(receiptElement());
const refusal = (message: string) => ({ ok: false, message: expect.stringContaining(message) });

test.each<[string, unknown, object]>([
  ['no record', [{ action: 'test' }], refusal('Not allowed.')],
  ['an unknown action', { action: 'print' }, refusal('Not allowed.')],
  ['the name of something inherited', { action: 'constructor' }, refusal('Not allowed.')],
  ['more than a receipt can be', { action: 'pdf', html: 'x'.repeat(1_600_000) }, refusal('Too large to print.')],
  [
    'a public address',
    { action: 'settings:set', settings: { mode: 'tcp', host: '8.8.8.8' } },
    { ok: false, problems: [expect.stringContaining('local network address')] },
  ],
  ['a drawer out of reach', { action: 'drawer' }, refusal('The cash drawer needs')],
  ['a job that is gone', { action: 'reprint', jobId: 7 }, refusal('too old to repeat')],
  ['a PDF of nothing', { action: 'pdf:lastReceipt' }, refusal('Nothing printed yet')],
  ['a PDF of no text', { action: 'pdf', html: 5 }, refusal('Nothing printed yet')],
  ['the report of no shift', { action: 'shift:report' }, refusal('No open shift')],
])('a print request is refused: %s', async (_what, request, reply) => {
  const counter = openCounter({ answer: () => okReply({ code: -1, shift: {} }) });
  expect(await counter.bridge.handle(request)).toEqual(reply);
  expect([counter.statuses, counter.printed(), readdirSync(counter.folder)]).toEqual([[], [], []]);
});

test('the Printers screen shows the settings in force, and what it saves takes effect', async () => {
  const { bridge, desk, kept } = openCounter();
  kept['RECEIPT.RECEIPTWIDTH'] = '58mm';
  expect(await bridge.handle({ action: PrintAction.Status })).toMatchObject({
    ok: true,
    chosen: false,
    settings: { mode: 'os' },
    effective: { autoPrint: false, copies: 1, paper: '58mm', endLines: 0, silent: false, raw: false },
    printers: desk.printers,
    bluetooth: { supported: false },
    pending: 0,
  });
  const settings = { mode: 'os', deviceName: 'Laser', paper: 'A4' };
  expect(await bridge.handle({ action: PrintAction.SetSettings, settings })).toMatchObject({ ok: true, settings });
  expect(await bridge.handle({ action: PrintAction.Status })).toMatchObject({
    chosen: true,
    effective: { paper: 'A4', silent: true },
  });
});

test('without a data folder the defaults print, and nothing can be saved', async () => {
  const { bridge, printed } = openCounter({ userDataDir: null });
  expect(bridge.setSettings({ mode: 'os' })).toEqual({
    ok: false,
    problems: ["Printer settings can't be saved on this computer."],
  });
  expect(await bridge.handle({ action: PrintAction.OpenSettingsFile })).toEqual(refusal('could not be opened'));
  expect(await bridge.handle({ action: PrintAction.Test })).toEqual({ ok: true, jobId: 1 });
  await bridge.whenIdle();
  expect(printed()).toEqual(['']);
});

test('opening the settings file creates one that keeps the print dialog', async () => {
  const { bridge, desk, settingsFile, boxes } = openCounter();
  expect(await bridge.handle({ action: PrintAction.OpenSettingsFile })).toEqual({ ok: true });
  expect(desk.calls.at(-1)).toEqual({ name: 'outside.openFile', args: [settingsFile] });
  expect(JSON.parse(readFileSync(settingsFile, 'utf8'))).toMatchObject({ mode: 'dialog', port: 9100 });
  await bridge.print({ kind: 'receipt', html: receipt });
  await bridge.whenIdle();
  expect(boxes()).toEqual([]);
});

test('a reprint repeats the whole job, and only a receipt needs the permission to reprint', async () => {
  let allowed = true;
  const counter = openCounter({ answer: () => okReply({ allowed }) });
  const { bridge } = counter;
  bridge.setSettings({ mode: 'os' });
  await bridge.print({ kind: 'receipt', html: receipt });
  await bridge.handle({ action: PrintAction.Test });
  const reprint = (jobId: unknown) => bridge.handle({ action: PrintAction.Reprint, jobId });
  expect(await reprint('1')).toEqual({ ok: true, jobId: 3 });
  allowed = false;
  expect([await reprint(1), await reprint(2)]).toEqual([
    expect.objectContaining({ code: 'NO_PERMISSION' }),
    { ok: true, jobId: 4 },
  ]);
  await bridge.whenIdle();
  expect(counter.statuses.filter(({ state }) => state === 'printed').map(({ kind }) => kind)).toEqual([
    'receipt',
    'test',
    'receipt',
    'test',
  ]);
});

test('the last receipt is saved as a PDF where the user says, or not at all when he cancels', async () => {
  const counter = openCounter();
  const { bridge, desk, folder } = counter;
  bridge.setSettings({ mode: 'os' });
  await bridge.adoptPrintWindow(popupOf(counter, receipt));
  const target = join(folder, 'my receipt');
  desk.answers.save.push(null, target, `${target}.PDF`);
  const save = () => bridge.handle({ action: PrintAction.LastReceiptPdf });
  expect([await save(), readdirSync(join(folder, 'receipts'))]).toEqual([{ ok: false, cancelled: true }, []]);
  expect(await save()).toEqual({ ok: true, path: `${target}.pdf`, message: 'PDF saved.' });
  expect(await save()).toMatchObject({ path: `${target}.PDF` });
  expect(readFileSync(`${target}.pdf`, 'latin1')).toMatch(/^%PDF/);
  expect(desk.calls.findLast(({ name }) => name === 'dialogs.save')?.args[1]).toMatchObject({
    title: 'Save receipt as PDF',
    defaultPath: join(folder, 'receipts/Receipt-1.pdf'),
  });
});

test('a PDF that does not fit on the disk leaves the older file in place', async () => {
  const counter = openCounter({ fs: { ...fs, promises: fullStick } });
  counter.bridge.setSettings({ mode: 'os' });
  await counter.bridge.adoptPrintWindow(popupOf(counter, receipt));
  const target = join(counter.folder, 'receipt.pdf');
  writeFileSync(target, 'of yesterday');
  counter.desk.answers.save.push(target);
  await expect(counter.bridge.handle({ action: PrintAction.LastReceiptPdf })).rejects.toThrow('no space');
  expect(readFileSync(target, 'utf8')).toBe('of yesterday');
});

test('the menu lets the user choose the printer, and shows what did not work', async () => {
  const { bridge, desk, boxes, statuses } = openCounter();
  desk.printers = [...'1234567890'].map((name) => ({ name, displayName: name, isDefault: false }));
  const choose = (label: string) =>
    bridge
      .menuItems()
      .find((item) => item.label === label)
      ?.run();
  for (const label of ['Open cash drawer', 'Save last receipt as PDF...', 'Print shift report']) await choose(label);
  desk.answers.box.push(9);
  for (const label of ['Printer...', 'Printer...']) await choose(label);
  const printers = ['Cancel', 'Windows default printer', ...'12345678', 'Show the print dialog every time'];
  expect(boxes()).toEqual([
    [expect.stringContaining('The cash drawer needs'), 'Close'],
    [expect.stringContaining('Nothing printed yet'), 'Close'],
    ['Receipt printer for this computer: not chosen yet (the print dialog is shown)', ...printers],
    ['Receipt printer for this computer: 8', ...printers],
  ]);
  expect([bridge.effective().deviceName, statuses]).toEqual(['8', []]);
});

test('only our own pages reach the print channel', async () => {
  const { bridge, desk } = openCounter();
  bridge.registerIpc(desk.messages, ({ url }) => url === 'app://zelmar/');
  const window = await desk.windows.open({ url: 'app://zelmar/', title: '', width: 1, height: 1 });
  const ask = (url: string) => desk.fromPage(window, PrintIpcChannel.DSK_PRINT, { action: 'drawer' }, url);
  await expect(ask('https://elsewhere.example/')).rejects.toThrow('Not allowed');
  expect(await ask('app://zelmar/')).toMatchObject({ ok: false });
});
