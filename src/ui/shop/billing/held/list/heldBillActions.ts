import type { HeldBill } from '../../../../base/bills/storedBills.ts';

/** What can be done with a held bill, on its card and in the list of its table. */
export interface HeldBillActions {
  readonly resume: (bill: HeldBill, payNow?: boolean) => void;
  readonly rename: (bill: HeldBill) => void;
  readonly choose: (mode: 'move' | 'merge', bill: HeldBill) => void;
  /** Null without the right. */
  readonly discard: ((bill: HeldBill) => void) | null;
}
