// Two groups, one after the other: the many tests that need a processor and nothing else, then the few that start browsers,
// where more than some at once only make each other slow.

import { join } from 'node:path';
import { defineConfig } from 'vitest/config';

const tests = ['{src,sandbox,test,scripts}/**/*.test.{ts,tsx}'];
const withBrowser = ['test/e2e/**/*.test.ts', '**/*.window.test.ts'];

/** What is to come may come late on a busy computer; who waits for it goes on as soon as it is there. */
const PATIENCE = { timeout: 30_000 };

/** Where stripped and compiled modules are kept. */
export const COMPILED = join(import.meta.dirname, 'build/compiled');

export default defineConfig({
  test: {
    // As in the program: types are stripped once and not by every thread. That halves a start, and the platform now and then
    // crashes when several threads strip at once and one of them ends.
    env: { NODE_COMPILE_CACHE: COMPILED },
    projects: [
      {
        test: {
          name: 'rooms',
          include: tests,
          exclude: ['**/node_modules/**', ...withBrowser],
          isolate: false, // modules keep no state, and loading them anew for every file was half of all the work
          testTimeout: 60_000, // ends what hangs; a busy computer is slow, not wrong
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
          testTimeout: 5 * 60_000, // ends what hangs; beside other windows a page takes its time
          hookTimeout: 5 * 60_000, // the first one may build the gallery, beside tests that keep the computer busy
          expect: { poll: PATIENCE },
          maxWorkers: 4,
          retry: 1, // browsers, windows and printers beside each other lose a race now and then; a fault of ours fails twice, and what was run again is told
          sequence: { groupOrder: 1 },
          globalSetup: ['test/e2e/pagesFirst.ts'],
        },
      },
    ],
  },
});
