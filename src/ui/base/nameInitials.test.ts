import { expect, test } from 'vitest';
import { nameInitials } from './nameInitials.ts';

test.each([
  ['green  mill grocery', 'GM'],
  [' tea ', 'T'],
  ['🍞 bread', '🍞B'],
  ['  ', '?'],
])('the name %j is shortened to %s', (name, initials) => expect(nameInitials(name)).toBe(initials));
