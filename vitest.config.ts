// Two groups, one after the other: the many tests that need a processor and nothing else, then the few that start browsers,
// where more than some at once only make each other slow.

import { defineConfig } from 'vitest/config';

const tests = ['{src,sandbox,test,scripts}/**/*.test.{ts,tsx}'];
const withBrowser = ['test/e2e/**/*.test.ts', '**/*.window.test.ts'];

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'rooms',
          include: tests,
          exclude: ['**/node_modules/**', ...withBrowser],
          testTimeout: 20_000,
          hookTimeout: 60_000,
          sequence: { groupOrder: 0 },
        },
      },
      {
        test: {
          name: 'windows',
          include: withBrowser,
          exclude: ['**/node_modules/**'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          maxWorkers: 3,
          sequence: { groupOrder: 1 },
          globalSetup: ['test/e2e/pagesFirst.ts'],
        },
      },
    ],
  },
});
