// Builds the dependencies of an account's local handlers, both for the data worker and for the shops that tests open.

import { createOpenHeads } from '../../db/outbox/openHeads.ts';
import { createOpenOutboxQuery } from '../../db/outbox/openOutboxQuery.ts';
import { createCustomerQuery } from '../../db/records/customerQuery.ts';
import { createLedgerQuery } from '../../db/records/ledgerQuery.ts';
import { createProductQuery } from '../../db/records/productQuery.ts';
import { createSalesOrderQuery } from '../../db/records/salesOrderQuery.ts';
import { createShiftQuery } from '../../db/records/shiftQuery.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import type { AccountBase } from './accountBase.ts';

export function handlerDepsOf(base: AccountBase, holdUploads: HandlerDeps['holdUploads']): HandlerDeps {
  const { driver, repos, clock, trustedView, stockView, businessDate } = base;
  return {
    repo: repos.entities,
    idMap: repos.idMap,
    outbox: repos.outbox,
    openOutbox: createOpenOutboxQuery(driver),
    openHeads: createOpenHeads(driver),
    kv: repos.kv,
    writeTx: repos.outbox.writeWithOutbox,
    moneyDecimals: base.moneyDecimals,
    stockOf: stockView.stockOf,
    stockDeltasNow: stockView.deltasNow,
    unsentStockOf: stockView.unsentChangeOf,
    stockInDoubt: stockView.inDoubt,
    products: createProductQuery(driver),
    customers: createCustomerQuery(driver),
    salesOrders: createSalesOrderQuery(driver),
    shifts: createShiftQuery(driver),
    ledger: createLedgerQuery(driver),
    lastFullPullStartedAt: base.lastFullPullStartedAt,
    clockLeadMs: () => trustedView.now() - clock.now(),
    // Read at each use: the zone may come with the next sign-in.
    get toBusinessDate() {
      return businessDate();
    },
    get timeZone() {
      return businessDate() ? (base.storedZone() ?? null) : null;
    },
    holdUploads,
  };
}
