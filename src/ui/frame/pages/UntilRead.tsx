import type { ReactNode } from 'react';
import type { Said } from '../../base/said.ts';
import { NotLoaded } from './NotLoaded.tsx';

export interface UntilReadProps {
  /** `missing`: no data is stored on this computer, and the server can't be reached. */
  readonly state: 'loading' | 'missing' | 'ready';
  readonly skeleton: ReactNode;
  /** The text that says what could not be loaded. */
  readonly failed: Said;
  readonly onRetry: () => void;
  readonly children: ReactNode;
}

/** Shows a form only once its data has loaded, because its empty fields would otherwise be saved over the shop's own settings. */
export function UntilRead({ state, skeleton, failed, onRetry, children }: UntilReadProps) {
  if (state === 'loading') return skeleton;
  return state === 'ready' ? children : <NotLoaded why={failed} onRetry={onRetry} />;
}
