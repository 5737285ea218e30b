// How much of the sales came over the counter and how much from the online store, when the server tells it. Older ones don't.

import { type JsonRecord, numberOrNull, recordOf, recordsOf } from '../../values.ts';

export interface SalesSplit {
  readonly online: number;
  readonly counter: number;
}

const readSplit = ({ onlineTotal, counterTotal }: JsonRecord): SalesSplit | null => {
  const [online, counter] = [numberOrNull(onlineTotal), numberOrNull(counterTotal)];
  return online === null && counter === null ? null : { online: online ?? 0, counter: counter ?? 0 };
};

/** Beside the rows of an answer, in its summary, or what its rows add up to; null when none of them knows. */
export function salesSplitIn(answer: JsonRecord): SalesSplit | null {
  const told = readSplit(answer) ?? readSplit(recordOf(answer.summary));
  if (told) return told;
  const splits = recordsOf(answer.data).flatMap((row) => readSplit(row) ?? []);
  if (splits.length === 0) return null;
  return {
    online: splits.reduce((sum, { online }) => sum + online, 0),
    counter: splits.reduce((sum, { counter }) => sum + counter, 0),
  };
}
