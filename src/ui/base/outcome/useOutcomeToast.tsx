import { useRef } from 'react';
import { TOAST_MS } from '../../kit/over/ControlledToast.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';
import { useShop } from '../ShopProvider.tsx';
import { useSaid } from '../useSaid.tsx';
import type { Outcome } from './outcome.ts';
import { useNews } from './useNews.tsx';

/** Says what became of each change on this desk. While a refusal is being read, "Saved" for another change doesn't take its place. */
export function useOutcomeToast(desk: Shown<{ readonly outcome: Outcome | null }>): void {
  const { showToast } = useToast();
  const { clock } = useShop();
  const say = useSaid();
  const refusedAt = useRef(Number.NEGATIVE_INFINITY);
  useNews(
    desk,
    ({ outcome }) => outcome,
    ({ isSaved, text }) => {
      if (!isSaved) refusedAt.current = clock.elapsed();
      else if (clock.elapsed() - refusedAt.current < TOAST_MS) return;
      showToast(isSaved ? 'success' : 'error', say(text));
    },
  );
}
