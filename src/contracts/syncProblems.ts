// The items that have not reached the cloud yet, as the Sync problems window shows them. Its requests look like those of the
// cloud's API, but the data worker and the main process answer them; they never leave the computer.

import type { ConflictKind, EntityType, Op, OutboxStatus } from './outbox.ts';

export const SyncProblemsUrl = Object.freeze({
  List: '/v1/Desktop/SyncProblems/List',
  Retry: '/v1/Desktop/SyncProblems/Retry',
  Export: '/v1/Desktop/SyncProblems/Export',
  Discard: '/v1/Desktop/SyncProblems/Discard',
  UseExisting: '/v1/Desktop/SyncProblems/UseExisting',
});
export type SyncProblemsUrl = (typeof SyncProblemsUrl)[keyof typeof SyncProblemsUrl];

/** The most items that one request may name. */
export const MAX_IDS = 500;

/** In the order of the list: what needs a person comes first. */
export const ProblemState = Object.freeze({
  /** The server refused the item for good; only such items may be discarded. */
  Rejected: 'rejected',
  /** Needs attention, but is no plain refusal. */
  Problem: 'problem',
  /** Given up after many tries without an answer; the server never refused it. */
  Temporary: 'temporary',
  /** Waits for 30 minutes or more. */
  NotUploaded: 'notUploaded',
  /** Waits for the next sign-in. */
  SignIn: 'signIn',
  Waiting: 'waiting',
});
export type ProblemState = (typeof ProblemState)[keyof typeof ProblemState];

/** Refusals for which the window has its own text and actions. */
export const UploadReason = Object.freeze({
  OnlineOrderClosed: 'onlineOrderClosed',
  OnlineOrderBilled: 'onlineOrderBilled',
  PhoneCode: 'phoneCode',
  /** The same user has an older shift open on the server; the bills of the new one wait for it. */
  ShiftOpenElsewhere: 'shiftOpenElsewhere',
  /** Another till has deleted the customer meanwhile. */
  CustomerDeleted: 'customerDeleted',
  /** The server has refused the customer, who was then discarded here. */
  CustomerRefused: 'customerRefused',
});
export type UploadReason = (typeof UploadReason)[keyof typeof UploadReason];

/** How the shop's amounts are written. */
export interface ShopMoney {
  readonly symbol: string;
  readonly decimals: number;
}

export interface ItemProblem {
  readonly kind: ConflictKind;
  readonly message: string;
  readonly amountDifference: number;
  readonly createdAt: number;
}

export interface ProblemItem {
  /** Id of the outbox row. */
  readonly id: number;
  readonly entityType: EntityType;
  readonly op: Op;
  readonly entityUuid: string;
  /** "Bill 1023", "Shift close". */
  readonly label: string;
  readonly receiptNumber: string | null;
  readonly amount: number | null;
  /** Empty without an amount. */
  readonly amountText: string;
  readonly status: OutboxStatus;
  readonly state: ProblemState;
  readonly text: string;
  /** The label of the refused item that this one depends on: it can't be uploaded before that. */
  readonly waitsFor: string | null;
  readonly reason: UploadReason | null;
  /** Not uploaded for 30 minutes or more. */
  readonly alarm: boolean;
  readonly canRetry: boolean;
  /** This and the next field are only hints for the window: each action checks again. */
  readonly canDiscard: boolean;
  readonly canUseExisting: boolean;
  readonly problem: ItemProblem | null;
  readonly attempts: number;
  readonly refusals: number;
  readonly failures: number;
  readonly createdAt: number;
  readonly updatedAt: number;
}

export interface ProblemsSummary {
  readonly total: number;
  readonly unsent: number;
  readonly rejected: number;
  readonly problems: number;
  readonly temporary: number;
  readonly notUploaded: number;
  /** Includes the items that wait for a sign-in. */
  readonly waiting: number;
  readonly oldestUnsentAt: number | null;
  readonly alarm: boolean;
  /** A session ended: nothing uploads until the next sign-in. */
  readonly frozen: boolean;
}

export interface ProblemsList {
  readonly items: readonly ProblemItem[];
  readonly summary: ProblemsSummary;
  readonly canDiscard: boolean;
  readonly money: ShopMoney;
  readonly now: number;
}

/** As the window gets it: each item with the time when it was made, in the shop's time zone. */
export interface ShownProblemsList extends ProblemsList {
  readonly items: readonly (ProblemItem & { readonly createdAtText: string })[];
}
