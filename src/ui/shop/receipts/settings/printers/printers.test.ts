import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import type { JsonRecord } from '../../../../../rules/values.ts';
import { DESKTOP_PRINT_ACTIONS } from '../../../../base/print/printClient.ts';
import { createPrinterCardDesk } from './printerCardDesk.ts';
import { createPrintersDesk } from './printersDesk.ts';

const SETTINGS = { 'RECEIPT.LAYOUTINDB': '1', 'RECEIPT.LAYOUTSAVED': '1', 'RECEIPT.PADDINGTOP': '2', 'RECEIPT.FOOTER': 'Thanks' };

function openPrinters(settings: Readonly<Record<string, string>> = SETTINGS) {
  const saved: unknown[] = [];
  let line = 'up';
  const { shop } = openPageShop({
    settings,
    answer: ({ method, data }) => {
      if (line === 'down') return offline;
      if (method === 'GET') return accepted({ data: Object.entries(settings).map(([name, value]) => ({ name, value })) });
      saved.push(data);
      return accepted();
    },
  });
  return { desk: createPrintersDesk(shop), shop, saved, cut: () => (line = 'down') };
}

test('each setting of this computer is stored at once, and goes back when it can’t be stored', () => {
  const { desk, shop } = openPrinters();
  desk.set({ numberOfCopies: 3 });
  const kept = ['AUTOPRINTRECEIPT', 'NUMBEROFCOPIES', 'RECEIPTWIDTH', 'AUTOPRINTSHIFTCLOSE', 'TEMPLATE_ID'];
  expect(kept.map((key) => shop.store.get(`RECEIPT.${key}`))).toEqual(['0', '3', '80mm', null, null]);
  desk.set({ receiptWidth: '58mm' });
  desk.set({ autoPrintShiftClose: false });
  desk.set({ templateId: 'invoice' });
  desk.set({ endLines: 2 });
  expect(kept.map((key) => shop.store.get(`RECEIPT.${key}`))).toEqual(['0', '3', '58mm', '0', 'invoice']);
  expect(desk.view()).toMatchObject({ endLines: 2, settings: { numberOfCopies: 3, receiptWidth: '58mm' } });

  shop.store.set = () => false;
  desk.set({ templateId: 'modern' });
  expect(desk.view()).toMatchObject({ settings: { templateId: 'invoice' }, outcome: { isSaved: false } });
});

test('the spacing can be tried first, is saved by its button, and stays typed when that fails', async () => {
  const { desk, saved, cut } = openPrinters();
  desk.typeMargin('paddingTop', '35');
  desk.settleMargins();
  expect(desk.view()).toMatchObject({ settings: { paddingTop: 20 }, margins: { paddingTop: '20' }, isSpacingChanged: true });
  desk.typeMargin('paddingTop', '2');
  expect(desk.view().isSpacingChanged).toBe(false);
  await desk.saveSpacing();
  expect(saved).toEqual([]);

  desk.tryLineSpacing(1.2);
  await desk.saveSpacing();
  expect(saved).toEqual([expect.objectContaining({ lineSpacing: 1.2, paddingTop: 2, footer: 'Thanks' })]);
  cut();
  desk.typeMargin('paddingLeft', '3.5');
  await desk.saveSpacing();
  expect(desk.view()).toMatchObject({
    settings: { paddingLeft: 3.5 },
    isSpacingChanged: true,
    isSaving: false,
    problem: { words: expect.stringContaining('needs the internet') },
  });
});

test.each([
  ['1', false],
  ['0', true],
])('whether the server can store the spacing (%s) decides if this computer keeps a copy: %s', async (onServer, isKeptHere) => {
  const { desk, shop } = openPrinters({ 'RECEIPT.LAYOUTINDB': onServer, 'RECEIPT.LAYOUTSAVED': onServer });
  desk.typeMargin('paddingTop', '4');
  await desk.saveSpacing();
  expect(shop.store.get('RECEIPT.PADDING_TOP')).toBe(isKeptHere ? '4' : null);
});

/** Opens the card at a program that gives these answers in turn. */
function openCard(...answers: readonly (JsonRecord | Promise<JsonRecord>)[]) {
  const asked: JsonRecord[] = [];
  const { shop } = openPageShop({
    bridge: {
      print: {
        printers: async () => [],
        print: async () => ({ ok: true, jobIds: [] }),
        onStatus: () => () => undefined,
        action: async (request) => answers[asked.push(request) - 1],
      },
    },
  });
  const bridge = shop.bridge();
  if (!bridge) throw new Error('No program');
  return { desk: createPrinterCardDesk(bridge), asked };
}

const STATUS = { ok: true, chosen: true, settings: { mode: 'os', deviceName: '', cut: true }, printers: [{ name: 'Star' }] };

test('choosing a printer keeps all other settings, and shows what the program has stored', async () => {
  const { desk, asked } = openCard(STATUS, { ok: true }, { ...STATUS, settings: { mode: 'os', deviceName: 'Star' } });
  desk.open();
  await expect.poll(() => desk.view().status).toEqual(STATUS);
  await desk.choose('os:Star');
  expect(asked[1]).toEqual({ action: 'settings:set', settings: { mode: 'os', deviceName: 'Star', cut: true } });
  expect(desk.view()).toMatchObject({
    busyWith: null,
    status: { settings: { deviceName: 'Star' } },
    note: { reply: { ok: true } },
  });
});

test('a refused choice says what is wrong with it', async () => {
  const { desk } = openCard({ ok: false, message: 'Not saved', problems: ['No such printer'] }, STATUS);
  await desk.choose('dialog');
  expect(desk.view().note?.reply.message).toBe('No such printer');
});

test('only one test of the printer runs at a time', async () => {
  let done: (reply: JsonRecord) => void = () => undefined;
  const { desk, asked } = openCard(new Promise<JsonRecord>((answer) => (done = answer)), { ok: true });
  const [print, drawer] = DESKTOP_PRINT_ACTIONS;
  if (!print || !drawer) throw new Error('Nothing to press');
  const printing = desk.press(print);
  await desk.press(drawer);
  expect([asked.length, desk.view().busyWith]).toEqual([1, 'test']);
  done({ ok: true });
  await printing;
  expect(desk.view().busyWith).toBeNull();
  await desk.openFile();
  expect(desk.view().note).toBeNull();
});
