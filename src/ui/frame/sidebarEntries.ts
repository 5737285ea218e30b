// The menu of the back office: what this user finds there, and which entry is marked on which screen.

import { ScreenId } from '../base/screenId.ts';
import { offersText } from '../locales/features/offers.ts';
import { onlineOrdersText } from '../locales/features/onlineOrders.ts';
import type { Translate } from '../locales/translate.ts';
import { canOpenScreen, type HasPermission } from './screenRights.ts';
import { isSettingsScreen } from './settingsEntries.ts';

export interface SidebarEntry {
  readonly id: ScreenId;
  readonly text: string;
}

export interface SidebarSection {
  readonly id: string;
  readonly heading?: string;
  readonly divided?: boolean;
  readonly entries: readonly SidebarEntry[];
}

export interface SidebarUser {
  readonly hasPermission: HasPermission;
  readonly canLookUpItems: boolean;
}

/** Screens that mark the entry of another screen. */
const ALSO_ACTIVE: Readonly<Record<string, ScreenId>> = Object.freeze({
  [ScreenId.COUNTER_BILLING]: ScreenId.BILLING,
  [ScreenId.PRODUCT_FORM]: ScreenId.PRODUCTS,
  [ScreenId.PRODUCT_DETAIL]: ScreenId.PRODUCTS,
  [ScreenId.MODIFIER_FORM]: ScreenId.MODIFIERS,
  [ScreenId.CUSTOMER_DETAIL]: ScreenId.CUSTOMER_LIST,
  [ScreenId.CUSTOMER_LEDGER]: ScreenId.CUSTOMER_LIST,
  [ScreenId.ORDER_DETAIL]: ScreenId.ORDER_HISTORY,
});

const isReport = (screen: string) => screen.startsWith('report');

/** The entry that is marked on a screen. A screen without an entry returns itself, which marks nothing. */
export function sidebarEntryOf(screen: string): string {
  if (isSettingsScreen(screen)) return ScreenId.SETTINGS;
  return isReport(screen) ? ScreenId.REPORTS : (ALSO_ACTIVE[screen] ?? screen);
}

export function sidebarSections(t: Translate, { hasPermission, canLookUpItems }: SidebarUser): readonly SidebarSection[] {
  const entry = (id: ScreenId, text: string) => (canOpenScreen(id, hasPermission) ? [{ id, text }] : []);

  const catalog = [
    ...entry(ScreenId.PRODUCTS, t('sidebar.products')),
    ...entry(ScreenId.MENU_IMPORT, t('sidebar.importMenu')),
    ...entry(ScreenId.LABEL_PRINT, t('sidebar.labelPrint')),
    ...entry(ScreenId.SALES_PAGES, t('webParity.salesPages')),
    ...entry(ScreenId.CATEGORIES, t('sidebar.categories')),
    ...entry(ScreenId.DISCOUNT_LIST, t('sidebar.discounts')),
    ...entry(ScreenId.MODIFIERS, t('sidebar.modifiers')),
  ];
  const seesCatalog = catalog.some(({ id }) => id !== ScreenId.MENU_IMPORT); // a user who may only add products can't open the list

  const sections: readonly SidebarSection[] = [
    { id: 'home', entries: entry(ScreenId.DASHBOARD, t('sidebar.dashboard')) },
    {
      id: 'billing',
      heading: t('sidebar.posBilling'),
      entries: entry(ScreenId.BILLING, t('sidebar.openPosBilling')),
    },
    { id: 'lookup', entries: canLookUpItems ? entry(ScreenId.ITEM_LOOKUP, t('sidebar.itemLookup')) : [] },
    { id: 'catalog', heading: t('sidebar.sectionCatalog'), divided: true, entries: seesCatalog ? catalog : [] },
    {
      id: 'customers',
      heading: t('sidebar.sectionCustomers'),
      divided: true,
      entries: [
        ...entry(ScreenId.CUSTOMER_LIST, t('sidebar.customers')),
        ...entry(ScreenId.WHATSAPP_OFFERS, offersText(t, 'title')),
      ],
    },
    { id: 'online', entries: entry(ScreenId.ONLINE_ORDERS, onlineOrdersText(t, 'menuItem')) },
    {
      id: 'orders',
      heading: t('sidebar.sectionOrders'),
      divided: true,
      entries: [
        ...entry(ScreenId.ORDER_HISTORY, t('sidebar.orderHistory')),
        ...entry(ScreenId.CREDIT_DUE, t('sidebar.creditDue')),
      ],
    },
    {
      id: 'shifts',
      heading: t('sidebar.shifts'),
      divided: true,
      entries: [...entry(ScreenId.SHIFT, t('shift.cashRegister')), ...entry(ScreenId.SHIFT_LIST, t('sidebar.shiftHistory'))],
    },
    {
      id: 'reports',
      heading: t('sidebar.sectionReports'),
      divided: true,
      entries: entry(ScreenId.REPORTS, t('sidebar.reports')),
    },
    { id: 'settings', divided: true, entries: entry(ScreenId.SETTINGS, t('sidebar.settings')) },
  ];
  return sections.filter(({ entries }) => entries.length > 0);
}
