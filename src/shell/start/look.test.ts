import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { COLOURS } from './look.ts';

test('boxes and strips have the colours of the pages', () => {
  const tokens = readFileSync(join(import.meta.dirname, '../../ui/kit/tokens.css'), 'utf8');
  const colourOf = (name: string) => tokens.match(new RegExp(`--${name}: (#\\w+);`))?.[1];
  expect(Object.keys(COLOURS).map((name) => [name, colourOf(name)])).toEqual(Object.entries(COLOURS));
});
