// Up to five customers are served side by side: one bill lies in the cart, each other one waits in its tab. Whatever is done to the cart goes
// into its tab at once, so that a restart, a sign-out or the next customer finds every bill.

import type { Clock, Timers } from '../../../../../contracts/clock.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Cart } from '../../cart/cart.ts';
import type { CartView } from '../../cart/cartBill.ts';
import { keptBillOf } from '../../cart/keptBill.ts';
import { type CounterBillTab, type KeptTabs, type TabStore, tabInCart } from './tabStore.ts';

export const MAX_COUNTER_TABS = 5;
const KEEP_AFTER_MS = 300;

export interface CounterTabsView {
  /** True once the cart has the bill of the active tab. Online orders that come to the screen wait for it. */
  readonly isOpen: boolean;
  readonly tabs: readonly CounterBillTab[];
  readonly activeTab: number;
  /** The number of lines of each bill, by its tab's id. For the active tab, the cart has the current number. */
  readonly lineCounts: Readonly<Record<number, number>>;
}

export interface CounterTabs extends Desk<CounterTabsView> {
  /** Opens an empty bill in a new tab. `full`: no more can be open, or a sale is being saved. `notKept`: the old bill could not be stored. */
  createBillTab(): 'opened' | 'full' | 'notKept';
  switchBillTab(id: number): boolean;
  /** Closes the tab and drops its bill. False when the bill has lines and the cashier may not remove any. */
  closeBillTab(id: number, mayRemoveLines: boolean): boolean;
  /** Stores the bill on the screen in its tab at once. */
  stashTabBill(): void;
  /** To the line above or below. */
  moveSelection(by: 1 | -1): void;
  /** The bill is saved. True when another customer's bill has come up in its place. */
  finishActiveTab(): boolean;
}

export interface CounterTabsDeps {
  readonly cart: Cart;
  readonly tabStore: TabStore;
  readonly now: Clock['now'];
  readonly timers: Timers;
}

const KEPT = ['items', 'customer', 'orderDiscount', 'extraCharges', 'diningOption', 'orderNote', 'orderCode', 'payBy'] as const;

