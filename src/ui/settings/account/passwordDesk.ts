// Changes the user's own password. The typed passwords are kept only on this desk and in the request, and are deleted once the server has
// accepted them.

import type { AccountCalls } from '../../base/api/account.ts';
import { mayHaveArrived } from '../../base/api/apiError.ts';
import { fieldReasonsOf, refusalOf } from '../../base/api/refusal.ts';
import { createView } from '../../base/desk.ts';
import type { Outcome } from '../../base/outcome/outcome.ts';
import type { Said } from '../../base/said.ts';
import { type Passwords, passwordReasons } from './passwordRules.ts';

export interface PasswordView {
  readonly typed: Passwords;
  readonly busy: boolean;
  /** What is wrong with a field, at that field. */
  readonly reasons: Partial<Record<keyof Passwords, Said>>;
  /** A problem that belongs to no field. */
  readonly problem: Said | null;
  readonly outcome: Outcome | null;
}

const NOTHING: Passwords = Object.freeze({ currentPassword: '', newPassword: '', confirmPassword: '' });

function problemsOf(error: unknown): Pick<PasswordView, 'reasons' | 'problem'> {
  const told = fieldReasonsOf(error);
  const fields = Object.keys(NOTHING).filter((field) => told.get(field));
  if (fields.length > 0 && fields.length === told.size) {
    return { reasons: Object.fromEntries(fields.map((field) => [field, { words: told.get(field) ?? '' }])), problem: null };
  }
  const { words } = refusalOf(error);
  return { reasons: {}, problem: words === '' ? 'settings.failedChangePassword' : { words } };
}

export function createPasswordDesk({ changeOwnPassword }: Pick<AccountCalls, 'changeOwnPassword'>) {
  const { change, ...shown } = createView<PasswordView>({
    typed: NOTHING,
    busy: false,
    reasons: {},
    problem: null,
    outcome: null,
  });
  let unanswered: Passwords | null = null; // passwords that were sent without an answer: the server may have accepted them

  /**
   * After a lost answer the new password may be in force already, and the present one is refused as wrong. Only the server can tell, so
   * this tries the new one as the present one.
   */
  async function isTaken(error: unknown, { currentPassword, newPassword }: Passwords): Promise<boolean> {
    const isSame = unanswered?.currentPassword === currentPassword && unanswered.newPassword === newPassword;
    if (!isSame || !fieldReasonsOf(error).has('currentPassword')) return false;
    return changeOwnPassword({ currentPassword: newPassword, newPassword, confirmPassword: newPassword }).then(
      () => true,
      () => false,
    );
  }

  return Object.freeze({
    ...shown,
    type: (part: Partial<Passwords>) => change({ typed: { ...shown.view().typed, ...part }, reasons: {}, problem: null }),
    async save(): Promise<void> {
      const { typed, busy } = shown.view();
      if (busy) return;
      const reasons = passwordReasons(typed);
      change({ reasons, problem: null });
      if (Object.keys(reasons).length > 0) return;
      change({ busy: true });
      try {
        await changeOwnPassword({ ...typed }).catch(async (error: unknown) => {
          if (await isTaken(error, typed)) return;
          if (mayHaveArrived(error)) unanswered = typed;
          throw error;
        });
        unanswered = null;
        change({ typed: NOTHING, outcome: { isSaved: true, text: 'settings.passwordChanged' } });
      } catch (error) {
        change(problemsOf(error));
      } finally {
        change({ busy: false });
      }
    },
  });
}
