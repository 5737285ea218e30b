// Books money on a customer's account only once. When an answer got lost, the payment may be booked already: sent again unchanged, it keeps
// its id and is answered with the entry that was made. Once anything is changed, it is another payment.

import type { LedgerRecord } from '../../../contracts/records.ts';
import { ApiError } from '../../base/api/apiError.ts';
import type { BookedMoney } from '../../base/api/customers.ts';
import { isUnanswered } from '../../base/api/refusal.ts';
import type { Shop } from '../../base/shop.ts';

export interface EntryBookDeps extends Pick<Shop, 'newUuid'> {
  readonly createLedgerEntry: Shop['calls']['customers']['createLedgerEntry'];
  readonly nowUtcStamp: () => string;
}

export interface BookedEntry extends BookedMoney {
  /** The entry as it was sent. */
  readonly entry: LedgerRecord;
}

/** Throws the refusal. */
export type BookEntry = (entry: LedgerRecord) => Promise<BookedEntry>;

/** A refusal has a code; after any other error, the entry may be booked. */
const mayBeBooked = (error: unknown) => !(error instanceof ApiError) || error.code === null || isUnanswered(error);

export function createEntryBook({ createLedgerEntry, newUuid, nowUtcStamp }: EntryBookDeps): BookEntry {
  let unanswered: { readonly uuid: string; readonly written: string } | null = null;
  return async (entry) => {
    const written = JSON.stringify(entry);
    const uuid = unanswered?.written === written ? unanswered.uuid : newUuid();
    const body = { uuid, ...entry, updatedDate: nowUtcStamp() };
    try {
      const booked = await createLedgerEntry(body);
      unanswered = null;
      return { ...booked, entry: body };
    } catch (error) {
      unanswered = mayBeBooked(error) ? { uuid, written } : null;
      throw error;
    }
  };
}
