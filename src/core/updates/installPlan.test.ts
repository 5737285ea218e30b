import { expect, it } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { openBillOf } from '../../rules/updates/openBill.ts';
import { type OpenAccount, prepareInstall } from './installPlan.ts';

it.each<[boolean, Record<string, string>]>([
  [false, {}],
  [false, { 'pos.cartDraft.biz.1': '{"items":[],"customer":{}}', 'heldOrders:1': '[{"items":[1]}]' }],
  [false, { 'pos.cartDraft.biz.1': 'null' }],
  [true, { 'pos.cartDraft.biz.1': '{"items":[]}', 'pos.cartDraft.biz.2': '{"items":[{}]}' }],
  [true, { 'pos.cartDraft.biz.1': '{"items":[' }],
])('the answer is %s to whether a bill is open in %o', (open, storage) => {
  expect(openBillOf(storage)).toBe(open);
});

function account(changes: Partial<OpenAccount> & { readonly unsent?: number[] } = {}) {
  const steps: string[] = [];
  const { unsent = [3, 1] } = changes;
  const core: OpenAccount = {
    saleBusy: () => false,
    services: {
      unsentCount: () => unsent.shift() ?? 0,
      async syncNow() {
        steps.push('upload');
      },
    },
    backup: {
      async whenIdle() {
        steps.push('other copy ends');
      },
      async beforeUpdate(version) {
        steps.push(`copy ${version}`);
        return { ok: true, file: 'copy.db' };
      },
    },
    ...changes,
  };
  return { core, steps };
}

it('before an install, waiting changes are uploaded and then the database is backed up', async () => {
  const { core, steps } = account();
  const install = { core, isOnline: () => true, version: '2.0.5' };
  expect(await prepareInstall(install)).toEqual({ ok: true, reason: null, unsent: 1, uploaded: true, backup: 'copy.db' });
  expect(steps).toEqual(['upload', 'other copy ends', 'copy 2.0.5']);

  const offline = account({ unsent: [3, 3] });
  expect(await prepareInstall({ ...install, core: offline.core, isOnline: () => false })).toMatchObject({
    ok: true,
    unsent: 3,
    uploaded: false,
  });
  expect(offline.steps).not.toContain('upload');
  expect(await prepareInstall({ ...install, core: null })).toMatchObject({ ok: true, unsent: 0, backup: null });
  expect(await prepareInstall({ ...install, core: account({ backup: null }).core })).toMatchObject({ ok: true, backup: null });
});

it('an install waits at most 20 seconds for the upload', async () => {
  const { timers, advance } = createManualTime();
  const services = { unsentCount: () => 2, syncNow: () => new Promise(() => {}) };
  let reply: unknown;
  prepareInstall({ core: account({ services }).core, isOnline: () => true, version: '2.0.5', timers }).then((answer) => {
    reply = answer;
  });
  await advance(19_999);
  expect(reply).toBeUndefined();
  await advance(1);
  expect(reply).toMatchObject({ ok: true, unsent: 2, uploaded: false, backup: 'copy.db' });
});

it.each<[string, Partial<OpenAccount>]>([
  ['bill-in-progress', { saleBusy: () => true }],
  ['backup-failed', { backup: { whenIdle: async () => {}, beforeUpdate: async () => ({ ok: false, skipped: 'space' }) } }],
  ['prepare-failed', { backup: { whenIdle: async () => {}, beforeUpdate: () => Promise.reject(new Error('closed')) } }],
])('an install is stopped with the reason %s', async (reason, changes) => {
  expect(await prepareInstall({ core: account(changes).core, isOnline: () => true })).toMatchObject({ ok: false, reason });
});
