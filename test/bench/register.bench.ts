// The register, which a cashier opens all day long: calculating its totals must not take longer with every payment that the shop
// has ever taken.

import { randomUUID } from 'node:crypto';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { type OfflineTill, openOfflineTill } from '../support/openOfflineTill.ts';
import { BUSINESS } from '../support/openTestShop.ts';

const PAYMENTS = 20_000;
const HOUR_MS = 60 * 60 * 1000;
const CLOSED_FOR_HOURS = 48;
const MOST_OF_EMPTY = 1.5;

async function openRegister(): Promise<OfflineTill> {
  const till = await openOfflineTill();
  await till.ask('POST', '/v3/Shift/Create', { uuid: randomUUID(), cashOnStart: 50 });
  return till;
}

/** Stores payments an hour apart, all from before this shift. */
function fill({ shop }: OfflineTill): void {
  const { entities } = shop.repositories;
  shop.database.driver.transaction(() => {
    for (let number = 1; number <= PAYMENTS; number += 1) {
      const createdDate = new Date(shop.time.clock.now() - (CLOSED_FOR_HOURS + number) * HOUR_MS).toISOString();
      const common = { serverId: number, businessId: BUSINESS };
      const json = { type: 1, amount: 12.5, comment: 'Paid', createdDate, createdBy: 'Asha', paymentTypeId: 2 };
      entities.upsertFromServer(Entity.LedgerEntry, { ...common, uuid: randomUUID(), json });
      entities.upsertFromServer(Entity.CashTxn, { ...common, uuid: randomUUID(), json: { ...json, shiftUUID: randomUUID() } });
    }
  });
}

export default async function register(bench: Bench): Promise<void> {
  const old = await openRegister();
  const young = await openRegister();
  fill(old);
  const readAt = (till: OfflineTill) => () => till.ask('GET', '/v3/Shift/GetActiveDetail');
  await bench.compare({
    figure: 'The register of a shop with 20,000 payments',
    run: readAt(old),
    limit: 'in an empty shop',
    runLimit: readAt(young),
    rounds: 200,
    most: MOST_OF_EMPTY,
  });
  old.shop.close();
  young.shop.close();
}
