import { expect, test } from 'vitest';
import { nameInitials } from './nameInitials.ts';

test.each([
  ['green  mill grocery', 'GM'],
  [' tea ', 'T'],
  ['🍞 bread', '🍞B'],
  ['  ', '?'],
])('%j is %s on a tile', (name, initials) => expect(nameInitials(name)).toBe(initials));
