import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import net from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { type PrinterHabits, startNetworkPrinter } from '../../../test/support/networkPrinter.ts';
import { type Counter, LASER, okReply, openCounter, popupOf, ROLL } from '../../../test/support/openPrinting.ts';
import { readPaper } from '../../../test/support/printerPaper.ts';
import { printWindowHtml, receiptElement, slipElement } from '../../../test/support/sampleReceipt.ts';
import type { PrintKind } from '../../contracts/desktopBridge.ts';
import { withAppTitle } from '../appDialogs.ts';

const receipt = printWindowHtml(receiptElement());
const HOUR_MS = 60 * 60_000;

async function startPrinter(habits?: PrinterHabits) {
  const printer = await startNetworkPrinter(habits);
  onTestFinished(printer.stop);
  return printer;
}

const states = ({ statuses }: Counter) =>
  statuses.map(({ id, state, reason }) => [id, state, ...(reason ? [reason] : [])].join(' '));

test('on a new computer the user chooses the printer before the first receipt, which then prints on it', async () => {
  const counter = openCounter();
  counter.desk.printers = [...'123456789'].map((name) => ({ name, displayName: name, isDefault: false }));
  counter.desk.answers.box.push(2);
  await Promise.all([1, 2].map(() => counter.bridge.adoptPrintWindow(popupOf(counter, receipt))));
  await counter.bridge.whenIdle();
  expect(counter.boxes()).toEqual([
    [
      'Which printer prints the receipts on this computer?',
      ...['Show the print dialog', ...'123456', 'Windows default printer', 'Ask me later'],
    ],
  ]);
  expect(counter.printed()).toEqual(['2', '2']);
  expect(JSON.parse(readFileSync(counter.settingsFile, 'utf8'))).toMatchObject({ mode: 'os', deviceName: '2' });
});

test('after the answer "later" the print dialog is used, and the question does not return in this run', async () => {
  const counter = openCounter();
  const print = async (kind: PrintKind, copies: number) => {
    await counter.bridge.print({ kind, html: receipt, copies });
    await counter.bridge.whenIdle();
    return [counter.boxes().length, counter.printed().length];
  };
  expect([await print('shift', 1), await print('receipt', 2)]).toEqual([
    [0, 1], // only a receipt is worth a question
    [1, 3],
  ]);
  expect(new Set(counter.printed())).toEqual(new Set(['dialog']));
  expect(counter.bridge.effective()).toMatchObject({ chosen: false, silent: false, raw: false });
  expect(() => readFileSync(counter.settingsFile)).toThrow('ENOENT');
});

test('a change to the settings file counts from the next print on, and without the file no printer is chosen', () => {
  const { bridge, settingsFile } = openCounter();
  expect(bridge.setSettings({ mode: 'dialog' })).toMatchObject({ ok: true, settings: { mode: 'dialog' } });
  writeFileSync(settingsFile, '{"mode": "tcp", "host": "192.168.1.50"}');
  expect(bridge.effective()).toMatchObject({ raw: true, chosen: true });
  rmSync(settingsFile);
  expect(bridge.effective()).toMatchObject({ raw: false, chosen: false });
});

test.each([
  [{ mode: 'os', deviceName: 'Roll 80' }, [LASER, ROLL], ['1 printed'], ['Roll 80']],
  [{ mode: 'os' }, [LASER], ['1 printed'], ['']],
  [{ mode: 'os', deviceName: 'roll 80' }, [LASER, ROLL], ['1 failed printer-not-found'], []],
  [{ mode: 'os' }, [], ['1 failed no-printer'], []],
  [{ mode: 'dialog' }, [], ['1 printed'], ['dialog']],
])(
  'a receipt with the settings %j prints, or fails when they name no usable printer',
  async (settings, printers, end, printed) => {
    const counter = openCounter();
    counter.desk.printers = printers;
    counter.bridge.setSettings(settings);
    await counter.bridge.print({ kind: 'receipt', html: receipt });
    await counter.bridge.whenIdle();
    expect(states(counter)).toEqual(['1 queued', '1 printing', ...end]);
    expect(counter.printed()).toEqual(printed);
  },
);

