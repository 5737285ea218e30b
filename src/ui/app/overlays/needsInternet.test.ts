import { expect, test } from 'vitest';
import { missingOn } from './needsInternet.ts';

test.each([
  ['a report that only the server answers lacks it', 'reportCollectionsDue', false, 'reports'],
  ['and nothing once it is there', 'reportCollectionsDue', true, null],
  ['a page that works on lacks nothing', 'products', false, null],
] as const)('a screen without internet: %s', (_, screen, isOnline, missing) => expect(missingOn(screen, isOnline)).toBe(missing));
