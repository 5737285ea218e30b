// `npm run package:trial -- FOLDER`: installs the result of `npm run package` in Wine, and lets it update itself.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  delete process.env.NODE_COMPILE_CACHE; // the installed till has none
  await import('./package/trial.ts');
}
