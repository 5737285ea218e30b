// The form that requests a call. Whatever fails, the typed values stay.

import type { Log } from '../../../contracts/log.ts';
import type { CallBackStatus, SupportCalls } from '../../base/api/support.ts';
import { createView, type Desk } from '../../base/desk.ts';
import {
  type CallBackForm,
  type CallBackProblems,
  type CallBackRefusal,
  callBackProblems,
  callBackRefusalOf,
  trimmed,
} from './callBack.ts';

export interface CallBackFormView {
  readonly form: CallBackForm;
  readonly problems: CallBackProblems;
  readonly isSending: boolean;
  readonly refusal: CallBackRefusal | null;
}

export interface CallBackFormDeps extends Pick<SupportCalls, 'sendCallBackRequest'> {
  /** The user's name and number, as far as they are known. */
  readonly name: string;
  readonly phone: string;
  readonly onSent: (status: CallBackStatus) => void;
  /** Called for refusals that no change of the form can avoid. */
  readonly onRefused: (refusal: CallBackRefusal) => void;
  readonly log: Log;
}

export interface CallBackFormDesk extends Desk<CallBackFormView> {
  type(part: Partial<CallBackForm>): void;
  send(): Promise<void>;
}

export function createCallBackFormDesk(deps: CallBackFormDeps): CallBackFormDesk {
  const { sendCallBackRequest, name, phone, onSent, onRefused, log } = deps;
  const { change, view, subscribe } = createView<CallBackFormView>({
    form: { name, phone, bestTime: 'anytime', topic: 'other', note: '' },
    problems: {},
    isSending: false,
    refusal: null,
  });

  return Object.freeze<CallBackFormDesk>({
    view,
    subscribe,
    type(part) {
      const { form, problems } = view();
      const still = Object.entries(problems).filter(([field]) => !(field in part));
      change({ form: { ...form, ...part }, problems: Object.fromEntries(still) });
    },
    async send() {
      if (view().isSending) return;
      const form = trimmed(view().form);
      const problems = callBackProblems(form);
      const isComplete = Object.keys(problems).length === 0;
      change({ problems, refusal: null, isSending: isComplete });
      if (!isComplete) return;
      try {
        onSent(await sendCallBackRequest(form));
      } catch (error) {
        log('callBack.notSent', { error: String(error) });
        const refusal = callBackRefusalOf(error);
        if (refusal.key === 'sendFailed') change({ refusal });
        else onRefused(refusal);
      }
      change({ isSending: false });
    },
  });
}
