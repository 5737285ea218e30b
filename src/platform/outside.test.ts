import { chmod, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { createOutside } from './outside.ts';

describe.skipIf(process.platform !== 'linux')('opening addresses and files on Linux', () => {
  let folder: string;
  beforeAll(async () => {
    folder = await mkdtemp(join(tmpdir(), 'outside-'));
    const opener = join(folder, 'xdg-open');
    await writeFile(
      opener,
      `#!/bin/sh\necho "$#: $1" > "${folder}/opened"\ncase "$1" in *missing*) exit 2;; *odd*) exit 9;; esac\n`,
    );
    await chmod(opener, 0o755);
    vi.stubEnv('PATH', `${folder}:/bin:/usr/bin`);
  });
  afterAll(async () => {
    vi.unstubAllEnvs();
    await rm(folder, { recursive: true, force: true });
  });

  test('passes an address on as a single argument, whatever it contains', async () => {
    const { openAddress, openFile } = createOutside({ native: null, browser: '' });
    await openAddress('https://shop.example/?a=1;reboot $(x) &b');
    expect(await readFile(join(folder, 'opened'), 'utf8')).toBe('1: https://shop.example/?a=1;reboot%20$(x)%20&b\n');
    await expect(openAddress('--help')).rejects.toThrow();
    expect(await openFile('/tmp/bill 1.pdf')).toBe('');
    expect(await openFile('/tmp/missing.pdf')).toBe('It does not exist.');
    expect(await openFile('/tmp/odd')).toContain('9');
    vi.stubEnv('PATH', '/nowhere');
    expect(await openFile('/tmp/bill.pdf')).toContain('no xdg-open');
  });

  test('uses the installed browser for an address that is too long for the Windows call', async () => {
    const native = { open: vi.fn() };
    const { openAddress } = createOutside({ native, browser: join(folder, 'xdg-open') });
    const chat = `https://wa.me/919876543210?text=${encodeURIComponent('நிலுவை '.repeat(40))}`;
    await openAddress(chat.slice(0, 2000));
    expect(native.open).toHaveBeenCalledExactlyOnceWith(chat.slice(0, 2000));
    await openAddress(chat);
    expect(native.open).toHaveBeenCalledOnce();
    expect(await readFile(join(folder, 'opened'), 'utf8')).toBe(`1: ${chat}\n`);
  });
});
