// Signing in with a one-time code. For an address or number that nobody knows yet the code opens a form instead, and the shop that is told
// there is the first of a new account.

import type { Timers } from '../../../contracts/clock.ts';
import type { SignInAnswer } from '../../../rules/session/signInAnswer.ts';
import type { AccountCalls, RequestId } from '../../base/api/account.ts';
import { createCountdown } from '../../base/countdown.ts';
import { createView, type Desk } from '../../base/desk.ts';
import { isEmailAddress } from '../../base/emailAddress.ts';
import { normalizePhone } from '../../base/phone/validatePhone.ts';
import { type CodeBoxes, emptyBoxes } from '../../kit/fields/typing/codeBoxes.ts';
import { type AttemptDeps, type Attempts, type AttemptView, createAttempts, NO_ATTEMPT } from './attempts.ts';
import { type NewShop, validateBusinessForm } from './businessForm.ts';
import { isAccountRemoved, type Problem, wrong } from './problem.ts';
import { getsCodeByPhone } from './signInChannel.ts';

export interface CodeDeps extends AttemptDeps {
  readonly account: Pick<AccountCalls, 'requestSignUpCode' | 'verifySignUpCode' | 'registerBusiness'>;
  readonly timers: Timers;
}

export interface CodeView extends AttemptView {
  readonly otpStep: 'identity' | 'code' | 'shop';
  readonly otpDigits: CodeBoxes;
  /** Until another code may be asked for. */
  readonly resendSeconds: number;
  /** What a new account has told of its shop. */
  readonly shop: NewShop;
  /** Its country; empty when the server didn't say. */
  readonly countryName: string;
}

/** Where the code goes: a mobile number or an e-mail address, by the country. */
export interface CodeTarget {
  readonly dialCode: string;
  readonly identifier: string;
}

export interface CodeDesk extends Desk<CodeView>, Omit<Attempts, 'attempt'> {
  open(): () => void;
  sendCode(target: CodeTarget): Promise<void>;
  resendCode(): Promise<void>;
  typeCode(otpDigits: CodeBoxes): void;
  /** This and the next are true when somebody is signed in. */
  verify(code: string): Promise<boolean>;
  createShop(): Promise<boolean>;
  tellOfShop(part: Partial<NewShop>): void;
  /** Back to the start, with whatever was proved forgotten. */
  startAgain(): void;
}

export const OTP_LENGTH = 4;
const OTP_RESEND_SECONDS = 60;
const INDIAN_MOBILE = /^[6-9]\d{9}$/;

const NO_SHOP: NewShop = Object.freeze({ name: '', typeId: null, email: '', mobile: '' });
const START = Object.freeze({
  otpStep: 'identity',
  otpDigits: emptyBoxes(OTP_LENGTH),
  resendSeconds: 0,
  shop: NO_SHOP,
  countryName: '',
} as const);

function problemIn({ dialCode, identifier }: CodeTarget): Problem | null {
  const refuse = (key: Parameters<typeof wrong>[1]) => wrong('identifier', key);
  const given = identifier.trim();
  if (getsCodeByPhone(dialCode)) {
    if (given === '') return refuse('auth.enterMobile');
    return INDIAN_MOBILE.test(given) ? null : refuse('auth.invalidMobile');
  }
  if (given === '') return refuse('auth.enterEmail');
  return isEmailAddress(given) ? null : refuse('auth.invalidEmail');
}

/** Enough to see that it went to the right place, and no more. */
export function maskedIdentifier({ dialCode, identifier }: CodeTarget): string {
  const given = identifier.trim();
  if (getsCodeByPhone(dialCode)) return `+${dialCode} ${given.slice(0, 4)}****${given.slice(-2)}`;
  const [name = '', host = ''] = given.split('@');
  return `${name.slice(0, 2)}***@${host}`;
}

