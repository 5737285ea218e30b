// Items that wait to upload block a sign-out, a change of the account and a change of the business. Each way to go on is tried with
// the real worker, which keeps uploading by itself.

import { randomUUID } from 'node:crypto';
import { afterEach, expect, it } from 'vitest';
import { isRecord } from '../../src/rules/values.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

const KIOSK = 102;

let till: WorkerTill;
afterEach(() => till.close());

/** Adds a customer that can't be uploaded for now. */
async function addCustomer(): Promise<string> {
  const busy = { kind: 'status', http: 503, body: 'envelope' };
  await till.cloud.steer('POST', '/faults', { match: { entity: 'customer' }, times: 0, do: busy });
  const uuid = randomUUID();
  const reply = await till.ask('POST', '/v3/Customer/Create', { uuid, displayName: 'Nila Rao' });
  expect(reply).toMatchObject({ ok: true, data: { code: '0' } });
  return uuid;
}
const serverIsBack = () => till.cloud.steer('DELETE', '/faults');
const refusal = (reason: string) => ({ ok: false, error: { data: { unsent: 1, handover: { reason, step: 'choose' } } } });

it('unsent items can be uploaded, exported or discarded, and then the user can sign out or change the business', async () => {
  till = await openWorkerTill();
  const signOut = () => till.ask('POST', '/v1/account/Signout', {});
  const switchTo = (businessId: number) => till.ask('POST', '/v1/Business/Switch', { businessId, channelDeviceId: 'till-1' });
  await till.signIn();

  const discarded = await addCustomer();
  await till.until(() => till.status()?.state === 'Backoff'); // a discard is refused while the item is being uploaded
  expect(await signOut()).toMatchObject(refusal('signOut'));
  const prepared = await till.call('handoverDiscardPrepare', { confirmed: true });
  expect(prepared).toMatchObject({ ok: true, doc: { items: [{ entityUuid: discarded, payload: { displayName: 'Nila Rao' } }] } });
  const token = isRecord(prepared) ? prepared.token : null;
  const committed = await till.call('handoverDiscardCommit', { token, exportFile: 'saved.json' });
  expect(committed).toMatchObject({ ok: true, discarded: 1, next: { data: { signOutReady: true } } });
  expect(await signOut()).toMatchObject({ ok: true });
  await serverIsBack();

  await till.signIn('ravi@banyan.example');
  const ofRavi = await addCustomer();
  expect(await till.signIn()).toMatchObject(refusal('accountSwitch'));
  expect(await till.call('handoverExport')).toMatchObject({ ok: true, doc: { items: [{ entityUuid: ofRavi }] } });
  await serverIsBack();
  const upload = () => till.call('handoverUpload'); // pressed again when a busy computer needs longer
  await expect.poll(upload).toMatchObject({ ok: true, meta: { accountChanged: true, handoverDone: true } });
  expect(await till.onCloud('customer', ofRavi)).not.toBeNull();

  const ofAsha = await addCustomer();
  expect(await switchTo(KIOSK)).toMatchObject(refusal('businessSwitch'));
  expect(await till.call('handoverUpload')).toMatchObject({ data: { done: false, handover: { step: 'uploadIncomplete' } } });
  expect(await till.call('handoverDiscardPrepare', { confirmed: true })).toEqual({ ok: false, code: 'NOT_ALLOWED' });
  await serverIsBack();
  await expect.poll(upload).toMatchObject({ data: { done: true } });
  expect(await switchTo(KIOSK)).toMatchObject({ ok: true });

  expect(await till.onCloud('customer', ofAsha)).not.toBeNull();
  expect(await till.onCloud('customer', discarded)).toBeNull();
});
