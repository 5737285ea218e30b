import { execFileSync, spawn } from 'node:child_process';
import { lookup } from 'node:dns/promises';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createShareWriter } from './shareWriter.ts';
import type { PrinterFs } from './transports.ts';

let folder: string;
let write: PrinterFs['promises']['writeFile'];
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'share-'));
  write = createShareWriter();
});
afterEach(() => rm(folder, { recursive: true }));

const bytes = Uint8Array.from([27, 64, 0, 255]);

test('one process writes all receipts unchanged, reports a missing share by its error code, and is replaced when it ends', async () => {
  const start = vi.fn<NonNullable<Parameters<typeof createShareWriter>[0]>>(spawn);
  write = createShareWriter(start);
  const { signal } = new AbortController();
  await write(join(folder, 'POS 80'), bytes, { signal });
  expect(Uint8Array.from(await readFile(join(folder, 'POS 80')))).toEqual(bytes);
  await expect(write(join(folder, 'no/POS80'), bytes, { signal })).rejects.toMatchObject({ code: 'ENOENT' });
  await write(join(folder, 'Kitchen'), bytes, { signal });
  expect(start).toHaveBeenCalledTimes(1);
  start.mock.results[0]?.value.kill('SIGKILL');
  await write(join(folder, 'Bar'), bytes, { signal }); // by a new process: one that was ended prints nothing more
  expect(start).toHaveBeenCalledTimes(2);
});

// Opening a pipe that nobody reads blocks, like a printer that is switched off.
test.skipIf(process.platform === 'win32')('printer shares that hang do not hold up other work, and can be given up', async () => {
  const share = join(folder, 'switched off');
  execFileSync('mkfifo', [share]);
  const patience = new AbortController();
  const writes = Array.from({ length: 5 }, () => write(share, bytes, patience)); // more than Node.js has threads for files
  const ends = Promise.allSettled(writes);
  await lookup('localhost');
  patience.abort();
  expect((await ends).map(({ status }) => status)).toEqual(Array(5).fill('rejected'));
  await write(join(folder, 'POS80'), bytes, new AbortController());
});
