// What all ways of signing in have in common: one try at a time, what is said when it fails, and how it goes on when only items that
// another account has yet to upload stood in its way.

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
  /** Null when it failed, and then the view says why. */
  attempt<T>(act: () => Promise<T>): Promise<T | null>;
  /** With the reply of the sign-in that the items had held back. True when somebody is signed in. */
  goOn(reply: RouterReply, language: string): Promise<boolean>;
  closeHandover(): void;
  /** Somebody types again. */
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
