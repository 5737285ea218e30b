import type { ReactNode } from 'react';
import { useAfter } from '../../../../kit/base/useAfter.tsx';

/** Keeps the place of what only a slow answer shows, so that a quick one doesn't flicker. */
export const AfterAWhile = ({ children }: { readonly children: ReactNode }) => (
  <div className={useAfter(true) ? undefined : 'not-yet'}>{children}</div>
);
