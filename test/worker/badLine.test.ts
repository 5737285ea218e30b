// Five hundred records are made offline; then the line and the server fail in every way they can. In the end each record is in the
// cloud once, with the same amounts, and only the refused ones stay on this computer, with the reason.

import { test } from 'vitest';
import type { ShownProblemsList } from '../../src/contracts/syncProblems.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { fastTime } from '../support/fastTime.ts';
import { cloudCounts, expectOnceOnCloud, type Made, tradeShift } from './offlineTrade.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const SPEED = 200; // the till waits at least half a minute after each failure, and there are many here
const LIMIT_MS = 60_000; // for a busy computer
const SHIFTS = 5;
const ROUNDS = 10;
const REASON = 'The tax of this bill is wrong.';

const LOST = { kind: 'lostAnswer', how: 'reset' };
const HALF = { kind: 'cutBody', how: 'length' };
const HALF_TEXT = { kind: 'cutBody', how: 'json' };
const SESSION_END = { kind: 'status', http: 401, body: 'envelope' };

/** The faults that uploads of each kind meet; `every` is the number of calls before each fault. */
const BAD_LUCK: Readonly<Record<string, { readonly every: number; readonly deeds: readonly JsonRecord[] }>> = {
  order: {
    every: 40,
    deeds: [
      LOST,
      { kind: 'status', http: 429, body: 'envelope', retryAfter: 40 },
      HALF,
      { kind: 'status', http: 503, body: 'html', retryAfter: 90 },
      SESSION_END,
      HALF_TEXT,
    ],
  },
  refund: { every: 20, deeds: [LOST] },
  customer: { every: 10, deeds: [LOST, HALF_TEXT] },
  ledger: { every: 20, deeds: [HALF] },
  shift: { every: 3, deeds: [LOST] },
};

async function problemsOf(till: WorkerTill): Promise<ShownProblemsList> {
  const reply = await till.ask('GET', '/v1/Desktop/SyncProblems/List');
  if (!reply.ok) throw new Error(reply.error.message);
  return reply.data as ShownProblemsList;
}

test.for(['refuse', 'stored'])(
  'each record arrives once over the worst line, when the cloud answers a repeated uuid with "%s"',
  { concurrent: true, timeout: 2 * LIMIT_MS },
  async (repeat, { expect, onTestFinished }) => {
    const till = await openWorkerTill({ time: fastTime(SPEED) });
    onTestFinished(till.close);
    const { cloud } = till;
    await till.signIn();
    await till.until(() => till.payloadsOf('pull').length > 0);
    const { id: offline } = (await cloud.steer('POST', '/faults', { do: { kind: 'offline' } })) as { readonly id: number };
    const before = await cloudCounts(till);
    const made: Made[] = [];
    for (let shift = 0; shift < SHIFTS; shift += 1) made.push(...(await tradeShift(till, ROUNDS)));

    const refused = made.findLast(({ kind }) => kind === 'order')!;
    await cloud.steer('POST', '/mode', { repeat });
    await cloud.steer('POST', '/faults', { match: { uuid: refused.uuid }, do: { kind: 'refuse', message: REASON } });
    for (const [entity, { every, deeds }] of Object.entries(BAD_LUCK)) {
      for (const deed of deeds) {
        const times = deed === SESSION_END ? 2 : 1; // a single 401 ends no sign-in, since a server that has just started may send one
        await cloud.steer('POST', '/faults', { match: { entity }, skip: every, times, do: deed });
      }
    }
    await cloud.steer('DELETE', `/faults/${offline}`);
    await till.until(() => till.payloadsOf('sessionLost').length > 0, LIMIT_MS);
    expect(await till.signIn()).toMatchObject({ ok: true });

    const stuck = ['Order Create', 'Refund Create'];
    await till.until(async () => (await till.call('unsentCount')) === stuck.length, LIMIT_MS);
    const { items } = await problemsOf(till);
    expect(items.map(({ entityType, op }) => `${entityType} ${op}`)).toEqual(stuck);
    expect(items[0]).toMatchObject({ entityUuid: refused.uuid, state: 'rejected', text: `Rejected by server: ${REASON}` });
    expect(await cloud.steer('GET', '/faults')).toMatchObject([{ match: { uuid: refused.uuid } }]); // all other faults have happened
    await cloud.steer('DELETE', '/faults');
    await till.ask('POST', '/v1/Desktop/SyncProblems/Retry', {});
    await till.uploaded();
    await expectOnceOnCloud(till, made, before);
  },
);
