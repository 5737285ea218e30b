import fs from 'node:fs';

/** A disk whose next two readers are refused: a virus scanner is at it. */
export function scannedFiles(): typeof fs {
  let refusals = 2;
  const readFileSync = (...call: Parameters<typeof fs.readFileSync>) => {
    refusals -= 1;
    if (refusals >= 0) throw Object.assign(new Error('resource busy or locked'), { code: 'EBUSY' });
    return fs.readFileSync(...call);
  };
  return { ...fs, readFileSync: readFileSync as typeof fs.readFileSync };
}
