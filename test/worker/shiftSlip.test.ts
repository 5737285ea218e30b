// The shift report when a register is closed: the main process asks a real data worker for the figures, and sends the close right after.

import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { DesktopRequest, RouterReply } from '../../src/contracts/requests.ts';
import { RpcType } from '../../src/core/rpc.ts';
import { utcStamp } from '../../src/rules/values.ts';
import { type NetworkPrinter, startNetworkPrinter } from '../support/networkPrinter.ts';
import { type Counter, openCounter } from '../support/openPrinting.ts';
import { readPaper } from '../support/printerPaper.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
let printer: NetworkPrinter;
beforeEach(async () => {
  till = await openWorkerTill();
  printer = await startNetworkPrinter();
  await till.signIn();
  await till.until(() => till.payloadsOf('pull').length > 0);
});
afterEach(async () => {
  await printer.stop();
  await till.close();
});

const forward = async (req: DesktopRequest) => (await till.call(RpcType.Request, { req, confirmed: false })) as RouterReply;

function openPrinter(): Counter {
  const counter = openCounter({ rpcCall: forward });
  counter.bridge.setSettings({ mode: 'tcp', host: printer.host, port: printer.port, printShiftReport: true });
  return counter;
}

/** Closes the register as the main process does at a page's request. */
async function close({ bridge }: Counter, uuid: string, cashOnEnd: number): Promise<unknown> {
  const request = { method: 'PUT', url: '/v3/Shift/Close', data: { uuid, cashOnEnd, closedDate: utcStamp(till.clock.now()) } };
  bridge.beforeRequest(request);
  return bridge.afterRequest(request, await forward(request));
}

const cutLine = async () => void (await till.cloud.steer('POST', '/faults', { do: { kind: 'offline' } }));
const uploaded = () => till.uploaded();
const offline = () => till.until(() => till.status()?.state === 'Offline');

it.each<[string, (() => Promise<void>)[], (() => Promise<void>)[]]>([
  ['with internet', [], [uploaded]],
  ['without', [cutLine], [offline]],
  ['when the line drops at that moment', [], [uploaded, cutLine]],
])('closing a register prints the shift report: %s', async (_when, beforeTrade, beforeClose) => {
  for (const step of beforeTrade) await step();
  const uuid = randomUUID();
  await till.ask('POST', '/v3/Shift/Create', { uuid, cashOnStart: 500, openedDate: utcStamp(till.clock.now()) });
  const bill = till.bill([['milk', 2]], { shiftUuid: uuid });
  await till.ask('POST', '/v3/Sales/Order/Create', bill);
  for (const step of beforeClose) await step();

  const counter = openPrinter();
  const expected = 500 + Number(bill.netPrice);
  expect(await close(counter, uuid, expected - 10)).toBe('shift');
  const texts = readPaper(await printer.whole(1)).lines.map(({ text }) => text.replace(/\s+/g, ' '));
  const counted = [`Expected cash ${expected.toFixed(2)}`, `Counted cash ${(expected - 10).toFixed(2)}`, 'Difference -10.00'];
  expect(texts).toEqual(expect.arrayContaining(counted));
  await counter.bridge.whenIdle();
  expect([printer.jobs().length, counter.boxes()]).toEqual([1, []]);
});