test.each([
  ['58mm', 48, { width: 58, margin: 0 }],
  ['80mm', 72, { width: 80, margin: 0 }],
  ['A4', 190, { width: 210, margin: 10 }],
])(
  'for a printer driver, a receipt on %s is laid out %d mm wide, as wide as it can be printed',
  async (paper, widthMm, sheet) => {
    const { bridge, desk } = openCounter();
    desk.printers = [LASER];
    bridge.setSettings({ mode: 'os', paper });
    await bridge.print({ kind: 'receipt', html: receipt });
    await bridge.whenIdle();
    const argsOf = (name: string) => desk.calls.find((call) => call.name === name)?.args ?? [];
    const [html, widthPx] = argsOf('printing.document');
    expect(Math.round((Number(widthPx) / 96) * 25.4)).toBe(widthMm);
    expect(String(html).includes(`width:${widthPx}px`)).toBe(paper !== 'A4'); // A4 takes the width of its window
    const { width, margin } = argsOf('printing.print')[2] as typeof sheet;
    expect({ width: Math.round(width), margin: Math.round(margin) }).toEqual(sheet);
  },
);

test('a print without a printer’s address fails at once, and an unknown error of the system is tried again', async () => {
  const counter = openCounter();
  writeFileSync(counter.settingsFile, '{"mode": "tcp"}');
  await counter.bridge.print({ kind: 'receipt', html: receipt });
  await counter.bridge.whenIdle();
  expect(states(counter).at(-1)).toBe('1 failed not-configured');
  counter.bridge.setSettings({ mode: 'os' });
  counter.desk.answers.print.push('The lid is open.', 'cancelled', 'invalid device', 'no answer');
  await counter.bridge.print({ kind: 'label', html: receipt, copies: 3 });
  await counter.time.advance(500);
  await counter.bridge.whenIdle();
  expect(states(counter).slice(3)).toEqual([
    '2 queued',
    '3 queued',
    '4 queued',
    '2 printing',
    '2 printing',
    '2 failed cancelled',
    '3 printing',
    '3 failed printer-not-found',
    '4 printing',
    '4 failed timeout', // it may still be printed
  ]);
});

test('print failures show one notice at a time, in the language of the screen, which can print again', async () => {
  const pressed = Promise.withResolvers<void>();
  const counter = openCounter({
    getKv: () => ({ posLanguage: 'hi-IN' }),
    over: ({ dialogs }) => ({
      dialogs: {
        ...withAppTitle(dialogs),
        async box(...args) {
          const answer = await dialogs.box(...args);
          await pressed.promise;
          return answer;
        },
      },
    }),
  });
  const { bridge, desk, statuses, time } = counter;
  desk.answers.box.push(1);
  bridge.setSettings({ mode: 'os', deviceName: 'Gone' });
  await bridge.print({ kind: 'receipt', html: receipt, copies: 2 });
  await bridge.whenIdle();
  expect(counter.boxes()).toEqual([Array(3).fill(expect.stringMatching(/[\u0900-\u097f]/))]);
  expect(statuses.at(-1)).toMatchObject({
    message: 'The printer was not found. The bill is saved. Check the printer is on and connected, then Reprint.',
    canReprint: true,
  });

  bridge.setSettings({ mode: 'os' });
  pressed.resolve();
  await time.advance(0);
  await bridge.whenIdle();
  expect(states(counter).slice(-3)).toEqual(['3 queued', '3 printing', '3 printed']);
});

test('after printing has closed, a job is cancelled without a message', async () => {
  const counter = openCounter();
  counter.bridge.setSettings({ mode: 'os' });
  counter.bridge.close();
  expect(await counter.bridge.print({ kind: 'receipt', html: receipt })).toEqual({ ok: true, jobIds: [1] });
  expect([states(counter), counter.boxes()]).toEqual([['1 failed cancelled'], []]);
});

