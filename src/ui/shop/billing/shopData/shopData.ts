// The shop's lists for both billing screens, grid and counter. They are read once for a sign-in and kept, so that the products are there at once
// after a payment; they are read again when the catalog has changed, when the window comes back into sight, and every five minutes.

import { createView, type Shown } from '../../../base/desk.ts';
import { type CatalogStamp, isCatalogListStale, isCatalogStale, PRODUCTS_TIMER_MS } from '../../../base/products/catalogAge.ts';
import type { Shop } from '../../../base/shop.ts';
import { type ListName, listReaders, NO_LISTS, type ShopLists } from './shopLists.ts';

export interface ShopDataDeps {
  readonly shop: Pick<Shop, 'calls' | 'stock' | 'clock' | 'timers' | 'log'>;
  /** Whether the page is out of sight. */
  readonly isHidden: () => boolean;
}

export interface ShopDataView extends ShopLists {
  /** Every list that a sale needs has been asked for once. It stays so: later reads change the lists one by one. */
  readonly isLoaded: boolean;
  /** Somebody has asked for fresh lists and waits for them. */
  readonly isRefreshing: boolean;
  /** There are no products because they could not be read. */
  readonly hasFailed: boolean;
}

export interface ShopData extends Shown<ShopDataView> {
  /** Called when a billing screen opens: reads what is missing and watches the lists. Returns what ends the watch. */
  open(): () => void;
  /** The window has come back into sight. */
  lookAgain(): void;
  /** Called for each key in a field: the products don't change while a cashier types. */
  noteTyping(): void;
  /** Pulls what has changed elsewhere and reads all lists and settings again. A list that can't be read stays as it is, and the log tells why. */
  refresh(): Promise<void>;
  /** Like `refresh`, but only for the catalog's lists, because a customer is waiting. */
  refreshGoods(): Promise<void>;
  /** A customer was added or changed. */
  reloadCustomers(): Promise<void>;
}

const CATALOG: readonly ListName[] = ['products', 'categories', 'discounts', 'taxes', 'modifiers', 'paymentTypes', 'charges'];
/** In the order in which they are asked for. */
const ALL_BUT_CUSTOMERS: readonly ListName[] = [
  'products',
  'categories',
  'discounts',
  'taxes',
  'modifiers',
  'paymentTypes',
  'business',
  'diningOptions',
  'charges',
  'units',
];
const LOOK_FOR_FIRST_MS = 3_000; // after the first sign-in on a computer its products are still on their way
const LOOK_SELDOM_MS = 60_000; // for a list that keeps failing: every till asks for it
/** How long the first read waits for the server. Lists that this computer stores are there at once, and a slow line keeps nobody from selling. */
const SERVER_PATIENCE_MS = 1000;

