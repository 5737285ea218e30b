import { expect, test } from 'vitest';
import { onceFree } from './heldFile.ts';

/** Fails with each of the codes, one a call, and then succeeds. */
function fileHeldBy(...codes: readonly string[]) {
  const left = [...codes];
  return async () => {
    const code = left.shift();
    if (code !== undefined) throw Object.assign(new Error(code), { code });
    return 'written';
  };
}

test('a file that a scanner reads is written once it is free; what fails for another reason fails at once', async () => {
  expect(await onceFree(fileHeldBy('EBUSY', 'EPERM'))).toBe('written');
  await expect(onceFree(fileHeldBy('ENOSPC'))).rejects.toThrow('ENOSPC');
});
