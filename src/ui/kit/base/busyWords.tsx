import { createContext, use } from 'react';

/** Three phrases that take turns while the program works and the caller has given no text of its own. */
export type BusyWords = readonly [string, string, string];

export const BusyWordsContext = createContext<BusyWords>(['…', '…', '…']);
export const useBusyWords = (): BusyWords => use(BusyWordsContext);
