import { describe, expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import { failedWith, RouterText } from '../../../rules/routes/routerTexts.ts';
import type { Shop } from '../shop.ts';
import type { ApiPath } from './apiClient.ts';

const failure = (reply: RouterReply, lang: 'en' | 'hi' = 'en', path: ApiPath = '/v3/Tax/Create') =>
  openPageShop({ answer: () => reply, lang })
    .shop.api.apiPost(path)
    .catch((error: unknown) => error);

test.each([
  [{ responseCode: 101, errorList: [{ errors: ['a', 'b'] }, { errors: ['c'] }] }, 'VALIDATION_ERROR', 'a\nb\nc'],
  [{ code: -1, message: 'Name is taken', reason: 'x' }, 'BUSINESS_ERROR', 'Name is taken'],
  [{ code: '1012' }, 'AUTH_FAILED', 'Session expired. Please login again.'],
  [{ code: '77' }, 'API_ERROR', 'An unexpected error occurred.'],
  [null, 'EMPTY_RESPONSE', 'Empty response from server'],
])('the server’s answer %j throws a %s', async (data, type, message) => {
  expect(await failure({ ok: true, data })).toMatchObject({ name: 'ApiError', type, message });
});

test('a refusal by this computer is shown in the language of the screens', async () => {
  const refused = (message: string): RouterReply => ({ ok: false, error: makeApiErrorShape(message, 'NEEDS_INTERNET') });
  const english = [
    await failure(refused('')),
    await failure(refused(RouterText.NEEDS_INTERNET), 'en', '/v1/Business/Switch?x=1'),
    await failure(refused(''), 'en', '/v1/Report/SalesByItem/Download'),
    await failure(refused(''), 'en', '/v1/Report/SalesByItem'),
  ];
  expect(english.map((error) => error instanceof Error && error.message)).toEqual([
    RouterText.NEEDS_INTERNET,
    RouterText.NEEDS_INTERNET_SWITCH,
    RouterText.NEEDS_INTERNET,
    RouterText.NEEDS_INTERNET_REPORTS,
  ]);
  expect(await failure(refused(''), 'hi')).toMatchObject({ message: expect.stringMatching(/[\u0900-\u097f]/) });
});

test('an error that only names a status code has no message, so that the screen uses its own words', async () => {
  const reply: RouterReply = { ok: false, error: makeApiErrorShape(failedWith(502), 'API_ERROR', { status: 502 }) };
  expect(await failure(reply)).toMatchObject({ message: '', status: 502 });
});

test('a request that the program does not answer fails with an ApiError and is logged', async () => {
  const { shop, logged } = openPageShop({ answer: () => Promise.reject(new Error('Page port closed')) });
  await expect(shop.api.apiGet('/v3/Tax/list')).rejects.toMatchObject({ name: 'ApiError', type: 'API_ERROR' });
  expect(logged).toEqual(['api.noAnswer']);
});

describe('a saved bill', () => {
  const sell = async (reply: RouterReply) => {
    const { shop } = openPageShop({ answer: () => reply });
    await shop.calls.orders.postSalesOrder({}).catch(() => undefined);
    return shop.status.getSnapshot();
  };

  test('counts as unsent at once', async () => {
    expect(await sell(accepted({}, { source: 'local' }))).toMatchObject({ unsent: 1, unsentKinds: { bills: 1 } });
  });

  test.each([
    ['it went to the server by itself', accepted({}, { source: 'network' })],
    ['it was refused', accepted({ code: -1 })],
  ])('does not count as unsent when %s', async (_why, reply) => {
    expect((await sell(reply)).unsent).toBe(0);
  });
});

test('the page hears which bills the figures lack, and also when they lack none', async () => {
  const notUploaded = { bills: 2, amount: 10.5, refunds: 0, refundAmount: 0, oldestAt: null };
  const metas = [{ stripChecked: true, notUploaded }, { stripChecked: true, notUploaded: null }, {}];
  const { shop, heard } = openPageShop({ answer: () => accepted({}, metas.shift()) });
  for (const day of [1, 2, 3]) await shop.api.apiGet('/v1/Dashboard/Summary', { day });
  expect(heard).toEqual([
    ['zelmar:notUploaded', notUploaded],
    ['zelmar:notUploaded', null],
  ]);
});

test.each<[what: string, reply: RouterReply, ask: (shop: Shop) => Promise<unknown>]>([
  [
    'what the figures lacked',
    accepted({}, { stripChecked: true, notUploaded: { bills: 2 } }),
    ({ api }) => api.apiGet('/v1/Dashboard/Summary'),
  ],
  [
    'that a report needs the internet',
    offline,
    ({ scheduler }) => scheduler.request({ method: 'POST', url: '/v1/Report/TaxSummary' }),
  ],
  ['that the store needs it', offline, ({ requestAdapter }) => requestAdapter.get('/v3/Storefront/Preview')],
])('a screen that is opened while the request runs is not told %s', async (_, reply, ask) => {
  const till = openPageShop({ answer: () => reply });
  await ask(till.shop).catch(() => undefined);
  expect(till.heard).toHaveLength(1);
  const late = ask(till.shop).catch(() => undefined);
  till.place.screen = '#billing';
  await late;
  expect(till.heard).toHaveLength(1);
});

test('a report from the cache tells when it was read from the server', async () => {
  const metas = [{ source: 'cache', stale: true, cachedAt: 77 }, { source: 'network' }] as const;
  const answers = metas.map((meta) => openPageShop({ answer: () => accepted({ data: [] }, meta) }).shop.calls.reports);
  const [kept, fresh] = await Promise.all(answers.map((reports) => reports.report('DayWiseSales').fetch({})));
  expect([kept, fresh]).toEqual([
    { code: '0', data: [], keptAt: 77 },
    { code: '0', data: [] },
  ]);
});
