import { describe, expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../contracts/requests.ts';

const BILL = '/v3/Sales/Order/Create';
const SETTINGS = '/v1/Business/Setting';

/** A server that answers when the test says so. */
function openSlowTill() {
  const waiting: { readonly url: string; readonly reply: (reply?: RouterReply) => void }[] = [];
  const till = openPageShop({
    answer: ({ url }) => new Promise((done) => void waiting.push({ url, reply: (reply = accepted()) => done(reply) })),
  });
  const ask = (url: string, method = 'GET') => till.shop.scheduler.request({ method, url });
  const reply = async (url: string, answer?: RouterReply) => {
    waiting
      .splice(
        waiting.findIndex((each) => each.url === url),
        1,
      )[0]
      ?.reply(answer);
    await till.time.advance(0);
  };
  const urls = async () => {
    await till.time.advance(0);
    return waiting.map(({ url }) => url);
  };
  return { ...till, ask, reply, urls };
}

describe('the order of requests', () => {
  test('three requests run at a time, and those that a screen waits for come before background ones', async () => {
    const { ask, reply, urls } = openSlowTill();
    for (const url of ['/v1/Role/a', '/v1/Role/b', '/v1/Role/c']) void ask(url);
    void ask(SETTINGS);
    void ask('/v1/Role/d');
    expect(await urls()).toEqual(['/v1/Role/a', '/v1/Role/b', '/v1/Role/c']);
    await reply('/v1/Role/a');
    expect(await urls()).toEqual(['/v1/Role/b', '/v1/Role/c', '/v1/Role/d']);
    await reply('/v1/Role/b');
    expect(await urls()).toContain(SETTINGS);
  });

  test('sales and requests that this computer answers never wait in the queue', async () => {
    const { ask, urls } = openSlowTill();
    const lane = ['/v1/Role/a', '/v1/Role/b', '/v1/Role/c'];
    for (const url of [...lane, '/v1/Role/d']) void ask(url);
    expect(await urls()).toEqual(lane);
    void ask(BILL, 'POST');
    void ask('/v3/Product/list');
    expect(await urls()).toEqual([...lane, BILL, '/v3/Product/list']);
  });

  test('a background read waits for a bill for three seconds at most', async () => {
    const { ask, urls, time } = openSlowTill();
    void ask(BILL, 'POST');
    void ask(SETTINGS);
    expect(await urls()).toEqual([BILL]);
    await time.advance(3000);
    expect(await urls()).toEqual([BILL, SETTINGS]);
  });
});

describe('remembered answers', () => {
  test('settings are remembered for half a minute, unless something is saved', async () => {
    const { shop, sent, time } = openPageShop();
    const ask = (method: string, url: string) => shop.scheduler.request({ method, url });
    await ask('GET', SETTINGS);
    await ask('GET', SETTINGS);
    await ask('POST', '/v3/Sales/Order/listPM'); // a list that is asked for by POST changes nothing
    await ask('GET', `${SETTINGS}/`);
    expect(sent).toHaveLength(2);
    await ask('PUT', '/v3/Manage/EditGeneralSetting');
    await ask('GET', SETTINGS);
    expect(sent).toHaveLength(4);
    await time.advance(30_000);
    await ask('GET', SETTINGS);
    expect(sent).toHaveLength(5);
  });

  test('an answer that was on its way while something was saved is not remembered', async () => {
    const { ask, reply, urls } = openSlowTill();
    const asked = ask(SETTINGS);
    void ask('/v1/Business/Switch', 'POST');
    await urls();
    await reply('/v1/Business/Switch');
    await reply(SETTINGS, accepted({ data: 'the old shop' }));
    await asked;
    void ask(SETTINGS);
    expect(await urls()).toEqual([SETTINGS]);
  });

  test('without internet, the WhatsApp balance is asked for at most every 15 seconds', async () => {
    const { shop, sent, time } = openPageShop({ answer: () => offline });
    const ask = () => shop.scheduler.request({ method: 'GET', url: '/v1/WhatsApp/Balance' });
    await ask();
    expect(await ask()).toBe(offline);
    expect(sent).toHaveLength(1);
    await time.advance(15_000);
    await ask();
    expect(sent).toHaveLength(2);
  });

  test('a background read is given up after six seconds, and asked again next time', async () => {
    const { ask, urls, time } = openSlowTill();
    const asked = ask(SETTINGS);
    await time.advance(6000);
    expect(await asked).toMatchObject({ ok: false, error: { type: 'NEEDS_INTERNET', code: 'TIMEBOX' } });
    void ask(SETTINGS);
    expect(await urls()).toEqual([SETTINGS, SETTINGS]);
  });

  test('an answer that comes after the six seconds of a background read is kept for the next request', async () => {
    const { ask, reply, urls, time } = openSlowTill();
    const asked = ask(SETTINGS);
    await time.advance(6000);
    await asked;
    await reply(SETTINGS, accepted({ data: 'late' }));
    expect(await ask(SETTINGS)).toMatchObject({ ok: true, data: { data: 'late' } });
    expect(await urls()).toEqual([]);
  });
});

describe('the open shift', () => {
  const SHIFT = '/v3/Shift/GetActiveDetail';
  const none = accepted({ code: -1, message: 'No active shift' });
  const open = accepted({ shift: { shiftExist: true } });

  test('"no active shift" right after a shift was opened is checked again', async () => {
    let answer = none;
    const { shop, sent, time } = openPageShop({ answer: ({ url }) => (url === SHIFT ? answer : accepted()) });
    await shop.scheduler.request({ method: 'POST', url: '/v3/Shift/Create' });
    const asked = shop.scheduler.request({ method: 'GET', url: SHIFT });
    await time.advance(0);
    answer = open;
    await time.advance(60);
    expect(await asked).toBe(open);
    answer = none;
    await time.advance(10_000);
    expect(await shop.scheduler.request({ method: 'GET', url: SHIFT })).toBe(none);
    expect(sent).toHaveLength(4);
  });

  test('an answer from before the shift was closed is asked for again', async () => {
    const { ask, reply, urls } = openSlowTill();
    const asked = ask(SHIFT);
    void ask('/v3/Shift/Close', 'PUT');
    await urls();
    await reply('/v3/Shift/Close');
    await reply(SHIFT, open);
    await reply(SHIFT, none);
    expect(await asked).toBe(none);
  });
});

test('only a screen that has nothing to show without internet is told that it needs it', async () => {
  const { shop, heard } = openPageShop({ answer: () => offline });
  const urls = [
    '/v1/Report/TaxSummary',
    '/v1/Report/TaxSummary/Download',
    '/v1/Report/StockTimeline',
    '/v1/Report/SalesOrder/Export',
    '/v3/Menu/ImportRead',
  ];
  for (const url of urls) await shop.scheduler.request({ method: 'POST', url });
  expect(heard).toEqual([['zelmar:needsInternet', { module: 'reports', path: '/v1/report/taxsummary' }]]);
});

test('lists of bills tell which receipts are not uploaded', async () => {
  let uploadState = 'rejected';
  const refund = { receiptNumber: 'R-A-1', status: 2 }; // two tills have made one each
  const answer = () => {
    const waiting = [{ receiptNumber: 'A-1' }, { ...refund, uuid: 'own' }].map((bill) => ({
      ...bill,
      uploadState,
      cloud: 'red',
    }));
    return accepted({ data: { list: [...waiting, { ...refund, uuid: 'other', uploadState: 'uploaded' }] } });
  };
  const { shop, heard } = openPageShop({ answer });
  const list = () => shop.scheduler.request({ method: 'POST', url: '/v3/Sales/Order/listPM' });
  await list();
  await list();
  for (const bill of ['A-1', 'own']) {
    expect(shop.scheduler.uploadStateOf(bill)).toMatchObject({ uploadState: 'rejected', cloud: 'red' });
  }
  uploadState = 'uploaded';
  await list();
  expect(shop.scheduler.uploadStateOf('A-1')).toBeNull();
  expect(heard.map(([, detail]) => detail)).toEqual([{ count: 2 }, { count: 0 }]);
});

test('a till sends no requests to the administration of the service', async () => {
  const { shop, sent } = openPageShop();
  expect(await shop.scheduler.request({ method: 'GET', url: '/v1/Admin/Users' })).toMatchObject({
    error: { code: 'NOT_ON_DESKTOP' },
  });
  expect(sent).toEqual([]);
});
