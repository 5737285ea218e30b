import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import type { HttpClient } from '../net/httpClient.ts';
import { createDeviceServices, type DeviceServicesDeps, toMainUpdateStatus, toMainWhatsNew } from './deviceServices.ts';
import type { UpdateCheckDeps } from './updateServices.ts';

const API = 'http://localhost:5164';

let dataDir: string;
beforeEach(() => {
  dataDir = fs.mkdtempSync(join(tmpdir(), 'device-'));
});
afterEach(() => fs.rmSync(dataDir, { recursive: true, force: true }));

function services(deps: Partial<DeviceServicesDeps> = {}) {
  const emitted: unknown[] = [];
  const time = createManualTime();
  const made = createDeviceServices({
    profile: { name: 'dev', apiOrigin: API },
    dataDir,
    fs,
    version: '1.2.0',
    channel: 'stable',
    makeTransport: () => ({ send: async () => Promise.reject(new Error('no network here')) }),
    request: async () => ({ networkError: 'offline' }),
    isOnline: () => true,
    isBackingOff: () => false,
    language: () => 'en',
    emit: (type, payload) => emitted.push([type, payload]),
    log: () => {},
    timers: time.timers,
    now: time.clock.now,
    ...deps,
  });
  const handlers = made.handlers();
  return { ...made, emitted, call: async (type: string, payload?: unknown) => handlers[type]?.(payload) };
}

it('serves a picture only from the API or a listed origin, in a buffer of its own', async () => {
  const asked: string[] = [];
  const picture = Buffer.from('<svg/>'); // in a block that small buffers share
  const request: HttpClient = async ({ url }) => {
    asked.push(url);
    return { httpStatus: 200, headers: { 'content-type': 'image/svg+xml' }, bodyBytes: picture };
  };
  const { call } = services({ request, imageOrigins: ['http://localhost:9000', API] });
  const answer = await call('imageGet', { url: `${API}/images/tea.svg` });
  const { bytes } = answer as { bytes: Uint8Array };
  expect([Buffer.from(bytes).toString(), bytes.buffer.byteLength]).toEqual(['<svg/>', 6]);
  expect(await call('imageGet', { url: 'http://localhost:9000/logo.png' })).toMatchObject({ cachedAt: expect.any(Number) });
  for (const payload of [{ url: 'http://elsewhere.example/a.png' }, { url: 5 }, null]) {
    expect(await call('imageGet', payload)).toBeNull();
  }
  expect(asked).toEqual([`${API}/images/tea.svg`, 'http://localhost:9000/logo.png']);
});

it('tells the main process of a newer version', async () => {
  let given: UpdateCheckDeps | undefined;
  const status = { updateAvailable: true, latestVersion: '1.3.0', currentVersion: '1.2.0', checkedAt: 5, whatsNewPending: true };
  const steps: string[] = [];
  let checked = true;
  const { call, emitted } = services({
    createUpdateCheck(deps) {
      given = deps;
      return {
        status: () => status,
        async checkNow() {
          steps.push('checked');
          return { checked, status };
        },
        whatsNew: () => ({ note: { version: '1.2.0', title: 'New', items: ['Faster', 7] } }),
        markWhatsNewSeen: () => steps.push('seen'),
        start: () => {},
        stop: () => {},
      };
    },
  });
  const told = {
    available: true,
    version: '1.3.0',
    current: '1.2.0',
    mustUpdate: false,
    checkedAt: 5,
    downloadUrl: null,
    showWhatsNew: '1.2.0',
    blocksSelling: false,
  };
  expect([await call('updateGet'), await call('updateCheck')]).toEqual([told, told]);
  checked = false; // the cloud gave no answer
  expect([await call('updateGet'), await call('updateCheck')]).toEqual([told, null]);
  expect(await call('updateWhatsNew', { version: '9' })).toEqual({ version: '1.2.0', title: 'New', notes: ['Faster'] });
  expect(await call('updateSeen')).toEqual({ ok: true });
  expect(steps).toEqual(['checked', 'checked', 'seen']);
  given?.onStatus(status);
  expect(emitted).toEqual([['updateStatus', told]]);
});

it('returns null without an update status or a release note', async () => {
  expect(toMainUpdateStatus({ whatsNewPending: true, mustUpdate: 1 })).toMatchObject({ showWhatsNew: null, mustUpdate: false });
  expect([toMainUpdateStatus(null), toMainWhatsNew({ note: null }), toMainWhatsNew(undefined)]).toEqual([null, null, null]);
  const { call } = services();
  expect([await call('updateCheck'), await call('updateGet'), await call('updateWhatsNew')]).toEqual([null, null, null]);
});
