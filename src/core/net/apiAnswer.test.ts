import { describe, expect, it } from 'vitest';
import { normaliseCode, parseHttpDate, parseRetryAfter, toAnswer } from './apiAnswer.ts';

const NOW = Date.UTC(2026, 2, 5, 7, 8, 9);

const read = (bodyText: string, httpStatus = 200, headers = {}) => toAnswer({ httpStatus, headers, bodyText }, NOW);

describe('an answer', () => {
  it.each<[string, string, number, object]>([
    [
      'a success',
      '{"code":"0","message":"Success","data":{"a":1}}',
      200,
      { ok: true, code: 0, message: 'Success', details: { a: 1 } },
    ],
    ['a success of an older kind', '{"responseCode":"0","details":[1]}', 201, { ok: true, code: 0, message: '', details: [1] }],
    ['success words on a failed call', '{"code":"0"}', 500, { ok: false, code: 0, httpStatus: 500 }],
    ['a refusal', '{"code":-1,"message":"No","data":null}', 200, { ok: false, code: -1, message: 'No', details: null }],
    ['a payload at the top', '{"code":0,"salesOrder":{"id":3}}', 200, { details: { code: 0, salesOrder: { id: 3 } } }],
    ['a code that is no number', '{"code":"busy"}', 200, { ok: false, code: null }],
    ['JSON that is no answer', '{"status":"up"}', 200, { ok: false, code: null, details: null, raw: { status: 'up' } }],
    ['a list', '[{"code":0}]', 200, { ok: false, code: null, raw: [{ code: 0 }] }],
    ['half a JSON text', '{"code":"0","data":[1,', 200, { ok: false, code: null, raw: '{"code":"0","data":[1,' }],
    ['nothing', '', 200, { ok: false, code: null, raw: '' }],
    ['an error page', 'x'.repeat(10_000), 502, { ok: false, code: null, raw: 'x'.repeat(2_000) }],
  ])('is read from %s', (_name, body, status, expected) => {
    expect(read(body, status)).toMatchObject({ networkError: null, ...expected });
  });

  it('of a failed call holds only the failure', () => {
    const failed = toAnswer({ networkError: 'timeout', errorCode: 'CONNECT_TIMEOUT' }, NOW);
    expect(failed).toMatchObject({ ok: false, httpStatus: null, networkError: 'timeout', errorCode: 'CONNECT_TIMEOUT' });
    expect(toAnswer({ networkError: 'blocked', blockedReason: 'userinfo' }, NOW)).toMatchObject({
      networkError: 'blocked',
      errorCode: null,
    });
  });

  it('measures a Retry-After date by the clock of the server', () => {
    const headers = { date: 'Thu, 05 Mar 2026 04:00:00 GMT', 'retry-after': 'Thu, 05 Mar 2026 04:01:30 GMT' };
    expect(read('', 503, headers)).toMatchObject({ serverDateMs: Date.UTC(2026, 2, 5, 4), retryAfterMs: 90_000 });
  });
});

it.each([
  ['120', 120_000],
  ['1.5', 1_500],
  ['99999', 900_000],
  ['Thu, 05 Mar 2026 07:28:09 GMT', 900_000],
  ['Thu, 05 Mar 2026 07:00:00 GMT', 0],
  ['soon', null],
  ['-5', null],
  ['  ', null],
  [undefined, null],
])('a Retry-After of %s is a wait of %s ms', (value, expected) => {
  expect(parseRetryAfter(value, NOW)).toBe(expected);
});

it.each([
  ['Sun, 06 Nov 1994 08:49:37 GMT', 784_111_777_000],
  ['Sunday, 06-Nov-94 08:49:37 GMT', 784_111_777_000],
  ['Sun Nov  6 08:49:37 1994', 784_111_777_000],
  ['yesterday', null],
])('the HTTP date %s is read alike in every time zone', (text, expected) => {
  expect(parseHttpDate(text)).toBe(expected);
});

it.each([
  ['0', 0],
  [' -1 ', -1],
  [1012, 1012],
  ['1.5', null],
  ['', null],
  [true, null],
  [Number.NaN, null],
  ['9'.repeat(400), null],
])('the code %s is read as %s', (value, expected) => {
  expect(normaliseCode(value)).toBe(expected);
});
