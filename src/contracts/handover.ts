// The "Items not uploaded" choice as the page may see it: what waits, and what can be done about it. It contains no token, no
// outbox row and no user id.

export const HandoverReason = Object.freeze({
  /** Another account signs in while this one has items that wait. */
  AccountSwitch: 'accountSwitch',
  SignOut: 'signOut',
  BusinessSwitch: 'businessSwitch',
});
export type HandoverReason = (typeof HandoverReason)[keyof typeof HandoverReason];

export const HandoverStep = Object.freeze({
  Choose: 'choose',
  /** The session that made the items has ended; only its owner can upload them. */
  SignInAsOwner: 'signInAsOwner',
  UploadIncomplete: 'uploadIncomplete',
});
export type HandoverStep = (typeof HandoverStep)[keyof typeof HandoverStep];

export interface UnsentCounts {
  readonly bills: number;
  readonly cashEntries: number;
  readonly others: number;
  /** Of all these, the ones that the server refused. */
  readonly refused: number;
  readonly total: number;
}

export interface HandoverState {
  readonly id: string;
  readonly reason: HandoverReason;
  readonly step: HandoverStep;
  readonly counts: UnsentCounts;
  readonly businessName: string | null;
  /** Name of the user who made the items, for another user who signs in. */
  readonly userName?: string;
  readonly canDiscard: boolean;
  readonly title: string;
  readonly message: string;
  readonly lines: readonly string[];
  readonly discardLabel: string;
}
