import { describe, expect, test } from 'vitest';
import { accepted, openPageShop } from '../../../../test/support/pageShop.ts';
import { type ApiErrorExtra, type DesktopRequest, makeApiErrorShape, type RouterReply } from '../../../contracts/requests.ts';
import type { SignInAnswer } from '../../../rules/session/signInAnswer.ts';
import { emptyBoxes } from '../../kit/fields/typing/codeBoxes.ts';
import { createCodeDesk, maskedIdentifier } from './codeDesk.ts';
import { createPasswordDesk } from './passwordDesk.ts';

const SIGNED_IN = accepted({ detail: { token: 't' } });
const refused = (message: string, extra: ApiErrorExtra = {}): RouterReply => ({
  ok: false,
  error: makeApiErrorShape(message, 'API_ERROR', extra),
});

function open(answer: (request: DesktopRequest) => RouterReply) {
  const { shop, sent, time } = openPageShop({ answer });
  const taken: SignInAnswer[] = [];
  const auth = {
    handleLogin: shop.calls.account.signIn,
    async handleOtpLoginResponse(answer: SignInAnswer) {
      taken.push(answer);
      return answer;
    },
  };
  const bodies = () => sent.map(({ url, data }) => [url, data]);
  return { shop, bodies, taken, time, deps: { auth, store: shop.store, account: shop.calls.account, timers: time.timers } };
}

describe('signing in with a password', () => {
  test('sends a mobile number with its country code', async () => {
    const { deps, bodies } = open(() => SIGNED_IN);
    const desk = createPasswordDesk(deps);
    expect(await desk.signIn({ dialCode: '91', mobile: ' 9876543210 ' }, ' x ')).toBe(true);
    expect(bodies()).toMatchObject([['/v1/account/logonM', { msisdn: '919876543210', password: ' x ' }]]);
  });

  test.each([
    [{ email: ' ' }, 'x', 'email'],
    [{ dialCode: '91', mobile: '' }, 'x', 'mobile'],
    [{ email: 'a@b.c' }, ' ', 'password'],
  ])('sends nothing for %j with the password "%s"', async (name, password, field) => {
    const { deps, bodies } = open(() => SIGNED_IN);
    const desk = createPasswordDesk(deps);
    expect(await desk.signIn(name, password)).toBe(false);
    expect(desk.view().problem?.fields).toEqual([field]);
    expect(bodies()).toEqual([]);
  });

  const byField = [
    { field: 'email', errors: ['taken', 'invalid'] },
    { field: '', errors: ['late'] },
  ];
  test.each([
    [accepted({ message: 'Blocked' }), { words: 'Blocked' }, []],
    [accepted(), 'auth.loginFailed', []],
    [refused('No', { errorList: byField }), { words: 'taken, invalid\nlate' }, ['email']],
    [refused('Wrong password'), { words: 'Wrong password' }, []],
  ])('shows the refusal %j', async (reply, says, fields) => {
    const { deps } = open(() => reply);
    const desk = createPasswordDesk(deps);
    expect(await desk.signIn({ email: 'a@b.c' }, 'x')).toBe(false);
    expect(desk.view()).toMatchObject({ busy: false, problem: { says, fields } });
  });

  test('waits for the unsent items of the last cashier, and then goes on', async () => {
    const handover = { step: 'choose', message: 'These items', lines: [] };
    const { deps, shop, taken } = open(() => refused('Not yet', { data: { handover } }));
    const desk = createPasswordDesk(deps);
    expect(await desk.signIn({ email: 'a@b.c' }, 'x')).toBe(false);
    expect(desk.view()).toMatchObject({ handover, problem: null });
    expect(await desk.goOn(accepted({ detail: { token: 'new' } }), 'en')).toBe(true);
    expect([shop.store.get('authToken'), taken.length, desk.view().handover]).toEqual(['new', 1, null]);
    expect(await desk.goOn(refused('No business'), 'en')).toBe(false);
    expect(desk.view().problem?.says).toEqual({ words: 'No business' });
  });
});

