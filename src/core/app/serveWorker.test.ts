// How the updates of the program meet the data worker; its other work is tested in a real thread.

import { once } from 'node:events';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { MessageChannel } from 'node:worker_threads';
import { expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import type { ErrorReply } from '../../contracts/requests.ts';
import { noteLoss } from '../quietly.ts';
import { createRpcClient, RpcEvent } from '../rpc.ts';
import { serveWorker, type WorkerInitMessage } from './serveWorker.ts';
import type { AutoUpdateDeps, PrepareInstallDeps, UpdateServices } from './updateServices.ts';

it('lets the update service refuse a new bill, and stops that service at the shutdown', async () => {
  const dir = fs.mkdtempSync(join(tmpdir(), 'worker-'));
  const steps: string[] = [];
  const tooOld: ErrorReply = {
    ok: false,
    error: { message: 'old', type: 'BUSINESS_ERROR', errorList: null, code: 'UPDATE_REQUIRED' },
  };
  let given: AutoUpdateDeps | undefined;
  let prepared: PrepareInstallDeps | undefined;
  const updates: UpdateServices = {
    createUpdateCheck: () => ({
      status: () => ({ currentVersion: '1.0.0', minimumVersion: '1.1.0' }),
      checkNow: async () => ({ checked: false, status: null }),
      whatsNew: () => null,
      markWhatsNewSeen: () => {},
      start: () => steps.push('check starts'),
      stop: () => steps.push('check ends'),
    }),
    createAutoUpdate(deps) {
      given = deps;
      return {
        status: () => 'idle',
        run: async ({ manual }) => `ran ${manual}`,
        ready: () => null,
        newBillRefusal: (request, online) => (!online && JSON.stringify(request).includes('Create') ? tooOld : null),
        start: () => steps.push('auto starts'),
        stop: () => steps.push('auto ends'),
      };
    },
    async prepareInstall(deps) {
      prepared = deps;
      return { ok: true };
    },
  };

  const parent = new MessageChannel();
  const calls = new MessageChannel();
  const { clock, timers } = createManualTime();
  serveWorker(parent.port2, { clock, timers, updates });
  const origin = 'http://localhost:5164';
  const init: WorkerInitMessage = {
    type: 'init',
    port: calls.port2,
    profile: { name: 'dev', apiOrigin: origin, apiBasePath: '', pushEnabled: false, allowedOrigins: [origin] },
    dataDir: join(dir, 'data'),
    deviceKeyHex: 'ab'.repeat(32),
    version: '1.0.0',
  };
  parent.port1.postMessage(init, [calls.port2]);
  expect((await once(parent.port1, 'message'))[0]).toEqual({ type: 'ready' });
  const lines: unknown[] = [];
  const rpc = createRpcClient(calls.port1, { onEvent: (type, payload) => type === RpcEvent.Log && lines.push(payload) });

  const ask = (url: string) => rpc.call('request', { req: { method: 'POST', url } });
  expect(await ask('/v3/Sales/Order/Create')).toEqual(tooOld);
  expect(await ask('/v3/Sales/Order/Refund')).toMatchObject({ ok: false, error: { code: expect.not.stringMatching('UPDATE') } });
  expect(await rpc.call('updateAutoRun')).toBe('ran true');
  expect(await rpc.call('updateAutoPrepare', { version: '1'.repeat(99) })).toEqual({ ok: true });
  expect(prepared).toMatchObject({ core: null, version: '1'.repeat(40) });
  expect([given?.apiMinimum(), given?.isOnline(), given?.isPaused(), given?.dir]).toEqual([
    '1.1.0',
    false,
    false,
    join(dir, 'updates'),
  ]);
  noteLoss(Object.assign(new Error('words'), { code: 'SQLITE_FULL' }));
  expect(await rpc.call('shutdown')).toEqual({ closed: true });
  expect(lines).toContainEqual({
    event: 'error-passed-over',
    code: 'SQLITE_FULL',
    origin: expect.stringContaining('serveWorker'),
  });
  expect(steps).toEqual(['check starts', 'auto starts', 'check ends', 'auto ends']);

  parent.port1.close();
  calls.port1.close();
  fs.rmSync(dir, { recursive: true });
});
