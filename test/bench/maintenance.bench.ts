// A cashier returns while the till maintains its database: compares a bill at that moment with the same bill on a quiet till.
// Backup and clean-up run on their own thread as in a shop, but continue after milliseconds of quiet instead of seconds, so that
// every bill coincides with them.

import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { EntityType, Op } from '../../src/contracts/outbox.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { createCheckpointer } from '../../src/core/maintenance/checkpointer.ts';
import { createMaintenanceThread } from '../../src/core/maintenance/maintenanceThread.ts';
import { createSaleFlag, maintenanceBusy, saleEnd, saleStart } from '../../src/core/maintenance/saleFlag.ts';
import { sampleBill } from '../support/cart.ts';
import { openTestDatabase } from '../support/openTestDatabase.ts';

const UPLOADED_BILLS = 12_000; // some weeks of a busy shop
const BATCH_ROWS = 100; // takes about as long as a real batch, whose size adapts to the disk
const RECHECK_MS = 50; // how often the clean-up checks whether the disk has finished its last batch
const BUSINESS = 7;
const ROUNDS = 50;
const ABSENCE_MS = 50; // enough for backup and clean-up to reach full speed; the cashier returns at a random moment after it
const LONGER_ABSENCE_MS = 100;
const STEP_OVER_MS = 60; // enough for a running step to end; no new one starts while a bill is being saved
const NEVER_TIRED_MS = 3_600_000;

export default async function maintenance(bench: Bench): Promise<void> {
  const till = await openTill();
  const quiet = { limit: 'the same bill on a quiet till', runLimit: till.quietBill, rounds: ROUNDS, most: 2 };
  const copying = till.keepDoing(till.copy);
  await bench.compare({ figure: 'A bill while a backup copy runs', run: till.billOnReturn, ...quiet });
  await copying.end();
  const cleaning = till.keepDoing(till.cleanUp);
  await bench.compare({ figure: 'A bill while a clean-up runs', run: till.billOnReturn, ...quiet });
  await cleaning.end();
  await till.close();
}

async function openTill() {
  const database = await openTestDatabase();
  const { driver } = database;
  const { entities, outbox } = createRepositories(driver);
  const flag = createSaleFlag(0);
  const spec = driver.maintenanceSpec();
  if (!spec) throw new Error('a file database has a spec');
  const thread = createMaintenanceThread({ spec, flag, quietMs: 0 });
  const checkpointer = createCheckpointer({ driver, thread, busy: () => maintenanceBusy(flag) || thread.stepsInFlight > 0 });
  checkpointer.init();

  function save(): void {
    const bill = sampleBill('1001');
    outbox.writeWithOutbox(() => {
      entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId: BUSINESS });
      const row = { entityType: EntityType.Order, entityUuid: bill.uuid, op: Op.Create, userId: 1, businessId: BUSINESS };
      return { value: null, outbox: { ...row, payloadJson: JSON.stringify(bill), createdAt: 1 } };
    });
  }

  driver.transaction(() => {
    for (let bill = 0; bill < UPLOADED_BILLS; bill += 1) save();
    driver.run("UPDATE outbox SET status = 'Done'");
  });
  await thread.checkpoint();

  /** Saves a bill and measures only that; `beforeMs` is the time between announcing the bill to the thread and saving it. */
  async function bill(beforeMs: number): Promise<{ ms: number }> {
    saleStart(flag);
    if (beforeMs > 0) await sleep(beforeMs);
    const began = performance.now();
    save();
    const ms = performance.now() - began;
    saleEnd(flag);
    return { ms };
  }

  return {
    quietBill: () => bill(STEP_OVER_MS),
    async billOnReturn() {
      await sleep(ABSENCE_MS + Math.random() * LONGER_ABSENCE_MS);
      return bill(0);
    },
    async copy() {
      const answer = await thread.backup(join(database.dir, 'daily.tmp'), {
        startIdleMs: 0,
        resumeIdleMs: 1,
        maxPauseMs: NEVER_TIRED_MS,
      });
      if (!answer.ran && answer.reason !== 'aborted') throw new Error(`no copy: ${answer.reason}`);
    },
    async cleanUp() {
      const answer = await thread.cleanupBatch({ cutoffMs: Date.now(), limit: BATCH_ROWS });
      if (answer.ran && answer.deleted === 0) throw new Error('the clean-up ended before the last bill');
      await checkpointer.requestSoft();
      while (maintenanceBusy(flag)) await sleep(RECHECK_MS);
    },
    keepDoing(work: () => Promise<void>) {
      let ended = false;
      const doing = (async () => {
        while (!ended) await work();
      })();
      return {
        async end() {
          ended = true;
          thread.abort();
          await doing;
        },
      };
    },
    async close() {
      await checkpointer.stop();
      await thread.close();
      database.close();
    },
  };
}
