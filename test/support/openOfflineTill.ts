// A till without the internet, asked through its router as the pages ask it: every local handler over a real database.

import type { RouterReply } from '../../src/contracts/requests.ts';
import { createRouter } from '../../src/core/routes/router.ts';
import { createHandlers } from '../../src/core/shop/handlerMap.ts';
import { openTestShop, type TestShop } from './openTestShop.ts';

export interface OfflineTill {
  readonly shop: TestShop;
  ask(method: string, url: string, data?: unknown): Promise<RouterReply>;
  /** Every table of the account, row by row. */
  everything(): unknown;
}

export async function openOfflineTill(moneyDecimals = 2): Promise<OfflineTill> {
  const shop = await openTestShop();
  const { driver } = shop.database;
  const router = createRouter({
    handlers: createHandlers({ ...shop.deps, moneyDecimals: () => moneyDecimals }),
    session: shop.ask().session,
    clock: shop.time.clock,
    isOnline: () => false,
  });
  return {
    shop,
    ask: (method, url, data) => router.handle({ method, url, data }),
    everything() {
      const tables = driver.all<{ name: string }>("SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name");
      return tables.map(({ name }) => driver.all(`SELECT * FROM ${name}`));
    },
  };
}
