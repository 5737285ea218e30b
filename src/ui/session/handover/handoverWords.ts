// The texts of the dialog about waiting items, in the language of the screens. The data worker sends an English text and the data that it
// is made from.

import { HandoverReason, type HandoverState, HandoverStep } from '../../../contracts/handover.ts';
import { desktopText } from '../../base/api/apiError.ts';
import { handoverText } from '../../locales/features/handover.ts';
import { withOneSuffix } from '../../locales/fillText.ts';
import type { Translate } from '../../locales/translate.ts';

/** Null when only the number of items is known. */
type Told = Pick<HandoverState, 'reason' | 'step' | 'counts' | 'businessName' | 'userName'> | null;

export interface HandoverWords {
  readonly message: string;
  readonly question: string;
  readonly lines: readonly { readonly of: 'bills' | 'cash' | 'others'; readonly text: string }[];
  /** The user who made the items; null for the signed-in user's own. */
  readonly by: string | null;
  readonly fix: string;
  /** Why nothing can be uploaded once the sign-in under which the items were made has ended. Somebody else may be signing in now. */
  readonly ended: string;
}

export function handoverWords(t: Translate, language: string, state: Told, unsent: number): HandoverWords {
  const { reason = HandoverReason.SignOut, step = HandoverStep.Choose } = state ?? {};
  const unnamed = reason === HandoverReason.AccountSwitch ? 'anotherBusiness' : 'thisBusiness';
  const business = state?.businessName ?? handoverText(t, unnamed);
  const problems = desktopText(language, 'desktop.syncProblems');
  const {
    bills,
    cashEntries: cash,
    others,
    total,
  } = state?.counts ?? { bills: 0, cashEntries: 0, others: unsent, total: unsent };

  function message(): string {
    if (step === HandoverStep.UploadIncomplete) return handoverText(t, 'left', { problems });
    if (step === HandoverStep.SignInAsOwner) return handoverText(t, 'signInAs', { business });
    if (reason === HandoverReason.BusinessSwitch) {
      return handoverText(t, withOneSuffix('switchBlocked', total), { count: total, problems });
    }
    return handoverText(t, reason === HandoverReason.SignOut ? 'signOutMessage' : 'switchMessage', { business });
  }

  const counts = [['bills', bills] as const, ['cash', cash] as const, ['others', others] as const];
  return {
    message: message(),
    question: handoverText(t, 'confirmMessage', { business }),
    lines: counts.filter(([, count]) => count > 0).map(([of, count]) => ({ of, text: handoverText(t, of, { count }) })),
    by: state?.userName ?? null,
    fix: handoverText(t, 'fixInSync', { problems }),
    ended:
      reason === HandoverReason.AccountSwitch
        ? handoverText(t, 'signInAs', { business })
        : desktopText(language, 'desktop.sessionEnded'),
  };
}