describe('signing in with a one-time code', () => {
  const INDIA = { dialCode: '91', identifier: '9845011276' };
  const answers =
    (verified: RouterReply) =>
    ({ url }: DesktopRequest) => {
      if (url.endsWith('/verify')) return verified;
      return url.endsWith('/business') ? SIGNED_IN : accepted({ detail: { requestId: 'r' } });
    };

  test.each([
    ['91', '5123456789', 'auth.invalidMobile'],
    ['91', '', 'auth.enterMobile'],
    ['971', '501234567', 'auth.invalidEmail'],
    ['971', ' ', 'auth.enterEmail'],
  ])('sends no code to +%s "%s"', async (dialCode, identifier, key) => {
    const { deps, bodies } = open(answers(SIGNED_IN));
    const desk = createCodeDesk(deps);
    await desk.sendCode({ dialCode, identifier });
    expect(desk.view()).toMatchObject({ otpStep: 'identity', problem: { says: { key } } });
    expect(bodies()).toEqual([]);
  });

  test('opens the account of a known number', async () => {
    const { deps, taken, time, bodies } = open(answers(SIGNED_IN));
    const desk = createCodeDesk(deps);
    await desk.sendCode(INDIA);
    await desk.resendCode();
    expect(desk.view()).toMatchObject({ otpStep: 'code', resendSeconds: 60 });
    await time.advance(60_000);
    await desk.resendCode();
    expect(bodies().map(([url]) => url)).toEqual(Array(2).fill('/v1/account/Register/MobileNumber'));
    expect(await desk.verify('1234')).toBe(true);
    expect(taken).toHaveLength(1);
  });

  test('empties the boxes after a wrong code', async () => {
    const { deps } = open(answers(refused('Wrong code')));
    const desk = createCodeDesk(deps);
    await desk.sendCode(INDIA);
    desk.typeCode(['1', '2', '3', '4']);
    expect(await desk.verify('1234')).toBe(false);
    expect(desk.view()).toMatchObject({ otpStep: 'code', otpDigits: emptyBoxes(4), problem: { says: { words: 'Wrong code' } } });
  });

  test('starts again when the account was removed', async () => {
    const { deps, time } = open(answers(refused('Removed', { code: 1016, errorList: [{ field: 'otp', errors: ['x'] }] })));
    const desk = createCodeDesk(deps);
    await desk.sendCode(INDIA);
    await desk.verify('1234');
    expect(desk.view()).toMatchObject({
      otpStep: 'identity',
      resendSeconds: 0,
      problem: { says: { words: 'Removed' }, fields: [] },
    });
    expect(time.waiting).toBe(0);
  });

  test('registers a shop for a new address', async () => {
    const { deps, bodies } = open(answers(accepted({ detail: { signupToken: 's', countryName: 'UAE' } })));
    const desk = createCodeDesk(deps);
    await desk.sendCode({ dialCode: '971', identifier: ' shop@x.ae ' });
    expect(await desk.verify('1234')).toBe(false);
    expect(desk.view()).toMatchObject({ otpStep: 'shop', countryName: 'UAE', shop: { email: 'shop@x.ae', mobile: '' } });
    desk.tellOfShop({ name: ' Sunrise ', typeId: 2 });
    expect(await desk.createShop()).toBe(false);
    expect(desk.view().problem?.fields).toEqual(['businessPhone']);
    desk.tellOfShop({ mobile: '050 123 4567' });
    expect(await desk.createShop()).toBe(true);
    expect(bodies().at(-1)).toMatchObject([
      '/v1/account/Register/business',
      { signupToken: 's', businessTypeId: 2, businessName: 'Sunrise', businessEmail: 'shop@x.ae', businessPhone: '501234567' },
    ]);
  });

  test.each([
    ['91', '9876543210', '+91 9876****10'],
    ['971', 'shop@x.ae', 'sh***@x.ae'],
  ])('shows +%s %s as %s', (dialCode, identifier, masked) => {
    expect(maskedIdentifier({ dialCode, identifier })).toBe(masked);
  });
});
