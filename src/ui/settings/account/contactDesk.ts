// Changes the user's e-mail address or mobile number, which takes effect once the code sent to the new one was entered.

import type { Timers } from '../../../contracts/clock.ts';
import type { AccountCalls, ContactChange } from '../../base/api/account.ts';
import { mayHaveArrived } from '../../base/api/apiError.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { createCountdown } from '../../base/countdown.ts';
import { createView } from '../../base/desk.ts';
import { normalizePhone } from '../../base/phone/validatePhone.ts';
import type { Said } from '../../base/said.ts';
import { type CodeBoxes, emptyBoxes } from '../../kit/fields/typing/codeBoxes.ts';
import { type ContactKind, wrongContact } from './newContact.ts';

export interface ContactDeps {
  readonly account: Pick<
    AccountCalls,
    'requestEmailChange' | 'verifyEmailChange' | 'requestMobileChange' | 'verifyMobileChange' | 'readOwnAccount'
  >;
  readonly timers: Timers;
}

export interface PresentContact {
  readonly kind: ContactKind;
  readonly present: string;
  /** Digits alone. */
  readonly dialCode: string;
}

export interface ContactView {
  readonly step: 'input' | 'verify';
  readonly value: string;
  readonly boxes: CodeBoxes;
  /** Seconds until another code may be requested. */
  readonly resendSeconds: number;
  readonly busy: boolean;
  /** A problem with the field that is shown. */
  readonly problem: Said | null;
  readonly isChanged: boolean;
}

export type ContactDesk = ReturnType<typeof createContactDesk>;

export const OTP_LENGTH = 4;
const RESEND_SECONDS = 60;

export function createContactDesk({ account, timers }: ContactDeps, { kind, present, dialCode }: PresentContact) {
  const { change, ...shown } = createView<ContactView>({
    step: 'input',
    value: '',
    boxes: emptyBoxes(OTP_LENGTH),
    resendSeconds: 0,
    busy: false,
    problem: null,
    isChanged: false,
  });
  const countdown = createCountdown(timers, (resendSeconds) => change({ resendSeconds }));
  const newContact = () => {
    const { value } = shown.view();
    return kind === 'email' ? value.trim() : normalizePhone(value);
  };
  const [ask, confirm] =
    kind === 'email'
      ? [account.requestEmailChange, account.verifyEmailChange]
      : [account.requestMobileChange, account.verifyMobileChange];
  let requestId = ''; // of the last code that was sent
  let isUnanswered = false; // true when the server may have accepted a code whose answer got lost

  /** A code can be used only once: after a lost answer it is refused although the change is done, so this looks at the stored contact. */
  async function isTaken(): Promise<boolean> {
    if (!isUnanswered) return false;
    const { email, mobile } = await account.readOwnAccount();
    return (kind === 'email' ? email : mobile) === newContact();
  }

  async function attempt(act: () => Promise<void>): Promise<void> {
    if (shown.view().busy) return;
    change({ busy: true, problem: null });
    try {
      await act();
    } catch (error) {
      const { words } = refusalOf(error);
      change({ problem: words === '' ? 'settings.somethingWrongRetry' : { words }, boxes: emptyBoxes(OTP_LENGTH) });
    } finally {
      change({ busy: false });
    }
  }

  const sendCode = () =>
    attempt(async () => {
      const sent = await ask(newContact());
      if (kind === 'mobile' && !sent.requiresOtp) return change({ isChanged: true });
      if (sent.requestId === '') return change({ problem: reasonIn(sent) });
      ({ requestId } = sent);
      change({ step: 'verify', boxes: emptyBoxes(OTP_LENGTH) });
      countdown.start(RESEND_SECONDS);
    });

  return Object.freeze({
    ...shown,
    newContact,
    open: () => countdown.stop,
    type: (value: string) => change({ value, problem: null }),
    typeCode: (boxes: CodeBoxes) => change({ boxes, problem: null }),
    async askForCode(): Promise<void> {
      const problem = wrongContact(kind, newContact(), present, dialCode);
      if (problem) change({ problem });
      else await sendCode();
    },
    async resendCode(): Promise<void> {
      if (shown.view().resendSeconds === 0) await sendCode();
    },
    async verify(otp = shown.view().boxes.join('')): Promise<void> {
      if (otp.length !== OTP_LENGTH) return change({ problem: { key: 'settings.enterOtp', values: { n: OTP_LENGTH } } });
      await attempt(async () => {
        await confirm({ requestId, otp }).catch(async (error: unknown) => {
          if (mayHaveArrived(error)) isUnanswered = true;
          else if (await isTaken()) return;
          throw error;
        });
        countdown.stop();
        change({ isChanged: true });
      });
    },
    /** What was typed stays. */
    goBack(): void {
      countdown.stop();
      change({ step: 'input', boxes: emptyBoxes(OTP_LENGTH), resendSeconds: 0, problem: null });
    },
  });
}

/** The reason when an answer says that no code was sent. Some servers send a reason, others only "Success". */
const reasonIn = ({ message }: ContactChange): ContactView['problem'] =>
  message === null || message === 'Success' ? 'settings.somethingWrongRetry' : { words: message };
