import { expect, test } from 'vitest';
import { mayDo } from '../session/auth/rights.ts';
import { canOpenScreen, SCREEN_PERMISSIONS } from './screenRights.ts';
import { filterSettingsMenu, findSettingsEntry, isSettingsScreen, SETTINGS_MENU, screenOf } from './settingsEntries.ts';
import { sidebarEntryOf, sidebarSections } from './sidebarEntries.ts';

const userWith = (codes: readonly string[]) => (code: string) => mayDo(codes, 2, code);

function sidebarOf(codes: readonly string[]) {
  const sections = sidebarSections((key: string) => key, { hasPermission: userWith(codes), canLookUpItems: false });
  return sections.map(({ entries }) => entries.map(({ id }) => id).join(' '));
}

test.each([
  [[], ['dashboard', 'settings']],
  [['ACCESS_MODIFIER_VIEW'], ['dashboard', 'modifiers', 'settings']],
  [['ACCESS_PRODUCT_CREATE'], ['dashboard', 'settings']],
  [['ACCESS_POS'], ['dashboard', 'billing', 'shift shiftList', 'settings']],
  [
    ['ACCESS_PRODUCT_VIEW', 'ACCESS_PRODUCT_CREATE', 'ACCESS_CUSTOMER_VIEW', 'ACCESS_REPORT_TAX_SUMMARY'],
    ['dashboard', 'products menuImport labelPrint salesPages', 'customerList whatsappOffers', 'reports', 'settings'],
  ],
])('a user with the rights %j finds the menu entries %j', (codes, sections) => {
  expect(sidebarOf(codes)).toEqual(sections);
});

test.each([
  ['counterBilling', 'billing'],
  ['customerLedger', 'customerList'],
  ['reportTaxSummary', 'reports'],
  ['reorderList', 'reorderList'],
  ['auditList', 'settings'],
  ['settingsShare', 'settings'],
  ['changePassword', 'settings'],
])('on the screen %s, the menu marks the entry %s', (screen, entry) => {
  expect(sidebarEntryOf(screen)).toBe(entry);
});

const shop = { tablesOn: false, diningOn: false, languageCount: 17 };
const menuOf = (codes: readonly string[], kind: Partial<typeof shop> = {}) =>
  filterSettingsMenu({ ...shop, ...kind, hasPermission: userWith(codes) }).map((group) => group.map(({ key }) => key).join(' '));

test('the settings menu shows what a user may open and the shop needs', () => {
  const account = 'myAccount language help shareApp';
  expect(menuOf(['ACCESS_POS'])).toEqual(['billingLayout', 'loyalty', 'printers', account]);
  expect(menuOf(['ACCESS_DININGOPTION_VIEW'])).toEqual(['billingLayout', 'loyalty', account]);
  expect(menuOf(['ACCESS_DININGOPTION_VIEW'], { tablesOn: true })).toEqual(['billingLayout tables', 'loyalty', account]);
  expect(menuOf(['ACCESS_DININGOPTION_VIEW'], { tablesOn: true, diningOn: true })[1]).toBe('diningOptions loyalty');
  expect(menuOf([], { languageCount: 1 }).at(-1)).toBe('myAccount help shareApp');
  expect(menuOf(['ACCESS_ROLE_VIEW', 'ACCESS_AUDIT_VIEW'])).toContain('roles auditLog');
});

test('a settings screen without a menu entry belongs to the entry that covers it', () => {
  const keyOf = (screen: string) => findSettingsEntry(SETTINGS_MENU, screen)?.key ?? null;
  expect(['changePassword', 'settingsTvMenu', 'auditList', 'settings'].map(keyOf)).toEqual([
    'myAccount',
    'onlineStore',
    null,
    null,
  ]);
  expect(isSettingsScreen('billing')).toBe(false);
});

test('no menu offers a user with a single right a screen that he may not open', () => {
  const codes = [...new Set(Object.values(SCREEN_PERMISSIONS).flatMap((any) => any ?? []))];
  const inVain = codes.flatMap((code) => {
    const hasPermission = userWith([code]);
    const office = sidebarSections((key: string) => key, { hasPermission, canLookUpItems: true }).flatMap(
      ({ entries }) => entries,
    );
    const settings = filterSettingsMenu({ tablesOn: true, diningOn: true, languageCount: 17, hasPermission }).flat();
    const offered = [...office.map(({ id }) => id), ...settings.flatMap((entry) => screenOf(entry) ?? [])];
    return offered.filter((screen) => !canOpenScreen(screen, hasPermission)).map((screen) => `${code}: ${screen}`);
  });
  expect(inVain).toEqual([]);
});
