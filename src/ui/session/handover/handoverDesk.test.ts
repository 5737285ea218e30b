import { expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../test/support/pageShop.ts';
import type { HandoverBridge } from '../../../contracts/desktopBridge.ts';
import type { HandoverState } from '../../../contracts/handover.ts';
import { makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import { createHandoverDesk } from './handoverDesk.ts';

const CHOICE: HandoverState = {
  id: 'h',
  reason: 'signOut',
  step: 'choose',
  counts: { bills: 2, cashEntries: 0, others: 0, refused: 0, total: 2 },
  businessName: 'Corner',
  canDiscard: true,
  title: '',
  message: '',
  lines: ['Bills: 2'],
  discardLabel: '',
};
const LEFT: HandoverState = { ...CHOICE, step: 'uploadIncomplete' };

function openDesk(answers: Partial<HandoverBridge>, waiting = 2) {
  const handover: HandoverBridge = {
    state: async () => null,
    upload: async () => accepted(),
    cancel: async () => null,
    exportCopy: async () => ({ ok: false, saved: false }),
    discard: async () => ({ ok: false }),
    ...answers,
  };
  const { shop } = openPageShop({ bridge: { handover, unsentCount: () => waiting } });
  return createHandoverDesk(shop, CHOICE);
}
const refused = (message: string, extra = {}): RouterReply => ({
  ok: false,
  error: makeApiErrorShape(message, 'API_ERROR', extra),
});
const signedIn = accepted({ detail: { token: 't' } }, { handoverDone: true });

test.each<[string, RouterReply, unknown, Partial<ReturnType<ReturnType<typeof openDesk>['view']>>]>([
  ['all uploaded', accepted({ done: true }), accepted({ done: true }), { state: CHOICE }],
  ['all uploaded, and the sign-in went on', signedIn, signedIn, { state: CHOICE }],
  ['some are left', accepted({ done: false, handover: LEFT }), null, { state: LEFT }],
  ['refused over them once more', refused('No', { data: { handover: LEFT } }), null, { state: LEFT, note: null }],
  ['open for too long', refused('Nothing is waiting.', { code: 'NO_HANDOVER' }), 'gone', { note: null }],
  ['refused for something else', refused('No business'), null, { state: CHOICE, note: 'No business' }],
])('an upload before the sign-out or sign-in: %s', async (_what, reply, outcome, view) => {
  const desk = openDesk({ upload: async () => reply });
  expect(await desk.upload()).toEqual(outcome);
  expect(desk.view()).toMatchObject({ ...view, working: false });
});

test('the dialog follows uploads in the background, and goes on by itself once nothing waits', async () => {
  const asked: string[] = [];
  const desk = openDesk({
    async state() {
      asked.push('state');
      return LEFT;
    },
    async upload() {
      asked.push('upload');
      return accepted({ done: true });
    },
  });
  expect([await desk.follow(2), asked]).toEqual([null, []]); // the number is the same as when the dialog opened
  expect([await desk.follow(1), desk.view().state]).toEqual([null, LEFT]);
  expect(await desk.follow(0)).toEqual(accepted({ done: true }));
  expect([await desk.follow(1), asked]).toEqual([null, ['state', 'upload']]); // the sign-out is on its way
});

test.each<[string, HandoverState['reason'], unknown]>([
  ['a sign-out begins anew', 'signOut', { ok: true, data: null }],
  ['a sign-in that was forgotten meanwhile does not', 'accountSwitch', 'gone'],
])('when nothing waits any more, %s', async (_what, reason, outcome) => {
  const desk = openDesk({ upload: async () => refused('Nothing is waiting.', { code: 'NO_HANDOVER' }) }, 0);
  desk.take({ ...CHOICE, reason });
  expect(await desk.upload()).toEqual(outcome);
});

test('a second press on the upload button while the first runs does nothing', async () => {
  let uploads = 0;
  const desk = openDesk({
    async upload() {
      uploads += 1;
      return accepted({ done: true });
    },
  });
  const [first, second] = await Promise.all([desk.upload(), desk.upload()]);
  expect([uploads, first !== null, second]).toEqual([1, true, null]);
});

test.each([
  [
    { ok: true, saved: true, fileName: 'unsent.json' },
    { word: 'exported', file: 'unsent.json' },
  ],
  [{ ok: false, saved: false, cancelled: true }, null],
  [{ ok: false, saved: false, code: 'SAVE_FAILED' }, { word: 'exportFailed' }],
])('the result %j of saving a copy is told', async (reply, note) => {
  const desk = openDesk({ exportCopy: async () => reply });
  await desk.exportCopy();
  expect(desk.view().note).toEqual(note);
});

test('a failed discard is told, and the choice is shown again', async () => {
  const desk = openDesk({ discard: () => Promise.reject(new Error('gone')) });
  desk.confirm(true);
  expect(await desk.discard()).toBeNull();
  expect(desk.view()).toMatchObject({ confirming: false, note: { word: 'exportFailed' } });
});

test('after a discard, the sign-in that had to wait goes on', async () => {
  const desk = openDesk({ discard: async () => ({ ok: true, discarded: 2, next: signedIn }) });
  expect(await desk.discard()).toEqual(signedIn);
});
