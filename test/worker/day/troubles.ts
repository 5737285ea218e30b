// Steps of the random shop day that go wrong: the line comes and goes, the server refuses a record, the power fails during a save or an
// upload, and another device closes the register or deletes a customer.

import { randomUUID } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import { SyncProblemsUrl } from '../../../src/contracts/syncProblems.ts';
import { type JsonRecord, parseRecord, recordsOf } from '../../../src/rules/values.ts';
import type { createAccounts } from './accounts.ts';
import type { createSales } from './sales.ts';
import { openShiftBook, type Place } from './shopBooks.ts';
import { NEXT_SECOND_MS, type ShopFloor } from './shopFloor.ts';

const PRESS_MS = 150; // from the press to the answer, on a busy computer
const ANSWER_MS = 500;
const OWNER = 1; // only the owner may delete a payment
const LOOKS = 100;
const LOOK_EVERY_MS = 40;

export function createTroubles(
  floor: ShopFloor,
  sales: ReturnType<typeof createSales>,
  accounts: ReturnType<typeof createAccounts>,
) {
  const { lot, below, pick, tell, now, changeLine, onCloud, elsewhere } = floor;
  const { cloud } = floor.tills[0]!;

  async function spoilLine(): Promise<void> {
    if (!floor.isOnline) return;
    const deed = pick([
      { kind: 'lostAnswer', how: 'reset' },
      { kind: 'reset' },
      { kind: 'slow', ms: 150, when: 'before' },
      { kind: 'slow', ms: 150, when: 'after' },
      { kind: 'cutBody', how: 'json' },
      { kind: 'status', http: 404, body: 'html' },
    ]);
    const entity = pick(['order', 'order', 'order', 'refund', 'ledger', 'cash', 'customer']);
    tell(`${deed.kind} ${entity}`);
    floor.isSpoilt = true;
    await cloud.steer('POST', '/faults', { match: { entity }, times: 1 + below(3), do: deed });
  }

  /** The server refuses one record, which waits for a "Retry". The next register can be opened all the same. */
  async function refuse(at: Place): Promise<void> {
    if (!floor.isOnline) return;
    const [entity, save] = pick([
      ['cash', accounts.moveCash],
      ['order', sales.sell],
      ['order', sales.sellOnCredit],
      ['refund', sales.refund],
      ['customer', accounts.addCustomer],
      ['ledger', accounts.takePayment],
    ] as const);
    tell('refused:');
    floor.hasRefused = true;
    floor.isSpoilt = true; // a refund that the server has to make then fails at the counter
    await cloud.steer('POST', '/faults', { match: { entity }, times: 1, do: { kind: 'refuse', message: 'Not like this.' } });
    await save(at);
    if (lot() < 0.5) await accounts.closeRegister(at);
  }

  /** The server refuses to close the register, and the close is discarded: the register stays open. */
  async function discardClose(at: Place): Promise<void> {
    const { till, shift, userId } = at;
    if (userId !== OWNER || !shift?.isKnown || shift.closedElsewhere) return;
    await floor.becomeQuiet();
    tell('refused and discarded:');
    const match = { path: '/v3/Shift/Close' };
    await cloud.steer('POST', '/faults', { match, times: 1, do: { kind: 'refuse', message: 'Not like this.' } });
    await accounts.closeRegister(at);
    const ids: unknown[] = [];
    for (let look = 0; look < LOOKS && ids.length === 0; look += 1) {
      const { items } = await floor.ask(at, 'GET', SyncProblemsUrl.List);
      ids.push(...recordsOf(items).flatMap(({ id, canDiscard }) => (canDiscard === true ? [id] : [])));
      await sleep(LOOK_EVERY_MS);
    }
    const discard = async (data: JsonRecord) => {
      const reply = await till.ask('POST', SyncProblemsUrl.Discard, data, true);
      return parseRecord(reply.ok ? reply.data : null);
    };
    await discard({ commitToken: (await discard({ ids })).token });
    at.shift = shift;
    await floor.ask(at, 'GET', '/v3/Shift/GetActiveDetail'); // the server still has it open
  }

  async function goesUp(path: string): Promise<void> {
    const isAsked = async () => recordsOf(await cloud.steer('GET', '/requests')).some((call) => call.path === path);
    for (let look = 0; look < LOOKS && !(await isAsked()); look += 1) await sleep(LOOK_EVERY_MS);
  }

  /** The power fails before or while a new record is uploaded, and often the line too. A payment is deleted afterwards. */
  async function losePower(at: Place): Promise<void> {
    const [path, save] = pick([
      ['/v3/Sales/Order/Create', sales.sell],
      ['/v3/Sales/Order/Refund', sales.refund],
      ['/v3/Ledger/Create', accounts.takePayment],
      ['/v3/Ledger/Create', accounts.takePayment],
    ] as const);
    const isEarly = !floor.isOnline || lot() < 0.3;
    const dark = isEarly ? sleep(lot() * PRESS_MS).then(() => floor.die(at)) : null;
    if (!isEarly) {
      floor.isSpoilt = true;
      await cloud.steer('DELETE', '/requests');
      await cloud.steer('POST', '/faults', { match: { path }, do: { kind: 'slow', ms: ANSWER_MS, when: 'after' } });
    }
    const before = at.books.payments.length;
    await save(at);
    if (!isEarly) await goesUp(path);
    if (!(await (dark ?? floor.die(at)))) return;
    tell('power cut');
    if (floor.isOnline && lot() < 0.7) await changeLine();
    const payment = at.books.payments[before];
    // For a minute the till refuses to delete the payment, because its upload may still be under way.
    for (let look = 0; payment && !payment.isDeleted && at.userId === OWNER && look < LOOKS; look += 1) {
      await accounts.deletePayment(at);
      await sleep(LOOK_EVERY_MS);
    }
  }

  /** The same user closes the register on another device, and may open the next one there. */
  async function closeElsewhere(at: Place): Promise<void> {
    const { shift } = at;
    if (!shift?.isKnown || shift.closedElsewhere) return;
    await sleep(NEXT_SECOND_MS);
    const closed = { uuid: shift.uuid, cashOnEnd: 100, closedDate: now(), updatedDate: now() };
    await elsewhere(at, 'PUT', '/v3/Shift/Close', closed);
    await sleep(NEXT_SECOND_MS);
    const next = lot() < 0.5 ? openShiftBook(at.books, randomUUID(), 200) : null;
    if (next) await elsewhere(at, 'POST', '/v3/Shift/Create', { uuid: next.uuid, cashOnStart: 200, openedDate: now() });
    tell(`shift closed on another device${next ? ', and the next opened' : ''}`);
    shift.closedElsewhere = { next };
  }

  /** The cloud lets another device delete a customer who owes nothing there, even if he has just bought on credit here, offline. */
  async function deleteElsewhere(at: Place): Promise<void> {
    // A customer whose payment was deleted owes that money again, but the cloud counts it as settled: the debt would be deleted with him.
    const owesAgain = new Set(at.books.payments.flatMap(({ customer: one, isDeleted }) => (isDeleted ? [one] : [])));
    const customer = at.books.customers.findLast(
      (one) => one.balance === 0 && !one.isDeleted && !one.hasPoints && !owesAgain.has(one),
    );
    if (!customer) return accounts.addCustomer(at);
    const id = (await onCloud('customer', customer.uuid))?.id;
    if (!floor.isAlone(at) || id === undefined) return;
    if (lot() < 0.7) {
      if (floor.isOnline) await changeLine();
      await sales.sellOnCredit(at, customer);
    }
    const reply = await elsewhere(at, 'DELETE', '/v3/Customer/Delete', { serverId: id });
    if (reply.code !== '0') return;
    tell(`${customer.displayName} deleted on another device`);
    customer.isDeleted = true;
    customer.isMissed = customer.balance !== 0;
    floor.hasDeleted = true;
  }

  /** Starts a full pull while the cashier goes on. */
  async function pullAnew(at: Place): Promise<void> {
    if (!floor.isOnline) return;
    tell('pull');
    await floor.signIn(at);
  }

  return { changeLine, spoilLine, refuse, discardClose, losePower, closeElsewhere, deleteElsewhere, pullAnew };
}
