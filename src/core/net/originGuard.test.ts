import { expect, it } from 'vitest';
import { isAllowed } from './originGuard.ts';

it.each([
  ['https://api.example/v1/x', 'https://api.example:443', true],
  ['https://API.example:443/', 'https://api.example/base/path', true],
  ['http://api.example/', 'http://api.example:80', true],
  ['http://[::1]:5164/', 'http://[0:0:0:0:0:0:0:1]:5164', true],
  ['https://api.example:8443/', 'https://api.example', false],
  ['http://api.example/', 'https://api.example', false],
  ['https://api.example.evil.example/', 'https://api.example', false],
])('%s is allowed by the entry %s: %s', (url, entry, expected) => {
  expect(isAllowed(url, { allowedOrigins: [entry] })).toBe(expected);
});
