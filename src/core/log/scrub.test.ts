import { expect, test } from 'vitest';
import { scrub, scrubString } from './scrub.ts';

test.each([
  ['zelm-pos-vq-authorization: Basic dXNlcjpwYXNz', 'zelm-pos-vq-authorization: Basic [redacted]'],
  ['sent bearer abcdef.123 to it', 'sent bearer [redacted] to it'],
  ['jwt eyJhbGciOiJI.eyJzdWIiOiIx.abcd1234 ends', 'jwt [jwt] ends'],
  ['session dsk:a1b2c3d4 gone', 'session dsk:[redacted] gone'],
  ['Wrong PIN entered', 'Wrong PIN=[redacted]'],
  ['otp = 123456, thanks', 'otp=[redacted] thanks'],
  ['mail to a.b+c@shop.example now', 'mail to [email] now'],
  ['call 98765 43210 and +91-9876543210', 'call [phone] and [phone]'],
  ['bill R-1733000000001 at 1733000000001', 'bill R-1733000000001 at 1733000000001'],
  ['GET https://shop.example/v1/x?phone=1&b=2#part failed', 'GET https://shop.example/v1/x?[query]#part failed'],
  ['bad: Unexpected token \'x\', ..."me":"Asha, x"... is not valid JSON', 'bad: unreadable JSON'],
  ['uuid 12345678-1234-4123-8123-123456789012', 'uuid 12345678-1234-4123-8123-123456789012'],
  ['opinion of a spinning top', 'opinion of a spinning top'],
])('"%s" becomes "%s"', (value, scrubbed) => {
  expect(scrubString(value)).toBe(scrubbed);
});

test('the values of fields with secret names are replaced, unless they are empty', () => {
  const given = {
    token: 'abc',
    accessToken: 5,
    refreshToken: '',
    otp: null,
    PIN: 1234,
    pinCode: 1,
    key: 'x',
    keyboard: 'querty',
    customerMobile: 9876543210,
    amount: 9876543210,
    nested: [{ 'api-key': 'x', footprint: 'y' }],
  };
  expect(scrub(given)).toEqual({
    token: '[redacted]',
    accessToken: '[redacted]',
    refreshToken: '',
    otp: null,
    PIN: '[redacted]',
    pinCode: '[redacted]',
    key: '[redacted]',
    keyboard: 'querty',
    customerMobile: '[redacted]',
    amount: 9876543210,
    nested: [{ 'api-key': '[redacted]', footprint: '[redacted]' }],
  });
});

test('logged data is reduced to what JSON can hold, and cut in depth and length', () => {
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  expect(JSON.stringify(scrub(circular))).toBe('{"self":{"self":{"self":{"self":{"self":"[deep]"}}}}}');
  const failure = Object.assign(new Error('no token abc'), { code: 'E1' });
  expect(scrub([failure, 12n, () => 1, Symbol('x')])).toEqual([
    { name: 'Error', code: 'E1', message: 'no token=[redacted]' },
    '12',
    '[function]',
    '[symbol]',
  ]);
  expect(scrub(Array.from({ length: 60 }, (_, n) => n))).toHaveLength(50);
  expect(scrub('x'.repeat(1_001))).toBe(`${'x'.repeat(1_000)}...[cut]`);
});
