import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { scannedFiles } from '../../../../test/support/scannedFiles.ts';
import {
  type AccountIdentity,
  accountIdOf,
  accountPaths,
  createAccountKeyring,
  orgKeyFromToken,
  readLastAccount,
  writeLastAccount,
} from './accountKeyring.ts';

const ASHA: AccountIdentity = { profileName: 'uat', apiOrigin: 'https://api.example', orgKey: 'org-1', userId: 7 };
const A = accountIdOf(ASHA);
const B = accountIdOf({ ...ASHA, userId: 8 });
const DEVICE_KEY = randomBytes(32);

let dataDir: string;
let told: unknown[];

beforeEach(() => {
  dataDir = fs.mkdtempSync(join(tmpdir(), 'keyring-'));
  told = [];
});
afterEach(() => fs.rmSync(dataDir, { recursive: true, force: true }));

function keyring(deviceKey: Uint8Array = DEVICE_KEY) {
  return createAccountKeyring({ fs, randomBytes, deviceKey, dataDir, log: (event, data) => told.push(event, data) });
}

const keyOf = (accountId: string, ring = keyring()) => {
  const result = ring.load(accountId);
  return result.state === 'ready' ? Buffer.from(result.key).toString('hex') : result.reason;
};

describe('an account', () => {
  it('has a different id for each profile, server, organisation and user, which reveals none of them', () => {
    const others = [{ profileName: 'prod' as const }, { apiOrigin: 'https://api.example/x' }, { orgKey: 'org-2' }, { userId: 0 }];
    const ids = [A, ...others.map((change) => accountIdOf({ ...ASHA, ...change }))];
    expect(new Set(ids).size).toBe(5);
    expect(accountIdOf({ ...ASHA })).toBe(A);
    // Written out in full: if this id changed, no shop would find its data any more.
    expect(accountIdOf({ profileName: 'dev', apiOrigin: 'http://localhost:5164', orgKey: 'org', userId: 1 })).toBe(
      'acct-7ae04179c6cc7cb52c41e19cc088c020',
    );
    expect(() => accountIdOf({ ...ASHA, orgKey: '' })).toThrow('accountIdOf: orgKey and userId are required');
  });

  it('is looked for in its own folder only', () => {
    for (const id of ['../other', 'acct-1', `${A}/..`, A.toUpperCase()]) {
      expect(() => accountPaths(dataDir, id)).toThrow('accountPaths: bad account id');
    }
  });

  it.each([
    ['org_Key-1|x|y', 'org_Key-1'],
    ['no-separator', null],
    ['|x', null],
    ['a.b|x', null],
    [`${'a'.repeat(129)}|x`, null],
    [7, null],
  ])('with the token %s belongs to the organisation %s', (token, expected) => {
    expect(orgKeyFromToken(token)).toBe(expected);
  });
});

describe('an account key', () => {
  it('is created once and returned as a copy, even after the caller has wiped the device key', () => {
    const handed = Uint8Array.from(DEVICE_KEY);
    const ring = keyring(handed);
    handed.fill(0);
    const made = ring.load(A);
    expect(made).toMatchObject({ state: 'ready', created: true });
    const key = keyOf(A);
    expect(key).toMatch(/^[0-9a-f]{64}$/);
    if (made.state === 'ready') made.key.fill(0);
    expect(keyOf(A, ring)).toBe(key);
    expect(keyOf(B)).not.toBe(key);
    const { dir, keyFile } = accountPaths(dataDir, A);
    expect(fs.readdirSync(dir)).toEqual(['db-key.bin']);
    expect(fs.readFileSync(keyFile)).toHaveLength(64);
    expect(fs.readFileSync(keyFile, 'hex')).not.toContain(key);
    expect(JSON.stringify(told)).not.toContain(key);
  });

  it('is read as soon as a virus scanner releases its file', () => {
    const key = keyOf(A);
    const ring = createAccountKeyring({ fs: scannedFiles(), randomBytes, deviceKey: DEVICE_KEY, dataDir });
    expect(keyOf(A, ring)).toBe(key);
  });

  it('is flushed before it is moved into place', () => {
    const steps: unknown[] = [];
    const watched = {
      ...fs,
      writeFileSync: (...call: Parameters<typeof fs.writeFileSync>) => {
        steps.push([call[0], call[2]]);
        fs.writeFileSync(...call);
      },
      renameSync: (from: fs.PathLike, to: fs.PathLike) => {
        steps.push([from, to]);
        fs.renameSync(from, to);
      },
    };
    createAccountKeyring({ fs: watched, randomBytes, deviceKey: DEVICE_KEY, dataDir }).load(A);
    const { keyFile } = accountPaths(dataDir, A);
    expect(steps).toEqual([
      [`${keyFile}.tmp`, { mode: 0o600, flush: true }],
      [`${keyFile}.tmp`, keyFile],
    ]);
  });

  it.each<[string, (keyFile: string) => void, string]>([
    ['of another account', (file) => fs.copyFileSync(accountPaths(dataDir, B).keyFile, file), 'unwrap-failed'],
    [
      'with a byte changed',
      (file) =>
        fs.writeFileSync(
          file,
          fs.readFileSync(file).map((byte, at) => (at === 63 ? byte ^ 1 : byte)),
        ),
      'unwrap-failed',
    ],
    ['with another beginning', (file) => fs.writeFileSync(file, fs.readFileSync(file).fill(1, 0, 1)), 'unwrap-failed'],
    ['cut short', (file) => fs.truncateSync(file, 63), 'unwrap-failed'],
    ['left empty by a power cut', (file) => fs.truncateSync(file, 0), 'unwrap-failed'],
    [
      'that can not be read',
      (file) => {
        fs.rmSync(file);
        fs.mkdirSync(file);
      },
      'read-failed',
    ],
    ['that is gone', (file) => fs.rmSync(file), 'key-missing'],
  ])('%s locks the account and changes nothing', (_name, spoil, reason) => {
    keyring().load(B);
    keyring().load(A);
    const { dir, dbFile, keyFile } = accountPaths(dataDir, A);
    fs.writeFileSync(dbFile, 'bills');
    spoil(keyFile);
    const before = fs.readdirSync(dir);
    expect(keyring().load(A)).toMatchObject({ state: 'locked', reason, message: expect.stringContaining('never deleted') });
    expect(fs.readdirSync(dir)).toEqual(before);
    expect(told.slice(-2)).toEqual(['account-key-locked', { reason }]);
  });

  it.each<[string, string[], string, string]>([
    ['the log', ['pos-local.db-wal'], 'database-missing', 'pos-local.db-wal.locked-…'],
    ['the copies', ['backups/daily.db'], 'database-missing', 'backups.locked-…'],
    ['an empty file and the copies', ['pos-local.db', 'backups/daily.db'], 'database-missing', 'backups.locked-…'],
    ['an empty file and an empty log, as after a power cut on the first day', ['pos-local.db', 'pos-local.db-wal'], 'ready', ''],
  ])('tells lost data from a new account when only %s is left', (_, left, state, keptAs) => {
    keyring().load(A);
    const { dir } = accountPaths(dataDir, A);
    fs.mkdirSync(join(dir, 'backups'));
    for (const name of left) fs.writeFileSync(join(dir, name), state === 'ready' || name === 'pos-local.db' ? '' : 'bills');
    if (!left.some((name) => name.startsWith('backups'))) fs.rmdirSync(join(dir, 'backups'));
    const result = keyring().load(A);
    expect(result).toMatchObject(state === 'ready' ? { state } : { state: 'locked', reason: state });
    if (state === 'ready') return;
    expect(keyring().keptAs(A)).toBe(join(dir, keptAs));
    const { kept } = keyring().startFresh(A, 0);
    expect(kept).toContain(join(dir, keptAs.replace('…', '19700101-000000')));
    expect(keyring().load(A)).toMatchObject({ state: 'ready', created: false });
  });

  it('of another computer opens nothing', () => {
    keyring().load(A);
    expect(keyOf(A, keyring(randomBytes(32)))).toBe('unwrap-failed');
    const ring = keyring();
    ring.dispose();
    expect(keyOf(A, ring)).toBe('unwrap-failed');
  });
});

