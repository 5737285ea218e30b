import { createContext, use } from 'react';

/** Three words that take turns while the program works and nobody said at what. */
export type BusyWords = readonly [string, string, string];

export const BusyWordsContext = createContext<BusyWords>(['…', '…', '…']);
export const useBusyWords = (): BusyWords => use(BusyWordsContext);
