// The back office screens that every shop opens load one after the other while the cashier does nothing.

export interface EarlyScreen {
  readonly screenName: string;
  readonly preload: () => Promise<unknown>;
}

const EARLY_LOAD_ORDER = [
  'CustomerList',
  'CustomerDetail',
  'CustomerLedger',
  'ProductList',
  'OrderHistory',
  'OrderDetail',
  'ReportsScreen',
  'SettingsHome',
  'CategoryList',
  'ShiftList',
  'RefundScreen',
  'CreditDue',
];

/** `whenIdle` settles at the next quiet moment. */
export async function loadEarly(screens: readonly EarlyScreen[], whenIdle: () => Promise<void>): Promise<void> {
  const queue = EARLY_LOAD_ORDER.flatMap((name) => screens.find(({ screenName }) => screenName === name) ?? []);
  for (const { preload } of queue) {
    await whenIdle();
    await preload().catch(() => undefined); // it loads again when somebody opens it
  }
}
