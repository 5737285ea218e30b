import { expect, test } from 'vitest';
import { TAX } from './taxKind.ts';

test.each([
  ['GST', '', ['settings.validPercentage']],
  ['GST', '-1', ['settings.validPercentage']],
  [' ', '', ['settings.taxNameRequired', 'settings.validPercentage']],
  ['Free', '0', []],
  ['Luxury', '150', []],
])('the form checks a tax "%s" of "%s" percent', (name, percentage, problems) => {
  expect(TAX.problemsOf({ name, type: 0, percentage }, null).map(({ key }) => key)).toEqual(problems);
});

test('a tax of an unknown kind keeps its kind', () => {
  const form = TAX.formOf(TAX.read({ name: 'Cess', type: 5, percentage: 2.5 }));
  expect(form).toEqual({ name: 'Cess', type: 5, percentage: '2.5' });
  expect(TAX.restOf(form, null)).toEqual({ type: 5, percentage: 2.5 });
});
