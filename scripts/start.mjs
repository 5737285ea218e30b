// `npm start`: runs the program with a demo shop and everything that it needs.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { startShop } = await import('./startShop.ts');
  process.exitCode = await startShop();
}
