import { expect, it } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { createSaleFlag, readSaleFlag } from '../../maintenance/saleFlag.ts';
import type { TakenWrite } from '../../sync/echoes/ownWrites.ts';
import { createTillActivity } from '../background/tillActivity.ts';
import { createRequestPath, requestClassOf } from './requestPath.ts';

it.each([
  ['POST', '/v3/Sales/Order/Create', 'write', false],
  ['put', '/v3/shift/close/', 'write', false],
  ['POST', '/v3/Sales/Order/listPL', 'screenRead', true],
  ['POST', '/v3/audit/list?page=1', 'screenRead', false],
  ['POST', '/v3/Sales/Order/Customer', 'screenRead', true],
  ['POST', '/v1/Assistant/Ask', 'screenRead', false],
  ['POST', '/v1/Dashboard/BusinessSummary', 'report', false],
  ['GET', '/v3/Report/Loyalty', 'report', false],
  ['GET', '/v3/Product/list?title=tea', 'screenRead', true],
  ['GET', '/v3/Product/Get/12', 'screenRead', true],
  ['GET', '/v3/Product/listing', 'screenRead', false],
  ['GET', '/v1/Business/Setting', 'screenRead', false],
])('%s %s is a %s; needed for a sale: %s', (method, url, kind, isSaleRead) => {
  expect(requestClassOf(method, url)).toMatchObject({ kind, isSaleRead });
});

function pathWith(answer: (request: DesktopRequest) => RouterReply | Promise<RouterReply>) {
  const time = createManualTime();
  const flag = createSaleFlag(0);
  const activity = createTillActivity({ ...time, flag, maintenance: () => null });
  const steps: unknown[] = [];
  const path = createRequestPath({
    activity,
    clock: time.clock,
    router: { handle: async (request) => answer(request) },
    echo: async (write) => {
      await Promise.resolve();
      steps.push(write);
    },
    onWrite: () => steps.push('written'),
    onShiftClosed: () => steps.push('shift closed'),
  });
  return { handle: path.handle, activity, flag, steps, time };
}

const reply = (source: 'network' | 'local', data: object): RouterReply => ({ ok: true, data, meta: { source } });
const refused: RouterReply = { ok: false, error: { message: '', type: 'API_ERROR', errorList: null, code: null } };
const category = { method: 'post', url: '/v3/Category/Create?x=1', data: { name: 'Tea' } };
const shiftClose = { method: 'PUT', url: '/v3/Shift/Close' };

it.each<[string, DesktopRequest, RouterReply, unknown[]]>([
  [
    'saved by the server',
    category,
    reply('network', { code: '0', details: { id: 3 } }),
    [
      {
        method: 'POST',
        path: '/v3/Category/Create',
        body: { name: 'Tea' },
        raw: { code: '0', details: { id: 3 } },
        askedAt: createManualTime().clock.now(),
      } satisfies TakenWrite,
      'written',
    ],
  ],
  ['refused by the server', category, reply('network', { code: -1 }), ['written']],
  ['saved here', category, reply('local', { code: '0' }), ['written']],
  ['a shift closed here', shiftClose, reply('local', { code: -1 }), ['written', 'shift closed']],
  ['a shift that stays open', shiftClose, refused, ['written']],
  ['a read', { method: 'GET', url: '/v3/Product/list' }, reply('network', { code: '0' }), []],
])('runs the steps that must follow a request: %s', async (_case, request, answer, expected) => {
  const { handle, steps } = pathWith(() => answer);
  expect(await handle(request)).toBe(answer);
  expect(steps).toEqual(expected);
});

it('marks the till as busy while a bill is saved, even when saving fails', async () => {
  const seen: unknown[] = [];
  const { handle, activity, flag, steps } = pathWith(() => {
    seen.push([activity.saleBusy(), readSaleFlag(flag).inFlight]);
    throw new Error('disk');
  });
  await expect(handle({ method: 'POST', url: '/v3/Sales/Order/Create' })).rejects.toThrow('disk');
  expect(seen).toEqual([[true, 1]]);
  expect([activity.saleBusy(), activity.gateClosed(), readSaleFlag(flag).inFlight, steps]).toEqual([false, true, 0, ['written']]);
});

it('makes a report wait for screen reads, and counts neither as activity of the cashier', async () => {
  const open: (() => void)[] = [];
  const { handle, activity, time } = pathWith(({ url }) =>
    url.includes('Setting') ? new Promise((resolve) => open.push(() => resolve(refused))) : refused,
  );
  const setting = handle({ method: 'GET', url: '/v1/Business/Setting' });
  let answered = false;
  const report = handle({ method: 'POST', url: '/v1/Report/DayWiseSales' }).then(() => {
    answered = true;
  });
  await time.advance(200);
  expect(answered).toBe(false);
  open[0]?.();
  await setting;
  await time.advance(70);
  await report;
  expect(activity.gateClosed()).toBe(false);
});
