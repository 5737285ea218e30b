import { expect, it } from 'vitest';
import { compareVersions, isNewer, parseVersion } from './version.ts';

it('versions are compared number by number, and a pre-release comes before its release', () => {
  const ordered = [
    '1.9.9',
    '2.0.5-1',
    '2.0.5-1.1',
    '2.0.5-2',
    '2.0.5-11',
    '2.0.5-alpha',
    '2.0.5-beta.2',
    '2.0.5-beta.11',
    '2.0.5',
    '2.0.10',
    '10.0.0',
  ];
  for (const [a, left] of ordered.entries()) {
    for (const [b, right] of ordered.entries()) expect(compareVersions(left, right), `${left} ${right}`).toBe(Math.sign(a - b));
  }
  expect(compareVersions(' v2.0.5+build.7 ', '2.0.5')).toBe(0);
});

it('a text that is no version is neither newer nor older than one', () => {
  for (const text of ['', '2.0', '2.0.5.1', 'V2.0.5', '1234567.0.0', '2.0.5-', 'latest', null]) {
    expect([parseVersion(text), isNewer(text, '1.0.0'), isNewer('9.0.0', text)], String(text)).toEqual([null, false, false]);
  }
});
