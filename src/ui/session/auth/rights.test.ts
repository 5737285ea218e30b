import { expect, test } from 'vitest';
import { areSameRights, mayDo } from './rights.ts';

test.each([
  ['REPORT_TAX_SUMMARY', ['ACCESS_REPORT_TAX_SUMMARY_BACK_OFFICE'], 2, true],
  ['ACCESS_REPORT_TAX_SUMMARY', ['ACCESS_REPORT_VIEW'], 2, true],
  ['REPORT_TAX_SUMMARY', ['ACCESS_REPORT_VIEW'], 2, false], // only the complete code has alternatives
  ['ACCESS_REPORT_HOURLY_SALES', ['ACCESS_REPORT_SALESBY_POS_BACK_OFFICE'], 2, true],
  ['ACCESS_REPORT_ZERO_SALES_PRODUCTS', ['ACCESS_REPORT_SALESBY_POS_BACK_OFFICE'], 2, false],
  ['ACCESS_POS', ['admin'], 2, true],
  ['ACCESS_POS', [], 1, true],
  ['ACCESS_POS', [], null, false],
  ['', ['ACCESS_POS'], 2, false],
])('the right %s with %j in role %s: %s', (code, held, role, may) => {
  expect(mayDo(held, role, code)).toBe(may);
});

test('rights are the same in any order and case', () => {
  expect(areSameRights(['ACCESS_A', 'access_b'], ['ACCESS_B ', 'ACCESS_A', 'ACCESS_A'])).toBe(true);
  expect(areSameRights(['ACCESS_A'], ['ACCESS_A', 'ACCESS_B'])).toBe(false);
});
