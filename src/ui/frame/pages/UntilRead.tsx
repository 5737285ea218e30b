import type { ReactNode } from 'react';
import type { Said } from '../../base/said.ts';
import { NotLoaded } from './NotLoaded.tsx';

export interface UntilReadProps {
  /** `missing`: nothing is stored here, and the server can't be asked. */
  readonly state: 'loading' | 'missing' | 'ready';
  readonly skeleton: ReactNode;
  /** Says what could not be read. */
  readonly failed: Said;
  readonly onRetry: () => void;
  readonly children: ReactNode;
}

/** A form that was never read can't be filled in, or what it lacks would be saved over the shop's own. */
export function UntilRead({ state, skeleton, failed, onRetry, children }: UntilReadProps) {
  if (state === 'loading') return skeleton;
  return state === 'ready' ? children : <NotLoaded why={failed} onRetry={onRetry} />;
}
