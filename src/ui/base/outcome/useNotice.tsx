import { useEffect, useEffectEvent } from 'react';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import type { Notice } from '../said.ts';
import { useSaid } from '../useSaid.tsx';

/** Shows each notice once. */
export function useNotice(notice: Notice | null): void {
  const { showToast } = useToast();
  const say = useSaid();
  const tell = useEffectEvent(({ type, text }: Notice) => showToast(type, say(text)));
  useEffect(() => {
    if (notice) tell(notice);
  }, [notice]);
}
