import type { AccountCalls, OwnAccount } from '../../base/api/account.ts';
import { createView } from '../../base/desk.ts';
import type { Outcome } from '../../base/outcome/outcome.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { ContactKind } from './newContact.ts';

export interface ProfileView {
  /** Null until the account has loaded. */
  readonly account: OwnAccount | null;
  readonly isLoading: boolean;
  readonly problem: Said | null;
  /** What is being changed. */
  readonly changing: ContactKind | null;
  readonly outcome: Outcome | null;
}

export function createProfileDesk({ readOwnAccount }: Pick<AccountCalls, 'readOwnAccount'>) {
  const { change, ...shown } = createView<ProfileView>({
    account: null,
    isLoading: true,
    problem: null,
    changing: null,
    outcome: null,
  });
  let asked = 0; // rises with every request; only the answer to the last one is used

  async function load(): Promise<void> {
    asked += 1;
    const question = asked;
    change({ isLoading: true, problem: null });
    const answer = await readOwnAccount().then(
      (account) => ({ account }),
      (error: unknown) => ({ problem: saidBy(error, 'settings.failedLoadProfile') }),
    );
    if (question === asked) change({ ...answer, isLoading: false });
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    load,
    begin: (changing: ContactKind) => change({ changing }),
    giveUp() {
      change({ changing: null });
      void load(); // the change may be in force all the same, when the answer to the code got lost
    },
    async finish(kind: ContactKind): Promise<void> {
      const text = kind === 'email' ? 'settings.emailChanged' : 'settings.mobileChanged';
      change({ changing: null, outcome: { isSaved: true, text } });
      await load();
    },
  });
}
