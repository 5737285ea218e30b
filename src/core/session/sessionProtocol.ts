// The names of the session's calls and events between the main process and the data worker. No page ever sees these calls: they
// carry copies to be saved and the one-time token of a discard.

import { AuthEvent } from '../../rules/session/signInTexts.ts';

export const SessionRpcType = Object.freeze({
  PinStatus: 'pinStatus',
  PinLock: 'pinLock',
  PinUnlock: 'pinUnlock',
  SessionInfo: 'sessionInfo',
  StartFresh: 'startFresh',
  HandoverState: 'handoverState',
  HandoverUpload: 'handoverUpload',
  HandoverCancel: 'handoverCancel',
  HandoverExport: 'handoverExport',
  HandoverDiscardPrepare: 'handoverDiscardPrepare',
  HandoverDiscardCommit: 'handoverDiscardCommit',
  CloseCheck: 'closeCheck',
});
export type SessionRpcType = (typeof SessionRpcType)[keyof typeof SessionRpcType];

export const SessionEvent = Object.freeze({
  /** {changed: true, created}: another account's database is open; the page storage must follow. */
  Account: AuthEvent.Account,
  /** {accountId, message}: the user may keep the locked data as it is or start afresh beside it. */
  AccountLocked: 'accountLocked',
});
export type SessionEvent = (typeof SessionEvent)[keyof typeof SessionEvent];

/** {reason, message}: the last account's data could not be opened after an update. */
export const DATA_PROBLEM_EVENT = 'dataProblem';
