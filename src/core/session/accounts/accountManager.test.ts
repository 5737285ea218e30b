import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';
import { parse, recordsOf } from '../../../rules/values.ts';
import { createRepositories, type Repositories } from '../../db/repositories.ts';
import { openCipherSqlite } from '../../storage/cipherSqlite.ts';
import { migrate } from '../../storage/migrations.ts';
import { accountIdOf, accountPaths, createAccountKeyring } from './accountKeyring.ts';
import { type AccountManager, type AccountManagerDeps, type CoreLike, createAccountManager } from './accountManager.ts';
import { applyKvDelta } from './pageStorage.ts';

const identity = { profileName: 'uat', apiOrigin: 'https://api.example', orgKey: 'org' } as const;
const A = accountIdOf({ ...identity, userId: 1 });
const B = accountIdOf({ ...identity, userId: 2 });

interface TestCore extends CoreLike {
  readonly repos: Repositories;
  readonly accountId: string;
}

let dataDir: string;
/** What happened to cores and keys, in order. */
let steps: string[];
let told: unknown[];
let keys: Uint8Array[];
const managers: AccountManager<TestCore>[] = [];

beforeEach(() => {
  dataDir = fs.mkdtempSync(join(tmpdir(), 'accounts-'));
  steps = [];
  told = [];
  keys = [];
});
afterEach(async () => {
  for (const manager of managers.splice(0)) await manager.close();
  fs.rmSync(dataDir, { recursive: true, force: true });
});

const nameOf = (accountId: string) => (accountId === A ? 'A' : 'B');

function createCore({ driver, accountId }: { driver: StorageDriver; accountId: string }): TestCore {
  const repos = createRepositories(driver);
  return {
    accountId,
    repos,
    services: { kvWrite: (delta) => ({ touched: applyKvDelta(repos.kv, delta, (fn) => driver.transaction(fn)) }) },
    start: () => void steps.push(`start ${nameOf(accountId)}`),
    close: async () => {
      steps.push(`close ${nameOf(accountId)}`);
      driver.close();
    },
  };
}

async function openDriver(file: string, key: Uint8Array): Promise<StorageDriver> {
  keys.push(key);
  const driver = await openCipherSqlite(file, key);
  migrate(driver);
  return driver;
}

const deviceKey = randomBytes(32);

function manager(deps: Partial<AccountManagerDeps<TestCore>> = {}): AccountManager<TestCore> {
  const log = (event: string, data?: object) => void told.push([event, data]);
  const keyring = createAccountKeyring({ fs, randomBytes, deviceKey, dataDir });
  const made = createAccountManager({ dataDir, fs, keyring, openDriver, createCore, clock: { now: () => 5 }, log, ...deps });
  managers.push(made);
  return made;
}

async function opened(accounts: AccountManager<TestCore>, accountId: string): Promise<TestCore> {
  const result = await accounts.open(accountId);
  if (!result.ok) throw new Error(result.message);
  return result.core;
}

