// `npm test`: everything that is checked before a change goes in. Arguments go to the test runner: `npm test -- src/core`.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { runChecks } = await import('./runChecks.ts');
  process.exitCode = await runChecks(process.argv.slice(2));
}
