import type { ReactNode } from 'react';
import { useAfter } from '../../../../kit/base/useAfter.tsx';

/** Hides a placeholder at first but keeps its room, so that the page doesn't flicker when the answer comes quickly. */
export const AfterAWhile = ({ children }: { readonly children: ReactNode }) => (
  <div className={useAfter(true) ? undefined : 'not-yet'}>{children}</div>
);
