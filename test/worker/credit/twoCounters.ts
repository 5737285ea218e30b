// Two counters of one shop with one cloud. Each morning both users sign in anew, which brings the changes of the other counter.

import { expect, onTestFinished } from 'vitest';
import { GROCERY_ID } from '../../../sandbox/demo/people.ts';
import { RpcEvent, RpcType } from '../../../src/core/rpc.ts';
import { isRecord, numberOf } from '../../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill } from '../workerTill.ts';
import { type CreditCounter, type Debtor, openCreditCounter } from './creditCounter.ts';

const LIMIT_MS = 25_000;
const PEOPLE = ['asha@banyan.example', 'ravi@banyan.example']; // the owner, and a cashier who may not change entries

/** Uploads at once: by itself, a till that was offline for long would wait before its next try. */
async function uploadAll(till: WorkerTill): Promise<void> {
  const end = Date.now() + LIMIT_MS;
  while ((await till.call(RpcType.UnsentCount)) !== 0) {
    if (Date.now() > end) throw new Error(`not uploaded: ${JSON.stringify(till.status())}`);
    await till.call(RpcType.SyncNow);
  }
}

export async function openTwoCounters() {
  const first = await openWorkerTill();
  onTestFinished(first.close);
  const second = await openWorkerTill({ cloud: first.cloud, time: first.time, device: 'till-2' });
  onTestFinished(second.close);
  const tills = [first, second];
  const counters = [openCreditCounter(first), openCreditCounter(second)] as const;

  async function beginDay(): Promise<void> {
    const startedAt = first.clock.now();
    await Promise.all(tills.map((till, at) => till.signIn(PEOPLE[at])));
    const hasPulled = (pull: unknown) => isRecord(pull) && pull.kind === 'full' && numberOf(pull.lastFull) >= startedAt;
    await Promise.all(tills.map((till) => till.until(() => till.payloadsOf(RpcEvent.Pull).some(hasPulled), LIMIT_MS)));
  }
  await beginDay();

  return {
    counters,
    steer: first.cloud.steer,
    async goOffline(): Promise<void> {
      await first.cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
    },
    /** Uploads everything, then expects the cloud and both counters to show the account book and these open amounts of bills. */
    async expectEverywhere(debtor: Debtor, bills: Readonly<Record<string, number>>, story = ''): Promise<void> {
      await first.cloud.steer('DELETE', '/faults');
      await Promise.all(tills.map(uploadAll));
      await beginDay();
      const onCloud = await counters[0].onCloud(debtor, GROCERY_ID);
      expect([onCloud.lines, onCloud.bills], `on the cloud ${story}`).toEqual([debtor.book.lines(), bills]);
      for (const counter of counters) expect(await expectAsInBook(counter, debtor, story)).toEqual(bills);
    },
  };
}

/** Returns the open amount of each bill. */
export async function expectAsInBook(counter: CreditCounter, debtor: Debtor, story = '') {
  const seen = await counter.read(debtor);
  expect(seen.lines, `at the counter ${story}`).toEqual(debtor.book.lines());
  expect(seen.owed, `balance ${story}`).toBe(debtor.book.owed());
  return seen.bills;
}
