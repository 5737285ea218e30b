// A statement must be right, so the account is read again for it. But its print window can't wait for ever: when the answer takes too long,
// the account is printed as the screen shows it.

import type { Timers } from '../../../../../contracts/clock.ts';
import type { Log } from '../../../../../contracts/log.ts';
import type { LedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';

export interface Account {
  readonly entries: readonly LedgerEntry[];
  /** Below 0, the customer owes the shop. */
  readonly totalBalance: number;
}

/** `totalBalance` is null when it could not be read. */
export type ReadAccount = () => Promise<{
  readonly entries: readonly LedgerEntry[];
  readonly totalBalance: number | null;
}>;

const PATIENCE_MS = 20_000; // ms; the program gives up a print window after 30 s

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
