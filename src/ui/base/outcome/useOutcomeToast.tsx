import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';
import { useSaid } from '../useSaid.tsx';
import type { Outcome } from './outcome.ts';
import { useNews } from './useNews.tsx';

/** Says what became of each change on this desk. */
export function useOutcomeToast(desk: Shown<{ readonly outcome: Outcome | null }>): void {
  const { showToast } = useToast();
  const say = useSaid();
  useNews(
    desk,
    ({ outcome }) => outcome,
    ({ isSaved, text }) => showToast(isSaved ? 'success' : 'error', say(text)),
  );
}
