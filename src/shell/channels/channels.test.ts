// Tests what the main process does around a page's messages; the way to the data worker is tested with the whole program.

import { beforeEach, expect, it } from 'vitest';
import { DesktopChannel, IpcChannel } from '../../contracts/channels.ts';
import { WorkerCallError } from '../../core/rpc.ts';
import { type FakePlatform, openFake, type PageWindow } from '../../platform/index.ts';
import type { MainPrinting } from '../mainPrinting.ts';
import { servePrintChannels } from './otherChannels.ts';
import { serveRequestChannel } from './requestChannel.ts';
import { createTrustedCalls } from './trustedCalls.ts';

let platform: FakePlatform;
let window: PageWindow;
let answer: () => unknown;
let steps: string[];
let printing: MainPrinting | null;

beforeEach(async () => {
  platform = openFake();
  window = await platform.windows.open({ url: 'app://zelmar/index.html', title: '', width: 1, height: 1 });
  steps = [];
  answer = () => ({ ok: true, data: { code: '0' } });
  printing = {
    registerIpc: () => {},
    printers: async () => [],
    print: () => Promise.reject(new Error('Out of paper')),
    adoptPrintWindow: async () => {},
    beforeRequest: () => {
      steps.push('before');
      throw new Error('no figures');
    },
    afterRequest: (_request, reply) => steps.push(reply.ok ? 'after' : `after ${reply.error.code}`),
    menuItems: () => [],
    whenIdle: async () => {},
    close: () => {},
  };
  const answerCalls = createTrustedCalls(platform.messages);
  serveRequestChannel({
    answerCalls,
    call: async () => {
      steps.push('worker');
      return answer();
    },
    storage: { accountLoaded: async () => void steps.push('storage') },
    dialogs: platform.dialogs,
    appWindow: () => window,
    exportDir: '',
    printing: () => printing,
    offerUpdate: async () => void steps.push('update'),
    rememberPayment: () => steps.push('payment'),
  });
  servePrintChannels({ answerCalls, printing: () => printing, systemPrinters: async () => platform.printers });
});

const ask = (method: string, url: string) => platform.fromPage(window, IpcChannel.DSK_REQUEST, { method, url, data: {} });
const print = (job: object) =>
  platform.fromPage(window, DesktopChannel.PRINT_JOB, { kind: 'label', html: '<p>Milk</p>', ...job });

it('closing a shift offers an update, and a failing print does not hold up the answer', async () => {
  expect(await ask('put', '/V3/Shift/CLOSE?x=1')).toMatchObject({ ok: true });
  expect(steps).toEqual(['before', 'worker', 'after', 'update', 'payment']);
});

it('when the worker dies during a request, the cashier is told to check the receipts', async () => {
  answer = () => {
    throw new WorkerCallError('Worker port closed', 'WORKER_CLOSED');
  };
  const error = {
    message: expect.stringContaining('Check Receipts'),
    type: 'BUSINESS_ERROR',
    errorList: null,
    code: 'WORKER_RESTARTING',
  };
  expect(await ask('POST', '/v3/Sales/Order/Create')).toEqual({ ok: false, error });
  expect(steps).toContain('after WORKER_RESTARTING');
  answer = () => {
    throw new WorkerCallError('Worker call timed out: request', 'WORKER_TIMEOUT');
  };
  await expect(ask('POST', '/v3/Sales/Order/Create')).rejects.toThrow('timed out');
});

it('an answer that opens another account waits until its storage is loaded', async () => {
  answer = () => ({ ok: true, data: {}, meta: { accountChanged: true } });
  await ask('POST', '/v1/account/logonE');
  expect(steps).toEqual(['before', 'worker', 'after', 'storage', 'payment']);
});

it('a print job that is refused, not ready or failed is answered with its own code', async () => {
  expect(await print({ copies: 6 })).toMatchObject({ code: 'PRINT_copies' });
  expect(await print({})).toEqual({ ok: false, code: 'PRINT_FAILED', message: 'Out of paper' });
  printing = null;
  expect(await print({})).toMatchObject({ code: 'PRINT_NOT_READY' });
  platform.printers.push({ name: 'Counter', displayName: 'Counter', isDefault: true });
  expect(await platform.fromPage(window, DesktopChannel.PRINT_PRINTERS, null)).toEqual(platform.printers);
});
