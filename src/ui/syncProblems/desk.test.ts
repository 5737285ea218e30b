import { expect, test } from 'vitest';
import { createManualTime } from '../../../test/support/manualTime.ts';
import { problemItem } from '../../../test/support/problemItem.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { canSendAgain, createDesk } from './desk.ts';

const LIST: RouterReply = { ok: true, data: { items: [], summary: {} } };
const refusal = (code: string, message: string): RouterReply => ({
  ok: false,
  error: { message, type: 'BUSINESS_ERROR', errorList: null, code },
});

function openDesk(answer: (request: DesktopRequest) => RouterReply | null) {
  const sent: DesktopRequest[] = [];
  const time = createManualTime();
  const request = async (asked: DesktopRequest) => {
    sent.push(asked);
    const reply = answer(asked);
    if (!reply) throw new Error('The worker is gone');
    return reply;
  };
  return { sent, time, desk: createDesk({ request, timers: time.timers }) };
}

test('a hundred uploads in a row refresh the list only twice', async () => {
  const { desk, sent, time } = openDesk(() => LIST);
  for (let bill = 0; bill < 100; bill += 1) desk.refreshSoon();
  await time.advance(5000);
  expect(sent).toHaveLength(2);
});

test('a retry of many items is sent in several requests', async () => {
  const { desk, sent } = openDesk(({ data }) => (data ? { ok: true, data: { retried: 10 } } : LIST));
  await desk.retry(Array.from({ length: 1001 }, (_, index) => problemItem({ id: index + 1 })));
  expect(sent.map(({ data }) => (data as { ids: number[] } | undefined)?.ids.length)).toEqual([500, 500, 1, undefined]);
  expect(desk.view()).toMatchObject({ busy: false, note: { key: 'retrying', count: 30 } });
});

test('an item whose refused customer must be corrected first is retried by its own button, not by "Sync now"', async () => {
  const { desk } = openDesk(({ data }) => (data ? { ok: true, data: { retried: 1 } } : LIST));
  const owed = problemItem({ reason: 'customerRefused', state: 'problem' });
  expect([owed, problemItem()].map(canSendAgain)).toEqual([false, true]);
  await desk.retry([owed]);
  expect(desk.view().note).toEqual({ key: 'customerBack' });
});

test.each([
  ['the user changed his mind', refusal('NOT_CONFIRMED', 'Cancelled.'), { key: 'cancelled' }],
  ['the worker refuses', refusal('SYNC_PROBLEMS_CHANGED', 'These items changed'), { words: 'These items changed' }],
  ['the worker is gone', null, { key: 'wrong' }],
])('the page says when %s, and removes the message within a minute', async (_what, reply, note) => {
  const { desk, time } = openDesk(({ data }) => (data ? reply : LIST));
  await desk.discard([1]);
  expect(desk.view().note).toEqual(note);
  await time.advance(60_000);
  expect(desk.view().note).toBeNull();
});

test('a list that can’t be loaded leaves the last one, unless the user has signed out', async () => {
  let reply: RouterReply | null = LIST;
  const { desk } = openDesk(() => reply);
  await desk.refresh();
  reply = null;
  await desk.refresh();
  expect(desk.view()).toMatchObject({ list: { items: [] }, failed: { key: 'failed' } });
  reply = refusal('NO_SESSION', 'Please sign in first.');
  await desk.refresh();
  expect(desk.view()).toMatchObject({ list: null, failed: { words: 'Please sign in first.' } });
});
