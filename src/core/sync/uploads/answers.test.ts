import { expect, test } from 'vitest';
import type { ApiAnswer } from '../../../contracts/transport.ts';
import { classifyAnswer, type Outcome } from './answers.ts';

const WAITING = { retryAfterMs: 40_000 };

function answer(fields: Partial<ApiAnswer>): ApiAnswer {
  return {
    ok: false,
    httpStatus: 200,
    code: null,
    message: '',
    details: null,
    raw: null,
    retryAfterMs: null,
    serverDateMs: null,
    networkError: null,
    ...fields,
  };
}

const refused = (message: string, raw?: object, code = -1) => ({ code, message, raw: raw ?? {} });
const page = (httpStatus: number, more?: Partial<ApiAnswer>) => ({ httpStatus, raw: '<html>', ...more });

const BILLED = { reason: 'onlineOrderBilled', data: { orderNo: 12 } };
const NO_PERMISSION = 'You do not have permission for this action. Please ask the business owner.';

test.each<[string, Partial<ApiAnswer>, Partial<Outcome>]>([
  ['success', { ok: true, code: 0 }, { cls: 'Delivered' }],
  ['success behind a broken proxy', { httpStatus: 500, code: 0 }, { cls: 'Delivered' }],
  ['a refusal behind one', { ...refused('No'), httpStatus: 503 }, { cls: 'Permanent', kind: 'Validation', message: 'No' }],
  ['a bill that is there already', refused('UUID already exists'), { cls: 'AlreadyApplied' }],
  [
    'a refund that is there already, told by a field',
    refused('', { errorList: [{ field: 'uuid', errors: ['This refund was already processed'] }] }, 101),
    { cls: 'AlreadyApplied' },
  ],
  [
    'field errors of both forms',
    refused('Wrong', { errors: ['Name', ' ', { errors: ['Phone'] }, 5] }, 101),
    { cls: 'Permanent', kind: 'Validation', message: 'Wrong\nName\nPhone' },
  ],
  ['a refusal without a word', refused(''), { cls: 'Permanent', kind: 'Validation', message: '' }],
  ['another amount', refused('Variance of 1'), { cls: 'Permanent', kind: 'RefundVariance' }],
  [
    'an online order that is billed, whatever else the text says',
    refused('uuid already exists', BILLED),
    { cls: 'Permanent', reason: 'onlineOrderBilled', onlineOrderRefused: { reason: 'onlineOrderBilled', data: { orderNo: 12 } } },
  ],
  ['the same reason of a failing server', refused('', BILLED, 100), { cls: 'Refused', code: 100 }],
  ['no such record', refused('', {}, 404), { cls: 'Permanent', kind: 'NotFound', message: 'Not found on the server' }],
  ['no permission', refused(' ', {}, 403), { cls: 'Permanent', kind: 'Validation', message: NO_PERMISSION }],
  ['no permission, from a page', page(403, { message: 'x' }), { cls: 'Permanent', message: NO_PERMISSION }],
  ['an unknown code', refused('Bad thing', {}, 57), { cls: 'Permanent', kind: 'Unknown', message: 'Error 57: Bad thing' }],
  ['an unknown code without a word', refused('', {}, 57), { cls: 'Permanent', message: 'Error 57: ' }],
  ['sign in again', refused('', {}, 401), { cls: 'SessionLost', reason: '401' }],
  ['sign in again, from a page', page(401), { cls: 'SessionLost', reason: '401' }],
  ['signed in elsewhere', refused('', {}, 1012), { cls: 'SessionLost', reason: 'LOGGED_IN_ELSEWHERE' }],
  ['busy', { ...refused('', {}, 1013), ...WAITING }, { cls: 'Offline', serverAnswered: true, counted: true, ...WAITING }],
  ['too many requests', { ...refused('', {}, 429), ...WAITING }, { cls: 'Offline', serverAnswered: true, ...WAITING }],
  ['too many requests, from a proxy', page(429, WAITING), { cls: 'Offline', serverAnswered: true, counted: true, ...WAITING }],
  ['a server being restarted', page(503, WAITING), { cls: 'Offline', serverAnswered: true, ...WAITING }],
  ['a tunnel without a server', page(530), { cls: 'Offline', serverAnswered: true, retryAfterMs: null }],
  ['a failing server', page(500), { cls: 'Refused', code: 500 }],
  ['a code just beyond those of a gateway', page(531), { cls: 'Refused', code: 531 }],
  ['a page of somebody else', page(404), { cls: 'Transient', code: null, message: 'Server unavailable, HTTP 404' }],
  ['half an answer', page(200), { cls: 'Transient', message: 'Malformed answer' }],
  [
    'a time limit',
    { networkError: 'timeout', ...WAITING },
    { cls: 'Offline', serverAnswered: false, counted: true, retryAfterMs: null },
  ],
  ['uploading switched off', { networkError: 'pushDisabled' }, { cls: 'Offline', counted: false }],
  ['refused before it was sent', { networkError: 'blocked' }, { cls: 'Offline', counted: false }],
  ['nothing at all', { httpStatus: null }, { cls: 'Offline', networkError: 'offline', counted: true }],
])('the answer to an upload is classified: %s', (_case, fields, expected) => {
  expect(classifyAnswer(answer(fields))).toMatchObject(expected);
});

test('a missing answer is a transient fault', () => {
  expect(classifyAnswer(null)).toMatchObject({ cls: 'Transient', message: 'No answer' });
});
