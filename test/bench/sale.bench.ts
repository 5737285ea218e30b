// The moment after "Pay": a bill passes router, checks and handler until it is safe on the disk. This may take three times as
// long as inserting its two rows alone, and hardly longer after years of sales than on the first day.

import { randomUUID } from 'node:crypto';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { type CartBody, sampleBill } from '../support/cart.ts';
import { type OfflineTill, openOfflineTill } from '../support/openOfflineTill.ts';
import { openTestDatabase } from '../support/openTestDatabase.ts';
import { BUSINESS } from '../support/openTestShop.ts';
import { bareInserts, withoutIndexes } from './savedBill.bench.ts';

const STORED_BILLS = 100_000;
const BILLS_A_SHIFT = 100;
const FIRST_SERVER_ID = 5_000_000; // higher than the ids of a test shop
const BATCH = 1_000;
const ROUNDS = 500;
const MOST_OF_BARE = 3;
const MOST_OF_EMPTY = 1.3;

/** Saves a new bill in each round; the bills are made beforehand, as the page makes them. */
function eachBill(save: (bill: CartBody) => unknown): () => unknown {
  const bills = Array.from({ length: 2 * ROUNDS }, (_, number) => sampleBill(`N${number}`));
  return () => {
    const bill = bills.pop();
    if (!bill) throw new Error('more rounds than bills');
    return save(bill);
  };
}

const sellAt = (till: OfflineTill) =>
  eachBill(async (bill) => {
    // Like a page, leaves it to the till to add the shift.
    const reply = await till.ask('POST', '/v3/Sales/Order/Create', { ...bill, shiftUUID: null });
    if (!reply.ok) throw new Error(reply.error.message);
  });

function closedShift(serverId: number) {
  const uuid = randomUUID();
  const day = new Date(Date.UTC(2020, 0, 1 + serverId / BILLS_A_SHIFT)).toISOString();
  const json = { uuid, cashOnStart: 50, cashOnEnd: 900, openedDate: day, closedDate: day, userId: 5, shiftOpenedUser: 'Asha' };
  return { uuid, serverId: serverId + 1, businessId: BUSINESS, json };
}

export function fillWithBills({ shop }: OfflineTill): void {
  const { driver } = shop.database;
  const { entities } = shop.repositories;
  for (let from = 0; from < STORED_BILLS; from += BATCH) {
    driver.transaction(() => {
      for (let number = from; number < from + BATCH; number += 1) {
        const json = sampleBill(String(number));
        const row = { uuid: json.uuid, serverId: FIRST_SERVER_ID + number, businessId: BUSINESS, json };
        entities.upsertFromServer(Entity.SalesOrder, row);
        if (number % BILLS_A_SHIFT === 0) entities.upsertFromServer(Entity.Shift, closedShift(number));
      }
    });
  }
  driver.exec('PRAGMA wal_checkpoint(TRUNCATE)');
}

export default async function sale(bench: Bench): Promise<void> {
  for (const [limit, way, most] of [
    ['the same two rows inserted bare', bareInserts, MOST_OF_BARE],
    ['two rows of that length in tables without an index', withoutIndexes, undefined],
  ] as const) {
    const till = await openOfflineTill();
    const bare = await openTestDatabase();
    await bench.compare({
      figure: 'A bill of eight lines through router and handler',
      run: sellAt(till),
      limit,
      runLimit: eachBill(way(bare.driver)),
      rounds: ROUNDS,
      most,
    });
    bare.close();
    till.shop.close();
  }

  const old = await openOfflineTill();
  const young = await openOfflineTill();
  fillWithBills(old);
  await bench.compare({
    figure: 'The same in a shop with 100,000 bills',
    run: sellAt(old),
    limit: 'in an empty shop',
    runLimit: sellAt(young),
    rounds: ROUNDS,
    most: MOST_OF_EMPTY,
  });
  old.shop.close();
  young.shop.close();
}
