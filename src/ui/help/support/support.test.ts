import { expect, test, vi } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { MAPS_ADDRESS } from '../../../contracts/outsideHosts.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { safeMapsLink } from '../../../rules/shop/online/mapsLink.ts';
import { readCallBackStatus } from '../../base/api/support.ts';
import { type CallBackForm, callBackProblems, phoneDigitsOf, trimmed } from './callBack.ts';
import { createCallBackDesk, mayAskAnew } from './callBackDesk.ts';
import { createCallBackFormDesk } from './callBackFormDesk.ts';
import { supportChatLink } from './supportChat.ts';

test.each([
  ['+91 (98450) 11-276.0', '9198450112760'],
  [' ९८४५०११२७६ ', '9845011276'],
  ['௧௨௩௪௫௬', '123456'],
  ['12345', null],
  ['1234567890123456', null],
  ['12 34+56 78', null],
  ['12345 6789a', null],
  ['', null],
])('the phone number "%s" is dialled as %s', (phone, digits) => expect(phoneDigitsOf(phone)).toBe(digits));

const FORM: CallBackForm = { name: 'Asha', phone: '9845011276', bestTime: 'morning', topic: 'printer', note: '' };

test('the call-back form is checked and sent without surrounding blanks', () => {
  const wrong = trimmed({ ...FORM, name: ' A ', phone: ' 1234 ', note: ` ${'n'.repeat(301)} ` });
  expect(callBackProblems(wrong)).toEqual({ name: 'form.nameError', phone: 'form.phoneError', note: 'form.noteError' });
  const right = trimmed({ ...FORM, name: ' Jo ', phone: ' +९१ 98450 11276 ', note: ` ${'n'.repeat(300)} ` });
  expect(callBackProblems(right)).toEqual({});
  expect(right).toMatchObject({ name: 'Jo', phone: '+९१ 98450 11276', note: 'n'.repeat(300) });
});

test.each([
  [{}, { kind: 'none' }],
  [{ status: 'lost' }, { kind: 'none' }],
  [
    { status: 'new', bestTime: 'evening' },
    { kind: 'new', bestTime: 'evening' },
  ],
  [
    { status: 'new', bestTime: 'at night' },
    { kind: 'new', bestTime: 'anytime' },
  ],
  [
    { status: 'called', handledUtc: null, createdUtc: '2026-12-29 06:00:00' },
    { kind: 'called', at: '2026-12-29 06:00:00' },
  ],
  [
    { status: 'closed', handledUtc: '2026-12-30 06:00:00', createdUtc: 'x' },
    { kind: 'closed', at: '2026-12-30 06:00:00' },
  ],
])('the call-back request %o is read as %o', (request, status) => expect(readCallBackStatus(request)).toEqual(status));

test.each([
  ['https://wa.me/4930', 'https://wa.me/4930?text=Banyan%20%26%20Co%0A2.0.0'],
  [' https://WA.me/4930?text=Hello%20there ', 'https://wa.me/4930?text=Hello%20there%0ABanyan%20%26%20Co%0A2.0.0'],
  ['https://api.whatsapp.com/send?phone=4930', 'https://api.whatsapp.com/send?phone=4930&text=Banyan%20%26%20Co%0A2.0.0'],
  ['http://wa.me/4930', null],
  ['https://wa.me.example/4930', null],
  ['https://wa.me:444/4930', null],
  ['https://asha:secret@wa.me/4930', null],
  ['', null],
])('the support chat "%s" opens with the link %s', (given, link) =>
  expect(supportChatLink(given, ['Banyan & Co', '', '2.0.0'])).toBe(link),
);

test('support links also work in a browser without URL.parse', () => {
  vi.spyOn(URL, 'parse').mockImplementation(() => {
    throw new TypeError('URL.parse is not a function');
  });
  try {
    const place = `${MAPS_ADDRESS}dir/?api=1`;
    expect([supportChatLink('https://wa.me/4930', []), safeMapsLink(place)]).toEqual(['https://wa.me/4930?text=', place]);
  } finally {
    vi.restoreAllMocks();
  }
});

