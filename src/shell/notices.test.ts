import { beforeEach, expect, it } from 'vitest';
import { type FakePlatform, openFake } from '../platform/index.ts';
import { isRecord } from '../rules/values.ts';
import { withAppTitle } from './appDialogs.ts';
import { createNotices, type Notices } from './notices.ts';

let platform: FakePlatform;
let notices: Notices;
let asked: unknown[];
let lines: string[];
let reply: unknown;

beforeEach(() => {
  platform = openFake();
  [asked, lines, reply] = [[], [], { ok: true, kept: 3 }];
  notices = createNotices({
    dialogs: withAppTitle(platform.dialogs),
    system: platform.notices,
    appWindow: () => null,
    call: async (_type, payload) => {
      asked.push(payload);
      return reply;
    },
    log: (event) => lines.push(event),
  });
});
const boxes = () =>
  platform.calls.flatMap(({ name, args: [, box] }) => (name === 'dialogs.box' && isRecord(box) ? [box.message] : []));

it('a disk that fills up is reported once for each level', () => {
  for (const level of ['low', 'low', 'ok', 'low', 7]) notices.diskNotice({ level, text: level === 'ok' ? null : `${level}!` });
  expect([boxes(), lines]).toEqual([
    ['low!', 'low!'],
    ['disk', 'disk', 'disk'],
  ]);
});

it('a wrong clock is reported once, and again only after it was right', () => {
  for (const isWrong of [false, true, true, false, true]) notices.clockNotice(isWrong);
  expect(boxes()).toEqual(Array(2).fill(expect.stringContaining('date or time is wrong')));
});

it('a notice for the cashier is a system notification, which does not take the keyboard from him', () => {
  notices.cashierNotice({ type: 'onlineOrderUnlinked', text: 'x'.repeat(500) });
  notices.cashierNotice({ type: 'other' });
  expect(platform.calls.slice(1)).toEqual([{ name: 'notices.notify', args: ['Zelmar POS', 'x'.repeat(300)] }]);
});

it.each<[number[], boolean, number, string[]]>([
  [[0], true, 0, ['Local data locked']],
  [[1, 0], true, 0, ['Local data locked', 'Start a fresh local copy?']],
  [[1, 1], true, 1, ['Local data locked', 'Start a fresh local copy?']],
  [
    [1, 1],
    false,
    1,
    ['Local data locked', 'Start a fresh local copy?', 'The app could not create a new local copy. Nothing was deleted.'],
  ],
])('locked data is replaced only after two confirmations: %j', async (answers, ok, calls, told) => {
  platform.answers.box.push(...answers);
  reply = { ok };
  await notices.onAccountLocked({ accountId: 'a', message: 'Kept.', keptAs: '/shop/bills…' });
  expect([asked, boxes()]).toEqual([Array(calls).fill({ accountId: 'a', confirmed: true }), told]);
});
