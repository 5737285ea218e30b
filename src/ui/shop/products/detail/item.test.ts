import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop, unanswered } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { recordOf } from '../../../../rules/values.ts';
import { presetRange } from '../timelineRange.ts';
import { createAdjustDesk } from './adjustDesk.ts';
import { createItemDesk } from './itemDesk.ts';
import { StockAdjustType } from './stockAdjust.ts';

const TIMELINE = '/v1/Report/StockTimeline';
const MOVE = '/v3/Product/AddStockInStockOut';
const TEA = { serverId: 7, uuid: 'tea', title: 'Tea', description: '', trackStock: true, stockInHand: 10 };

function openItem(answer: Answer, opened: object = { serverId: 7 }) {
  const { shop, sent, logged, time } = openPageShop({ answer, settings: { 'GENERAL.TIMEZONEID': '92' } });
  const desk = createItemDesk({ ...shop, opened: readProduct(opened) });
  const adjust = createAdjustDesk({ ...shop, item: desk });
  desk.open?.();
  const asked = (url: string) => sent.filter((request) => request.url === url).map(({ data }) => data);
  return { shop, desk, adjust, asked, logged, settle: () => time.advance(0) };
}

/** A shop whose stock changes between two readings, because another till sells too. */
function shopWith(stocks: readonly (object | null)[], moved: RouterReply = accepted()): Answer {
  const left = [...stocks];
  return ({ url }) => {
    if (url === MOVE) return moved;
    if (url === TIMELINE) return accepted({ data: [] });
    const product = left.length > 1 ? left.shift() : left[0];
    return product ? accepted({ product: { ...TEA, ...product } }) : offline;
  };
}

test.each([
  ['what was sold since the page opened', [{}, { stockInHand: 7 }], '7', [], 'catalog.stockCountNoChange'],
  ['a loss beside what was sold', [{}, { stockInHand: 7 }], '6', [{ type: 2, quantity: 1, reason: 'Count fix' }], null],
])('a stock count takes account of %s', async (_, stocks, counted, sent, problem) => {
  const { desk, adjust, asked, settle } = openItem(shopWith(stocks));
  await settle();
  adjust.start(StockAdjustType.SET_COUNT);
  adjust.write({ quantity: counted });
  await adjust.save();
  expect(asked(MOVE)).toMatchObject(sent);
  expect(adjust.view()).toMatchObject({ problem, isSaving: false, isOpen: problem !== null });
  expect(desk.view().product?.stockInHand).toBe(Number(counted));
});

const inDoubt = { stockInDoubt: 'No internet for a sale of it' };
test.each([
  ['an old stock that differs', null, '7'],
  ['an old stock that seems to agree', null, '10'],
  ['a stock of which a sale may be taken already', inDoubt, '7'],
])('a stock count is not compared with %s', async (_, told, quantity) => {
  const { desk, adjust, asked, settle } = openItem(shopWith([{}, told, { stockInHand: 7 }]));
  await settle();
  adjust.start(StockAdjustType.SET_COUNT);
  adjust.write({ quantity });
  await adjust.save();
  expect(asked(MOVE)).toEqual([]);
  expect(adjust.view()).toMatchObject({
    isOpen: true,
    isSaving: false,
    quantity,
    problem: { words: expect.stringContaining('internet') },
  });
  await adjust.save(); // the connection is back
  expect(desk.view().product?.stockInHand).toBe(Number(quantity));
});

test('an empty stock count is refused without asking the server', async () => {
  const { adjust, settle, asked } = openItem(shopWith([{}]));
  await settle();
  adjust.start(StockAdjustType.SET_COUNT);
  await adjust.save();
  expect(adjust.view().problem).toBe('catalog.invalidQuantity');
  expect(asked('/v3/Product/Get/7')).toHaveLength(1);
});

test('added stock is booked once, on the chosen day, and the history is reloaded', async () => {
  const { desk, adjust, asked, settle, shop } = openItem(shopWith([{ uuid: null }]), { serverId: 7, uuid: 'tea' });
  await settle();
  adjust.start(StockAdjustType.ADD);
  adjust.write({ quantity: '2.5' });
  await adjust.save();
  expect(adjust.view().problem).toBe('catalog.stockReasonRequired');
  adjust.write({ reason: ' Purchase ', day: '2026-01-02' });
  await Promise.all([adjust.save(), adjust.save()]);
  await settle();
  expect(asked(MOVE)).toEqual([
    {
      uuid: expect.any(String),
      productUUId: 'tea',
      type: 1,
      quantity: 2.5,
      reason: 'Purchase',
      movementDate: expect.stringMatching(/^2026-01-02 /),
      updatedDate: shop.dates.nowUtcStamp(),
    },
  ]);
  expect(desk.view().product?.stockInHand).toBe(12.5);
  expect(adjust.view().saved).toEqual({ key: 'catalog.stockAddedSuccess' });
  expect(asked(TIMELINE)).toHaveLength(2);
});