function openHelp(answer: Answer, { mayAsk = true, isOnline = true } = {}) {
  const page = openPageShop({ answer });
  const { calls, log } = page.shop;
  const desk = createCallBackDesk({ getCallBack: calls.support.getCallBack, mayAsk, isOnline: () => isOnline, log });
  const openForm = (given = { name: 'Asha', phone: '9845011276' }) => {
    desk.openForm();
    const { sendCallBackRequest } = calls.support;
    return createCallBackFormDesk({ ...given, sendCallBackRequest, onSent: desk.sent, onRefused: desk.refused, log });
  };
  return { ...page, desk, openForm };
}
const requested = (request: object | null) => accepted({ data: { request } });
const refusedFor = (reason: string, message = 'No.') =>
  ({ ok: false, error: { type: 'BUSINESS_ERROR', message, reason } }) as RouterReply;

test.each([
  ['the line is cut', offline, true, 'offline'],
  ['this computer has no network', refusedFor(''), false, 'offline'],
  ['the server fails', refusedFor(''), true, 'failed'],
  ['there is nobody to call', refusedFor('notSetUp'), true, 'notSetUp'],
])('when %s, no call can be requested', async (_when, reply, isOnline, shows) => {
  const { desk } = openHelp(() => reply, { isOnline });
  await desk.load();
  expect(desk.view().shows).toBe(shows);
  expect(mayAskAnew(desk.view())).toBe(false);
});

test('nothing is loaded for a user who may not request a call', () => {
  const { desk, sent } = openHelp(() => requested(null), { mayAsk: false });
  desk.open?.();
  expect(sent).toEqual([]);
});

test('a late answer replaces neither a newer one nor a request that was sent since', async () => {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { desk, time, openForm } = openHelp(() => new Promise((give) => waiting.push(give)));
  const first = desk.load();
  await time.advance(30);
  const second = desk.load();
  await time.advance(0);
  waiting[1]?.(requested({ status: 'called', handledUtc: '2026-12-30 06:00:00' }));
  await second;
  waiting[0]?.(requested({ status: 'new' }));
  await first;
  expect(desk.view().shows).toMatchObject({ kind: 'called' });

  const third = desk.load();
  await time.advance(0);
  const sending = openForm().send();
  await time.advance(0);
  waiting[3]?.(requested(null));
  await sending;
  waiting[2]?.(requested({ status: 'closed' }));
  await third;
  expect(desk.view().shows).toEqual({ kind: 'new', bestTime: 'anytime' });
});

test('the call-back form keeps its text until the server accepts it, and says when another request is open', async () => {
  let answer: RouterReply = requested(null);
  const { desk, openForm, sent } = openHelp(() => answer);
  await desk.load();
  const form = openForm({ name: 'Asha', phone: '' });
  await form.send();
  expect([form.view().problems, sent.length]).toEqual([{ phone: 'form.phoneError' }, 1]);
  form.type({ phone: '9845011276', note: 'Silent' });
  expect(form.view().problems).toEqual({});

  answer = offline;
  await form.send();
  expect(form.view()).toMatchObject({ isSending: false, refusal: { key: 'sendFailed', words: '' }, form: { note: 'Silent' } });
  answer = refusedFor('invalidInput', 'No such number.');
  await form.send();
  expect(form.view().refusal?.words).toBe('No such number.');
  expect(desk.view().isFormOpen).toBe(true);

  answer = requested({ status: 'new', bestTime: 'morning' });
  await Promise.all([form.send(), form.send()]);
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(3);
  expect(desk.view()).toEqual({ isFormOpen: false, notice: null, shows: { kind: 'new', bestTime: 'morning' } });

  answer = refusedFor('tooMany');
  await openForm().send();
  expect(desk.view()).toMatchObject({ isFormOpen: false, notice: 'alreadyOpen' });
});
