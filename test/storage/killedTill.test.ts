import { spawn, spawnSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openCipherSqlite } from '../../src/core/storage/cipherSqlite.ts';

const WRITER = fileURLToPath(new URL('billWriter.ts', import.meta.url));
const TILLS = 4;
const KILLS_OF_EACH = 8;
const LONGEST_RUN_MS = 120;
const OPENS_WITHIN_MS = 4_000; // for a busy computer; a few hundredths of a second are usual

const key = randomBytes(32);
const keyHex = key.toString('hex');
let dir: string;

beforeEach(() => {
  dir = mkdtempSync(join(tmpdir(), 'zelmar-kill-'));
});
afterEach(() => rmSync(dir, { recursive: true, force: true }));

/** Lets a till write bills and kills it, either while it opens its database or in the middle of the trade. */
async function billsUntilKilled(file: string, whileOpening: boolean): Promise<string[]> {
  const till = spawn(process.execPath, [WRITER, file, keyHex], { stdio: ['ignore', 'pipe', 'inherit'] });
  const ended = new Promise((resolve) => till.once('close', resolve));
  const trading = new Promise((resolve) => till.stdout.once('data', resolve));
  let answers = '';
  till.stdout.on('data', (chunk) => {
    answers += chunk;
  });
  if (!whileOpening) await trading;
  await sleep(Math.random() * LONGEST_RUN_MS);
  till.kill('SIGKILL');
  await ended;
  return answers.split('\n').slice(0, -1);
}

const BILLS_AND_ROWS = 'FROM entity_sales_order b FULL JOIN outbox o ON o.entityUuid = b.uuid';

async function billsIn(file: string): Promise<Set<string>> {
  const began = performance.now();
  const driver = await openCipherSqlite(file, key);
  expect(performance.now() - began).toBeLessThan(OPENS_WITHIN_MS);
  try {
    if (driver.get<{ user_version: number }>('PRAGMA user_version')?.user_version === 0) return new Set();
    const half = `SELECT b.uuid, o.entityUuid ${BILLS_AND_ROWS} WHERE b.uuid IS NOT o.entityUuid OR b.json != o.payloadJson`;
    expect(driver.all(half)).toEqual([]);
    expect(driver.all('PRAGMA quick_check')).toEqual([{ quick_check: 'ok' }]);
    return new Set(driver.all<{ uuid: string }>('SELECT uuid FROM entity_sales_order').map(({ uuid }) => uuid));
  } finally {
    driver.close();
  }
}

async function tradeAndBeKilled(till: number): Promise<number> {
  const file = join(dir, `till-${till}.db`);
  const answered = new Set<string>();
  for (let kill = 0; kill < KILLS_OF_EACH; kill += 1) {
    for (const uuid of await billsUntilKilled(file, kill % 4 === 0)) answered.add(uuid);
    expect(answered.difference(await billsIn(file))).toEqual(new Set());
  }
  return answered.size;
}

test(`after ${TILLS * KILLS_OF_EACH} kills, each confirmed bill is stored with its upload row, and the till opens at once`, async () => {
  const bills = await Promise.all(Array.from({ length: TILLS }, (_, till) => tradeAndBeKilled(till)));
  expect(Math.min(...bills)).toBeGreaterThanOrEqual(KILLS_OF_EACH / 2);
}, 120_000);

const canTrace = spawnSync('strace', ['-c', 'true']).status === 0;
const BILLS = 50;

/** How often a till flushes its file to the disk while it writes that many bills. */
function flushesFor(bills: number): number {
  const file = join(dir, 'account.db');
  const report = join(dir, `flushes-${bills}`);
  const trace = ['-f', '-c', '-e', 'trace=fsync,fdatasync', '-o', report];
  const { status, stdout } = spawnSync('strace', [...trace, process.execPath, WRITER, file, keyHex, String(bills)]);
  expect([status, String(stdout).split('\n').length - 1]).toEqual([0, bills]);
  const calls = readFileSync(report, 'utf8').matchAll(/^\s*[\d.]+\s+[\d.]+\s+\d+\s+(\d+).*\b(?:fsync|fdatasync)$/gm);
  return [...calls].reduce((sum, [, count]) => sum + Number(count), 0);
}

test.skipIf(!canTrace)(
  `each bill is flushed to the disk before it is confirmed${canTrace ? '' : ' (needs strace)'}`,
  () => {
    flushesFor(0); // makes the database
    const opening = flushesFor(0);
    expect(flushesFor(BILLS) - opening).toBeGreaterThanOrEqual(BILLS);
  },
  60_000,
);
