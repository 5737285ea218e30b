import { describe, expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import { recordOf } from '../../../rules/values.ts';
import { createContactDesk } from './contactDesk.ts';
import { maskedContact, wrongContact } from './newContact.ts';
import { createPasswordDesk } from './passwordDesk.ts';
import { passwordReasons } from './passwordRules.ts';
import { createProfileDesk } from './profileDesk.ts';

const refused = (field: string, words: string) =>
  accepted({ code: 101, message: words, errorList: [{ field, errors: [words] }] });

describe('a new password', () => {
  test.each<[string[], object]>([
    [['', '', ''], { currentPassword: 'settings.currentPasswordRequired', newPassword: 'settings.newPasswordRequired' }],
    [['old', 'abcDE1', 'abcDE1'], {}],
    [['old', 'abcDE', 'abcDE'], { newPassword: 'settings.newPasswordMinLength' }],
    [['old', 'a'.repeat(65), 'a'.repeat(65)], { newPassword: 'settings.newPasswordMinLength' }],
    [['old', 'abc_DE', 'abc_DE'], { newPassword: 'settings.newPasswordLettersDigits' }],
    [['old', 'abc DE', 'abc DE'], { newPassword: 'settings.newPasswordLettersDigits' }],
    [['abcDE1', 'abcDE1', 'abcDE1'], { newPassword: 'settings.passwordMustDiffer' }],
    [['old', 'abcDE1', 'abcDE2'], { confirmPassword: 'settings.passwordsNoMatch' }],
  ])('is checked before it is sent: %j', ([currentPassword = '', newPassword = '', confirmPassword = ''], reasons) => {
    expect(passwordReasons({ currentPassword, newPassword, confirmPassword })).toEqual(reasons);
  });

  test('stays in the form until it is saved, with a refusal shown at its field', async () => {
    const answers = [refused('currentPassword', 'Not right'), offline, accepted()];
    const { shop, sent } = openPageShop({ answer: () => answers.shift() ?? offline });
    const desk = createPasswordDesk(shop.calls.account);
    const typed = { currentPassword: ' old ', newPassword: 'Monsoon26', confirmPassword: 'Monsoon26' };
    desk.type(typed);
    await desk.save();
    expect(desk.view()).toMatchObject({
      typed,
      reasons: { currentPassword: { words: 'Not right' } },
      problem: null,
      busy: false,
    });
    await desk.save();
    expect(desk.view()).toMatchObject({ typed, reasons: {}, problem: { words: expect.stringMatching(/internet/) } });
    await desk.save();
    expect(desk.view()).toMatchObject({ typed: { currentPassword: '', newPassword: '' }, outcome: { isSaved: true } });
    expect(sent.map(({ data }) => data)).toEqual([typed, typed, typed]);
  });

  test('counts as saved at the next try when only the answer got lost', async () => {
    let counts = 'Summer25';
    let isLost = true;
    const answer: Answer = ({ data }) => {
      const { currentPassword, newPassword } = recordOf(data);
      if (currentPassword !== counts) return refused('currentPassword', 'Not right');
      counts = String(newPassword);
      return isLost ? offline : accepted();
    };
    const desk = createPasswordDesk(openPageShop({ answer }).shop.calls.account);
    const change = async (currentPassword: string, newPassword: string) => {
      desk.type({ currentPassword, newPassword, confirmPassword: newPassword });
      await desk.save();
      return desk.view();
    };
    expect(await change('Summer25', 'Monsoon26')).toMatchObject({ problem: { words: expect.any(String) }, outcome: null });
    isLost = false;
    expect(await change('Summer25', 'Winter27')).toMatchObject({ reasons: { currentPassword: { words: 'Not right' } } });
    expect(await change('Summer25', 'Monsoon26')).toMatchObject({ reasons: {}, problem: null, outcome: { isSaved: true } });
  });
});

describe('a new e-mail address or mobile number', () => {
  test.each<[Parameters<typeof wrongContact>, string | undefined]>([
    [['email', '', 'a@b.c', ''], 'settings.enterNewEmail'],
    [['email', 'a@b', 'a@b.c', ''], 'settings.validEmail'],
    [['email', 'A@B.c', 'a@b.c', ''], 'settings.sameEmail'],
    [['email', 'd@b.c', 'a@b.c', ''], undefined],
    [['mobile', '98765', '', '91'], 'settings.validMobile'],
    [['mobile', '987654', '', '91'], 'customers.mobileCountry'],
    [['mobile', '9876543210', '9876543210', '91'], 'settings.sameMobile'],
  ])('is checked before a code is sent: %j', (contact, key) => {
    expect(wrongContact(...contact)?.key).toBe(key);
  });

  test.each([
    ['email', 'a@shop.example', 'a***@shop.example'],
    ['mobile', '987654', '987654'],
    ['mobile', '9876543210', '9876****10'],
  ] as const)('%s %s is shown as %s', (kind, contact, shown) => {
    expect(maskedContact(kind, contact)).toBe(shown);
  });

  function openDesk(answer: Answer) {
    const till = openPageShop({ answer });
    const { calls, timers } = till.shop;
    const desk = createContactDesk({ account: calls.account, timers }, { kind: 'mobile', present: '9000000001', dialCode: '91' });
    desk.type('09000000042');
    return { ...till, desk };
  }

  test('can get a second code after a minute, and is confirmed by the latest one', async () => {
    let codes = 0;
    const { desk, sent, time } = openDesk(({ url, data }) => {
      if (!url.endsWith('Validotp')) return accepted({ detail: { requestId: `request ${++codes}` } });
      return JSON.stringify(data).includes('1234') ? accepted() : accepted({ code: -1, message: 'Wrong code' });
    });
    await desk.askForCode();
    expect(desk.view()).toMatchObject({ step: 'verify', resendSeconds: 60 });
    await time.advance(59_000);
    await desk.resendCode();
    expect(codes).toBe(1);
    await time.advance(1000);
    await desk.resendCode();
    await desk.verify('1');
    expect(desk.view().problem).toMatchObject({ key: 'settings.enterOtp' });
    const { boxes } = desk.view();
    await desk.verify('9999');
    expect(desk.view()).toMatchObject({ problem: { words: 'Wrong code' }, step: 'verify', isChanged: false });
    expect(desk.view().boxes).not.toBe(boxes); // a new array moves the focus to the first box
    await desk.verify('1234');
    expect(desk.view().isChanged).toBe(true);
    expect(sent.map(({ data }) => data)).toEqual([
      { mobileNumber: '9000000042' },
      { mobileNumber: '9000000042' },
      { requestId: 'request 2', otp: '9999' },
      { requestId: 'request 2', otp: '1234' },
    ]);
  });

  test('counts as changed when only the answer to the code got lost', async () => {
    let userMobileNumber = '9000000001';
    const { desk } = openDesk(({ method, url }) => {
      if (method === 'GET') return accepted({ user: { userMobileNumber } });
      if (!url.endsWith('Validotp')) return accepted({ detail: { requestId: 'r' } });
      if (userMobileNumber === '9000000042') return accepted({ code: -1, message: 'Wrong code' });
      userMobileNumber = '9000000042';
      return offline;
    });
    await desk.askForCode();
    await desk.verify('1234');
    expect(desk.view()).toMatchObject({ isChanged: false, problem: { words: expect.any(String) } });
    await desk.verify('1234');
    expect(desk.view()).toMatchObject({ isChanged: true, problem: null });
  });

  test.each([
    [{ detail: { requiresOtp: false } }, { isChanged: true, problem: null }],
    [{ message: 'Success' }, { isChanged: false, problem: 'settings.somethingWrongRetry' }],
    [{ message: 'Try tomorrow' }, { isChanged: false, problem: { words: 'Try tomorrow' } }],
  ])('is handled when the server sends no code: %j', async (reply, view) => {
    const { desk } = openDesk(() => accepted(reply));
    await desk.askForCode();
    expect(desk.view()).toMatchObject({ step: 'input', ...view });
  });
});

test('the user’s own profile is read again after a change, and stays as it was when it can’t be read', async () => {
  let userMobileNumber = '9000000001';
  let isOnline = true;
  const answer: Answer = () =>
    isOnline ? accepted({ user: { userName: 'Asha', userMobileNumber, userPhoneCode: 0 } }) : offline;
  const { shop } = openPageShop({ answer, stored: { authToken: 't' } });
  const { account } = shop.calls;
  expect(await account.getProfile()).toMatchObject({ mobile: '9000000001' });
  const desk = createProfileDesk(account);
  await desk.load();
  expect(desk.view().account).toMatchObject({ mobile: '9000000001', dialCode: '', createdDate: '' });
  userMobileNumber = '9000000042';
  await account.verifyMobileChange({ requestId: 'r', otp: '1234' });
  await desk.finish('mobile');
  expect([desk.view().account?.mobile, (await account.getProfile())?.mobile]).toEqual([userMobileNumber, userMobileNumber]);
  isOnline = false;
  await desk.load();
  expect(desk.view()).toMatchObject({ account: { mobile: userMobileNumber }, problem: { words: expect.any(String) } });
});
