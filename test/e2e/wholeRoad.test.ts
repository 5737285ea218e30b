// The whole road as a shop goes it: the real window, page bridge, main process, data worker and database, against the sandbox cloud.

import { once } from 'node:events';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createBillMaker } from '../../sandbox/testTill.ts';
import { startProgram } from '../../scripts/programs.ts';
import { askTill, keep, kept, signInAt } from '../support/tillPage.ts';
import { crashPage, killBrowser, killWorker } from './deaths.ts';
import { openTill, type Till } from './till.ts';

const PATIENCE = { timeout: 20_000 }; // for a busy computer
const bill = createBillMaker();

const sell = async (till: Till) => {
  const body = bill([['milk', 2]]);
  expect(await askTill(till.page(), 'POST', '/v3/Sales/Order/Create', body)).toMatchObject({ ok: true, data: { code: '0' } });
  return String(body.uuid);
};
const waiting = (till: Till) => till.page().evaluate('zelmarDesktop.unsentCount()');
const onCloud = (till: Till, uuid: string) => till.cloud.steer('GET', `/state?kind=bill&uuid=${uuid}`).catch(() => null);

test('a bill that is saved without the internet survives a restart and uploads later', async () => {
  const till = await openTill();
  await signInAt(till.page());
  await till.page().getByText('Banyan Corner Grocery & Café').first().waitFor();
  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  const uuid = await sell(till);
  await expect.poll(() => waiting(till), PATIENCE).toBe(1);

  // The user wants to close, is asked, and stays.
  await till.pressClose();
  let box = await till.box();
  await expect.poll(() => box.getByRole('alert').innerText()).toContain('1 item is waiting to upload.');
  await box.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => till.page().evaluate('zelmarDesktop.syncNow()'), PATIENCE).toMatchObject({ started: true });

  await keep(till.page(), 'held', 'the bill of table 4'); // saved right before the close
  await till.pressClose();
  box = await till.box();
  await box.getByRole('button', { name: 'Close anyway' }).click();
  expect(await till.ended()).toBe(0);

  await till.restart();
  await expect.poll(() => waiting(till), PATIENCE).toBe(1);
  expect(await kept(till.page(), 'held')).toBe('the bill of table 4');
  await till.cloud.steer('DELETE', '/faults');
  await till.page().evaluate('zelmarDesktop.syncNow()');
  await expect.poll(() => onCloud(till, uuid), PATIENCE).not.toBeNull();

  const accounts = join(till.dataDir, 'data/accounts');
  const files = (await readdir(accounts, { recursive: true })).filter((name) => name.endsWith('.db'));
  expect(files.length).toBeGreaterThan(0);
  for (const name of files) {
    const text = await readFile(join(accounts, name));
    expect([name, text.includes('SQLite format 3') || text.includes(uuid)]).toEqual([name, false]);
  }
});

test('after a crash of any process, an unfinished bill is as it was 200 ms before', async () => {
  const till = await openTill({ env: { NODE_OPTIONS: '--inspect=127.0.0.1:0' } });
  await signInAt(till.page());
  const typed = async (text: string) => {
    await keep(till.page(), 'pos.cartDraft.1', text);
    // The page stores its changes within 200 ms. This wait runs in the page too, so that a busy computer delays both.
    await till.page().evaluate('new Promise((done) => setTimeout(done, 250))');
  };
  const cart = () => kept(till.page(), 'pos.cartDraft.1');

  await typed('milk');
  await killWorker(till);
  await keep(till.page(), 'pos.cartDraft.1', 'milk, bread'); // while no worker runs
  await expect.poll(() => askTill(till.page(), 'GET', '/v3/Customer/list'), PATIENCE).toMatchObject({ ok: true });
  await till.restart('kill');
  expect(await cart()).toBe('milk, bread');

  await typed('milk, bread, eggs');
  await crashPage(till);
  expect(await cart()).toBe('milk, bread, eggs');

  await typed('milk, bread, eggs, tea');
  await killBrowser(till);
  expect(await cart()).toBe('milk, bread, eggs, tea');
});

test('a second start of the program ends at once, and the first one stays open', async () => {
  const till = await openTill({ windowed: true });
  const second = startProgram('src/shell/main.ts', [], { env: till.env, stdio: ['ignore', 'pipe', 'inherit', 'ipc'] });
  expect(await once(second, 'exit')).toEqual([0, null]);
  await till.page().getByRole('button', { name: 'Sign in' }).waitFor();
});