export function createCodeDesk({ account, timers, ...deps }: CodeDeps): CodeDesk {
  const shown = createView<CodeView>({ ...NO_ATTEMPT, ...START });
  const { change, view } = shown;
  const { attempt, ...rest } = createAttempts(shown, deps);
  let target: CodeTarget = { dialCode: '', identifier: '' };
  let requestId: RequestId = '';
  let signupToken = ''; // empty until a code has proved a new account
  const countdown = createCountdown(timers, (resendSeconds) => change({ resendSeconds }));
  function startAgain(): void {
    countdown.stop();
    [requestId, signupToken] = ['', ''];
    change({ ...START, problem: null });
  }

  /** An account that was removed can't go on from where it is. */
  const attemptHere = <T>(act: () => Promise<T>) =>
    attempt(() =>
      act().catch((error: unknown) => {
        if (isAccountRemoved(error)) startAgain();
        throw error;
      }),
    );

  async function send(): Promise<void> {
    const { dialCode, identifier } = target;
    const byPhone = getsCodeByPhone(dialCode);
    const given = identifier.trim();
    const record = { countryCode: dialCode, ...(byPhone ? { mobileNumber: given } : { email: given }) };
    const sent = await attemptHere(() => account.requestSignUpCode(record, byPhone ? 'mobile' : 'email'));
    if (sent === null) return;
    requestId = sent;
    change({ otpStep: 'code', otpDigits: START.otpDigits.slice() });
    countdown.start(OTP_RESEND_SECONDS);
  }

  async function finish(answer: SignInAnswer | null, otherwise: Parameters<typeof wrong>[1]): Promise<boolean> {
    if (!answer) return false;
    if (answer.token !== null) return (await attemptHere(() => deps.auth.handleOtpLoginResponse(answer))) !== null;
    change({ problem: { says: answer.message === null ? otherwise : { words: answer.message }, fields: [] } });
    return false;
  }

  return Object.freeze<CodeDesk>({
    ...shown,
    ...rest,
    open: () => () => countdown.stop(),
    async sendCode(next) {
      const problem = problemIn(next);
      change({ problem });
      if (problem) return;
      target = next;
      await send();
    },
    resendCode: async () => (view().resendSeconds > 0 ? undefined : send()),
    typeCode: (boxes) => change({ otpDigits: boxes, problem: null }),

    async verify(code) {
      if (view().busy) return false; // Enter, when the last digit has sent it already
      if (code.length !== OTP_LENGTH) {
        change({ problem: wrong('', 'auth.enterOtp', { length: OTP_LENGTH }) });
        return false;
      }
      const answer = await attemptHere(() => account.verifySignUpCode({ requestId, otp: code }));
      if (answer?.signupToken && answer.token === null) {
        signupToken = answer.signupToken;
        countdown.stop();
        const given = target.identifier.trim();
        const known = getsCodeByPhone(target.dialCode) ? { mobile: given } : { email: given };
        change({ otpStep: 'shop', shop: { ...NO_SHOP, ...known }, countryName: answer.countryName });
        return false;
      }
      const signedIn = await finish(answer, 'auth.otpFailed');
      if (!signedIn && view().otpStep === 'code') change({ otpDigits: START.otpDigits.slice() }); // new ones: the focus goes to the first
      return signedIn;
    },

    tellOfShop: (part) => change({ shop: { ...view().shop, ...part }, problem: null }),

    async createShop() {
      const { shop } = view();
      const found = validateBusinessForm(shop, target.dialCode);
      if (found || shop.typeId === null || signupToken === '') {
        change({ problem: found && wrong(found.field, found.key, found.values) });
        return false;
      }
      const business = {
        signupToken,
        businessTypeId: shop.typeId,
        businessName: shop.name.trim(),
        businessEmail: shop.email.trim(),
        businessPhone: normalizePhone(shop.mobile),
      };
      return finish(await attemptHere(() => account.registerBusiness(business)), 'auth.somethingWrongRetry');
    },

    startAgain,
  });
}
