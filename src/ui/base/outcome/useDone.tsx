import { useMemo } from 'react';
import type { ToastRecord } from '../../kit/over/Toast.tsx';
import type { Notice } from '../said.ts';
import { useSaid } from '../useSaid.tsx';

/** Returns the same object until the desk has a new notice. */
export function useDone(done: Notice | null): ToastRecord | null {
  const say = useSaid();
  return useMemo(() => done && { type: done.type, message: say(done.text) }, [done, say]);
}
