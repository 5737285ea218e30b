// The entries of the settings menu, in their groups. An entry is shown when the user may open its screen and the shop's type needs it.

import { ScreenId } from '../base/screenId.ts';
import type { sidebar } from '../locales/english/sidebar.ts';
import { canOpenScreen, type HasPermission } from './screenRights.ts';

/** The entry's text has the key `sidebar.settingsMenu.` followed by this. */
export type SettingsKey = keyof typeof sidebar.settingsMenu;

export type SettingsMenuAction = 'language' | 'shareApp';

export interface SettingsMenuEntry {
  readonly key: SettingsKey;
  readonly opens: { readonly screen: ScreenId } | { readonly action: SettingsMenuAction };
  readonly icon: SettingsIconName;
  readonly tablesOnly?: true;
  readonly diningOnly?: true;
  readonly multiLanguage?: true;
  /** The screens on which the entry is marked; by default only its own. */
  readonly active?: readonly ScreenId[];
}

export type SettingsIconName =
  | 'store'
  | 'settings'
  | 'receipt'
  | 'display'
  | 'table'
  | 'payment'
  | 'tax'
  | 'charges'
  | 'loyalty'
  | 'printer'
  | 'employees'
  | 'roles'
  | 'audit'
  | 'account'
  | 'language'
  | 'whatsapp'
  | 'help'
  | 'devices'
  | 'share';

/** The screens that share the entry "My account", as tabs of one page. */
export const ACCOUNT_TABS = Object.freeze([
  { screen: ScreenId.SETTINGS_PROFILE, textKey: 'settingsHome.personalInfo' },
  { screen: ScreenId.CHANGE_PASSWORD, textKey: 'settingsHome.changePassword' },
  { screen: ScreenId.SETTINGS_BUSINESSES, textKey: 'settingsHome.myBusinesses' },
] as const);

const MY_ACCOUNT_SCREENS: readonly ScreenId[] = ACCOUNT_TABS.map(({ screen }) => screen);

const to = (screen: ScreenId) => ({ opens: { screen } });
const runs = (action: SettingsMenuAction) => ({ opens: { action } });

export const SETTINGS_MENU: readonly (readonly SettingsMenuEntry[])[] = Object.freeze([
  [
    { key: 'businessProfile', ...to(ScreenId.SETTINGS_BUSINESS), icon: 'store' },
    { key: 'general', ...to(ScreenId.SETTINGS_GENERAL), icon: 'settings' },
    { key: 'receipt', ...to(ScreenId.SETTINGS_RECEIPT), icon: 'receipt' },
    { key: 'billingLayout', ...to(ScreenId.SETTINGS_POS_DISPLAY), icon: 'display' },
    { key: 'tables', ...to(ScreenId.TABLE_LIST), icon: 'table', tablesOnly: true },
  ],
  [
    { key: 'paymentTypes', ...to(ScreenId.PAYMENT_TYPE_LIST), icon: 'payment' },
    { key: 'taxes', ...to(ScreenId.TAX_LIST), icon: 'tax' },
    { key: 'diningOptions', ...to(ScreenId.DINING_OPTION_LIST), icon: 'table', tablesOnly: true, diningOnly: true },
    { key: 'extraCharges', ...to(ScreenId.OTHER_CHARGES_LIST), icon: 'charges' },
    { key: 'loyalty', ...to(ScreenId.SETTINGS_LOYALTY), icon: 'loyalty' },
  ],
  [{ key: 'printers', ...to(ScreenId.RECEIPT_TEMPLATE), icon: 'printer' }],
  [
    { key: 'employees', ...to(ScreenId.EMPLOYEE_LIST), icon: 'employees' },
    { key: 'roles', ...to(ScreenId.ROLE_LIST), icon: 'roles' },
    // The audit log opens without this menu beside it, so its entry is never marked.
    { key: 'auditLog', ...to(ScreenId.AUDIT_LIST), icon: 'audit', active: [] },
  ],
  [
    { key: 'myAccount', ...to(ScreenId.SETTINGS_PROFILE), icon: 'account', active: MY_ACCOUNT_SCREENS },
    { key: 'language', ...runs('language'), icon: 'language', multiLanguage: true },
    { key: 'whatsapp', ...to(ScreenId.WHATSAPP_RECHARGE), icon: 'whatsapp' },
    {
      key: 'onlineStore',
      ...to(ScreenId.SETTINGS_ONLINE_STORE),
      icon: 'store',
      active: [ScreenId.SETTINGS_ONLINE_STORE, ScreenId.SETTINGS_SHARE, ScreenId.SETTINGS_TV_MENU],
    },
    { key: 'help', ...to(ScreenId.HELP), icon: 'help' },
    { key: 'otherDevices', ...to(ScreenId.SETTINGS_OTHER_DEVICES), icon: 'devices' },
    { key: 'shareApp', ...runs('shareApp'), icon: 'share' },
  ],
]);

export interface SettingsMenuUser {
  readonly hasPermission: HasPermission;
  readonly tablesOn: boolean;
  readonly diningOn: boolean;
  readonly languageCount: number;
}

/** The groups that still have an entry for this user. */
export function filterSettingsMenu({ hasPermission, tablesOn, diningOn, languageCount }: SettingsMenuUser) {
  const isShown = ({ opens, tablesOnly, diningOnly, multiLanguage }: SettingsMenuEntry) =>
    (tablesOn || !tablesOnly) &&
    (diningOn || !diningOnly) &&
    (languageCount > 1 || !multiLanguage) &&
    ('action' in opens || canOpenScreen(opens.screen, hasPermission));
  return SETTINGS_MENU.map((entries) => entries.filter(isShown)).filter((entries) => entries.length > 0);
}

export const screenOf = ({ opens }: SettingsMenuEntry): ScreenId | null => ('screen' in opens ? opens.screen : null);

function entryScreens(entry: SettingsMenuEntry): readonly string[] {
  const screen = screenOf(entry);
  return entry.active ?? (screen === null ? [] : [screen]);
}

export const findSettingsEntry = (groups: typeof SETTINGS_MENU, screen: string): SettingsMenuEntry | null =>
  groups.flat().find((entry) => entryScreens(entry).includes(screen)) ?? null;

const SETTINGS_SCREENS: ReadonlySet<string> = new Set([
  ScreenId.SETTINGS,
  ...SETTINGS_MENU.flat().flatMap(entryScreens),
  ScreenId.AUDIT_LIST,
]);

export const isSettingsScreen = (screen: string): boolean => SETTINGS_SCREENS.has(screen);
