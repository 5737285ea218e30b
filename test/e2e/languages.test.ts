// A cashier chooses his language in the real window, where the file of that language is missing at first.

import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { openTill } from './till.ts';

const SIGN_IN = 'உள்நுழை';
const PATIENCE = { timeout: 20_000 }; // for a busy computer

test('a language whose file is missing shows English, and works once it is chosen again', async () => {
  const pages = await mkdtemp(join(tmpdir(), 'pages-'));
  onTestFinished(() => rm(pages, { recursive: true, force: true }));
  await cp(join(import.meta.dirname, '../../build/pages'), pages, { recursive: true });
  await rm(join(pages, 'languages'), { recursive: true, force: true });

  const till = await openTill({ env: { ZELMAR_RENDERER_DIR: pages } });
  const signIn = () => till.page().locator('button[type=submit]').innerText();
  const choose = async (language: string) => {
    await till.page().getByRole('combobox').click();
    await till.page().getByRole('option', { name: language }).click();
  };
  await choose('Tamil');
  await expect.poll(() => till.page().locator('html').getAttribute('lang'), PATIENCE).toBe('ta');
  expect(await signIn()).toBe('Sign In');

  await mkdir(join(pages, 'languages'));
  await writeFile(join(pages, 'languages/tamil.js'), `export const dictionary = { auth: { signIn: '${SIGN_IN}' } };`);
  await choose('English');
  await choose('Tamil');
  await expect.poll(signIn, PATIENCE).toBe(SIGN_IN);

  await till.page().evaluate('window.before = true; location.reload()');
  await expect.poll(() => till.page().evaluate('window.before ?? null'), PATIENCE).toBeNull();
  await expect.poll(signIn, PATIENCE).toBe(SIGN_IN);
  await choose('Arabic');
  await expect.poll(() => till.page().locator('html').getAttribute('dir'), PATIENCE).toBe('rtl');
});
