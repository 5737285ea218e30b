import { expect, test } from 'vitest';
import { isPieceUnit, weightUnitOf } from './saleUnit.ts';

const KG = { isKg: true, big: 'kg', small: 'g' };

test.each([
  ['', KG, false],
  [' Kgs ', KG, false],
  ['PCS', KG, true], // a weighed product that never got a unit
  ['pieces', { isKg: false, big: 'pieces', small: null }, true],
  ['Litres', { isKg: false, big: 'L', small: 'ml' }, false],
  [' Box ', { isKg: false, big: 'Box', small: null }, false],
])('the unit "%s" tells how goods are weighed or counted', (name, unit, isPiece) => {
  expect(weightUnitOf(name)).toEqual(unit);
  expect(isPieceUnit(name)).toBe(isPiece);
});
