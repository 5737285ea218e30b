import { expect, it } from 'vitest';
import { OutboxStatus } from '../../../contracts/outbox.ts';
import { storedBillStatusOf, uploadStatusOf } from './uploadStatus.ts';

const NOW = 10_000_000;
const HALF_HOUR = 1_800_000;
const row = (status: OutboxStatus, age = 0, lastError: string | null = null) => ({ status, lastError, createdAt: NOW - age });
const { Done, Pending, Held, InFlight, Conflict } = OutboxStatus;

it.each([
  ['no rows', [], 'green', 'Uploaded'],
  ['done rows only', [row(Done, HALF_HOUR)], 'green', 'Uploaded'],
  ['just before half an hour', [row(Pending, HALF_HOUR - 1)], 'amber', 'Not uploaded yet'],
  ['half an hour', [row(Done), row(InFlight), row(Held, HALF_HOUR)], 'red', 'Not uploaded'],
  ['refused', [row(Pending, HALF_HOUR), row(Conflict, 0, ' no stock ')], 'red', 'Rejected by server: no stock'],
  ['refused with the prefix', [row(Conflict, 0, 'Rejected by server: no')], 'red', 'Rejected by server: no'],
  ['refused without words', [row(Conflict, 0, ' ')], 'red', 'Not uploaded'],
  ['no time of its own', [{ ...row(Pending), createdAt: 0 }], 'amber', 'Not uploaded yet'],
])('the upload status of a bill with %s', (_, rows, cloud, uploadText) =>
  expect(uploadStatusOf(rows, NOW)).toMatchObject({ cloud, uploadText }),
);

it('shows a discarded bill as not uploaded, though nothing waits', () => {
  expect(storedBillStatusOf({ localOnly: 1, screenId: -3 }, [], NOW)).toEqual({
    uploadState: 'notUploaded',
    cloud: 'red',
    uploadText: 'Not uploaded',
    syncState: 'pending_upload',
  });
  expect(storedBillStatusOf({ localOnly: 0, screenId: -3 }, [], NOW).cloud).toBe('green');
  expect(storedBillStatusOf({ localOnly: 1, screenId: 7 }, [], NOW).cloud).toBe('green');
});
