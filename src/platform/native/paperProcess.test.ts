import { lookup } from 'node:dns/promises';
import { mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { run } from '../../../scripts/programs.ts';
import { createPrinters } from '../printers.ts';
import type { HiddenDocument } from '../types.ts';
import { createPaperJobs } from './paperProcess.ts';

const moduleOf = (name: string) => JSON.stringify(new URL(name, import.meta.url).href);

/**
 * A driver with one printer that works, one that fails with a Windows error, and one that waits for ever, like a driver whose
 * Save box stays open.
 */
const DRIVER = `
  import { writeFileSync } from 'node:fs';
  import { servePaperSteps } from ${moduleOf('./paperProcess.ts')};
  const wait = () => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);
  servePaperSteps({
    open(printer) {
      writeFileSync(import.meta.dirname + '/' + process.pid, '');
      if (printer === 'Gone') throw Object.assign(new Error('No such printer.'), { code: 1801 });
      if (printer === 'To a file') wait();
      return { dots: { width: 576, height: 1000 }, edge: { left: 0, top: 0 }, dotsPerInch: 203, dotsPerInchDown: 203 };
    },
    page: () => {},
    finish: () => {},
    cancel: () => {},
  });`;

let folder: string;
let program: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'driver-'));
  program = join(folder, 'driver.mjs');
  await writeFile(program, DRIVER);
});
afterEach(() => rm(folder, { recursive: true }));

const receipt: HiddenDocument = {
  run: async () => [272, 100],
  capture: async ({ dots }) => ({ width: dots, height: 1, rgba: new Uint8Array(dots * 4) }),
  pdf: async () => new Uint8Array(),
  close: async () => {},
};
const PAPER = { width: 80, height: 100, margin: 0 };

const isAlive = (id: number) => {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
};
const drivers = async () => (await readdir(folder)).map(Number).filter((id) => id > 0);

function printing(answerMs?: number) {
  const native = { printers: () => [], startPaperJob: createPaperJobs(() => 'Counter', program) };
  const { print } = createPrinters({ run: () => Promise.reject(new Error('not on Windows')), native, answerMs });
  return async (printer: string) => (await print(receipt, printer, PAPER)).end;
}

test('a printer driver that never answers holds up only its own receipt', async () => {
  const print = printing();
  let waiting = 5; // more than Node.js has threads for such calls
  const held = Array.from({ length: waiting }, () => print('To a file').finally(() => (waiting -= 1)));
  await expect.poll(async () => (await drivers()).length).toBe(5);
  await lookup('localhost');
  expect([await print(''), await print('Gone'), waiting]).toEqual(['done', 'invalid device', 5]);
  for (const id of await drivers()) if (isAlive(id)) process.kill(id, 'SIGKILL');
  expect(await Promise.all(held)).toEqual(Array(5).fill('failed'));
});

test('receipts share one driver process until one is refused, and the next receipt starts a new process', async () => {
  const print = printing();
  expect([await print(''), await print(''), await print('Gone'), await print('')]).toEqual([
    'done',
    'done',
    'invalid device',
    'done',
  ]);
  expect((await drivers()).length).toBe(2);
});

test('a receipt that comes just as the idle driver process is ended is printed by another one', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const print = printing();
    await print('');
    vi.advanceTimersByTime(5 * 60_000);
    expect([await print(''), (await drivers()).length]).toEqual(['done', 2]);
  } finally {
    vi.useRealTimers();
  }
  for (const id of await drivers()) if (isAlive(id)) process.kill(id, 'SIGKILL');
});

test('a driver process that does not answer in time is ended, so that it prints nothing later', async () => {
  expect(await printing(3_000)('To a file')).toBe('no answer');
  await expect.poll(async () => (await drivers()).filter(isAlive)).toEqual([]);
});

test('the program can end while a driver process still waits', async () => {
  const till = `
    import { createPaperJobs } from ${moduleOf('./paperProcess.ts')};
    createPaperJobs(() => '', ${JSON.stringify(program)})('To a file', 'Receipt', ${JSON.stringify(PAPER)}, 5_000).catch(() => {});
    setTimeout(() => process.exit(7), 1_000);`;
  expect((await run(process.execPath, ['--input-type=module', '--eval', till])).code).toBe(7);
  for (const id of await drivers()) if (isAlive(id)) process.kill(id, 'SIGKILL'); // Windows ends them with the program
});
