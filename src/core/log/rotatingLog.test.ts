import * as nodeFs from 'node:fs';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { createRotatingLog, LOG_FILE_NAME } from './rotatingLog.ts';

let root: string;
let dir: string;
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'zelmar-log-'));
  dir = join(root, 'logs');
});
afterEach(() => rmSync(root, { recursive: true, force: true }));

const read = (name = LOG_FILE_NAME) => readFileSync(join(dir, name), 'utf8');
const linesOf = (name?: string) =>
  read(name)
    .trimEnd()
    .split('\n')
    .map((line) => JSON.parse(line));

test('events wait in memory for at most a second, and are then written without their secrets', async () => {
  const time = createManualTime(Date.UTC(2026, 11, 6, 10, 15));
  const log = createRotatingLog({ dir, now: time.clock.now, timers: time.timers });
  log.write('sign-in', { user: 4, token: 'abc' });
  log.write('worker', { ev: 'slow-sql', ms: 120 });
  await time.advance(999);
  expect(existsSync(dir)).toBe(false);
  await time.advance(1);
  await log.flush();
  expect(linesOf()).toEqual([
    { t: '2026-12-06T10:15:00.000Z', ev: 'sign-in', user: 4, token: '[redacted]' },
    { t: '2026-12-06T10:15:00.000Z', ev: 'slow-sql', ms: 120 },
  ]);
  expect(time.waiting).toBe(0);
});

test('two hundred waiting lines are written at once', async () => {
  const time = createManualTime();
  const log = createRotatingLog({ dir, timers: time.timers });
  for (let n = 0; n < 200; n += 1) log.write('line', { n });
  while (log.stats().pending > 0) await new Promise((resolve) => setImmediate(resolve));
  await log.flush();
  expect(linesOf().map(({ n }) => n)).toEqual(Array.from({ length: 200 }, (_, n) => n));
});

test('lines beyond the 5,000 that may wait are dropped, and the log says how many', async () => {
  const log = createRotatingLog({ dir });
  for (let n = 0; n < 5_003; n += 1) log.write('burst');
  expect(log.stats()).toMatchObject({ pending: 5_000, dropped: 3 });
  await log.flush();
  const lines = linesOf();
  expect(lines).toHaveLength(5_001);
  expect(lines.at(-1)).toMatchObject({ ev: 'log.dropped', lines: 3 });
  expect(log.stats()).toMatchObject({ pending: 0, dropped: 0 });
});

test.each(['in the background', 'at quit'])('a flush %s fills the file to its cap, then goes on in a new one', async (when) => {
  const line = `${JSON.stringify({ t: new Date(0).toISOString(), ev: 'x' })}\n`;
  nodeFs.mkdirSync(dir);
  writeFileSync(join(dir, LOG_FILE_NAME), 'o'.repeat(100));
  for (const old of [1, 2]) writeFileSync(join(dir, `${LOG_FILE_NAME}.${old}`), `old ${old}`);
  const log = createRotatingLog({ dir, now: () => 0, maxBytes: 100 + 2 * line.length, files: 3 });
  for (let n = 0; n < 4; n += 1) log.write('x');
  if (when === 'at quit') log.flushSync();
  else await log.flush();
  expect(read()).toBe(line.repeat(2));
  expect(read(`${LOG_FILE_NAME}.1`)).toBe('o'.repeat(100) + line.repeat(2));
  expect(read(`${LOG_FILE_NAME}.2`)).toBe('old 1');
  expect(readdirSync(dir)).toHaveLength(3);
});

test('a line longer than a whole file is still written, and a very long one is cut', async () => {
  const log = createRotatingLog({ dir, maxBytes: 50 });
  const data = Object.fromEntries(['a', 'b', 'c', 'd', 'e'].map((name) => [name, 'x'.repeat(1_000)]));
  log.write('long', data);
  log.write('next');
  await log.flush();
  expect(read(`${LOG_FILE_NAME}.1`)).toMatch(/^.{4076}\.\.\.","cut":true\}\n$/);
  expect(linesOf()).toMatchObject([{ ev: 'next' }]);
});

test('errors of the disk or of the data do not reach the caller, and later events are still written', async () => {
  let broken = true;
  const appendFile: typeof nodeFs.promises.appendFile = async (...args) => {
    if (broken) throw new Error('ENOSPC');
    await nodeFs.promises.appendFile(...args);
  };
  const log = createRotatingLog({ dir, fs: { ...nodeFs, promises: { ...nodeFs.promises, appendFile } } });
  log.write('lost');
  await log.flush();
  broken = false;
  const faulty = {
    get field() {
      throw new Error('gone');
    },
  };
  log.write('kept', faulty);
  await log.close();
  log.write('after the end');
  log.flushSync();
  expect(linesOf()).toMatchObject([{ ev: 'kept', note: 'unserialisable' }]);

  const blocked = createRotatingLog({ dir: join(dir, LOG_FILE_NAME, 'no-folder') });
  blocked.write('x');
  await blocked.flush();
  expect(blocked.stats()).toMatchObject({ pending: 0, dropped: 0 });
});
