import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { openFake } from '../../platform/index.ts';
import { createProblemsWindow, PAGE_URL, resolvePagePath } from './problemsWindow.ts';

const PAGE = resolve('/pages/syncProblems');

test.each([
  ['app://zelmar/sync-problems', 'index.html'],
  ['APP://ZELMAR/SYNC-PROBLEMS?from=banner', 'index.html'],
  [PAGE_URL, 'index.html'],
  ['app://zelmar/sync-problems/a/b.css', 'a/b.css'],
  ['app://zelmar/sync-problems/../index.html', null],
  ['app://zelmar/sync-problemss', null],
  ['app://zelmar/assets/a.js', null],
])('the address %s gives the file %s of the Sync problems page', (address, file) => {
  expect(resolvePagePath(address, PAGE)).toBe(file && join(PAGE, file));
});

test('the Sync problems window opens once and then comes to the front, and after it was closed a new one opens', async () => {
  const platform = openFake();
  const problems = createProblemsWindow({ windows: platform.windows, page: { pageScript: 'bridge' } });
  expect(problems.current()).toBeNull();
  await Promise.all([problems.open(), problems.open()]);
  const first = problems.current();
  await problems.open();
  expect(platform.calls.slice(1).map(({ name }) => name)).toEqual(['windows.open', 'window.show']);
  expect(platform.calls[1]?.args).toMatchObject([{ url: PAGE_URL, pageScript: 'bridge', width: 1100, minWidth: 900 }]);

  await first?.close();
  expect(problems.current()).toBeNull();
  await problems.open();
  expect(platform.windows.all()).toEqual([problems.current()]);
});
