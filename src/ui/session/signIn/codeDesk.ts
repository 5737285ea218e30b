// Signing in with a one-time code. When the address or number is new, the code leads to a form in which the user creates an account with
// its first shop.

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
  /** Seconds until another code may be requested. */
  readonly resendSeconds: number;
  /** What the user of a new account has entered about his shop. */
  readonly shop: NewShop;
  /** The name of the shop's country; empty when the server didn't send it. */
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
  /** `verify` and `createShop` resolve to true when the user is signed in. */
  verify(code: string): Promise<boolean>;
  createShop(): Promise<boolean>;
  tellOfShop(part: Partial<NewShop>): void;
  /** Returns to the first step and forgets a verified code. */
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

/** Shows just enough of the address or number to recognise it. */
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
  let signupToken = ''; // empty until a code was verified for a new account
  const countdown = createCountdown(timers, (resendSeconds) => change({ resendSeconds }));
  function startAgain(): void {
    countdown.stop();
    [requestId, signupToken] = ['', ''];
    change({ ...START, problem: null });
  }

  /** When the account was deleted, the user has to begin anew. */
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
      if (view().busy) return false; // Enter was pressed after the last digit had already sent the code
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
      if (!signedIn && view().otpStep === 'code') change({ otpDigits: START.otpDigits.slice() }); // a new array focuses the first box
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
