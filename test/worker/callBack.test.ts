// A shop asks the seller of the program for a call, through the page's desks, a real data worker and the cloud.

import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouterReply } from '../../src/contracts/requests.ts';
import { checkPageRequest } from '../../src/shell/checks/pageRequest.ts';
import { createCallBackDesk } from '../../src/ui/help/support/callBackDesk.ts';
import { createCallBackFormDesk } from '../../src/ui/help/support/callBackFormDesk.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
const { shop } = openPageShop({
  async answer(request): Promise<RouterReply> {
    const checked = checkPageRequest(request);
    if (!checked.ok) throw new Error(checked.reason);
    return till.ask(checked.value.method, checked.value.url, checked.value.data);
  },
});

beforeAll(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterAll(() => till.close());

const { getCallBack, sendCallBackRequest } = shop.calls.support;

async function openHelp() {
  const desk = createCallBackDesk({ getCallBack, mayAsk: true, isOnline: () => true, log: shop.log });
  await desk.load();
  return desk;
}

it('a shop can have one open request for a call at a time, and sees what became of it', async () => {
  const [counter, office] = [await openHelp(), await openHelp()];
  const ask = async (desk: typeof counter, phone: string) => {
    desk.openForm();
    const form = createCallBackFormDesk({
      name: 'Asha',
      phone,
      sendCallBackRequest,
      onSent: desk.sent,
      onRefused: desk.refused,
      log: shop.log,
    });
    form.type({ bestTime: 'evening' });
    await form.send();
    return form.view();
  };
  expect(counter.view().shows).toEqual({ kind: 'none' });
  await ask(counter, '+91 ९८४५० 11276');
  expect(counter.view()).toMatchObject({ isFormOpen: false, shows: { kind: 'new', bestTime: 'evening' } });

  await ask(office, '9845011276');
  expect(office.view()).toMatchObject({ isFormOpen: false, notice: 'alreadyOpen' });
  await till.until(() => typeof office.view().shows === 'object');
  expect(office.view().shows).toEqual({ kind: 'new', bestTime: 'evening' });

  await till.cloud.steer('POST', '/call-back', { status: 'called' });
  await office.load();
  expect(office.view().shows).toEqual({ kind: 'called', at: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/) });
  await ask(office, '9845011276');
  await till.cloud.steer('POST', '/call-back', { status: 'closed' });
  await counter.load();
  expect(counter.view().shows).toMatchObject({ kind: 'closed' });

  await till.cloud.steer('POST', '/faults', { times: 0, do: { kind: 'offline' } });
  await counter.load();
  expect(counter.view().shows).toBe('offline');
  expect(await ask(counter, '9845011276')).toMatchObject({ refusal: { key: 'sendFailed' }, isSending: false });
});