describe('opening', () => {
  it('gives each account an encrypted file of its own, and reopens the last account after a restart', async () => {
    const accounts = manager();
    expect(await accounts.restoreLast()).toEqual({ ok: false, reason: 'NONE', message: '' });
    (await opened(accounts, A)).repos.kv.set('ls:note', 'of A, the owner');
    (await opened(accounts, B)).repos.kv.set('ls:note', 'of B');
    expect(accounts.kvLoad()).toEqual({ note: 'of B' });
    expect(await accounts.open(B)).toMatchObject({ ok: true, changed: false, created: false });
    await accounts.close();

    for (const id of [A, B]) {
      const bytes = fs.readFileSync(accountPaths(dataDir, id).dbFile);
      expect(bytes.includes('SQLite format') || bytes.includes('of A, the owner')).toBe(false);
    }
    const restarted = manager();
    expect(await restarted.restoreLast()).toMatchObject({ ok: true, changed: true, created: false });
    expect(restarted.kvLoad()).toEqual({ note: 'of B' });
    expect((await opened(restarted, A)).repos.kv.get('ls:note')).toBe('of A, the owner');

    expect(keys.map((key) => key.every((byte) => byte === 0))).toEqual([true, true, true, true]);
    expect(JSON.stringify(told)).not.toMatch(/acct-/);
    expect(told.at(-1)).toEqual(['account-opened', { created: false, switched: true }]);
  });

  it('runs one at a time and starts the new core after the old one has closed', async () => {
    const accounts = manager();
    await Promise.all([accounts.open(A), accounts.open(B), accounts.open(A)]);
    expect(steps).toEqual(['start A', 'close A', 'start B', 'close B', 'start A']);
    expect(accounts.current()?.accountId).toBe(A);
  });

  it('goes on with the new account when the old one fails to close', async () => {
    const accounts = manager({
      createCore: (account) => {
        const core = createCore(account);
        const close = async () => {
          await core.close();
          if (account.accountId === A) throw Object.assign(new Error('disk'), { code: 'ENOSPC' });
        };
        return { ...core, close };
      },
    });
    await accounts.open(A);
    expect(await accounts.open(B)).toMatchObject({ ok: true, changed: true });
    expect(told).toContainEqual(['account-close-failed', { code: 'ENOSPC' }]);
    expect(accounts.core()?.accountId).toBe(B);
  });
});

describe('a refused open leaves the open account as it is', () => {
  const failing = (code: string) => async () => {
    throw Object.assign(new Error(`${code} in words`), { code });
  };
  const cases: [string, string, string][] = [
    ['DB_KEY_REJECTED', 'ACCOUNT_LOCKED', 'DB_KEY_REJECTED in words'],
    ['DB_BUSY', 'ACCOUNT_OPEN_FAILED', 'DB_BUSY in words'],
    ['UPDATE_MIGRATION_FAILED', 'UPDATE_MIGRATION_FAILED', 'UPDATE_MIGRATION_FAILED in words'],
    [
      'DB_NEWER_THAN_APP',
      'DB_NEWER_THAN_APP',
      'This shop data was made by a newer Zelmar POS. Install the newest version. Nothing was changed.',
    ],
    ['SQLITE_IOERR', 'ACCOUNT_OPEN_FAILED', 'Local data could not be opened. Nothing was deleted.'],
  ];
  it.each(cases)('for the failure %s', async (code, reason, message) => {
    const fail = failing(code);
    const accounts = manager({ openDriver: (file, key) => (file.includes(B) ? fail() : openDriver(file, key)) });
    await accounts.open(A);
    expect(await accounts.open(B)).toEqual({ ok: false, reason, message });
    expect(accounts.core()?.accountId).toBe(A);
    expect(steps).toEqual(['start A']);
    expect(told.at(-1)).toEqual(['account-open-failed', { code }]);
  });

  it('for a locked key', async () => {
    const accounts = manager();
    await accounts.open(B);
    await accounts.open(A);
    fs.truncateSync(accountPaths(dataDir, B).keyFile, 0);
    expect(await accounts.open(B)).toMatchObject({
      ok: false,
      reason: 'ACCOUNT_LOCKED',
      message: expect.stringContaining('locked'),
    });
    expect(accounts.core()?.accountId).toBe(A);
  });

  it('for a core that cannot be built, and closes its database', async () => {
    const drivers: StorageDriver[] = [];
    const accounts = manager({
      createCore: ({ driver }) => {
        drivers.push(driver);
        throw new Error('no core');
      },
    });
    expect(await accounts.open(A)).toMatchObject({ ok: false, reason: 'ACCOUNT_OPEN_FAILED' });
    expect(() => drivers[0]?.get('SELECT 1')).toThrow();
  });
});

