import { spawnSync } from 'node:child_process';
import { mkdir, mkdtemp, readdir, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { hostname, tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { prepareProfile, remembersPlace } from './browserProfile.ts';

let dir: string;
beforeEach(async () => {
  dir = await mkdtemp(join(tmpdir(), 'profile-'));
});
afterEach(() => rm(dir, { recursive: true }));

const preferences = () => join(dir, 'Default', 'Preferences');

test('the browser profile loses everything that pages stored, but keeps window positions and the program’s own settings', async () => {
  await mkdir(join(dir, 'Default', 'IndexedDB'), { recursive: true });
  await writeFile(join(dir, 'Default', 'Cookies'), 'x');
  const places = { '_text/html,till': { left: 5 } };
  const stored = { browser: { app_window_placement: places, enable_spellchecking: true }, translate: 'odd' };
  await writeFile(preferences(), JSON.stringify(stored));

  await prepareProfile(dir, () => {});

  expect([await readdir(dir), await readdir(join(dir, 'Default'))]).toEqual([['Default'], ['Preferences']]);
  const kept = JSON.parse(await readFile(preferences(), 'utf8'));
  expect(kept.browser).toEqual({ app_window_placement: places, enable_spellchecking: false });
  expect(kept).toMatchObject({ credentials_enable_service: false, translate: { enabled: false } });
  expect(await remembersPlace(dir, 'data:text/html,till')).toBe(true);
  expect(await remembersPlace(dir, 'data:text/html,other')).toBe(false);
});

test('the lock of a killed browser and a half-written preferences file do not stop the next start', async () => {
  const dead = spawnSync(process.execPath, ['-e', '']).pid;
  await symlink(`${hostname()}-${dead}`, join(dir, 'SingletonLock'));
  await mkdir(join(dir, 'Default'));
  await writeFile(preferences(), '{"browser":{"app_');
  await prepareProfile(dir, () => {});
  expect(await readdir(dir)).toEqual(['Default']);
  expect(JSON.parse(await readFile(preferences(), 'utf8'))).toHaveProperty('credentials_enable_service', false);
});

test('the till opens even when another program holds a file of the browser profile for good', async () => {
  const held = join(dir, 'Default', 'Cookies');
  await mkdir(held, { recursive: true });
  await mkdir(preferences()); // a folder in place of the file, so that it can't be written
  const told: string[] = [];
  await prepareProfile(
    dir,
    (event) => told.push(event),
    async () => {
      throw Object.assign(new Error('EBUSY'), { code: 'EBUSY' });
    },
  );
  expect([await readdir(join(dir, 'Default')), told]).toEqual([
    ['Cookies', 'Preferences'],
    ['profile.notPrepared', 'profile.notPrepared'],
  ]);
});
