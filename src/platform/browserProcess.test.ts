import { chmod, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startBrowser } from './browserProcess.ts';

/**
 * A stand-in browser: counts its starts, exits at once for the first UPDATES starts (as after installing an update), then
 * answers.
 */
const BROWSER = `
  const { appendFileSync, readFileSync } = require('node:fs');
  const { Socket } = require('node:net');
  appendFileSync(__filename + '.starts', '.');
  if (readFileSync(__filename + '.starts').length <= UPDATES) process.exit(0);
  const out = new Socket({ fd: 4 });
  new Socket({ fd: 3 }).on('data', (asked) => {
    const { id, method } = JSON.parse(String(asked).split('\\0')[0]);
    out.write(JSON.stringify({ id, result: { product: 'Renewed' } }) + '\\0', () => method === 'Browser.close' && process.exit());
  });`;

// Windows can't start a script as a program.
test.skipIf(process.platform === 'win32').each([
  [1, 'answers', 2],
  [9, 'refused', 2],
])('a browser that restarts itself %d times before it answers: %s', async (updates, end, starts) => {
  const folder = await mkdtemp(join(tmpdir(), 'browser-'));
  const path = join(folder, 'browser.cjs');
  await writeFile(path, `#!/usr/bin/env node\n${BROWSER.replace('UPDATES', String(updates))}`);
  await chmod(path, 0o755);
  const starting = startBrowser({ path, profile: folder, crashDumps: folder, headless: true, log: () => {} });
  const ended = starting.then(
    async (browser) => {
      await browser.close();
      return 'answers';
    },
    (error: Error) => (error.message.includes('was started but ended at once') ? 'refused' : error.message),
  );
  expect([await ended, (await readFile(`${path}.starts`)).length]).toEqual([end, starts]);
  await rm(folder, { recursive: true });
});
