// How much of the sales came over the counter and how much from the online store, when the server tells it. Older ones don't.

import { isRecord, type JsonRecord } from '../../values.ts';

export interface SalesSplit {
  readonly online: number;
  readonly counter: number;
}

const totalIn = ({ onlineTotal, counterTotal }: JsonRecord): SalesSplit | null => {
  const [online, counter] = [onlineTotal, counterTotal].map((total) =>
    total == null || total === '' || !Number.isFinite(Number(total)) ? null : Number(total),
  );
  return online == null && counter == null ? null : { online: online ?? 0, counter: counter ?? 0 };
};

/** Null when neither the summary nor any row knows. */
export function salesSplitOf(rows: readonly JsonRecord[], summary: unknown): SalesSplit | null {
  for (const told of [summary, isRecord(summary) ? summary.summary : null]) {
    const split = isRecord(told) ? totalIn(told) : null;
    if (split) return split;
  }
  const splits = rows.map(totalIn).filter((split) => split !== null);
  if (splits.length === 0) return null;
  return {
    online: splits.reduce((sum, { online }) => sum + online, 0),
    counter: splits.reduce((sum, { counter }) => sum + counter, 0),
  };
}