describe('page storage', () => {
  it('waits in memory for the first account', async () => {
    const accounts = manager();
    (await opened(accounts, A)).repos.kv.set('worker.token', 'org|secret');
    await accounts.kvWrite({ set: { posLanguage: 'ar', posCardSize: 'big', note: 'kept' } });
    await accounts.close();

    const guest = manager();
    expect(await guest.kvWrite({ set: { posCardSize: 'small', draft: '1' } })).toEqual({ touched: 2 });
    await guest.kvWrite({ clear: true, remove: ['other'] });
    await guest.kvWrite({ set: { posLanguage: 'en' } });
    expect(guest.kvLoad()).toEqual({ posLanguage: 'en' });
    await guest.open(A);
    expect(guest.kvLoad()).toEqual({ posLanguage: 'en', note: 'kept' });
    // Flushed only once: values that an account gets later are not overwritten.
    await guest.kvWrite({ set: { posLanguage: 'hi' } });
    await guest.open(B);
    await guest.open(A);
    expect(guest.kvLoad()).toEqual({ posLanguage: 'hi', note: 'kept' });
  });

  it('takes the settings of the counter along to another account, and nothing else', async () => {
    const accounts = manager();
    (await opened(accounts, B)).repos.kv.set('ls:posLanguage', 'ar');
    const kv = (await opened(accounts, A)).repos.kv;
    kv.set('ls:posLanguage', 'en');
    kv.set('ls:BT_PRINTER_NAME', 'Kitchen');
    kv.set('ls:vqc_x', '1');
    kv.set('ls:heldOrders', '[…]');
    kv.set('ls:pos_pin_lock_v1', '{}');
    kv.set('worker.token', 'org|secret');
    await accounts.open(B);
    expect(accounts.kvLoad()).toEqual({ posLanguage: 'ar', BT_PRINTER_NAME: 'Kitchen', vqc_x: '1' });
    expect(accounts.core()?.repos.kv.get('worker.token')).toBeUndefined();
  });

  it('refuses a change that is not an object', async () => {
    const accounts = manager();
    await expect(accounts.kvWrite(null)).rejects.toThrow('kvWrite: delta must be an object');
    await accounts.open(A);
    await expect(accounts.kvWrite(null)).rejects.toThrow('kvWrite: delta must be an object');
  });
});

