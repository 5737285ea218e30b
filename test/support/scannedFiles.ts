import fs from 'node:fs';

/** A disk on which the next two reads fail, because a virus scanner holds the file. */
export function scannedFiles(): typeof fs {
  let refusals = 2;
  const readFileSync = (...call: Parameters<typeof fs.readFileSync>) => {
    refusals -= 1;
    if (refusals >= 0) throw Object.assign(new Error('resource busy or locked'), { code: 'EBUSY' });
    return fs.readFileSync(...call);
  };
  return { ...fs, readFileSync: readFileSync as typeof fs.readFileSync };
}
