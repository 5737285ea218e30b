import { expect, test } from 'vitest';
import type { Right } from '../../contracts/rights.ts';
import { holdsAny } from './permissions.ts';

test.each([
  ['no codes wanted', null, [], true],
  ['nobody signed in', null, ['ACCESS_POS'], false],
  ['administrator role', { roleId: 1, permissions: [] }, ['ANYTHING'], true],
  ['empty list', { roleId: 2, permissions: [] }, ['ACCESS_POS'], false],
  ['one code grants all', { roleId: 2, permissions: [' all '] }, ['ACCESS_POS'], true],
  ['letter case and blanks', { roleId: 2, permissions: ['access_pos '] }, ['ACCESS_POS'], true],
  ['split code grants its base', { roleId: 2, permissions: ['ACCESS_DASHBOARD_BACK_OFFICE'] }, ['ACCESS_DASHBOARD'], true],
  ['base does not grant a split code', { roleId: 2, permissions: ['ACCESS_DASHBOARD'] }, ['ACCESS_DASHBOARD_BACK_OFFICE'], false],
  ['prefix added to the wanted code', { roleId: 2, permissions: ['ACCESS_PRODUCT_VIEW'] }, ['PRODUCT_VIEW'], true],
  ['prefix never removed', { roleId: 2, permissions: ['PRODUCT_VIEW'] }, ['ACCESS_PRODUCT_VIEW'], false],
  ['settings open the business', { roleId: 2, permissions: ['ACCESS_SETTING_EDIT_POS'] }, ['ACCESS_BUSINESS_EDIT'], true],
  ['not the reverse', { roleId: 2, permissions: ['ACCESS_BUSINESS_EDIT'] }, ['ACCESS_SETTING_EDIT'], false],
  ['blank code', { roleId: 2, permissions: ['ACCESS_POS'] }, [' '], false],
  ['any of several', { roleId: 2, permissions: ['B'] }, ['A', 'B'], true],
] as const)('a permission is granted or refused: %s', (_, session, codes, expected) => {
  expect(holdsAny(session, codes as readonly Right[])).toBe(expected);
});
