// Two groups, one after the other: first the many tests that need only the processor, then the few that start browsers. Only some of
// those run at once, because more would slow each other down.

import { join } from 'node:path';
import { defineConfig } from 'vitest/config';

const tests = ['{src,sandbox,test,scripts}/**/*.test.{ts,tsx}'];
const withBrowser = ['test/e2e/**/*.test.ts', '**/*.window.test.ts'];

/** How long `expect.poll` may wait: long enough for a busy computer. It goes on as soon as the expectation holds. */
const PATIENCE = { timeout: 30_000 };

/** The cache of stripped and compiled modules. */
export const COMPILED = join(import.meta.dirname, 'build/compiled');

export default defineConfig({
  test: {
    // As in the program, types are stripped once and not by every thread. That halves the time of a start, and Node.js sometimes
    // crashes when several threads strip types at once and one of them ends.
    env: { NODE_COMPILE_CACHE: COMPILED },
    projects: [
      {
        test: {
          name: 'rooms',
          include: tests,
          exclude: ['**/node_modules/**', ...withBrowser],
          isolate: false, // modules keep no state, and loading them anew for every file was half of all the work
          testTimeout: 60_000, // only for tests that hang: on a busy computer, a slow test is no failure
          hookTimeout: 60_000,
          expect: { poll: PATIENCE },
          sequence: { groupOrder: 0 },
          globalSetup: ['test/worker/compileFirst.ts'],
        },
      },
      {
        test: {
          name: 'windows',
          include: withBrowser,
          exclude: ['**/node_modules/**'],
          testTimeout: 5 * 60_000, // only for tests that hang: beside other browsers, a page is slow
          hookTimeout: 5 * 60_000, // the first one may build the gallery, beside tests that keep the computer busy
          expect: { poll: PATIENCE },
          maxWorkers: 4,
          retry: 1, // with several browsers and printers at once, a test sometimes fails by chance; a real fault fails twice, and repeated tests are reported
          sequence: { groupOrder: 1 },
          globalSetup: ['test/e2e/pagesFirst.ts'],
        },
      },
    ],
  },
});
