import { expect, test } from 'vitest';
import { EntityType, Op, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import { depsOf, errorCodeText, rejectedByServerText, serverRefusedText, serverUnavailableHttpText } from '../rowRules.ts';
import { BackoffPolicy } from './backoffPolicy.ts';
import { backoffOver, createRefusedBefore, isBlocked, isSendable, sendOrder } from './planner.ts';

let lastId = 0;

function row(fields: Partial<OutboxRow> = {}): OutboxRow {
  lastId += 1;
  return {
    id: lastId,
    entityType: EntityType.Order,
    entityUuid: `uuid-${lastId}`,
    op: Op.Create,
    payloadJson: '{}',
    dependsOnUuids: '',
    userId: 7,
    businessId: 3,
    status: OutboxStatus.Pending,
    priority: 0,
    attempts: 0,
    failures: 0,
    refusals: 0,
    nextAttemptAt: 0,
    lastError: null,
    createdAt: 0,
    updatedAt: 0,
    serverId: null,
    needsId: 0,
    isLegacy: 0,
    ...fields,
  };
}

test('customers and shifts go before bills, bills before the close of their shift, and equals in the order they were made', () => {
  const close = row({ entityType: EntityType.Shift, op: Op.Close, createdAt: 1, priority: 0 });
  const late = row({ createdAt: 5 });
  const early = row({ createdAt: 3 });
  const twin = row({ createdAt: 3 });
  const customer = row({ entityType: EntityType.Customer, createdAt: 9, priority: 9 });
  const given = [close, late, twin, early, customer];
  expect(sendOrder(given)).toEqual([customer, early, twin, late, close]);
  expect(given[0]).toBe(close);
});

test('a row waits for the records that it names, with "after:" also for their later rows, and never for itself', () => {
  const shift = (op: Op, status: OutboxStatus) => row({ entityType: EntityType.Shift, op, status, entityUuid: 's' });
  const { Pending, Held, Conflict, Done } = OutboxStatus;
  const bill = (dependsOnUuids: string, status: OutboxStatus = Pending) => row({ entityUuid: 'b', dependsOnUuids, status });
  const customer = (status: OutboxStatus) => row({ entityType: EntityType.Customer, entityUuid: 'c', status });
  const close = row({ entityType: EntityType.Shift, op: Op.Close, entityUuid: 's', dependsOnUuids: 's,b' });
  const next = row({ entityType: EntityType.Shift, entityUuid: 'next', dependsOnUuids: 'after:s' });
  const cases: [OutboxRow, OutboxRow[], boolean][] = [
    [bill('s'), [shift(Op.Create, Pending)], true],
    [bill('s'), [shift(Op.Create, Held)], true],
    [bill('s'), [shift(Op.Create, Conflict)], true],
    [bill('s'), [shift(Op.Create, Done)], false],
    [bill('s'), [shift(Op.Close, Pending)], false], // the close itself waits for the bill
    [bill('after:s'), [shift(Op.Close, Pending)], true],
    [bill('after:s'), [shift(Op.Close, Done)], false],
    [bill('s'), [], false],
    [close, [bill('c'), customer(Pending)], true],
    [close, [bill('s', Conflict)], false], // otherwise neither the next opening nor anything sold from then on would go up
    [close, [bill('c'), customer(Conflict)], false],
    [close, [shift(Op.Create, Conflict)], true],
    [close, [bill('next'), next, close], false], // the bill was changed in the next shift, and waits for this close
  ];
  for (const [waiting, others, expected] of cases) {
    expect(isBlocked(waiting, (uuid) => others.filter(({ entityUuid }) => entityUuid === uuid))).toBe(expected);
  }
  const own = row({ entityUuid: 'o', dependsOnUuids: 'after:o' });
  expect(isBlocked(own, () => [own])).toBe(false);
  const ofPayment = { entityType: EntityType.Ledger, entityUuid: 'p', dependsOnUuids: 'after:p' };
  const changes = [row({ ...ofPayment, op: Op.Update }), row({ ...ofPayment, op: Op.Delete })];
  expect(changes.map((change) => isBlocked(change, () => changes))).toEqual([false, true]);
});

test('a row finds the refused row that it waits for, even indirectly, but a register closes without waiting for refused rows', () => {
  const { Conflict, Pending } = OutboxStatus;
  const shift = { entityType: EntityType.Shift, entityUuid: 's' };
  const customer = row({ entityType: EntityType.Customer, entityUuid: 'c', status: Conflict });
  const bill = row({ entityUuid: 'b', dependsOnUuids: 'c,s' });
  const refund = row({ entityType: EntityType.Refund, entityUuid: 'r', dependsOnUuids: 'b,s' });
  const next = row({ ...shift, entityUuid: 'next', dependsOnUuids: 'after:s' });
  const sold = row({ entityUuid: 'sold', dependsOnUuids: 'next' });
  const refusedBefore = (status: OutboxStatus) => {
    const close = row({ ...shift, op: Op.Close, dependsOnUuids: 'b,r,s', status });
    const rows = [customer, bill, refund, close, next, sold];
    const find = createRefusedBefore((uuid) => rows.filter(({ entityUuid }) => entityUuid === uuid));
    return rows.map((waiting) => find(waiting)?.entityUuid);
  };
  expect(refusedBefore(Pending)).toEqual([undefined, 'c', 'c', undefined, undefined, undefined]);
  expect(refusedBefore(Conflict)).toEqual([undefined, 'c', 'c', undefined, 's', 's']);
});

test('finding what a row waits for takes few lookups even after a month without the internet', () => {
  const rows = Array.from({ length: 30 }, (_, day) => {
    const bills = Array.from({ length: 50 }, () => row({ dependsOnUuids: `z${day}` })); // the bills are looked at before it
    const opening = row({ entityType: EntityType.Shift, entityUuid: `z${day}`, dependsOnUuids: `after:z${day - 1}` });
    const names = [opening, ...bills].map(({ entityUuid }) => entityUuid).join();
    return [opening, ...bills, row({ entityType: EntityType.Shift, op: Op.Close, entityUuid: `z${day}`, dependsOnUuids: names })];
  }).flat();
  const byUuid = Map.groupBy(rows, ({ entityUuid }) => entityUuid);
  let looks = 0;
  const rowsOfUuid = (uuid: string) => {
    looks += 1;
    if (looks > 10 * rows.length) throw new Error('Looks again and again'); // it would do so for hours
    return byUuid.get(uuid) ?? [];
  };
  const last = rows.at(-1)!;
  expect([isBlocked(last, rowsOfUuid), createRefusedBefore(rowsOfUuid)(last)]).toEqual([true, null]);
});

test('dependencies are read in every form that old rows hold', () => {
  expect(depsOf({ dependsOnUuids: 'b,,a, ,a,after:c' })).toEqual(['a', 'after:c', 'b']);
  expect(depsOf({ dependsOnUuids: ['b', null, 'a', ' ', 'b'] })).toEqual(['a', 'b']);
  expect([depsOf({ dependsOnUuids: ' ' }), depsOf({}), depsOf({ dependsOnUuids: null })]).toEqual([[], [], []]);
});

test('a row is sent by its own user, the edit of a customer by anyone in the shop', () => {
  const edit = row({ entityType: EntityType.Customer, op: Op.Update });
  const colleague = { userId: 9, businessId: 3 };
  expect(isSendable(edit, colleague, 0)).toBe(true);
  expect(isSendable(row({ entityType: EntityType.Customer }), colleague, 0)).toBe(false);
  expect(isSendable(edit, { userId: 7, businessId: 4 }, 0)).toBe(false);
  expect(isSendable(row({ businessId: null }), { userId: 7, businessId: 3 }, 0)).toBe(false);
  const own = { userId: 7, businessId: 3 };
  const sent = Object.values(OutboxStatus).filter((status) => isSendable(row({ status }), own, 0));
  expect(sent).toEqual(['Pending', 'InFlight']);
});

test('the wait of a row ends at its time, and at once when the clock was set back', () => {
  const now = 1_000_000;
  const due = [0, now, now + 1, now + 900_000, now + 900_001, Number.NaN, null].map((at) => backoffOver(at, now));
  expect(due).toEqual([true, true, false, false, true, true, true]);
  const waiting = row({ nextAttemptAt: now + 1 });
  const session = { userId: 7, businessId: 3 };
  expect([isSendable(waiting, session, now), isSendable(waiting, session, now, true)]).toEqual([false, true]);
});

test('each try of a row waits twice as long, up to a quarter of an hour', () => {
  const delays = [-1, 0, 1, 2, 3, 4, 5, 6, 100, Number.NaN, Number.POSITIVE_INFINITY].map(BackoffPolicy.delayFor);
  expect(delays.map((ms) => ms / 1000)).toEqual([30, 30, 30, 60, 120, 240, 480, 900, 900, 30, 30]);
});

test('the error texts in the outbox have a fixed wording', () => {
  expect(serverRefusedText(2, 3, 100, '  ')).toBe('Server refused (2 of 3): code 100');
  expect(serverRefusedText(1, 3)).toBe('Server refused (1 of 3): code null');
  expect(rejectedByServerText(100, ` ${'x'.repeat(400)}`)).toBe(`Rejected by server: ${'x'.repeat(300)}`);
  expect(errorCodeText(57, 'Bad thing')).toBe('Error 57: Bad thing');
  expect(serverUnavailableHttpText(404, '')).toBe('Server unavailable, HTTP 404');
  expect(serverUnavailableHttpText(502, 'Bad gateway')).toBe('Server unavailable, HTTP 502: Bad gateway');
});
