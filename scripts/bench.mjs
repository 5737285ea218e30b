// `npm run bench`: measures how fast the program is. Each figure is measured in turns with its physical limit, in the same run,
// because only the ratio of the two can be compared between computers or days.
//
// Every `*.bench.ts` in test/bench is run, one after the other, or only those whose name contains one of the arguments:
// `npm run bench -- bill`. Each is a module with one default export:
//
//   import type { Bench } from '../../scripts/runBenches.ts';
//
//   export default async function billing(bench: Bench): Promise<void> {
//     const shop = await openShop();                        // whatever is needed, made once and not measured
//     await bench.compare({
//       figure: 'A bill of ten lines',
//       run: () => shop.bill(tenLines),                     // one call is one round
//       limit: 'the bare two-row transaction',
//       runLimit: () => shop.bareTransaction(),
//       rounds: 200,                                        // 100 when absent; a tenth more runs first, unmeasured
//       most: 4,                                            // optional: a ratio above it fails the run
//       percentile: 95,                                     // optional: the ratio of these instead of the medians
//       withinMs: 50,                                       // optional: a longer 95th percentile fails the run
//     });
//     await shop.close();
//   }
//
// A round that can't be timed from outside returns its own time: `run: async () => ({ ms: await page.evaluate(timeOneCall) })`.
// A size is reported in megabytes: `bench.weigh({ figure: 'The worker at night', megabytes, most: 150 })`.
// The output shows the median and the 95th percentile of both, and the ratio of the medians.

import { setUp } from './setUp.mjs';

if (await setUp()) {
  const { runBenches } = await import('./runBenches.ts');
  process.exitCode = await runBenches(process.argv.slice(2));
}
