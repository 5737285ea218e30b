import { expect, test } from 'vitest';
import { installableOf } from './systemPrograms.ts';

const ALL = ['chromium', 'chromium-sandbox', 'fonts-noto-core'];

test.each([
  ['Debian', ALL, ALL],
  ['no sandbox of its own', ['chromium', 'fonts-noto-core'], ['chromium', 'fonts-noto-core']],
  ['Ubuntu', ['fonts-noto-core'], null],
  ['lists that were never fetched', [], ALL],
])('the browser’s packages are installed as far as the system offers them: %s', (_, known, installable) => {
  const madison = known.map((name) => `  ${name} | 1.0-1 | http://archive.example stable/main amd64 Packages\n`).join('');
  expect(installableOf(ALL, madison)).toEqual(installable);
});