test('saving the same stock movement again reuses its id, and another quantity gets a new one', async () => {
  const { adjust, settle, asked } = openItem(shopWith([{}], unanswered));
  await settle();
  adjust.start(StockAdjustType.ADD);
  adjust.write({ reason: 'Purchase' });
  for (const quantity of ['5', '5.0', '6', '5']) {
    adjust.write({ quantity });
    await adjust.save();
  }
  const [first, again, corrected, back] = asked(MOVE).map((body) => recordOf(body).uuid);
  expect([again, back]).toEqual([first, first]);
  expect(corrected).not.toBe(first);
});

test('removing the last pieces can be retried after a lost answer, though the stock is 0 by then', async () => {
  const { adjust, settle, asked } = openItem(shopWith([{ stockInHand: 5 }, { stockInHand: 0 }], unanswered));
  await settle();
  adjust.start(StockAdjustType.REDUCE);
  adjust.write({ quantity: '5', reason: 'Damaged' });
  await adjust.save();
  await settle();
  await adjust.save();
  const [first, again] = asked(MOVE);
  expect(again).toMatchObject({ uuid: recordOf(first).uuid, type: StockAdjustType.REDUCE, quantity: 5 });
});

test('offline, no stock is changed, and the panel says so and keeps what was entered', async () => {
  const { desk, adjust, settle, logged } = openItem(shopWith([{}], offline));
  await settle();
  adjust.start(StockAdjustType.REDUCE);
  adjust.write({ quantity: '2', reason: 'Damaged' });
  await adjust.save();
  expect(adjust.view()).toMatchObject({ isOpen: true, quantity: '2', problem: { words: expect.stringContaining('internet') } });
  expect(desk.view().product?.stockInHand).toBe(10);
  expect(logged).toContain('item.stockNotMoved');
  adjust.close();
  expect(adjust.view()).toMatchObject({ isOpen: true, asksDiscard: true });
  adjust.discard();
  adjust.start(StockAdjustType.SET_COUNT);
  adjust.close(); // the reason that is filled in by default doesn't count as entered
  expect(adjust.view()).toMatchObject({ isOpen: false, asksDiscard: false });
});

test('when nobody knows whether a movement was saved, the stock and its history are reloaded', async () => {
  const lost: RouterReply = { ok: false, error: makeApiErrorShape('Look first', 'API_ERROR', { code: 'RESULT_UNKNOWN' }) };
  const { desk, adjust, settle, asked } = openItem(shopWith([{}, { stockInHand: 15 }], lost));
  await settle();
  adjust.start(StockAdjustType.ADD);
  adjust.write({ quantity: '5', reason: 'Purchase' });
  await adjust.save();
  await settle();
  expect(adjust.view()).toMatchObject({ isOpen: true, problem: { words: 'Look first' } });
  expect(desk.view().product?.stockInHand).toBe(15);
  expect(asked(TIMELINE)).toHaveLength(2);
});

const sale = (at: string) => ({ orderNumber: at, quantity: -1, netPrice: 5, createdDate: at });

test('a late history never replaces that of the days chosen since, and a refused request is repeated', async () => {
  const given: ((reply: RouterReply) => void)[] = [];
  const { desk, asked, settle } = openItem(({ url }) =>
    url === TIMELINE ? new Promise((give) => given.push(give)) : accepted({ product: TEA }),
  );
  const { today } = desk;
  desk.choose(presetRange('today', today));
  await settle();
  given[1]?.(offline);
  await settle();
  expect(asked(TIMELINE)).toMatchObject([{ productId: 7 }, { page: 1 }, { fromDate: today, toDate: today }]);
  given[2]?.(accepted({ data: [sale(`${today} 10:00:00`)], info: { totalPages: 1 } }));
  await settle();
  given[0]?.(accepted({ data: [] }));
  await settle();
  expect(desk.view().timeline).toMatchObject({ status: 'loaded', entries: [{ kind: 'sale' }], shown: 30 });
});

test.each([
  ['as many pages as there are', 2, 1, 2],
  ['no page after an empty one', 9, 0, 1],
  ['a few thousand rows at most', 10, 1, 6],
])('of a long history, the item page loads %s', async (_, totalPages, rows, pages) => {
  const { asked, settle } = openItem(({ url }) =>
    accepted(url === TIMELINE ? { data: Array.from({ length: rows }, () => ({})), info: { totalPages } } : { product: TEA }),
  );
  await settle();
  expect(asked(TIMELINE)).toHaveLength(pages);
});

test('the item page says when the history fails to load, and when no product was chosen', async () => {
  const { desk, settle, logged } = openItem(() => offline);
  await settle();
  expect(desk.view()).toMatchObject({ product: null, isLoading: false, timeline: { status: 'error', entries: [] } });
  expect(logged).toEqual(expect.arrayContaining(['item.notLoaded', 'item.timelineNotLoaded']));
  const { desk: empty } = openItem(() => offline, {});
  expect(empty.view()).toMatchObject({ isLoading: false, problem: 'catalog.noProductSelected' });
});
