import { expect, it } from 'vitest';
import { createWorkerEvents } from './workerEvents.ts';

it.each([
  [{ reason: 'onlineOrderBilled', orderNo: 12 }, 'Online order #12 was already billed – bill saved without the order link'],
  [{ reason: 'onlineOrderClosed', onlineOrderId: 7 }, 'Online order #7 was cancelled – bill saved without the order link'],
  [{ reason: 'alreadyBilled', orderNo: 12 }, 'Online order #12 was already billed – bill saved without the order link'],
  [{ reason: 'noPermission', orderNo: 12 }, expect.stringMatching(/^Online order #12 stays open: .* tell the owner/)],
  [{ reason: 'notFound' }, 'Online order was not found – bill saved without the order link'],
  [{ reason: 'else' }, 'Online order was cancelled – bill saved without the order link'],
])('tells the cashier in words what became of an online order: %o', (notice, text) => {
  const posted: unknown[] = [];
  const { forward } = createWorkerEvents({ postMessage: (message) => posted.push(message) });
  forward('notice', { type: 'onlineOrderUnlinked', ...notice });
  forward('notice', { type: 'other', text: 'as it is' });
  expect(posted).toMatchObject([
    { kind: 'event', type: 'notice', payload: { text } },
    { kind: 'event', type: 'notice', payload: { type: 'other', text: 'as it is' } },
  ]);
});

it('ignores a log line that cannot be sent, but not another event', () => {
  const { log, forward } = createWorkerEvents({
    postMessage() {
      throw new Error('closed');
    },
  });
  log('http', { ms: 3 });
  forward('log', { event: 'http' });
  expect(() => forward('sync', {})).toThrow('closed');
});