describe('a fresh start', () => {
  const AT = Date.UTC(2026, 2, 5, 7, 8, 9);

  it('keeps every file of the locked account under another name', () => {
    keyring().load(A);
    const { dbFile, keyFile, dir } = accountPaths(dataDir, A);
    for (const file of [dbFile, `${dbFile}-wal`]) fs.writeFileSync(file, 'bills');
    fs.mkdirSync(join(dir, 'backups'));
    fs.writeFileSync(join(dir, 'backups/daily.db'), 'copy');
    fs.truncateSync(keyFile, 0);
    const { kept, result } = keyring().startFresh(A, AT);
    const aside = ['pos-local.db', 'pos-local.db-wal', 'backups', 'db-key.bin'].map((name) => `${name}.locked-20260305-070809`);
    expect(kept).toEqual(aside.map((name) => join(dir, name)));
    expect(result).toMatchObject({ state: 'ready', created: true });
    expect(fs.readdirSync(dir).sort()).toEqual(['db-key.bin', ...aside].sort());
    expect(fs.readFileSync(join(dir, aside[2] ?? '', 'daily.db'), 'utf8')).toBe('copy');

    fs.truncateSync(keyFile, 0);
    expect(() => keyring().startFresh(A, AT)).toThrow('A locked copy with this time stamp already exists');
    expect(fs.readFileSync(join(dir, aside[0] ?? ''), 'utf8')).toBe('bills');
  });

  it('is refused while the account is in order', () => {
    keyring().load(A);
    expect(() => keyring().startFresh(A, AT)).toThrow('startFresh is only allowed when locked (state=ready)');
    expect(fs.readdirSync(accountPaths(dataDir, A).dir)).toEqual(['db-key.bin']);
  });
});

it('remembers the account opened last, and picks the one whose database was written last when that record is damaged', () => {
  expect(readLastAccount(fs, dataDir)).toBeNull();
  writeLastAccount(fs, dataDir, A, 5);
  writeLastAccount(fs, dataDir, B, 6);
  expect(readLastAccount(fs, dataDir)).toBe(B);
  const file = join(dirname(accountPaths(dataDir, A).dir), 'last-account.json');
  expect(fs.readFileSync(file, 'utf8')).toBe(`{"accountId":"${B}","at":6}`);
  const [ofA, ofB] = [accountPaths(dataDir, A), accountPaths(dataDir, B)];
  for (const [second, name] of [ofA.dbFile, ofB.dbFile, `${ofA.dbFile}-wal`].entries()) {
    fs.mkdirSync(dirname(name), { recursive: true });
    fs.writeFileSync(name, '');
    fs.utimesSync(name, second, second);
  }
  for (const text of ['', '{"accountId":"../x","at":6}', '{"accountId"']) {
    fs.writeFileSync(file, text);
    expect(readLastAccount(fs, dataDir), text).toBe(A);
  }
  expect(() => writeLastAccount(fs, dataDir, '../x', 1)).toThrow('writeLastAccount: bad account id');
});
