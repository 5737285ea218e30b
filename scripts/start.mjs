// `npm start`: the program on a demo shop, with everything that it needs.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { startShop } = await import('./startShop.ts');
  process.exitCode = await startShop();
}
