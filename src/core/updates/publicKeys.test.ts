import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import type { Profile } from '../../contracts/profile.ts';
import { loadUpdateSettings, trustedKeys } from './publicKeys.ts';

const key = Buffer.alloc(32, 7).toString('base64');

it('a test key is trusted only in development, and only for an update folder on this computer', () => {
  const keysOf = (name: Profile['name'], updateUrl: string, given = key) =>
    trustedKeys({ name, updateUrl }, { ZELMAR_UPDATE_TEST_KEY: given }).map(({ id }) => id);
  expect(keysOf('dev', 'http://[::1]:5164/updates', ` ${key}\n`)).toEqual(['test']);
  expect(keysOf('dev', 'http://localhost:5164/updates', key.slice(4))).toEqual([]);
  expect(keysOf('dev', 'https://updates.example')).toEqual([]);
  expect(keysOf('uat', 'http://localhost:5164/updates')).toEqual([]);
  expect(keysOf('prod', 'http://localhost:5164/updates')).toEqual([]);
});

it('no key is trusted when the build’s update settings are missing or broken', () => {
  const file = join(fs.mkdtempSync(join(tmpdir(), 'keys-')), 'updates.json');
  const nobody = { releaseKeys: [], linkHosts: [] };
  expect(loadUpdateSettings(file)).toEqual(nobody);
  fs.writeFileSync(file, '{"releaseKeys": [');
  expect(loadUpdateSettings(file)).toEqual(nobody);
  fs.writeFileSync(
    file,
    JSON.stringify({ releaseKeys: [{ id: 'a', key }, { id: 'b' }, 5], linkHosts: ['Zelmar.example', null] }),
  );
  expect(loadUpdateSettings(file)).toEqual({ releaseKeys: [{ id: 'a', key }], linkHosts: ['zelmar.example'] });
  fs.rmSync(join(file, '..'), { recursive: true });
});
