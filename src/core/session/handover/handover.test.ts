import { randomBytes, randomUUID } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { BUSINESS, openTestShop, type TestShop } from '../../../../test/support/openTestShop.ts';
import { Entity } from '../../../contracts/entities.ts';
import { ADMIN_ROLE_ID, SessionState } from '../../../contracts/session.ts';
import { createDataCore } from '../../app/dataCore.ts';
import type { SessionCore } from '../sessionCore.ts';
import { createHandover, HANDOVER_TTL_MS, type Handover, UPLOAD_WAIT_MS } from './handover.ts';

let shop: TestShop;
let core: SessionCore;
let handover: Handover;
let logged: unknown[];

beforeEach(async () => {
  shop = await openTestShop();
  const apiOrigin = 'http://localhost:9'; // nobody answers there
  const profile = {
    name: 'dev',
    apiOrigin,
    apiBasePath: '',
    pushEnabled: true,
    allowedOrigins: [apiOrigin],
    userDataDir: '',
  } as const;
  core = createDataCore({ driver: shop.database.driver, profile, maintenanceThread: false });
  await core.session.signIn(
    {
      userId: 5,
      businessId: BUSINESS,
      orgKey: 'org',
      channelDeviceId: '',
      permissions: [],
      roleId: ADMIN_ROLE_ID,
      state: SessionState.Active,
    },
    'org|token',
  );
  logged = [];
  const { clock, timers } = shop.time;
  handover = createHandover({
    clock,
    randomBytes,
    sleep: (ms) => new Promise<void>((resolve) => timers.setTimeout(resolve, ms)),
    problems: {
      docOf: (_core, businessId) => ({ businessId, count: 1, items: [`of ${businessId}`], format: 'f' }),
      fileNameOf: (businessId, _now, prefix) => `${prefix}-${businessId}.json`,
    },
    log: (event, data) => logged.push([event, data]),
  });
});
afterEach(() => shop.close());

const payload = { amount: 5 };
const prepare = () => handover.prepareDiscard(core, { confirmed: true, allowed: true });
const tokenOf = (reply: ReturnType<typeof prepare>) => (reply.ok ? reply.token : reply.code);
const commit = (token: unknown, exportFile?: string) => handover.commitDiscard(core, { token, allowed: true, exportFile });
const unsent = () => shop.repositories.outbox.countUnsent();

it('shows the items that have not uploaded', () => {
  for (let bill = 0; bill < 3; bill += 1) shop.sell();
  shop.queue('Cash', 'Create', randomUUID(), payload);
  expect(handover.open('signOut', core, { canDiscard: true })).toEqual({
    id: expect.stringMatching(/^[0-9a-f]{32}$/),
    reason: 'signOut',
    step: 'choose',
    counts: { bills: 3, cashEntries: 1, others: 0, refused: 0, total: 4 },
    businessName: null,
    canDiscard: true,
    title: 'Items not uploaded',
    message: 'These items from this business have not uploaded yet.',
    lines: ['Bills: 3', 'Cash entries: 1'],
    discardLabel: 'Discard and sign out',
  });
  expect(handover.open('businessSwitch', core, { canDiscard: true })).toMatchObject({
    canDiscard: false,
    message: expect.stringMatching(/^4 items of this business/),
  });
  const { userName, lines } = handover.open('accountSwitch', core);
  expect([userName, lines]).toEqual([undefined, ['Bills: 3', 'Cash entries: 1']]);
  core.repos.kv.set('worker.userName', 'Ravi');
  expect(handover.open('accountSwitch', core)).toMatchObject({
    userName: 'Ravi',
    lines: ['Bills: 3 · Ravi', 'Cash entries: 1 · Ravi'],
  });
  expect(handover.open('accountSwitch', core).message).toBe(
    'This computer has items from another business that have not uploaded yet.',
  );
  handover.setStep('signInAsOwner');
  expect(handover.state(core)?.message).toMatch(/^To upload the items of another business, sign in/);
});

it('waits for an upload for twenty seconds at most', async () => {
  shop.sell();
  const slow: SessionCore = { ...core, services: { ...core.services, syncNow: () => new Promise(() => {}) } };
  const upload = handover.uploadTry(slow);
  await shop.time.advance(UPLOAD_WAIT_MS - 1);
  await expect(Promise.race([upload, 'waiting'])).resolves.toBe('waiting');
  await shop.time.advance(1);
  expect(await upload).toBe(1);
  const failing = { ...core, services: { ...core.services, syncNow: () => Promise.reject(new Error('no')) } };
  expect(await handover.uploadTry(failing)).toBe(1);
  core.session.lost('401');
  expect(await handover.uploadTry(slow)).toBe(1);
});

it('expires after ten minutes, even when the computer’s clock is changed', async () => {
  shop.sell();
  handover.open('signOut', core, { canDiscard: true });
  const token = tokenOf(prepare());
  shop.time.setWall(shop.time.clock.now() + HANDOVER_TTL_MS);
  expect(handover.state(core)).not.toBeNull();
  await shop.time.advance(HANDOVER_TTL_MS);
  expect([handover.state(core), handover.current(), handover.matches()]).toEqual([null, null, false]);
  expect([commit(token), prepare()]).toEqual([
    { ok: false, code: 'BAD_TOKEN' },
    { ok: false, code: 'NO_HANDOVER' },
  ]);
});

