import { useMemo } from 'react';
import type { Notice } from '../../../base/said.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import type { ToastRecord } from '../../../kit/over/Toast.tsx';

/** The same toast as long as nothing new is told. */
export function useDone(done: Notice | null): ToastRecord | null {
  const say = useSaid();
  return useMemo(() => done && { type: done.type, message: say(done.text) }, [done, say]);
}
