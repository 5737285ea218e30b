// Signing in with a password, by e-mail address or mobile number.

import { createView, type Desk } from '../../base/desk.ts';
import { type AttemptDeps, type Attempts, type AttemptView, createAttempts, NO_ATTEMPT } from './attempts.ts';
import { type Problem, wrong } from './problem.ts';

export type SignInName = { readonly email: string } | { readonly dialCode: string; readonly mobile: string };

export interface PasswordDesk extends Desk<AttemptView>, Omit<Attempts, 'attempt'> {
  /** True when somebody is signed in. */
  signIn(name: SignInName, password: string): Promise<boolean>;
}

function problemIn(name: SignInName, password: string): Problem | null {
  if ('email' in name && name.email.trim() === '') return wrong('email', 'auth.enterEmail');
  if ('mobile' in name && name.mobile.trim() === '') return wrong('mobile', 'auth.enterMobile');
  return password.trim() === '' ? wrong('password', 'auth.enterPassword') : null;
}

export function createPasswordDesk(deps: AttemptDeps): PasswordDesk {
  const shown = createView<AttemptView>(NO_ATTEMPT);
  const { attempt, ...rest } = createAttempts(shown, deps);
  return Object.freeze<PasswordDesk>({
    ...shown,
    ...rest,
    async signIn(name, password) {
      const problem = problemIn(name, password);
      shown.change({ problem });
      if (problem) return false;
      const identifier = 'email' in name ? name.email : name.dialCode + name.mobile.trim();
      const answer = await attempt(() => deps.auth.handleLogin(identifier, password));
      if (!answer) return false;
      if (answer.token === null)
        shown.change({ problem: { says: answer.message === null ? 'auth.loginFailed' : { words: answer.message }, fields: [] } });
      return answer.token !== null;
    },
  });
}
