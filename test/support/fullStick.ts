import { promises } from 'node:fs';

/** The file functions of Node.js on a full disk: each file ends after ten characters, and writing fails. */
export const fullStick: typeof promises = {
  ...promises,
  async writeFile(file, content, options) {
    await promises.writeFile(file, String(content).slice(0, 10), options);
    throw Object.assign(new Error('no space left on device'), { code: 'ENOSPC' });
  },
};
