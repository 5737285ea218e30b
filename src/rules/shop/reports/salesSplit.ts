// How much was sold at the counter and how much in the online store. Older servers don't tell.

import { type JsonRecord, numberOrNull, recordOf, recordsOf } from '../../values.ts';

export interface SalesSplit {
  readonly online: number;
  readonly counter: number;
}

const readSplit = ({ onlineTotal, counterTotal }: JsonRecord): SalesSplit | null => {
  const [online, counter] = [numberOrNull(onlineTotal), numberOrNull(counterTotal)];
  return online === null && counter === null ? null : { online: online ?? 0, counter: counter ?? 0 };
};

/** Looks for the two sums in the answer, then in its summary, else adds up those of the rows; null when none has them. */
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
