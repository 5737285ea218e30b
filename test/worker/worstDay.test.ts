// The shop's database is damaged or removed. Each time the till must be able to sell again, and what was not uploaded must still be where
// the till's question says. The damaged places in the file are random, but the same in each run.

import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox.ts';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { accountPaths, readLastAccount } from '../../src/core/session/accounts/accountKeyring.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { lotsOf } from '../support/lots.ts';
import { type Computer, openComputer } from '../support/openComputer.ts';

const ASHA = 'asha@banyan.example';
const BILLS = 40;
const PAGE_BYTES = 4_096;
const DRAWN_PLACES = 12;

const bill = createBillMaker();
let cloud: Sandbox;
let computer: Computer;
beforeAll(async () => {
  cloud = await startSandbox({ seed: 0 });
});
afterAll(() => cloud.stop());
afterEach(() => computer.close());

const sells = async () => {
  const reply = await computer.ask('POST', '/v3/Sales/Order/Create', bill([['milk', 1]]));
  return reply.ok && (reply.data as JsonRecord).code === '0';
};

interface Files {
  readonly dbFile: string;
  /** The write-ahead log, as it was while the till was selling. */
  readonly log: Buffer;
}

const lots = lotsOf(32);
const zerosAt =
  (part: number, bytes: number) =>
  ({ dbFile }: Files) => {
    const pages = fs.statSync(dbFile).size / PAGE_BYTES;
    const file = fs.openSync(dbFile, 'r+');
    fs.writeSync(file, Buffer.alloc(bytes), 0, bytes, Math.floor(part * pages) * PAGE_BYTES);
    fs.closeSync(file);
  };

test.each<[string, (files: Files) => void, 'may sell on' | 'is asked']>([
  ['zeros over its first page', zerosAt(0, PAGE_BYTES), 'is asked'],
  ...Array.from({ length: DRAWN_PLACES }, (_, index): [string, (files: Files) => void, 'may sell on'] => {
    const part = lots();
    return [`zeros over drawn place ${index + 1}`, zerosAt(part, (index % 2 === 0 ? 1 : 16) * PAGE_BYTES), 'may sell on'];
  }),
  ['nothing left in it', ({ dbFile }) => fs.truncateSync(dbFile, 0), 'is asked'],
  ['only its copies left', ({ dbFile }) => fs.rmSync(dbFile), 'is asked'],
  [
    'only its log left',
    ({ dbFile, log }) => {
      fs.rmSync(dbFile);
      fs.writeFileSync(`${dbFile}-wal`, log);
    },
    'is asked',
  ],
])('the till sells again after its database was found with %s', async (_, harm, answer) => {
  computer = await openComputer(cloud);
  await computer.signIn(ASHA);
  for (let made = 0; made < BILLS; made += 1) expect(await sells()).toBe(true);
  const accountId = readLastAccount(fs, computer.dataDir) ?? '';
  const { dbFile } = accountPaths(computer.dataDir, accountId);
  const log = fs.readFileSync(`${dbFile}-wal`);
  await computer.call('shutdown');
  harm({ dbFile, log });
  await computer.restart();

  const isOpen = computer.runtime.accounts.current() !== null;
  const sellsOn = isOpen && (await sells());
  const questions = computer.events('accountLocked') as { readonly keptAs: string }[];
  if (answer === 'may sell on' && sellsOn && questions.length === 0) return;
  if (isOpen) {
    await sells(); // "Keep locked": the same damage is met again
    expect(await computer.call('backupBeforeExit')).toEqual({ ok: false, skipped: 'damaged' }); // its backup would replace a good one
  }
  expect(computer.events('accountLocked')).toHaveLength(1);

  const [{ keptAs } = { keptAs: '' }] = questions;
  const named = keptAs.replace(/\.locked-…$/, '');
  const contentOf = (path: string) => (fs.statSync(path).isFile() ? fs.readFileSync(path) : fs.readdirSync(path));
  const isStill = !isOpen && contentOf(named);
  expect(await computer.call('startFresh', { accountId, confirmed: true })).toMatchObject({ ok: true });
  expect(computer.events('sessionLost')).toHaveLength(isOpen ? 1 : 0); // the pages still show what was open
  const aside = fs.readdirSync(dirname(dbFile)).filter((name) => name.includes('.locked-'));
  expect(aside).toEqual(expect.arrayContaining([expect.stringMatching(/^backups/), expect.stringMatching(/^db-key/)]));
  const kept = aside.map((name) => join(dirname(dbFile), name)).find((path) => path.startsWith(`${named}.locked-`)) ?? '';
  expect(contentOf(kept).length).toBeGreaterThan(0);
  if (isStill) expect(contentOf(kept)).toEqual(isStill);

  expect(await computer.signIn(ASHA)).toMatchObject({ ok: true });
  expect(await sells()).toBe(true);
});

// A disk of its own; only root on Linux may mount one.
const disk = fs.mkdtempSync(join(tmpdir(), 'zelmar-full-'));
const isMounted = spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=8m', 'tmpfs', disk]).status === 0;
afterAll(() => {
  if (isMounted) spawnSync('umount', [disk]);
  fs.rmdirSync(disk);
});

test.skipIf(!isMounted)('a full disk refuses new bills, keeps all others, and takes bills again when there is room', async () => {
  computer = await openComputer(cloud, { disk });
  await computer.signIn(ASHA);
  expect(await sells()).toBe(true);
  const photos = join(disk, 'photos');
  const { bsize, bfree } = fs.statfsSync(disk);
  fs.writeFileSync(photos, Buffer.alloc((bfree - 20) * bsize));
  let sold = 1;
  while (await sells()) sold += 1;
  await expect(computer.call('kvWrite', { set: { heldOrders: 'x'.repeat(200_000) } })).rejects.toMatchObject({
    code: 'SQLITE_FULL',
  });
  expect(computer.events('accountLocked')).toEqual([]);

  fs.rmSync(photos);
  expect(await sells()).toBe(true);
  await computer.restart();
  expect(await sells()).toBe(true);
  expect(await computer.call('unsentCount')).toBe(sold + 2);
});
