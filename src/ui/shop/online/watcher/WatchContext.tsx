import { createContext } from 'react';
import type { OrderWatch } from './orderWatch.ts';

export interface Watched {
  readonly watch: OrderWatch;
  readonly openInbox: () => void;
}

/** Null while nobody is signed in. */
export const WatchContext = createContext<Watched | null>(null);
