// One click from the page to the encrypted database and back: page, message, main process, thread, file.

import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startProgram } from '../../scripts/programs.ts';
import { openTill } from './till.ts';

test('what the page writes stands in the encrypted database after a kill', async () => {
  const till = await openTill();
  const notes = () => till.page().getByRole('definition').innerText();

  expect(await till.page().getByRole('heading').innerText()).toBe('Corner Shop');
  expect(await notes()).toBe('0');
  await till.page().getByRole('button').click();
  await expect.poll(notes).toBe('1');

  await till.restart('kill');
  expect(await notes()).toBe('1');
  const file = await readFile(join(till.dataDir, 'first.db'));
  expect(file.includes('SQLite format 3')).toBe(false);
  expect(file.includes('Corner Shop')).toBe(false);
});

test('a second start shows the first window and ends', async () => {
  const till = await openTill({ windowed: true });
  const second = startProgram('src/shell/main.ts', [], { env: till.env, stdio: ['ignore', 'pipe', 'inherit', 'ipc'] });
  expect(await once(second, 'exit')).toEqual([0, null]);
  expect(await till.page().getByRole('heading').innerText()).toBe('Corner Shop');
});