test.each<[PrintKind, number | undefined, string[]]>([
  ['receipt', 7, Array(5).fill('receipt')],
  ['label', 0, ['dialog']],
  ['shift', undefined, ['shift']],
])('a page asks for prints of the kind %s in %s copies, and gets one to five', async (kind, copies, kinds) => {
  const counter = openCounter();
  counter.bridge.setSettings({ mode: 'os' });
  const job = { kind, html: receipt, deviceName: 'Other', silent: false, ...(copies === undefined ? {} : { copies }) };
  expect(await counter.bridge.print(job)).toEqual({ ok: true, jobIds: kinds.map((_, n) => n + 1) });
  await counter.bridge.whenIdle();
  expect(counter.statuses.filter(({ state }) => state === 'printed').map((status) => status.kind)).toEqual(kinds);
  expect(new Set(counter.printed())).toEqual(new Set(['']));
});

test('for an hour after a bill anybody may print a receipt, and later only users who may reprint', async () => {
  let reply = okReply({ code: '0', allowed: false });
  const counter = openCounter({ answer: () => reply });
  const { bridge, time } = counter;
  bridge.setSettings({ mode: 'os' });
  const print = () => bridge.print({ kind: 'receipt', html: receipt });
  const adopt = (html = receipt) => bridge.adoptPrintWindow(popupOf(counter, html));
  expect(await print()).toMatchObject({ ok: false, code: 'NO_PERMISSION' }); // no bill in this run yet

  bridge.afterRequest({ method: 'POST', url: '/v3/Sales/Order/Refund?x=1', data: {} }, okReply({ code: '0' }));
  time.setWall(0); // the computer's clock must not matter
  await time.advance(HOUR_MS);
  counter.asked.length = 0;
  expect([await print(), await adopt(), counter.asked]).toEqual([{ ok: true, jobIds: [1] }, 'queued', []]);

  await time.advance(1);
  expect([await print(), await adopt(), await adopt(printWindowHtml(slipElement))]).toEqual([
    { ok: false, code: 'NO_PERMISSION', message: expect.stringContaining('do not have permission') },
    'refused',
    'queued', // a cash slip needs no permission
  ]);
  expect(counter.boxes()).toEqual([[expect.stringContaining('do not have permission'), 'Close']]);
  expect(counter.statuses.at(-2)).toMatchObject({
    id: 0,
    state: 'skipped',
    reason: 'noPermission',
    auto: false,
    canReprint: false,
  });
  reply = { ok: false, error: { message: 'locked', type: 'AUTH_FAILED', errorList: null, code: 'PIN_LOCKED' } };
  expect(await print()).toMatchObject({ ok: false });
  reply = okReply({ code: '0', allowed: true });
  expect(await print()).toMatchObject({ ok: true });
});

test('an attempt whose layout took too long does not send its receipt after the next attempt', async () => {
  const printer = await startPrinter();
  const drawn = Promise.withResolvers<void>();
  let layouts = 0;
  let calls = 0;
  const connect = ((...args: Parameters<typeof net.connect>) => {
    calls += 1;
    return net.connect(...args);
  }) as typeof net.connect;
  const { bridge, time, ...counter } = openCounter({
    net: { connect },
    over: (desk) => ({
      platform: {
        ...desk,
        printing: {
          ...desk.printing,
          async document(...args) {
            const document = await desk.printing.document(...args);
            layouts += 1;
            if (layouts > 1) return document;
            return { ...document, capture: async (part) => drawn.promise.then(() => document.capture(part)) };
          },
        },
      },
    }),
  });
  bridge.setSettings({ mode: 'tcp', host: printer.host, port: printer.port, drawerConnected: true });
  await bridge.print({ kind: 'receipt', html: receipt, drawer: true });
  await time.advance(15_500);
  expect(readPaper(await printer.whole(1)).events).toEqual(['picture', 'feed 3', 'cut', 'drawer 0 25 250']);
  drawn.resolve();
  await bridge.whenIdle();
  await time.advance(0);
  expect(calls).toBe(1);
  expect(counter.statuses.map(({ state }) => state)).toEqual(['queued', 'printing', 'printing', 'printed']);
});

