// A statement must be right, so the account is read anew for it. But the window that was opened for it doesn't wait for ever: when the answer
// takes too long, what the screen shows is printed.

import type { Timers } from '../../../../../contracts/clock.ts';
import type { Log } from '../../../../../contracts/log.ts';
import type { LedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';

export interface Account {
  readonly entries: readonly LedgerEntry[];
  /** Below 0 he owes the shop. */
  readonly totalBalance: number;
}

/** What could not be told is null. */
export type ReadAccount = () => Promise<{
  readonly entries: readonly LedgerEntry[];
  readonly totalBalance: number | null;
}>;

const PATIENCE_MS = 20_000; // the program gives a print window up after 30 s

export async function accountForPaper(
  shown: Account,
  read: ReadAccount | undefined,
  { timers, log }: { readonly timers: Timers; readonly log: Log },
): Promise<Account> {
  if (!read) return shown;
  const late = Promise.withResolvers<never>();
  const timer = timers.setTimeout(() => late.reject(new Error('no answer in time')), PATIENCE_MS);
  try {
    const { entries, totalBalance } = await Promise.race([read(), late.promise]);
    return { entries, totalBalance: totalBalance ?? shown.totalBalance };
  } catch (error) {
    log('statement.shownPrinted', { error: String(error) });
    return shown;
  } finally {
    timers.clearTimeout(timer);
  }
}
