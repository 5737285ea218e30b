// The common part of all ways to sign in: one try at a time, the message when it fails, and how it continues when it was only blocked by
// another account's items that were not uploaded.

import type { HandoverState } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { readSignInAnswer } from '../../../rules/session/signInAnswer.ts';
import { checkServerEnvelope, toApiError } from '../../base/api/apiError.ts';
import type { View } from '../../base/desk.ts';
import type { PageStore } from '../../base/pageStore.ts';
import { StorageKey } from '../../base/storageKeys.ts';
import type { AuthActions } from '../auth/auth.ts';
import { handoverOf } from '../handover/handoverIn.ts';
import { type Problem, problemOf } from './problem.ts';

export interface AttemptView {
  readonly busy: boolean;
  readonly problem: Problem | null;
  /** The choice about another account's items; null while there is none to make. */
  readonly handover: HandoverState | null;
}

export interface AttemptDeps {
  readonly auth: Pick<AuthActions, 'handleLogin' | 'handleOtpLoginResponse'>;
  readonly store: PageStore;
}

export interface Attempts {
  /** Returns null when `act` has failed; the view then has the reason. */
  attempt<T>(act: () => Promise<T>): Promise<T | null>;
  /** Takes the reply of the sign-in that had to wait for the items. Resolves to true when the user is signed in. */
  goOn(reply: RouterReply, language: string): Promise<boolean>;
  closeHandover(): void;
  /** Called when the user types again. */
  forgetProblem(): void;
}

export const NO_ATTEMPT: AttemptView = Object.freeze({ busy: false, problem: null, handover: null });

export function createAttempts(
  { view, change }: Pick<View<AttemptView>, 'view' | 'change'>,
  { auth, store }: AttemptDeps,
): Attempts {
  async function attempt<T>(act: () => Promise<T>): Promise<T | null> {
    if (view().busy) return null;
    change({ busy: true, problem: null });
    try {
      return await act();
    } catch (error) {
      const handover = handoverOf(error);
      change(handover ? { handover } : { problem: problemOf(error) });
      return null;
    } finally {
      change({ busy: false });
    }
  }

  return Object.freeze<Attempts>({
    attempt,
    async goOn(reply, language) {
      change({ handover: null });
      const signedIn = await attempt(async () => {
        if (!reply.ok) throw toApiError(reply.error, { method: 'POST', url: '/v1/account/logonE' }, language);
        const answer = readSignInAnswer(checkServerEnvelope(reply.data));
        if (answer.token !== null) store.set(StorageKey.AUTH_TOKEN, answer.token);
        return auth.handleOtpLoginResponse(answer);
      });
      return signedIn !== null;
    },
    closeHandover: () => change({ handover: null }),
    forgetProblem: () => view().problem && change({ problem: null }),
  });
}