export function createCounterTabs({ cart, tabStore, now, timers }: CounterTabsDeps): CounterTabs {
  const kept = tabStore.readTabs();
  const { view, subscribe, change } = createView<CounterTabsView>({
    ...kept,
    isOpen: false,
    lineCounts: tabStore.lineCounts(),
  });
  let row = 0; // index of the selected line; when that line is removed, the next one takes its place
  let seen: CartView = cart.view();
  let keeping: unknown; // the timer that will keep the bill
  let isSwitching = false; // while tabs are being switched, the cart belongs to neither

  /** While a save runs the bill on the screen stays there. */
  const isBusy = () => cart.view().isSaving;

  /** Stores the bill on the screen in its tab. False when the storage is full: then the bill must not leave the screen. */
  function keep(): boolean {
    timers.clearTimeout(keeping);
    const bill = cart.view();
    return tabStore.keepBill(view().activeTab, bill.items.length > 0 ? { ...keptBillOf(bill), selectedRowIndex: row } : null);
  }

  /** Stores the bill once the scanner rests: the cart has its own copy. A bill without lines is removed at once, or it could come back. */
  function keepSoon(): void {
    timers.clearTimeout(keeping);
    if (cart.view().items.length === 0) keep();
    else keeping = timers.setTimeout(keep, KEEP_AFTER_MS);
  }

  /** One line is always selected, as long as there is one. */
  function keepSelection(): void {
    const { items, selectedLineId } = cart.view();
    const at = items.findIndex(({ id }) => id === selectedLineId);
    row = at >= 0 ? at : Math.max(0, Math.min(row, items.length - 1));
    if (at < 0 && items.length > 0) cart.selectLine(items[row]!.id);
  }

  function look(): void {
    const [before, bill] = [seen, cart.view()];
    seen = bill;
    if (isSwitching) return;
    if (bill.uuid !== null && bill.uuid !== before.uuid)
      keep(); // before it is sent
    else if (KEPT.some((part) => bill[part] !== before[part])) keepSoon();
    keepSelection();
  }

  function showBillOf(tab: number): void {
    timers.clearTimeout(keeping);
    const bill = tabStore.billOf(tab);
    isSwitching = true;
    cart.clearCart();
    if (bill) cart.restoreHeldOrder(bill);
    isSwitching = false;
    row = bill?.selectedRowIndex ?? 0;
    keepSelection();
  }

  function activate(tabs: readonly CounterBillTab[], activeTab: number): void {
    showBillOf(activeTab);
    change({ tabs, activeTab, lineCounts: tabStore.lineCounts() });
    tabStore.writeTabs({ tabs, activeTab });
  }

  function withNewTab(): KeptTabs {
    const { tabs } = view();
    const id = Math.max(now(), ...tabs.map((tab) => tab.id + 1));
    const gap = tabs.findIndex(({ num }, at) => num > at + 1); // the number of a closed tab; without reusing it, two tabs would get the same name
    const at = gap < 0 ? tabs.length : gap;
    return { tabs: tabs.toSpliced(at, 0, { id, num: at + 1 }), activeTab: id };
  }

  /**
   * Gives the bill in the cart a tab of its own when the active tab has another customer's. This happens when the shop's settings came late and the
   * bill was begun on the grid.
   */
  function giveOwnTab(): void {
    if (!tabStore.billOf(view().activeTab) || tabInCart(tabStore, cart.view().items) !== null) return;
    const own = withNewTab();
    change(own);
    tabStore.writeTabs(own);
  }

  return Object.freeze<CounterTabs>({
    view,
    subscribe,
    open() {
      if (cart.view().items.length > 0) {
        giveOwnTab();
        keep();
      } else if (tabStore.billOf(view().activeTab)) {
        showBillOf(view().activeTab);
      }
      keepSelection();
      seen = cart.view();
      change({ isOpen: true });
      const close = cart.subscribe(look);
      return () => {
        close();
        keep();
        change({ isOpen: false });
      };
    },

    createBillTab() {
      const { tabs } = view();
      if (isBusy() || tabs.length >= MAX_COUNTER_TABS) return 'full';
      if (!keep()) return 'notKept';
      const opened = withNewTab();
      activate(opened.tabs, opened.activeTab);
      return 'opened';
    },
    switchBillTab(id) {
      const { tabs, activeTab } = view();
      if (isBusy() || id === activeTab || !tabs.some((tab) => tab.id === id)) return true;
      if (!keep()) return false;
      activate(tabs, id);
      return true;
    },
    closeBillTab(id, mayRemoveLines) {
      const { tabs, activeTab, lineCounts } = view();
      const left = tabs.filter((tab) => tab.id !== id);
      if (isBusy() || left.length === 0 || left.length === tabs.length) return true;
      const lines = id === activeTab ? cart.view().items.length : (lineCounts[id] ?? 0);
      if (lines > 0 && !mayRemoveLines) return false;
      tabStore.keepBill(id, null);
      if (id === activeTab) {
        activate(left, left[0]!.id);
      } else {
        change({ tabs: left });
        tabStore.writeTabs({ tabs: left, activeTab });
      }
      return true;
    },

    stashTabBill: keep,
    moveSelection(by) {
      const line = cart.view().items[row + by];
      if (line && !isBusy()) cart.selectLine(line.id);
    },

    finishActiveTab() {
      const { tabs, activeTab, isOpen } = view();
      const others = isOpen ? tabs.filter(({ id }) => id !== activeTab) : []; // the screen was left: nobody else's bill may come up
      timers.clearTimeout(keeping);
      tabStore.keepBill(activeTab, null);
      if (others.length > 0) activate(others, others[0]!.id);
      else cart.clearCart();
      return others.length > 0;
    },
  });
}
