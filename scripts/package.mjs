// `npm run package -- SETTINGS`: makes the installer for a shop, and the files that an update server offers to installed tills.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { packageShop } = await import('./package/packageShop.ts');
  process.exitCode = await packageShop(process.argv.slice(2));
}
