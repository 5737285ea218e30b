// Two copies of the program are forced to run on one account's files; and two counters run with accounts of their own.

import { afterEach, expect, it } from 'vitest';
import { Purpose } from '../../src/contracts/transport.ts';
import { isRecord, recordsOf } from '../../src/rules/values.ts';
import { cloudCounts, expectOnceOnCloud, tradeShift } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const LIMIT_MS = 30_000; // for a busy computer

const tills: WorkerTill[] = [];
afterEach(async () => {
  for (const till of tills.splice(0).reverse()) await till.close();
});

async function open(...args: Parameters<typeof openWorkerTill>): Promise<WorkerTill> {
  const till = await openWorkerTill(...args);
  tills.push(till);
  return till;
}

/** The event numbers of the uploads that this till itself has sent. */
const uploadsOf = ({ events }: WorkerTill) =>
  events.flatMap(({ type, payload }, index) =>
    type === 'log' && isRecord(payload) && payload.event === 'http' && payload.purpose === Purpose.Push ? [index] : [],
  );

it('of two copies of the program on one account, only one uploads, and the other takes over when it dies', async () => {
  const first = await open();
  const { cloud, supervisor, until } = first;
  await first.signIn();
  const before = await cloudCounts(first);
  const second = await open(first);
  expect(await second.call('sessionInfo')).toMatchObject({ signedIn: true });
  await cloud.steer('POST', '/faults', { match: { entity: 'order' }, skip: 9, do: { kind: 'lostAnswer', how: 'hang' } });
  const made = [...(await tradeShift(second, 1)), ...(await tradeShift(first, 1))];
  await second.call('syncNow');
  await until(async () => recordsOf(await cloud.steer('GET', '/faults')).length === 0, LIMIT_MS);
  expect(uploadsOf(second)).toEqual([]);

  supervisor.stop();
  await first.kill();
  await second.uploaded(LIMIT_MS);
  expect(uploadsOf(second).length).toBeGreaterThan(0);
  await expectOnceOnCloud(second, made, before);
});

it('two counters with accounts of their own upload at the same time', async () => {
  const asha = await open();
  const { cloud, time } = asha;
  const ravi = await open({ cloud, time, device: 'till-2' });
  const counters = [asha, ravi];
  expect(await Promise.all([asha.signIn(), ravi.signIn('ravi@banyan.example')])).toMatchObject([{ ok: true }, { ok: true }]);
  const before = await cloudCounts(asha);
  await cloud.steer('POST', '/faults', { do: { kind: 'offline' } });
  const made = (await Promise.all(counters.map((till) => tradeShift(till, 2)))).flat();
  await cloud.steer('DELETE', '/faults');
  await Promise.all(counters.map((till) => till.uploaded(LIMIT_MS)));
  await expectOnceOnCloud(asha, made, before);
  for (const till of counters) {
    expect(till.payloadsOf('sessionLost')).toEqual([]);
    expect(till.payloadsOf('log')).not.toContainEqual(expect.objectContaining({ event: 'lease-busy' }));
  }
});
