import { expect, test } from 'vitest';
import { ApiErrorType } from '../../../contracts/requests.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';
import { ApiError } from './apiError.ts';
import { createOrderCalls } from './orders.ts';

const restarting = new ApiError('Sync was restarting.', ApiErrorType.API_ERROR, { code: 'WORKER_RESTARTING' });
const refused = new ApiError('Please add a payment', ApiErrorType.BUSINESS_ERROR, { code: '-1' });

function callsAnswering(...answers: readonly (JsonRecord | ApiError)[]) {
  const sent: unknown[] = [];
  const told: unknown[] = [];
  const apiPost = async (path: string, body: unknown) => {
    const answer = answers[sent.push([path, body]) - 1];
    if (answer === undefined || answer instanceof ApiError) throw answer;
    return answer;
  };
  const api = { apiPost } as unknown as ApiClient;
  const calls = createOrderCalls({ api, events: { emit: (name, detail) => told.push([name, detail]) }, log: () => undefined });
  return { calls, sent, told };
}

const bill = { uuid: 'b1', onlineOrderId: 12 };
const stored = { salesOrder: { uuid: 'b1', salesOrderId: 7, onlineOrderLink: 'linked' } };

test('a bill that the data worker may have stored before it died is sent once more, as the same bill', async () => {
  const { calls, sent, told } = callsAnswering(restarting, stored);
  expect(await calls.postSalesOrder(bill)).toMatchObject({ uuid: 'b1', salesOrderId: 7 });
  expect(sent).toEqual([
    ['/v3/Sales/Order/Create', bill],
    ['/v3/Sales/Order/Create', bill],
  ]);
  expect(told).toEqual([['zelmar:online-order-billed', { onlineOrderId: 12, link: 'linked' }]]);
});

test.each([
  ['a refusal', [refused, stored], refused, 1],
  ['a worker that dies again', [restarting, restarting, stored], restarting, 2],
  ['a refusal of what was sent again', [restarting, refused, stored], refused, 2],
])('%s is told to the cashier', async (_, answers, error, times) => {
  const { calls, sent, told } = callsAnswering(...answers);
  await expect(calls.postSalesOrder(bill)).rejects.toBe(error);
  expect(sent).toHaveLength(times);
  expect(told).toEqual([]);
});

test('a refund that the data worker may have stored is sent again unchanged, too', async () => {
  const { calls, sent } = callsAnswering(restarting, stored);
  expect(await calls.refundSalesOrder({ uuid: 'r1' })).toBe(stored);
  expect(sent[1]).toEqual(sent[0]);
});
