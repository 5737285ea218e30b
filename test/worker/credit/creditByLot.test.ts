// Random sales and payments on credit at two counters in turn, while the line works, is gone or loses answers. After each step the counter
// must agree with the account book, and once everything is uploaded the cloud must show what the counter showed last. For a long trial:
// CREDIT_TRIALS=50 CREDIT_SEED=1 npx vitest run test/worker/credit/

import { test } from 'vitest';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { lotsOf } from '../../support/lots.ts';
import { newDebtor } from './creditCounter.ts';
import { expectAsInBook, openTwoCounters } from './twoCounters.ts';

const TRIALS = Number(process.env.CREDIT_TRIALS ?? 1);
const FIRST_SEED = Number(process.env.CREDIT_SEED ?? 1);
const TURNS = Number(process.env.CREDIT_TURNS ?? 2);
const DEEDS = 5;
const LIMIT_MS = 180_000;

test.each(Array.from({ length: TRIALS }, (_, trial) => FIRST_SEED + trial))(
  'after random sales and payments on credit, the counter and the cloud show the same debts: seed %d',
  async (seed) => {
    const lot = lotsOf(seed);
    const below = (count: number) => Math.floor(lot() * count);
    const pick = <T>(from: readonly T[]) => from[below(from.length)]!;
    const { counters, steer, goOffline, expectEverywhere } = await openTwoCounters();
    const debtor = newDebtor();
    const told: string[] = [];
    const story = () => `seed ${seed}: ${told.join(' · ')}`;
    await counters[0].addCustomer(debtor);
    await expectEverywhere(debtor, {});

    for (let turn = 0; turn < TURNS; turn += 1) {
      const isOwner = lot() < 0.7;
      const counter = counters[isOwner ? 0 : 1];
      const sold: JsonRecord[] = [];
      const entries: string[] = [];
      const line = pick(['there', 'gone', 'gone', 'loses answers']);
      told.push(`${isOwner ? 'Asha' : 'Ravi'}, line ${line}`);
      if (line === 'gone') await goOffline();
      if (line === 'loses answers') {
        const fault = {
          match: { entity: pick(['order', 'refund', 'ledger']) },
          times: 2,
          do: { kind: 'lostAnswer', how: 'reset' },
        };
        await steer('POST', '/faults', fault);
      }

      const deeds = [
        async () => {
          const bill = await counter.sell(debtor, 2 + below(4), lot() < 0.3 ? 0.4 : undefined);
          sold.push(bill);
          return `bill ${bill.netPrice}`;
        },
        async () => {
          const paise = 100 + below(15_000);
          entries.push(await counter.payBills(debtor, paise));
          return `pays ${paise} for bills`;
        },
        async () => {
          const paise = 100 + below(9_000);
          entries.push(await counter.payUnnamed(debtor, paise));
          return `pays ${paise}`;
        },
        async () => {
          const paise = 100 + below(3_000);
          entries.push(await counter.payOut(debtor, paise));
          return `gets ${paise}`;
        },
        async () => {
          const bill = sold.pop();
          if (!bill) return null;
          await counter.takeBack(debtor, bill, 1);
          return `brings back of ${bill.netPrice}`;
        },
        async () => {
          const entry = isOwner ? entries.splice(below(entries.length), 1)[0] : undefined;
          return entry !== undefined && (await counter.remove(debtor, entry)) ? 'entry deleted' : null;
        },
        async () => {
          const entry = isOwner ? entries.at(-1) : undefined;
          const isNewest = entry !== undefined && debtor.book.lines().at(-1)?.[0] === entry;
          return isNewest && (await counter.note(debtor, entry, `Note ${below(100)}`)) ? 'entry noted' : null;
        },
      ];
      let bills: Readonly<Record<string, number>> = {};
      for (let deed = 0; deed < DEEDS; deed += 1) {
        const done = await pick([...deeds, ...deeds.slice(0, 2)])();
        if (done !== null) told.push(done);
        bills = await expectAsInBook(counter, debtor, story());
      }
      if (line !== 'gone') {
        await counter.till.uploaded(); // a payment for no bill in particular gets its bills only when it is uploaded
        bills = await expectAsInBook(counter, debtor, story());
      }
      told.push(JSON.stringify(bills));
      await expectEverywhere(debtor, bills, story());
    }
  },
  LIMIT_MS,
);
