import { expect, test } from 'vitest';
import { createAddresses } from './addresses.ts';

const { toInner, toOuter } = createAddresses('app://till', 'https://till.invalid');

test.each([
  ['app://till/index.html?a=1#/bills', 'https://till.invalid/index.html?a=1#/bills'],
  ['app://till', 'https://till.invalid'],
  ['app://till#top', 'https://till.invalid#top'],
])('the program’s address %s is %s in the browser', (outer, inner) => {
  expect(toInner(outer)).toBe(inner);
  expect(toOuter(inner)).toBe(outer);
});

test.each(['app://tiller/x', 'app://till.example/x', 'app://till:1/', 'app://till@example/', 'https://shop.example/app://till/'])(
  '%s is no address of the program and stays as it is',
  (url) => expect(toInner(url)).toBe(url),
);
