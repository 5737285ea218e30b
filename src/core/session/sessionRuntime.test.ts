import fs from 'node:fs';
import { afterEach, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox.ts';
import { type Computer, type ComputerOptions, openComputer } from '../../../test/support/openComputer.ts';
import { TIME_ZONE_KEY } from '../../rules/session/businessDate.ts';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { accountPaths, readLastAccount } from './accounts/accountKeyring.ts';
import { hashPin, WEB_PIN_STORE_KEY } from './pinGuard.ts';

const RAVI = 'ravi@banyan.example';

let cloud: Sandbox;
let computer: Computer;
let failure: Error | undefined;
const backups: object[] = [];

const options: ComputerOptions = {
  failToOpen: () => failure,
  core: {
    async backupBeforeExit(wish = {}) {
      backups.push(wish);
      return { ok: true };
    },
  },
};
beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
  return () => cloud.stop();
});
beforeEach(async () => {
  failure = undefined;
  computer = await openComputer(cloud, options);
});
afterEach(() => computer.close());

const filesOf = (accountId: string) => fs.readdirSync(accountPaths(computer.dataDir, accountId).dir).sort();
const lastAccount = () => readLastAccount(fs, computer.dataDir) ?? '';

it('answers every call while no account is open', async () => {
  expect(await computer.runtime.start()).toEqual({ restored: false, reason: 'NONE' });
  const answers: Record<string, unknown> = {
    syncNow: { started: false },
    info: { version: '1.2.3', profile: 'dev', apiOrigin: cloud.origin, pushEnabled: true, signedIn: false },
    kvLoad: {},
    unsentCount: 0,
    whenIdle: { idle: true },
    activity: true,
    backupBeforeExit: { ok: false, skipped: 'none' },
    pinStatus: { enabled: false, locked: false, lockedOut: false, remainingMs: 0 },
    pinLock: { locked: false },
    pinUnlock: 'noPin',
    sessionInfo: { signedIn: false, state: null, accountOpen: false, pin: { enabled: false, locked: false } },
    startFresh: { ok: false, reason: 'NOT_CONFIRMED' },
    handoverState: null,
    handoverUpload: expect.objectContaining({ ok: false, error: expect.objectContaining({ code: 'NO_HANDOVER' }) }),
    handoverCancel: { ok: true },
    handoverExport: { ok: false, code: 'NO_ROWS' },
    handoverDiscardPrepare: { ok: false, code: 'NO_HANDOVER' },
    handoverDiscardCommit: { ok: false, code: 'NO_HANDOVER' },
    closeCheck: { unsent: 0, message: null },
  };
  for (const [name, answer] of Object.entries(answers)) expect([name, await computer.call(name)]).toEqual([name, answer]);
  expect(await computer.ask('POST', '/v1/account/Signout', {})).toMatchObject({ ok: true, meta: { source: 'local' } });
  expect(computer.said.filter(([kind]) => kind === 'event')).toEqual([]);
});

it('lets the backup before the exit take a minute at most', async () => {
  await computer.signIn(RAVI);
  for (const deadlineMs of [90_000, 5_000, 0, -1, 'soon']) await computer.call('backupBeforeExit', { deadlineMs });
  expect(backups).toEqual([{ deadlineMs: 60_000 }, { deadlineMs: 5_000 }, {}, {}, {}]);
});

it('gives no data while the PIN lock is on, and a sign-in opens it', async () => {
  await computer.signIn(RAVI);
  const pins = { 2: await hashPin('2468', Buffer.from('salt')) };
  await computer.call('kvWrite', { set: { [WEB_PIN_STORE_KEY.slice(3)]: JSON.stringify({ pins }) } });
  expect(await computer.call('pinLock')).toEqual({ locked: true });
  for (const [method, url] of [
    ['GET', '/v3/Customer/list'],
    ['POST', '/v1/Business/Switch'],
    ['POST', '/v1/account/Register/business'],
    ['GET', '/v3/Nothing'],
  ] as const) {
    expect(await computer.ask(method, url)).toMatchObject({
      ok: false,
      error: { code: 'PIN_LOCKED', message: 'Unlock with your PIN first.' },
    });
  }
  expect(await computer.ask('GET', '/v1/list/Country')).toMatchObject({ ok: true });
  expect(await computer.call('pinUnlock', { pin: '1111' })).toEqual({ wrong: 2 });
  expect(await computer.signIn(RAVI)).toMatchObject({ ok: true });
  expect(await computer.ask('GET', '/v3/Customer/list')).toMatchObject({ ok: true });
});

