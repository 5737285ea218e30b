import { promises } from 'node:fs';

/** As any disk, but each file ends after ten letters. */
export const fullStick: typeof promises = {
  ...promises,
  async writeFile(file, content, options) {
    await promises.writeFile(file, String(content).slice(0, 10), options);
    throw Object.assign(new Error('no space left on device'), { code: 'ENOSPC' });
  },
};