describe('open bills stay on the counter', () => {
  const HELD = 'heldOrders:101';
  const holdIds = (accounts: AccountManager<TestCore>) =>
    recordsOf(parse(accounts.kvLoad()[HELD])).map(({ holdId }) => Number(holdId));
  /** Stores values as a page does that shows the open account. */
  function keep(accounts: AccountManager<TestCore>, set: Readonly<Record<string, string>>) {
    accounts.pageFollows();
    return accounts.kvWrite({ set });
  }
  const hold = (accounts: AccountManager<TestCore>, ids: readonly number[]) =>
    keep(accounts, { [HELD]: JSON.stringify(ids.map((holdId) => ({ holdId }))) });

  /** Number of writes that still reach the disk before the power cut. */
  let power = Number.POSITIVE_INFINITY;
  function step<T>(act: () => T): T {
    if (power <= 0) throw new Error('no power');
    power -= 1;
    return act();
  }
  function onDisk(driver: StorageDriver): StorageDriver {
    let isInside = false;
    const commit = <T>(act: () => T): T => {
      if (isInside) return act();
      isInside = true;
      try {
        return step(act);
      } finally {
        isInside = false;
      }
    };
    return {
      ...driver,
      run: (sql, params) => commit(() => driver.run(sql, params)),
      transaction: (fn) => commit(() => driver.transaction(fn)),
    };
  }
  const files = {
    ...fs,
    writeFileSync: (...all: Parameters<typeof fs.writeFileSync>) => step(() => fs.writeFileSync(...all)),
    renameSync: (...all: Parameters<typeof fs.renameSync>) => step(() => fs.renameSync(...all)),
  };
  const mortal = () => manager({ fs: files, openDriver: async (file, key) => onDisk(await openDriver(file, key)) });

  it.each([0, 1, 2, 3, 4, 5, 6, 7, 8, 9])('each exactly once, even when the power fails after %i writes', async (steps) => {
    power = Number.POSITIVE_INFINITY;
    const before = mortal();
    await before.open(B);
    await hold(before, [3]);
    await before.open(A);
    await hold(before, [1, 2]);
    power = steps;
    await before.open(B, [101]);
    const isDone = power > 0;

    power = Number.POSITIVE_INFINITY;
    const after = mortal();
    await after.restoreLast();
    const [opened, other] = after.current()?.accountId === A ? [A, B] : [B, A];
    expect(holdIds(after)).toEqual(opened === A ? [1, 2] : [3, 1, 2]);
    if (isDone) expect(opened).toBe(B);
    await hold(
      after,
      holdIds(after).filter((id) => id !== 1),
    ); // bill 1 is paid
    for (const account of [other, opened, other]) {
      await after.open(account, [101]);
      expect(holdIds(after).sort()).toEqual([2, 3]);
    }
  });

  it('unless the next account lacks their shop, or they are in tabs and it has bills in tabs too', async () => {
    const accounts = manager();
    const tabs = (id: number, customer: string) => ({
      [`counterPosBillData:${id}`]: `{"1":{"items":[{"name":"${customer}"}]}}`,
      [`counterPosBillTabs:${id}`]: '[{"id":1}]',
    });
    await accounts.open(B);
    await keep(accounts, { ...tabs(101, 'of B'), 'counterPosBillData:103': '{"1":{"items":[]}}' });
    await accounts.open(A);
    await hold(accounts, [1]);
    await keep(accounts, { ...tabs(101, 'of A'), 'heldOrders:102': '[{"holdId":5}]', ...tabs(103, 'of A') });
    await accounts.open(B, [101, 103]);
    expect(accounts.kvLoad()).toEqual({ [HELD]: '[{"holdId":1}]', ...tabs(101, 'of B'), ...tabs(103, 'of A') });
    await accounts.open(A);
    expect(accounts.kvLoad()).toEqual({ ...tabs(101, 'of A'), 'heldOrders:102': '[{"holdId":5}]' });
  });

  it('with the previous account when the disk is full', async () => {
    const isFull = { now: false };
    const accounts = manager({
      async openDriver(file, key) {
        const driver = await openDriver(file, key);
        const run: StorageDriver['run'] = (sql, params) => {
          if (isFull.now && sql.startsWith('INSERT')) throw Object.assign(new Error('full'), { code: 'SQLITE_FULL' });
          return driver.run(sql, params);
        };
        return { ...driver, run };
      },
    });
    await accounts.open(A);
    await hold(accounts, [1]);
    isFull.now = true;
    expect(await accounts.open(B, [101])).toMatchObject({ ok: true });
    expect(told).toContainEqual(['counter-not-handed-over', { code: 'SQLITE_FULL' }]);
    expect(holdIds(accounts)).toEqual([]);
    isFull.now = false;
    await accounts.open(A, [101]);
    expect(holdIds(accounts)).toEqual([1]);
  });
});

it('counts the unsent rows, and returns the largest number when they cannot be counted', async () => {
  const accounts = manager();
  expect(accounts.unsent()).toBe(0);
  const { repos } = await opened(accounts, A);
  const customer = { entityType: 'Customer', entityUuid: 'c-1', op: 'Create', payloadJson: '{}', userId: 1 } as const;
  repos.outbox.insertIgnore({ ...customer, businessId: 101, createdAt: 1 });
  repos.outbox.insertIgnore({ ...customer, entityUuid: 'c-2', businessId: 102, createdAt: 1 });
  expect(accounts.unsent()).toBe(2);
  await accounts.core()?.close();
  expect(accounts.unsent()).toBe(Number.MAX_SAFE_INTEGER);
});

it('opens nothing after it was closed', async () => {
  const accounts = manager();
  await accounts.open(A);
  await accounts.close();
  expect(accounts.core()).toBeNull();
  expect(await accounts.open(A)).toEqual({ ok: false, reason: 'ACCOUNT_OPEN_FAILED', message: 'The app is closing.' });
  expect(await accounts.kvWrite({ set: { a: '1' } })).toEqual({ touched: 1 });
});
