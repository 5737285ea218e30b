import { existsSync, mkdtempSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { createVirtualTill, type VirtualTill } from '../../../test/support/virtualTill.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { openCipherSqlite } from '../storage/cipherSqlite.ts';
import { backupStep } from './backupCopy.ts';
import { maintenanceBusy, noteActivity, saleEnd, saleStart, setClosing } from './saleFlag.ts';
import type { StepDeps } from './steps.ts';

const KEY = new Uint8Array(32).fill(7);
const MIB = 1024 * 1024;
const never = () => false;

let dir: string;
let tmp: string;
let sale: StorageDriver;
let own: StorageDriver;
let till: VirtualTill;
let deps: StepDeps;

beforeEach(async () => {
  dir = mkdtempSync(join(tmpdir(), 'copy-'));
  tmp = join(dir, 'daily.db.tmp');
  const file = join(dir, 'till.db');
  sale = await openCipherSqlite(file, KEY);
  sale.exec('PRAGMA user_version = 2; PRAGMA wal_autocheckpoint = 0; CREATE TABLE bill (id INTEGER PRIMARY KEY, goods BLOB)');
  sale.run('INSERT INTO bill VALUES (1, randomblob(?))', [2 * MIB]);
  own = await openCipherSqlite(file, KEY);
  own.exec('PRAGMA busy_timeout = 0; PRAGMA wal_autocheckpoint = 0');
  till = createVirtualTill(2000);
  deps = { ...till, driver: own, walBytes: () => statSync(`${file}-wal`).size };
});
afterEach(() => {
  own.close();
  sale.close();
  rmSync(dir, { recursive: true, force: true });
});

/** Saves a bill at this time, which is in flight for `forMs`. */
function billAt(ms: number, forMs = 1): void {
  till.at(ms, () => {
    saleStart(deps.flag, till.clock.now());
    sale.run('INSERT INTO bill (goods) VALUES (randomblob(100000))');
  });
  till.at(ms + forMs, () => saleEnd(deps.flag, till.clock.now()));
}

function expectNothingLeft(): void {
  expect(existsSync(tmp)).toBe(false);
  expect(maintenanceBusy(deps.flag, till.clock.now())).toBe(false);
  own.transaction(() => {}); // fails while the copy's read transaction is still open
}

it('copies the database as it was at its start, while bills and checkpoints go on', async () => {
  const size = () => statSync(join(dir, 'till.db')).size;
  billAt(2100);
  till.at(2105, () => sale.get('PRAGMA wal_checkpoint(PASSIVE)'));
  const answer = await backupStep(deps, { tmp }, never);
  expect(answer).toMatchObject({ ran: true, userVersion: 2, pauses: 1, bytes: size(), how: 'paced-copy' });
  expect(statSync(tmp).size).toBe(size());

  const copy = await openCipherSqlite(tmp, KEY);
  expect(copy.get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' });
  expect(copy.get('SELECT count(*) AS n FROM bill')).toEqual({ n: 1 });
  copy.close();
  expect(sale.get('SELECT count(*) AS n FROM bill')).toEqual({ n: 2 });
});

it('keeps to its average rate, not counting the wait for a quiet till', async () => {
  const unpaced = await backupStep(deps, { tmp, rateMBps: 0, gapMs: 0 }, never);
  expect(unpaced.ms).toBe(2000); // only the wait for a quiet till
  noteActivity(deps.flag, till.clock.now());
  const paced = await backupStep(deps, { tmp, rateMBps: 1 }, never);
  expect(paced.ms).toBeGreaterThanOrEqual(4000); // two megabytes at one a second
  expect(paced.ms).toBeLessThan(4200);
});

it('goes on at full speed once the program ends', async () => {
  till.at(2500, () => setClosing(deps.flag));
  const answer = await backupStep(deps, { tmp, rateMBps: 1 }, never);
  expect(answer).toMatchObject({ ran: true, bytes: statSync(tmp).size });
  expect(answer.ms).toBeLessThan(2700); // without `setClosing` it takes four seconds
});

it('is made at the end of the program although somebody has just pressed the close button', async () => {
  till.pass(5_000);
  noteActivity(deps.flag, till.clock.now());
  expect(await backupStep(deps, { tmp, waitMs: 1_000 }, never)).toMatchObject({ ran: false, reason: 'busy' });
  noteActivity(deps.flag, till.clock.now());
  setClosing(deps.flag);
  expect(await backupStep(deps, { tmp, waitMs: 1_000 }, never)).toMatchObject({ ran: true });
});

describe('a copy that must give way', () => {
  it('pauses before the next chunk and goes on two seconds after the last tap', async () => {
    billAt(2050, 500);
    till.at(3000, () => noteActivity(deps.flag, 3000));
    const answer = await backupStep(deps, { tmp }, never);
    expect(answer).toMatchObject({ ran: true, pauses: 1 });
    expect(answer.ran && answer.pausedMs).toBeGreaterThan(2900);
    expect(answer.ran && answer.pausedMs).toBeLessThan(3000);
  });

  it.each([
    ['busy', 'the till never gets quiet', () => saleStart(deps.flag, 0), {}],
    ['billing', 'the pauses add up', () => billAt(2050, 99_000), {}],
    ['deadline', 'its deadline passes in a pause', () => billAt(2050, 99_000), { deadlineMs: 5000 }],
  ] as const)('ends as "%s" when %s', async (reason, _, arrange, options) => {
    arrange();
    const answer = await backupStep(deps, { tmp, ...options }, never);
    expect(answer).toMatchObject({ ran: false, reason });
    expectNothingLeft();
  });

  it.each([100, 2050, 2900])('ends as "aborted" when it is stopped after %i ms', async (ms) => {
    billAt(2500, 1000);
    const answer = await backupStep(deps, { tmp, rateMBps: 1 }, () => till.clock.now() >= ms);
    expect(answer).toMatchObject({ ran: false, reason: 'aborted' });
    expectNothingLeft();
  });

  it('ends as "wal-busy" when the log can never be moved into the database file', async () => {
    const reader = await openCipherSqlite(sale.file, KEY);
    reader.exec('BEGIN');
    reader.get('SELECT count(*) FROM bill');
    sale.run('INSERT INTO bill (goods) VALUES (NULL)');
    expect(await backupStep(deps, { tmp }, never)).toMatchObject({ ran: false, reason: 'wal-busy', copied: 0 });
    reader.close();
    expectNothingLeft();
  });

  it('ends as "changed" when another commit always comes in between', async () => {
    const crowded: StorageDriver = {
      ...own,
      exec(sql) {
        if (sql === 'BEGIN') sale.run('INSERT INTO bill (goods) VALUES (NULL)');
        own.exec(sql);
      },
    };
    expect(await backupStep({ ...deps, driver: crowded }, { tmp }, never)).toMatchObject({ ran: false, reason: 'changed' });
    expectNothingLeft();
  });

  it('leaves nothing behind when its target cannot be written', async () => {
    await expect(backupStep(deps, { tmp: join(dir, 'missing', 'x.tmp') }, never)).rejects.toMatchObject({ code: 'ENOENT' });
    expectNothingLeft();
  });
});
