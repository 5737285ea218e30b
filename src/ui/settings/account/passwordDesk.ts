// Changing one's own password. What is typed lives on this desk and in the one request, and is gone once it was taken.

import type { AccountCalls } from '../../base/api/account.ts';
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
  /** What is wrong with none of them. */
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

export function createPasswordDesk({ changePassword }: Pick<AccountCalls, 'changePassword'>) {
  const { change, ...shown } = createView<PasswordView>({
    typed: NOTHING,
    busy: false,
    reasons: {},
    problem: null,
    outcome: null,
  });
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
        await changePassword({ ...typed });
        change({ typed: NOTHING, outcome: { isSaved: true, text: 'settings.passwordChanged' } });
      } catch (error) {
        change(problemsOf(error));
      } finally {
        change({ busy: false });
      }
    },
  });
}
