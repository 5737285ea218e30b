import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { resolveAppPath } from './appPath.ts';

const PAGES = resolve('/shop/pages');

test.each([
  ['app://zelmar', 'index.html'],
  ['APP://Zelmar/?a=1#b', 'index.html'],
  ['app://zelmar/assets/a%20b.js?v=2', 'assets/a b.js'],
])('%s is a file of the pages', (address, file) => {
  expect(resolveAppPath(address, PAGES)).toBe(join(PAGES, file));
});

test.each([
  'app://zelmar.example/index.html',
  'https://zelmar/index.html',
  'app://zelmar/../key.bin',
  'app://zelmar/a/%2e%2E/%2e./key.bin',
  'app://zelmar/a%2fb',
  'app://zelmar/a%5Cb',
  'app://zelmar/a\\b',
  'app://zelmar/a%00',
  'app://zelmar/a\nb',
  'app://zelmar//server/share',
  'app://zelmar/C:/key.bin',
  'app://zelmar/a/b:c',
  'app://zelmar/a/./b',
  'app://zelmar/a//b',
  'app://zelmar/a/',
  'app://zelmar/%E0%A4',
  undefined,
])('%s leads to no file', (address) => {
  expect(resolveAppPath(address, PAGES)).toBeNull();
});

test('a relative folder of pages serves nothing', () => {
  expect(resolveAppPath('app://zelmar/', 'pages')).toBeNull();
});
