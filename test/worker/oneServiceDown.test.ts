// One service of the cloud is out of order: only requests to that service fail.

import { expect, onTestFinished, test } from 'vitest';
import { RpcEvent } from '../../src/core/rpc.ts';
import { recordOf } from '../../src/rules/values.ts';
import { openWorkerTill } from './workerTill.ts';

const HTML = { kind: 'status', http: 502, body: 'html' };

test('a till whose online orders alone fail does not count as offline', async () => {
  const till = await openWorkerTill();
  onTestFinished(till.close);
  const fails = (match: object) => till.cloud.steer('POST', '/faults', { match, times: 0, do: HTML });
  const states = () => till.payloadsOf(RpcEvent.Connectivity).map((told) => recordOf(told).state);
  await till.signIn();

  await fails({ path: '/v1/OnlineOrders*' });
  for (let look = 0; look < 5; look += 1) {
    const asked = ['/v1/OnlineOrders', '/v1/OnlineOrders/Count', '/v1/WhatsApp/Balance'].map((url) => till.ask('GET', url));
    expect((await Promise.all(asked)).map(({ ok }) => ok)).toEqual([false, false, true]);
    expect(await till.ask('GET', '/v1/Assistant/Questions')).toMatchObject({ ok: true });
  }
  expect(states()).toEqual([]);

  await fails({});
  await till.ask('GET', '/v1/WhatsApp/Balance');
  await till.until(() => states().at(-1) === 'ServerUnreachable');
  expect(await till.ask('GET', '/v1/WhatsApp/Balance')).toMatchObject({ ok: false, error: { type: 'NEEDS_INTERNET' } });
  await till.cloud.steer('DELETE', '/faults');
  await till.until(() => states().at(-1) === 'Online');
});
