// Describes a row that is not uploaded to the person who looks at it: does it go up by itself, does it need a click, or did the
// server refuse it? Only a clear refusal may ever be discarded, so a doubtful row never counts as refused.

import {
  ConflictKind,
  NOT_UPLOADED_ALARM_MS,
  type OpenConflict,
  type OutboxRow,
  OutboxStatus,
} from '../../../contracts/outbox.ts';
import { ProblemState, UploadReason } from '../../../contracts/syncProblems.ts';
import { ON_SERVER, RetryReason } from '../../sync/rowRules.ts';
import { moneyDiffText } from './moneyTexts.ts';
import { ReasonText, uploadReasonOf } from './uploadReason.ts';

export interface DescribeContext {
  readonly now: number;
  /** Uploads have stopped because a session ended. */
  readonly frozen: boolean;
  readonly decimals: number;
  /** Whether the row's customer was deleted meanwhile. */
  readonly lacksCustomer?: (row: OutboxRow) => boolean;
  /** The label of a missing customer whom the server had refused before he was discarded here. */
  readonly refusedCustomer?: (row: OutboxRow) => string | null;
  /** The label of the refused row that holds this one up. */
  readonly waitsFor?: (row: OutboxRow) => string | null;
}

export interface RowDescription {
  readonly state: ProblemState;
  readonly text: string;
  readonly alarm: boolean;
  /** The label of the refused row for which this one waits, or of its refused customer. */
  readonly waitsFor: string | null;
  readonly canRetry: boolean;
  /** Refused for good, so that it may be discarded. */
  readonly refused: boolean;
  readonly reason: UploadReason | null;
}

type Problem = Pick<OpenConflict, 'kind' | 'message' | 'amountDifference'>;
type Base = Omit<RowDescription, 'reason' | 'alarm' | 'waitsFor'>;

/** The upload banner of the screens uses the same words. */
const ProblemText = Object.freeze({
  RejectedPrefix: 'Rejected by server: ',
  NotUploaded: 'Not uploaded',
  NotUploadedYet: 'Not uploaded yet',
  UploadsByItself: 'uploads by itself',
  UploadsAfter: 'uploads after this is fixed: ',
  SignIn: 'Sign in again to upload. It is safe on this computer.',
  Temporary: 'Could not reach the server. Click Retry.',
});

const NO_ANSWER_WORDS = [RetryReason.SERVER_UNAVAILABLE, RetryReason.OFFLINE].map((words) => words.toLowerCase());

/** A row that was refused several times has the prefix already. */
function rejectedText(message: string | null | undefined): string {
  const told = (message ?? '').trim();
  const hasPrefix = told.toLowerCase().startsWith(ProblemText.RejectedPrefix.trim().toLowerCase());
  return hasPrefix ? told : `${ProblemText.RejectedPrefix}${told || 'no reason given'}`;
}

/** True for a row that was parked only because no answer came. */
function isTemporaryProblem({ kind, message }: Partial<Pick<OpenConflict, 'kind' | 'message'>>): boolean {
  const told = (message ?? '').trim().toLowerCase();
  return (kind ?? ConflictKind.Unknown) === ConflictKind.Unknown && NO_ANSWER_WORDS.some((words) => told.startsWith(words));
}

function describeDelivered(problem: Problem | null, decimals: number): Base {
  const difference = problem?.amountDifference || 0;
  const figure = difference === 0 ? '' : ` (difference ${difference > 0 ? '+' : ''}${moneyDiffText(difference, decimals)})`;
  return { state: ProblemState.Problem, text: `${problem?.message ?? ''}${figure}`, canRetry: true, refused: false };
}

function describeParked(row: OutboxRow, open: Problem | null): Base {
  const problem = open ?? { kind: ConflictKind.Unknown, message: row.lastError ?? '' };
  if (isTemporaryProblem(problem)) {
    return { state: ProblemState.Temporary, text: ProblemText.Temporary, canRetry: true, refused: false };
  }
  if (problem.message.startsWith(ON_SERVER)) {
    return { state: ProblemState.Problem, text: problem.message, canRetry: true, refused: false };
  }
  return { state: ProblemState.Rejected, text: rejectedText(problem.message || row.lastError), canRetry: true, refused: true };
}

function describeWaiting({ status, lastError }: OutboxRow, isLate: boolean, frozen: boolean, waitsFor: string | null): Base {
  if (frozen) return { state: ProblemState.SignIn, text: ProblemText.SignIn, canRetry: false, refused: false };
  const [state, words] = isLate
    ? [ProblemState.NotUploaded, ProblemText.NotUploaded]
    : [ProblemState.Waiting, ProblemText.NotUploadedYet];
  if (waitsFor !== null) {
    return { state, text: `${words} · ${ProblemText.UploadsAfter}${waitsFor}`, canRetry: false, refused: false };
  }
  const why = (lastError ?? '').trim() || ProblemText.UploadsByItself;
  return { state, text: `${words} · ${why}`, canRetry: status === OutboxStatus.Pending, refused: false };
}

type Described = Omit<RowDescription, 'reason' | 'alarm'>;

function describeBase(row: OutboxRow, problem: Problem | null, isLate: boolean, context: DescribeContext): Described {
  if (row.status === OutboxStatus.Done) return { ...describeDelivered(problem, context.decimals), waitsFor: null };
  if (row.status === OutboxStatus.Conflict) return { ...describeParked(row, problem), waitsFor: null };
  const waitsFor = context.frozen ? null : (context.waitsFor?.(row) ?? null);
  return { ...describeWaiting(row, isLate, context.frozen, waitsFor), waitsFor };
}

export function describeRow(row: OutboxRow, problem: Problem | null, context: DescribeContext): RowDescription {
  const alarm = row.status !== OutboxStatus.Done && context.now - row.createdAt >= NOT_UPLOADED_ALARM_MS;
  const base = { ...describeBase(row, problem, alarm, context), alarm };
  const lacksCustomer = context.lacksCustomer?.(row) === true;
  const refusedCustomer = lacksCustomer ? (context.refusedCustomer?.(row) ?? null) : null;
  const whyGone = refusedCustomer === null ? UploadReason.CustomerDeleted : UploadReason.CustomerRefused;
  const found = lacksCustomer ? { reason: whyGone, orderNo: null } : uploadReasonOf(row, problem);
  if (!found) return { ...base, reason: null };

  const { reason, orderNo } = found;
  const text = ReasonText[reason](orderNo);
  if (reason === UploadReason.PhoneCode) {
    return base.state === ProblemState.Rejected ? { ...base, text, reason } : { ...base, reason };
  }
  // A paid bill, or a shift with its bills, is never thrown away.
  const state = base.state === ProblemState.Rejected ? ProblemState.Problem : base.state;
  const canRetry = base.canRetry || reason === UploadReason.ShiftOpenElsewhere;
  return { ...base, state, text, waitsFor: refusedCustomer ?? base.waitsFor, canRetry, refused: false, reason };
}