it('exports the items of several businesses into one file', () => {
  expect(handover.exportDoc(core)).toEqual({ ok: false, code: 'NO_ROWS' });
  for (const businessId of [2, BUSINESS]) {
    const row = { entityType: 'Cash', op: 'Create', payloadJson: '{}', userId: 5, createdAt: 1 } as const;
    shop.repositories.outbox.insertIgnore({ ...row, entityUuid: randomUUID(), businessId });
  }
  expect(handover.exportDoc(core)).toEqual({
    ok: true,
    doc: { format: 'f', businessId: null, businessIds: [2, BUSINESS], count: 2, items: ['of 2', `of ${BUSINESS}`] },
    fileName: 'unsent-items-2.json',
    count: 2,
  });
  handover.open('signOut', core, { canDiscard: true });
  expect(prepare()).toEqual({ ok: false, code: 'NOT_ALLOWED' });
});

describe('a discard', () => {
  beforeEach(() => {
    shop.sell({ uuid: 'bill' });
    handover.open('signOut', core, { canDiscard: true });
  });

  it('needs a confirmation, a permission and no running upload', () => {
    expect(handover.prepareDiscard(core, { confirmed: false, allowed: true })).toEqual({ ok: false, code: 'NOT_CONFIRMED' });
    expect(handover.prepareDiscard(core, { confirmed: true, allowed: false })).toEqual({ ok: false, code: 'NOT_ALLOWED' });
    shop.repositories.outbox.markInFlight(shop.repositories.outbox.listOpen()[0]!.id);
    expect(prepare()).toEqual({ ok: false, code: 'UPLOAD_RUNNING' });
  });

  it('invalidates its token after one try, even with a wrong one', () => {
    const token = tokenOf(prepare());
    expect([commit('wrong'), commit(token), unsent()]).toEqual([
      { ok: false, code: 'BAD_TOKEN' },
      { ok: false, code: 'BAD_TOKEN' },
      1,
    ]);
    expect(handover.commitDiscard(core, { token: tokenOf(prepare()), allowed: false })).toEqual({
      ok: false,
      code: 'NOT_ALLOWED',
    });
  });

  it('deletes nothing when the unsent items have changed since it was prepared', () => {
    const { outbox } = shop.repositories;
    const changes = [
      () => shop.sell(),
      () => outbox.markInFlight(outbox.listOpen()[0]!.id, 77),
      () =>
        outbox.markRetry(
          outbox.listOpen()[0]!.id,
          { attempts: 1, failures: 0, refusals: 0, nextAttemptAt: 0, lastError: null },
          78,
        ),
      () => void shop.deliver('bill'),
    ];
    for (const change of changes) {
      const token = tokenOf(prepare());
      change();
      const before = unsent();
      expect([commit(token), unsent()]).toEqual([{ ok: false, code: 'CHANGED' }, before]);
      const sending = outbox.listOpen().find(({ status }) => status === 'InFlight');
      if (sending) outbox.markRetry(sending.id, { attempts: 1, failures: 0, refusals: 0, nextAttemptAt: 0, lastError: null });
    }
    expect(commit(tokenOf(prepare()))).toMatchObject({ ok: true });
  });

  it('removes unsent customers, shifts and payments from this computer, but no bills and no records that the server knows', () => {
    const { entities, outbox, audit } = shop.repositories;
    const put = (entity: Entity, uuid: string) => entities.putLocal(entity, uuid, { uuid }, { businessId: BUSINESS });
    const added = [
      [Entity.Customer, 'Customer', 'new-customer'],
      [Entity.Shift, 'Shift', 'new-shift'],
      [Entity.LedgerEntry, 'Ledger', 'new-entry'],
      [Entity.CashTxn, 'Cash', 'new-cash'],
    ] as const;
    for (const [entity, type, uuid] of added) {
      put(entity, uuid);
      shop.queue(type, 'Create', uuid, payload);
    }
    const known = shop.addCustomer();
    entities.upsertFromServer(Entity.Customer, { uuid: known, serverId: 9, businessId: BUSINESS, json: {} });
    shop.queue('Customer', 'Update', known, payload);
    entities.upsertFromServer(Entity.CashTxn, { uuid: 'cash', serverId: 8, businessId: BUSINESS, json: {} });
    shop.queue('Cash', 'Create', 'cash', payload);
    outbox.markConflict(outbox.rowsOfEntity('new-cash')[0]!.id, { kind: 'Validation', message: 'no' });

    const prepared = prepare();
    expect(prepared).toMatchObject({ ok: true, fileName: `unsent-items-${BUSINESS}.json` });
    expect(commit(tokenOf(prepared), 'copy.json')).toEqual({ ok: true, discarded: 7 });
    expect([unsent(), outbox.listOpenConflicts()]).toEqual([0, []]);
    const deleted = (entity: Entity, uuid: string) => entities.getByUuid(entity, uuid)?.deleted;
    expect(added.map(([entity, , uuid]) => deleted(entity, uuid))).toEqual([1, 1, 1, undefined]);
    expect([deleted(Entity.Customer, known), deleted(Entity.CashTxn, 'cash'), deleted(Entity.SalesOrder, 'bill')]).toEqual([
      0, 0, 0,
    ]);
    expect(audit.list()).toMatchObject([
      {
        action: 'outbox.discard',
        at: shop.time.clock.now(),
        detail: { reason: 'signOut', businessIds: [BUSINESS], counts: { total: 7, refused: 1 }, export: 'copy.json' },
      },
    ]);
    expect(logged.at(-1)).toEqual(['handover-discarded', { reason: 'signOut', count: 7 }]);
  });
});
