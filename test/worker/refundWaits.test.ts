import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test } from 'vitest';
import { parseRecord, recordsOf } from '../../src/rules/values.ts';
import { openWorkerTill } from './workerTill.ts';

test('while a refund waits, a product shows the stock that the list shows: whoever counts the shelf writes it down', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  await till.signIn();
  const bill = till.bill([['milk', 3]]);
  const [line] = recordsOf(bill.listOrderItems);
  const read = async (path: string) => {
    const reply = await till.ask('GET', path);
    return parseRecord(reply.ok ? reply.data : null);
  };
  const listed = async () => recordsOf((await read('/v3/Product/list')).data).find(({ uuid }) => uuid === line?.productUUID);
  await till.until(listed);
  await till.ask('POST', '/v3/Sales/Order/Create', bill);
  await till.uploaded();
  const sold = Number((await listed())?.stockInHand);

  await till.cloud.steer('POST', '/faults', { match: { entity: 'refund' }, times: 0, do: { kind: 'status', http: 503 } });
  const items = [{ orderItemUUID: line?.uuid, refundQuantity: 1 }];
  await till.ask('POST', '/v3/Sales/Order/Refund', { uuid: randomUUID(), originalOrderUUID: bill.uuid, reason: 'Sour', items });
  const product = await listed();
  expect(product?.stockInHand).toBe(sold + 1);
  expect((await read(`/v3/Product/Get/${product?.serverId}`)).product).toMatchObject({ stockInHand: sold + 1 });
});
