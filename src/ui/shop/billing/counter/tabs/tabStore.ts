// The open bills of the counter, kept on this computer and for this business: neither a restart nor the sign-out of a cashier may cost a
// customer's bill. The sign-out counts them by the same keys.

import { type JsonRecord, parseRecord } from '../../../../../rules/values.ts';
import type { BusinessKeys } from '../../../../base/bills/businessKeys.ts';
import { readTabBills, readTabIds, type TabBill } from '../../../../base/bills/storedBills.ts';
import { type PageStore, readStoredJson } from '../../../../base/pageStore.ts';

export interface CounterBillTab {
  readonly id: number;
  /** It stands in its name: "Bill 2". */
  readonly num: number;
}

export interface KeptTabs {
  /** At least one. */
  readonly tabs: readonly CounterBillTab[];
  readonly activeTab: number;
}

export interface TabStore {
  readTabs(): KeptTabs;
  writeTabs(kept: KeptTabs): void;
  /** Null for a tab without a line. */
  billOf(tab: number): TabBill | null;
  /** The number of lines of every bill, by its tab's id. */
  lineCounts(): Readonly<Record<number, number>>;
  /** Stores the bill of a tab; null removes it. False when the storage is full: all bills share one value, which then stays as it was. */
  keepBill(tab: number, bill: JsonRecord | null): boolean;
}

const FIRST_TAB = 1;

export interface TabStoreDeps {
  readonly store: PageStore;
  readonly businessKeys: Pick<BusinessKeys, 'scopedKey'>;
  readonly labelOf: (num: number) => string;
}

export function createTabStore({ store, businessKeys, labelOf }: TabStoreDeps): TabStore {
  /** Also moves a value that an older version stored under a key without the business. */
  function keyOf(base: string): string {
    const key = businessKeys.scopedKey(base);
    const old = key === null ? null : store.get(base);
    if (key !== null && old !== null && (store.get(key) !== null || store.set(key, old))) store.remove(base);
    return key ?? base;
  }
  const tabsKey = keyOf('counterPosBillTabs');
  const billsKey = keyOf('counterPosBillData');
  const activeKey = keyOf('counterPosActiveTab');

  /** Read each time: a screen that has closed may still end a sale after the next one has opened. */
  const readBills = () => readTabBills(readStoredJson(store, billsKey));

  return Object.freeze<TabStore>({
    readTabs() {
      const ids = readTabIds(readStoredJson(store, tabsKey)) ?? [];
      const tabs = (ids.length > 0 ? ids : [FIRST_TAB]).map((id, at) => ({ id, num: at + 1 }));
      const active = Number(store.get(activeKey));
      return { tabs, activeTab: tabs.some(({ id }) => id === active) ? active : tabs[0]!.id };
    },
    writeTabs({ tabs, activeTab }) {
      store.set(tabsKey, JSON.stringify(tabs.map(({ id, num }) => ({ id, label: labelOf(num) }))));
      store.set(activeKey, String(activeTab));
    },
    billOf: (tab) => readBills().get(tab) ?? null,
    lineCounts: () => Object.fromEntries([...readBills()].map(([tab, { items }]) => [tab, items.length])),
    keepBill(tab, bill) {
      const { [tab]: before, ...others } = parseRecord(store.get(billsKey));
      if (!bill && before === undefined) return true;
      return store.set(billsKey, JSON.stringify(bill ? { ...others, [tab]: bill } : others));
    },
  });
}

/** The tab whose bill lies in the cart: the active one or none. Others aren't compared, since the parts of a split bill may share a line. */
export function tabInCart({ readTabs, billOf }: TabStore, items: readonly { readonly id: number }[]): number | null {
  const { activeTab } = readTabs();
  const added = new Set(items.map(({ id }) => id)); // the time at which each line was added
  return billOf(activeTab)?.items.some(({ id }) => added.has(id)) ? activeTab : null;
}