describe('a last account that does not open', () => {
  beforeEach(async () => {
    await computer.signIn(RAVI);
    await computer.call('kvWrite', { set: { note: 'kept' } });
  });

  it('is kept when its key is lost, and a new one is created beside it once the user confirms', async () => {
    const accountId = lastAccount();
    fs.truncateSync(accountPaths(computer.dataDir, accountId).keyFile, 0);
    await computer.restart();
    expect(computer.events('accountLocked')).toEqual([
      {
        accountId,
        message: expect.stringMatching(/^Local data locked/),
        keptAs: expect.stringMatching(/pos-local\.db\.locked-…$/),
      },
    ]);
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: false, error: { code: 'ACCOUNT_LOCKED' } });

    const before = filesOf(accountId);
    expect(await computer.call('startFresh', { accountId })).toEqual({ ok: false, reason: 'NOT_CONFIRMED' });
    expect(await computer.call('startFresh', { accountId: 'acct-other', confirmed: true })).toEqual({
      ok: false,
      reason: 'NOT_LOCKED',
    });
    expect(filesOf(accountId)).toEqual(before);
    expect(await computer.call('startFresh', { accountId, confirmed: true })).toEqual({ ok: true, kept: 3 });
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: true, meta: { accountChanged: true } });
    expect(await computer.call('kvLoad')).toEqual({});
    expect(filesOf(accountId).filter((name) => name.includes('.locked-'))).toEqual([
      expect.stringContaining('backups'), // they open with the old key alone
      expect.stringContaining('db-key.bin'),
      expect.stringContaining('pos-local.db'),
    ]);
    expect(await computer.call('startFresh', { accountId, confirmed: true })).toEqual({ ok: false, reason: 'NOT_LOCKED' });
  });

  it('can also be started afresh when its database file is damaged', async () => {
    const accountId = lastAccount();
    failure = Object.assign(new Error('file is not a database'), { code: 'SQLITE_NOTADB' });
    await computer.restart();
    expect(computer.events('accountLocked')).toMatchObject([{ accountId, message: expect.stringContaining('is damaged') }]);
    expect(await computer.call('startFresh', { accountId, confirmed: true })).toMatchObject({ ok: true });
    failure = undefined;
    expect(await computer.signIn(RAVI)).toMatchObject({ ok: true });
    expect(await computer.call('kvLoad')).toEqual({});
  });

  it.each(['UPDATE_MIGRATION_FAILED', 'DB_NEWER_THAN_APP'])('is reported at once after an update: %s', async (code) => {
    failure = Object.assign(new Error('in words'), { code });
    await computer.restart();
    expect(computer.events('dataProblem')).toEqual([{ reason: code, message: expect.any(String) }]);
    expect(computer.events('accountLocked')).toEqual([]);
  });
});

it('reports at once that another program holds the data, without offering a fresh start', async () => {
  await computer.signIn(RAVI);
  const { dbFile } = accountPaths(computer.dataDir, lastAccount());
  const key = computer.runtime.accounts.core()?.driver.maintenanceSpec();
  await computer.call('shutdown');
  const scanner = await openCipherSqlite(dbFile, Buffer.from(key?.kind === 'encrypted' ? key.keyHex : '', 'hex'));
  scanner.exec('PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE');
  await computer.restart();
  scanner.close();
  expect(computer.events('dataProblem')).toEqual([
    { reason: 'ACCOUNT_OPEN_FAILED', message: expect.stringContaining('start the app again in a few seconds') },
  ]);
  expect(computer.events('accountLocked')).toEqual([]);
});

describe('what the server says about the user', () => {
  const codes = () => computer.runtime.accounts.core()?.session.get()?.permissions;
  const permit = (functionCode: string) => cloud.steer('POST', '/permissions', { roleId: 2, functionCode });

  it('changes the session at once and for good, but not when it comes from the cache', async () => {
    await permit('ACCESS_POS,ACCESS_BILL_VIEW');
    await computer.signIn(RAVI);
    await permit('ACCESS_BILL_VIEW, access_pos');
    await computer.ask('GET', '/v1/Manage/MyPermissions');
    expect(codes()).toEqual(['ACCESS_POS', 'ACCESS_BILL_VIEW']);
    await permit('ACCESS_POS');
    await computer.ask('GET', '/v1/Manage/MyPermissions');
    await computer.restart();
    expect(codes()).toEqual(['ACCESS_POS']);

    computer.runtime.accounts.core()!.session.get()!.permissions = ['ACCESS_NEW'];
    await cloud.steer('POST', '/faults', { times: 0, do: { kind: 'status', http: 503, body: 'html' } });
    expect(await computer.ask('GET', '/v1/Manage/MyPermissions')).toMatchObject({ ok: true, meta: { stale: true } });
    await cloud.steer('DELETE', '/faults');
    expect(codes()).toEqual(['ACCESS_NEW']);
  });

  it("moves the till to the business's new time zone, and its bills to the new decimals", async () => {
    await computer.signIn(RAVI);
    const body = { timeZoneId: '73', decimalPlaces: 3 };
    await cloud.steer('POST', '/change', { method: 'PUT', path: '/v3/Manage/EditGeneralSetting', body });
    await computer.ask('GET', '/v1/Business/Setting');
    const core = computer.runtime.accounts.core();
    expect([core?.repos.kv.get(TIME_ZONE_KEY), core?.moneyDecimals()]).toEqual(['Asia/Riyadh', 3]);
  });
});