export function createShopData({ shop, isHidden }: ShopDataDeps): ShopData {
  const { calls, stock, clock, timers, log } = shop;
  const readers = listReaders(calls);
  const { view, subscribe, change } = createView<ShopDataView>({
    ...NO_LISTS,
    isLoaded: false,
    isRefreshing: false,
    hasFailed: false,
  });
  let productsStamp: CatalogStamp | null = null; // of the products; null until they were read
  let profileRead = 0; // the version of the business that is listed
  let typedAt = 0;
  let firstRead: Promise<void> | null = null; // while it runs
  const missing = new Set<ListName>(); // lists that could not be read

  const now = (): CatalogStamp => ({ version: calls.catalog.catalogVersion(), at: clock.now() });

  /** Asked twice: the second request waits for a data worker that is just starting again. */
  async function read(name: ListName): Promise<Partial<ShopLists>> {
    try {
      return await readers[name]();
    } catch (error) {
      log('shopData.askedAgain', { list: name, error: String(error) });
      return readers[name]();
    }
  }

  async function loadMasterList(name: ListName): Promise<void> {
    missing.delete(name);
    const { version } = now(); // a change during the read makes the list old
    const profile = calls.account.profileVersion();
    try {
      change(await read(name));
      if (name === 'business') profileRead = profile;
      if (name !== 'products') return;
      productsStamp = { version, at: clock.now() };
      stock.unsentStockOut.clear();
      change({ hasFailed: false });
      if (version !== now().version) void loadEach(CATALOG);
    } catch (error) {
      log('shopData.notRead', { list: name, error: String(error) });
      missing.add(name);
      if (name === 'charges') change({ charges: [] }); // nobody pays a charge that the shop may have ended
      if (name === 'products') change({ hasFailed: view().products.length === 0 });
    }
  }

  const loadEach = async (names: readonly ListName[]) => void (await Promise.all(names.map(loadMasterList)));
  const hasProducts = () => view().products.length > 0;

  const pullChanges = () =>
    calls.catalog.pullChanges().catch((error: unknown) => log('shopData.notPulled', { error: String(error) }));

  async function loadAll(): Promise<void> {
    const customers = loadMasterList('customers');
    const lists = new Map(ALL_BUT_CUSTOMERS.map((name) => [name, loadMasterList(name)]));
    const all = Promise.all(lists.values());
    await Promise.all(CATALOG.map((name) => lists.get(name)));
    if (!view().isLoaded && !view().hasFailed && !hasProducts()) {
      await pullChanges(); // the first pull is still bringing them, and "No products found" would be untrue
      await loadEach(CATALOG);
    }
    let timer: unknown;
    await Promise.race([all, new Promise((done) => (timer = timers.setTimeout(() => done(null), SERVER_PATIENCE_MS)))]);
    timers.clearTimeout(timer);
    change({ isLoaded: true });
    await Promise.all([all, customers]);
  }

  function readWhatIsMissing(): void {
    if (firstRead !== null) return;
    if (view().products.length > 0) {
      if (profileRead !== calls.account.profileVersion()) void loadMasterList('business'); // so that the next receipt shows the new address
      if (productsStamp?.version !== now().version) void loadEach(CATALOG);
      return;
    }
    firstRead = loadAll().finally(() => {
      firstRead = null;
    });
  }

  /** Looks for the first products. Once they are there, all lists are read again: they were read too early as well. */
  async function lookForFirst(): Promise<void> {
    if (firstRead !== null || isHidden()) return;
    await loadMasterList('products');
    if (hasProducts()) await loadAll();
  }

  async function withChanges(readAgain: () => Promise<void>): Promise<void> {
    change({ isRefreshing: true });
    await pullChanges();
    await readAgain();
    change({ isRefreshing: false });
  }

  return Object.freeze<ShopData>({
    view,
    subscribe,
    open() {
      readWhatIsMissing();
      let timer: unknown;
      let first: unknown;
      const wait = () => {
        timer = timers.setTimeout(look, PRODUCTS_TIMER_MS);
      };
      const look = () => {
        if (isCatalogListStale(productsStamp, now(), typedAt, isHidden())) void loadMasterList('products');
        wait();
      };
      const waitForFirst = (pause = LOOK_FOR_FIRST_MS) => {
        first = timers.setTimeout(() => {
          const lacked = hasProducts() ? [...missing] : [];
          if (hasProducts()) void loadEach(lacked);
          else void lookForFirst();
          waitForFirst(lacked.length > 0 ? Math.min(2 * pause, LOOK_SELDOM_MS) : LOOK_FOR_FIRST_MS);
        }, pause);
      };
      wait();
      waitForFirst();
      return () => {
        timers.clearTimeout(timer);
        timers.clearTimeout(first);
      };
    },
    lookAgain() {
      const isBeingRead = productsStamp === null && firstRead !== null;
      if (!isBeingRead && !isHidden() && isCatalogStale(productsStamp, now())) void loadEach(CATALOG);
    },
    noteTyping() {
      typedAt = clock.now();
    },
    refresh() {
      void calls.settings.renewBusinessSettings(); // else a till that is never restarted keeps an old round-off
      return withChanges(loadAll);
    },
    refreshGoods: () => withChanges(() => loadEach(CATALOG)),
    reloadCustomers: () => loadMasterList('customers'),
  });
}
