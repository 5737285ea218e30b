import { promises } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { fullStick } from '../../test/support/fullStick.ts';
import { writeWhole } from './wholeFile.ts';

let stick: string;
beforeAll(async () => {
  stick = await promises.mkdtemp(join(tmpdir(), 'stick-'));
});
afterAll(() => promises.rm(stick, { recursive: true }));

test('a new file replaces the older one, which stays in place when the disk is full', async () => {
  const receipt = join(stick, 'receipt.pdf');
  const there = async () => [await promises.readdir(stick), await promises.readFile(receipt, 'utf8')];
  await writeWhole(promises, receipt, 'of Monday');
  await expect(writeWhole(fullStick, receipt, 'of Tuesday, and longer')).rejects.toThrow('no space');
  expect(await there()).toEqual([['receipt.pdf'], 'of Monday']);
  await writeWhole(promises, receipt, Readable.from([Buffer.from('of Wed'), Buffer.from('nesday')]));
  expect(await there()).toEqual([['receipt.pdf'], 'of Wednesday']);
});
