import { expect, test } from 'vitest';
import { isSecretKey, REMOVED, scrubSecrets, scrubText } from './secrets.ts';

const PAIR = Buffer.from('till-7:Pass word').toString('base64');
const WEB_TOKEN = 'eyJhbGciOiJI.eyJzdWIiOiIx.SflKxwRJSMeK';

test('a field is recognised as secret by its name', () => {
  const secret =
    'token Authorization authorisation userPinHash PIN pin otpcode pinCode basic_auth basicPair apiKey card-number pin_hash';
  const ordinary = 'shipping opinion basicPrice pinCodeArea pin_code keyboard sessionNote note amount';
  expect(secret.split(' ').filter((key) => !isSecretKey(key))).toEqual([]);
  expect(ordinary.split(' ').filter(isSecretKey)).toEqual([]);
});

test.each([
  ['Bearer abc', REMOVED],
  ['Bearer%20abc', REMOVED],
  [`Basic ${PAIR}`, REMOVED],
  [PAIR, REMOVED],
  [WEB_TOKEN, REMOVED],
  ['Customer', 'Customer'],
  ['Extra%20cheese', 'Extra%20cheese'],
  ['Said otp=1234 loudly', `Said otp: ${REMOVED} loudly`],
])('"%s" in a payload is kept as "%s"', (value, kept) => {
  expect(scrubSecrets({ lines: [{ note: value }] })).toEqual({ lines: [{ note: kept }] });
});

test.each([
  [`Bad Authorization: Basic ${PAIR}, go away`, `Bad Authorization: Basic ${REMOVED}, go away`],
  [`with bearer ${WEB_TOKEN}`, `with Bearer ${REMOVED}`],
  [`seen ${WEB_TOKEN} twice`, `seen ${REMOVED} twice`],
  ['mytoken=5 is%20fine', 'mytoken=5 is fine'],
  [null, ''],
])('"%s" in a message is shown as "%s"', (told, scrubbed) => {
  expect(scrubText(told)).toBe(scrubbed);
});

test('content nested deeper than 40 levels is removed', () => {
  const nested = (levels: number): unknown => (levels === 0 ? 'end' : [nested(levels - 1)]);
  expect(JSON.stringify(scrubSecrets(nested(40)))).toContain('end');
  expect(JSON.stringify(scrubSecrets(nested(41)))).toContain(REMOVED);
});
