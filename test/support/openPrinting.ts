// All printing of a counter over a fake desktop layer: the test acts as its boxes, its printers and its data worker. Settings
// file, page storage, clock and network are as real as the test needs them.

import fs from 'node:fs';
import net from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { PrintJobStatus } from '../../src/contracts/printing.ts';
import type { DesktopRequest, RouterReply } from '../../src/contracts/requests.ts';
import { type FakePlatform, openFake, type PrintPopup } from '../../src/platform/index.ts';
import { withAppTitle } from '../../src/shell/appDialogs.ts';
import { createPrintBridge, type PrintBridge, type PrintBridgeOptions } from '../../src/shell/printing/printBridge.ts';
import { createManualTime, type ManualTime } from './manualTime.ts';

export interface Counter {
  readonly bridge: PrintBridge;
  readonly desk: FakePlatform;
  readonly time: ManualTime;
  readonly statuses: PrintJobStatus[];
  /** The storage of the pages. */
  readonly kept: Record<string, string>;
  /** The requests of printing to the data worker. */
  readonly asked: string[];
  readonly settingsFile: string;
  readonly folder: string;
  /** The number of documents for each printer, for the print dialog ("dialog") and for files ("pdf"). */
  printed(): string[];
  /** The boxes so far: message, then the buttons. */
  boxes(): string[][];
}

export interface CounterOptions extends Partial<PrintBridgeOptions> {
  /** Answers in place of the data worker. */
  readonly answer?: (request: DesktopRequest) => RouterReply;
  /** Options that replace those made from the fake desktop layer. */
  readonly over?: (desk: FakePlatform) => Partial<PrintBridgeOptions>;
}

export const okReply = (data: unknown): RouterReply => ({ ok: true, data });
export const LASER = { name: 'Laser', displayName: 'Laser', isDefault: true };
export const ROLL = { name: 'Roll 80', displayName: 'Roll 80', isDefault: false };

export function openCounter({ answer = () => okReply({ allowed: true }), over, ...options }: CounterOptions = {}): Counter {
  const folder = fs.mkdtempSync(join(tmpdir(), 'printing-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true, force: true }));
  const desk = openFake();
  desk.printers = [LASER, ROLL];
  const time = createManualTime();
  const statuses: PrintJobStatus[] = [];
  const kept: Record<string, string> = {};
  const asked: string[] = [];
  const bridge = createPrintBridge({
    platform: desk,
    dialogs: withAppTitle(desk.dialogs),
    userDataDir: folder,
    getKv: () => kept,
    async rpcCall(request) {
      asked.push(request.url);
      return answer(request);
    },
    getMainWindow: () => null,
    sendStatus: (status) => statuses.push(status),
    log: () => {},
    fs,
    net,
    clock: time.clock,
    timers: time.timers,
    firstPrintAsks: true,
    ...options,
    ...over?.(desk),
  });
  const argsOf = (name: string) => desk.calls.filter((call) => call.name === name).map(({ args }) => args);
  return {
    bridge,
    desk,
    time,
    statuses,
    kept,
    asked,
    settingsFile: join(folder, 'printer-settings.json'),
    folder,
    printed: () =>
      desk.calls.flatMap(({ name, args }) => {
        if (name === 'printing.print') return [String(args[1])];
        if (name === 'document.pdf') return ['pdf'];
        return name === 'printing.dialog' || name === 'popup.dialog' ? ['dialog'] : [];
      }),
    boxes: () =>
      argsOf('dialogs.box').map(([, o]) => [(o as { message: string }).message, ...(o as { buttons: string[] }).buttons]),
  };
}

/** A page's print window at the moment at which it calls `print`; with null it never does. */
export function popupOf(
  { desk }: Counter,
  html: string | null,
  title = 'Receipt',
): PrintPopup & { readonly gone: () => boolean } {
  let gone = false;
  return {
    async run() {
      if (html === null) throw new Error('no answer within 30000 ms');
      return { title, html };
    },
    async dialog() {
      desk.calls.push({ name: 'popup.dialog', args: [title] });
    },
    destroy() {
      gone = true;
    },
    gone: () => gone,
  };
}
