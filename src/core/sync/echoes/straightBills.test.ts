import { randomUUID } from 'node:crypto';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openUploadingTill } from '../../../../test/support/uploadingTill.ts';
import { utcStamp } from '../../../rules/values.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import { createStraightBills } from './straightBills.ts';

test('a bill that goes straight to the server takes along the register that was opened a moment before', async () => {
  const till = await openUploadingTill();
  onTestFinished(till.close);
  const { counter, shop, transport, session, engine } = till;
  const { clock } = shop.time;
  const shiftUUID = randomUUID();
  await counter.ask('POST', '/v3/Shift/Create', { uuid: shiftUUID, cashOnStart: 500, openedDate: utcStamp(clock.now()) });

  const post = vi.fn(async () => failedAnswer('offline'));
  const uuid = randomUUID();
  await createStraightBills(shop.deps, { transport, clock }).send({ uuid }, session!, post);
  const onCloud = await till.onCloud('shift', shiftUUID);
  expect(post).toHaveBeenCalledExactlyOnceWith({ uuid, shiftUUID, shiftID: onCloud?.id ?? 'none' });
  expect(await engine.drain()).toMatchObject({ conflicts: 0 });
  expect(till.open()).toEqual([]);
});
