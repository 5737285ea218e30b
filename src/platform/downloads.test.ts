import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createAddresses } from './addresses.ts';
import { type DownloadsDeps, serveDownloads } from './downloads.ts';

test.each([
  ['for a moment', 400, false, []],
  ['for good', Number.POSITIVE_INFINITY, true, ['download.notCleared']],
])('the till opens although another program holds a left-over download %s', async (_, heldMs, stays, told) => {
  const home = await mkdtemp(join(tmpdir(), 'downloads-'));
  const folder = join(home, 'downloads');
  const file = join(folder, 'left over');
  await mkdir(folder);
  await writeFile(file, '');
  const start = performance.now();
  const events: string[] = [];
  let isServed = false;
  const browser: DownloadsDeps['browser'] = {
    prepare: async () => {
      isServed = true;
    },
  };
  await serveDownloads({
    browser,
    windows: { all: () => [], focused: () => null, linkOf: () => null, onLink: () => () => {} },
    addresses: createAddresses('app://till', 'https://till.invalid'),
    save: async () => null,
    options: { rules: {} as never, log: (event) => events.push(event) },
    folder,
    remove: async (path, options) => {
      if (performance.now() - start < heldMs) throw Object.assign(new Error('EBUSY: resource busy or locked'), { code: 'EBUSY' });
      await rm(path, options);
    },
  });
  expect([isServed, existsSync(folder), existsSync(file), events]).toEqual([true, true, stays, told]);
  await rm(home, { recursive: true });
});
