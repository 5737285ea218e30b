import { chmod, mkdtemp, readdir, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { createKeyStore } from './keyStore.ts';
import { runProgram } from './runProgram.ts';

// Stands in for `secret-tool`: stores each entry in a file, and fails while a file named "locked" exists.
const KEY_RING = `#!/bin/sh
cd "$(dirname "$0")"; [ -e locked ] && exit 1
case "$1" in
  store) [ "$3 $4 $5" = "app shop id" ] || exit 2; cat > "entry-$6" ;;
  lookup) cat "entry-$5" 2>/dev/null ;;
esac
`;

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'key-store-'));
});
afterEach(() => rm(folder, { recursive: true, force: true }));

const open = (native: Parameters<typeof createKeyStore>[0]['native'] = null, system: NodeJS.Platform = 'linux') =>
  createKeyStore({
    system,
    name: 'shop',
    keyFolder: join(folder, 'keys'),
    native,
    run: (program, args, o) => runProgram(program, args, { ...o, env: { PATH: `${folder}:/bin:/usr/bin` } }),
  });

async function installKeyRing(): Promise<void> {
  await writeFile(join(folder, 'secret-tool'), KEY_RING);
  await chmod(join(folder, 'secret-tool'), 0o755);
}

describe.skipIf(process.platform === 'win32')('keys on Linux', () => {
  test('are kept in the key ring, a new one for each text, and are found again after a restart', async () => {
    await installKeyRing();
    const store = open();
    const [one, two] = [await store.encrypt('dévice'), await store.encrypt('dévice')];
    expect(await store.backend()).toBe('secret_service');
    expect(Buffer.from(one).equals(two)).toBe(false);
    expect(Buffer.from(one).includes('dévice')).toBe(false);
    expect(await open().decrypt(one)).toBe('dévice');
    expect((await readdir(folder)).filter((name) => name.startsWith('entry-'))).toHaveLength(3); // two texts and the probe entry
  });

  test('give an error, and are not made anew, when the key ring is locked or the encrypted text is not valid', async () => {
    await installKeyRing();
    const store = open();
    const sealed = await store.encrypt('device');
    const changed = Uint8Array.from(sealed);
    changed[changed.length - 1]! ^= 1;
    await expect(store.decrypt(changed)).rejects.toThrow();
    await expect(store.decrypt(Buffer.from('something else'))).rejects.toThrow('not from this key store');
    await writeFile(join(folder, 'locked'), '');
    const before = await readdir(folder);
    await expect(store.decrypt(sealed)).rejects.toThrow('locked');
    await expect(store.encrypt('other')).rejects.toThrow('key ring');
    expect(await readdir(folder)).toEqual(before);
  });

  test('are kept in files that only the user can read when there is no key ring, and still work once there is one', async () => {
    await installKeyRing();
    await writeFile(join(folder, 'locked'), '');
    const store = open();
    expect([await store.available(), await store.backend()]).toEqual([true, 'basic_text']);
    const sealed = await store.encrypt('device');
    const [key] = await readdir(join(folder, 'keys'));
    expect((await stat(join(folder, 'keys', key!))).mode & 0o777).toBe(0o600);
    await rm(join(folder, 'locked'));
    const later = open();
    expect(await later.backend()).toBe('secret_service');
    expect(await later.decrypt(sealed)).toBe('device');
  });
});

test('on Windows the system’s own calls encrypt, and without them the key store is not available', async () => {
  const turn = (bytes: Uint8Array) => Uint8Array.from(bytes).reverse();
  const store = open({ protect: turn, unprotect: turn }, 'win32');
  expect(await store.decrypt(await store.encrypt('dévice'))).toBe('dévice');
  const none = open(null, 'win32');
  expect(await none.available()).toBe(false);
  await expect(none.encrypt('device')).rejects.toThrow('Windows');
});