test('a receipt is sent only once to a slow network printer', async () => {
  const printer = await startPrinter();
  const sending = Promise.withResolvers<void>();
  const after = (ms: number) => new Promise<void>((done) => counter.time.timers.setTimeout(done, ms));
  const connect = ((...args: Parameters<typeof net.connect>) => {
    const socket = net.connect(...args);
    const end = socket.end.bind(socket);
    socket.end = ((bytes: Uint8Array) => {
      after(3_000).then(() => end(bytes));
      sending.resolve();
    }) as typeof socket.end;
    return socket;
  }) as typeof net.connect;
  const counter: Counter = openCounter({
    net: { connect },
    over: (desk) => {
      const document: typeof desk.printing.document = async (...args) => {
        const made = await desk.printing.document(...args);
        return { ...made, capture: async (part) => after(14_000).then(() => made.capture(part)) };
      };
      return { platform: { ...desk, printing: { ...desk.printing, document } } };
    },
  });
  counter.bridge.setSettings({ mode: 'tcp', host: printer.host, port: printer.port });
  await counter.bridge.print({ kind: 'receipt', html: receipt });
  await counter.time.advance(14_000);
  await sending.promise;
  await counter.time.advance(3_000);
  await counter.bridge.whenIdle();
  expect([printer.jobs().length, states(counter)]).toEqual([1, ['1 queued', '1 printing', '1 printed']]);
});

test.each(['os', 'dialog'])('a print that takes the system a long time (%s) is not started again', async (mode) => {
  const after = (ms: number) => new Promise<void>((done) => counter.time.timers.setTimeout(done, ms));
  const counter: Counter = openCounter({
    over: (desk) => {
      const { print, dialog } = desk.printing;
      const slow: Pick<typeof desk.printing, 'print' | 'dialog'> = {
        print: async (...args) => after(50_000).then(() => print(...args)),
        dialog: async (html) => after(50_000).then(() => dialog(html)),
      };
      return { platform: { ...desk, printing: { ...desk.printing, ...slow } } };
    },
  });
  counter.bridge.setSettings({ mode });
  await counter.bridge.print({ kind: 'receipt', html: receipt });
  await counter.time.advance(50_000);
  await counter.bridge.whenIdle();
  expect([counter.printed().length, states(counter)]).toEqual([1, ['1 queued', '1 printing', '1 printed']]);
});

test('a receipt has its blank end lines once, whether the page has drawn them or not', async () => {
  const printer = await startPrinter();
  const counter = openCounter();
  const { bridge } = counter;
  counter.kept['printer.extraEndLines'] = '2';
  async function printBoth(settings: object): Promise<void> {
    expect(bridge.setSettings(settings)).toMatchObject({ ok: true });
    await bridge.print({ kind: 'receipt', html: receipt, drawer: true });
    await bridge.adoptPrintWindow(popupOf(counter, printWindowHtml(receiptElement(), '80mm', 2)));
    await bridge.whenIdle();
  }
  await printBoth({ mode: 'tcp', host: printer.host, port: printer.port, cut: false }); // and without a drawer
  const jobs = await Promise.all([1, 2].map(printer.whole));
  expect(jobs.map((bytes) => readPaper(bytes).events)).toEqual(Array(2).fill(['picture', 'feed 5']));

  counter.desk.calls.length = 0;
  await printBoth({ mode: 'os' });
  const documents = counter.desk.calls.filter(({ name }) => name === 'printing.document').map(({ args }) => String(args[0]));
  expect(documents.map((html) => html.split('<div class="receipt-end-line">').length - 1)).toEqual([2, 2]);
  expect(counter.desk.calls.filter(({ name }) => name === 'document.close').length).toBe(2); // none stays in memory
});
