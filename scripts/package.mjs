// `npm run package -- SETTINGS`: what a shop installs, and what an update server offers to those that have it.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { packageShop } = await import('./package/packageShop.ts');
  process.exitCode = await packageShop(process.argv.slice(2));
}
