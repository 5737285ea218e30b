import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../../../contracts/requests.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { readPointsRow } from '../../../../../rules/shop/customers/pointsRecord.ts';
import type { Said } from '../../../../base/said.ts';
import { createCollectionDesk } from './collectionDesk.ts';
import { createPointsDesk } from './pointsDesk.ts';
import { pointsBill, pointsChange, pointsText } from './pointsWords.ts';

const refused: RouterReply = { ok: false, error: makeApiErrorShape('Not now', 'API_ERROR') };

async function openPoints(answer: Answer, customerId: number | null = 8) {
  const { shop, time, sent } = openPageShop({ answer });
  const desk = createPointsDesk({ customerId, calls: shop.calls.customers, log: shop.log });
  desk.open?.();
  await time.advance(0);
  return { desk, time, sent };
}

test.each<[string, RouterReply, object]>([
  ['is shown', accepted({ data: [{ points: 5 }] }), { state: 'loaded', rows: [readPointsRow({ points: 5 })] }],
  ['needs the internet', offline, { state: 'needsInternet', rows: [] }],
  ['can’t be read', refused, { state: 'failed', rows: [] }],
])('the history of points %s', async (_, reply, view) => {
  expect((await openPoints(() => reply)).desk.view()).toEqual(view);
});

test('a late history of points never replaces a newer one, and none is requested for an unsaved customer', async () => {
  const late = Promise.withResolvers<RouterReply>();
  let nth = 0;
  const { desk, time } = await openPoints(() => (++nth === 1 ? late.promise : accepted({ data: [{ points: 2 }] })));
  await desk.load();
  late.resolve(offline);
  await time.advance(0);
  expect(desk.view()).toMatchObject({ state: 'loaded', rows: [{ points: 2 }] });
  const unsaved = await openPoints(() => offline, null);
  expect([unsaved.desk.view().state, unsaved.sent]).toEqual(['loaded', []]);
});

test.each([
  [1, 12.346, 'customers.ptsEarned', '12.35'],
  [1, -7, 'customers.ptsUsed', '7'],
  [3, 12.5, 'customers.ptsReturned', '12.5'],
  [3, -1, 'customers.ptsRemoved', '1'],
  [4, -3, 'customers.ptsExpired', '3'],
  [5, -3, 'customers.ptsAdjusted', '−3'],
  [5, 0, 'customers.ptsAdjusted', '+0'],
])('a change of type %d by %d points gets its label and amount', (type, points, key, shown) =>
  expect(pointsChange({ type, points })).toMatchObject({ key, points: shown }),
);

test('a row of points shows its bill number with one "#", and a missing balance as 0', () => {
  const bare = readPointsRow({});
  const named = readPointsRow({ receiptNumber: '#1001' });
  expect([pointsBill(named), pointsBill(bare), pointsText(bare.balanceAfter)]).toEqual(['#1001', '—', '0']);
});

test.each<[string, string | null, RouterReply, Said | null, number]>([
  ['a day to come', '2026-01-06', accepted(), null, 1],
  ['the day that is set already', '2026-01-20', accepted(), null, 0],
  ['none', null, accepted(), null, 1],
  ['a day that has passed', '2026-01-04', accepted(), 'customers.nextCollectionPastDate', 0],
  ['a day that is refused', '2026-01-06', refused, { words: 'Not now' }, 1],
])('a double press sets the collection day to %s at most once', async (_, day, reply, problem, changes) => {
  const changedElsewhere = accepted({ customer: { serverId: 8, displayName: 'Meera', creditLimit: 500 } });
  const { shop, sent } = openPageShop({ answer: ({ method }) => (method === 'GET' ? changedElsewhere : reply) });
  const problems: Said[] = [];
  const saved: unknown[] = [];
  const desk = createCollectionDesk({
    calls: shop.calls.customers,
    todayKey: shop.dates.todayKey,
    log: shop.log,
    onSaved: ({ nextCollectionDate }) => void saved.push(nextCollectionDate),
    onProblem: (problem) => void problems.push(problem),
  });
  const customer = readCustomer({ serverId: 8, displayName: 'Meera', nextCollectionDate: '2026-01-20 00:00:00' });
  await Promise.all([desk.set(customer, day), desk.set(customer, day)]);
  expect(problems).toEqual(problem === 'customers.nextCollectionPastDate' ? [problem, problem] : problem ? [problem] : []);
  const bodies = sent.filter(({ method }) => method === 'PUT').map(({ data }) => data);
  expect(bodies).toMatchObject(Array(changes).fill({ creditLimit: 500, nextCollectionDate: day }));
  expect(saved).toEqual(problem || changes === 0 ? [] : [day]);
});
