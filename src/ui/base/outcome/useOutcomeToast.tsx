import { useRef } from 'react';
import { TOAST_MS } from '../../kit/over/ControlledToast.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Shown } from '../desk.ts';
import { useShop } from '../ShopProvider.tsx';
import { useSaid } from '../useSaid.tsx';
import type { Outcome } from './outcome.ts';
import { useNews } from './useNews.tsx';

/** Shows the result of each change on this desk. "Saved" waits while the user still reads a refusal, which may belong to another change. */
export function useOutcomeToast(desk: Shown<{ readonly outcome: Outcome | null }>): void {
  const { showToast } = useToast();
  const { clock, timers } = useShop();
  const say = useSaid();
  const readBy = useRef(0);
  const saved = useRef<unknown>(null); // the timer of a "saved" toast that waits
  useNews(
    desk,
    ({ outcome }) => outcome,
    ({ isSaved, text }) => {
      timers.clearTimeout(saved.current);
      const wait = isSaved ? readBy.current - clock.elapsed() : 0;
      if (!isSaved) readBy.current = clock.elapsed() + TOAST_MS;
      const tell = () => showToast(isSaved ? 'success' : 'error', say(text));
      if (wait > 0) saved.current = timers.setTimeout(tell, wait);
      else tell();
    },
  );
}
