import { useEffect, useEffectEvent } from 'react';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';
import { useSaid } from '../useSaid.tsx';
import type { Outcome } from './outcome.ts';

/** Says what became of each change on this desk, also to somebody who didn't wait for it and has gone on to another page. */
export function useOutcomeToast(desk: Shown<{ readonly outcome: Outcome | null }>): void {
  const { showToast } = useToast();
  const say = useSaid();
  const tell = useEffectEvent(({ isSaved, text }: Outcome) => showToast(isSaved ? 'success' : 'error', say(text)));
  useEffect(() => {
    let told = desk.view().outcome;
    // Never let go of: the last change may be answered after the page has gone.
    desk.subscribe(() => {
      const { outcome } = desk.view();
      if (outcome && outcome !== told) tell(outcome);
      told = outcome;
    });
  }, [desk]);
}
