// Signing out, another account or another business would strand what hasn't uploaded. Such a wish is refused, and the user
// chooses: upload now, save a copy, discard, or leave it. Only a confirmed discard deletes anything, after its copy was saved and
// only rows that didn't change since. At most one such choice is open, in memory alone: after a restart the rows simply wait on.

import { setTimeout as wait } from 'node:timers/promises';
import type { Clock } from '../../../contracts/clock.ts';
import { Entity } from '../../../contracts/entities.ts';
import { HandoverReason, type HandoverState, HandoverStep, type UnsentCounts } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import { EntityType, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import { HandoverText } from '../../../rules/session/sessionTexts.ts';
import {
  type CopiedRows,
  createPreparedDiscards,
  DISCARD_TOKEN_TTL_MS,
  discardAsCopied,
  type PreparedDiscards,
} from '../../db/outbox/discards.ts';
import { noteLoss, quietLog, quietly } from '../../quietly.ts';
import type { RandomBytes } from '../accounts/accountKeyring.ts';
import type { AuthKind, SignInInfo } from '../authReplies.ts';
import type { SessionCore } from '../sessionCore.ts';
import { businessNameOf, userNameOf } from './businessNames.ts';
import { copyUnsent, type ProblemsExport, type UnsentCopy } from './unsentExport.ts';
import { type IncomingAccount, rowBusinessIds, unsentCounts } from './unsentItems.ts';

export const HandoverRefusal = Object.freeze({
  None: 'NO_HANDOVER',
  NotAllowed: 'NOT_ALLOWED',
  NotConfirmed: 'NOT_CONFIRMED',
  BadToken: 'BAD_TOKEN',
  /** Something was sold, sent or changed since the copy was made. */
  Changed: 'CHANGED',
  Busy: 'UPLOAD_RUNNING',
  NoRows: 'NO_ROWS',
});
export type HandoverRefusal = (typeof HandoverRefusal)[keyof typeof HandoverRefusal];

export interface HandoverRefused {
  readonly ok: false;
  readonly code: HandoverRefusal;
}

/** A refused sign-in that goes on once nothing waits any more. Its token is here alone and never sends a row. */
export interface ParkedSignIn {
  readonly kind: AuthKind;
  readonly info: SignInInfo;
  /** The server's reply that the page is to get in the end. */
  readonly raw: unknown;
  readonly incoming: IncomingAccount;
}

export interface OpenHandover {
  readonly id: string;
  readonly reason: HandoverReason;
  readonly step: HandoverStep;
  readonly parked: ParkedSignIn | null;
}

export interface HandoverDeps {
  readonly clock: Clock;
  readonly randomBytes: RandomBytes;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly uploadWaitMs?: number;
  readonly problems: ProblemsExport;
  readonly log?: Log;
}

export type CopyReply = ({ readonly ok: true } & UnsentCopy) | HandoverRefused;
export type PrepareReply = ({ readonly ok: true; readonly token: string } & UnsentCopy) | HandoverRefused;
export type CommitReply = { readonly ok: true; readonly discarded: number } | HandoverRefused;

export interface Handover {
  /** Replaces an open one, whose parked sign-in is forgotten. */
  open(
    reason: HandoverReason,
    core: SessionCore,
    options?: { readonly canDiscard?: boolean; readonly parked?: ParkedSignIn },
  ): HandoverState;
  /** What the page may see. */
  state(core: SessionCore): HandoverState | null;
  /** With its parked sign-in: never for the page. */
  current(): OpenHandover | null;
  matches(id?: string | null): boolean;
  cancel(): { readonly ok: true };
  setStep(step: HandoverStep): void;
  finish(): void;
  /** One try of a bounded length; gives the number of rows left. */
  uploadTry(core: SessionCore): Promise<number>;
  exportDoc(core: SessionCore): CopyReply;
  /** `allowed` = the caller's check of this moment. Deletes nothing. */
  prepareDiscard(core: SessionCore, options: { readonly confirmed: boolean; readonly allowed: boolean }): PrepareReply;
  commitDiscard(
    core: SessionCore,
    options: { readonly token: unknown; readonly allowed: boolean; readonly exportFile?: string | null },
  ): CommitReply;
}

export const UPLOAD_WAIT_MS = 20_000; // so long a dialog may keep a user waiting; the upload itself goes on
export const HANDOVER_TTL_MS = DISCARD_TOKEN_TTL_MS; // not to leave a foreign login lying about
const ID_BYTES = 16;
const FILE_NAME_LENGTH = 200;
/** An outbox that can't be read is never taken for an empty one. */
const UNKNOWN_COUNT = Number.MAX_SAFE_INTEGER;

interface Held extends OpenHandover {
  step: HandoverStep;
  readonly canDiscard: boolean;
  readonly expiresAt: number;
  readonly discards: PreparedDiscards;
}

export function createHandover(deps: HandoverDeps): Handover {
  const { clock, randomBytes, uploadWaitMs = UPLOAD_WAIT_MS, problems } = deps;
  if (typeof clock?.now !== 'function' || typeof randomBytes !== 'function') {
    throw new TypeError('createHandover: clock and randomBytes are required');
  }
  const log = quietLog(deps.log);
  const sleep = deps.sleep ?? ((ms: number) => wait(ms, undefined, { ref: false }));
  let held: Held | null = null;

  /** The open handover, unless its time is over. */
  function live(): Held | null {
    if (held && held.expiresAt <= clock.elapsed()) held = null;
    return held;
  }

  const open: Handover['open'] = (reason, core, { canDiscard = false, parked } = {}) => {
    held = {
      id: Buffer.from(randomBytes(ID_BYTES)).toString('hex'),
      reason,
      step: HandoverStep.Choose,
      canDiscard: canDiscard && reason !== HandoverReason.BusinessSwitch,
      expiresAt: clock.elapsed() + HANDOVER_TTL_MS,
      parked: parked ?? null,
      discards: createPreparedDiscards({ clock, random: randomBytes }),
    };
    log('handover-open', { reason, canDiscard: held.canDiscard });
    return publicState(held, core);
  };

  function cancel(): { readonly ok: true } {
    const open = live();
    if (open) log('handover-cancel', { reason: open.reason });
    held = null;
    return { ok: true };
  }

  async function uploadTry(core: SessionCore): Promise<number> {
    const waiting = openRows(core);
    if (!waiting) return UNKNOWN_COUNT;
    if (waiting.length === 0 || !core.session.isActive()) return waiting.length;
    await Promise.race([core.services.syncNow().catch(noteLoss), sleep(uploadWaitMs)]);
    return openRows(core)?.length ?? UNKNOWN_COUNT;
  }

  function copyOf(core: SessionCore, rows: readonly OutboxRow[]): UnsentCopy {
    return copyUnsent(problems, core, rowBusinessIds(rows), clock.now());
  }

  function exportDoc(core: SessionCore): CopyReply {
    const rows = openRows(core) ?? [];
    return rows.length === 0 ? refused(HandoverRefusal.NoRows) : { ok: true, ...copyOf(core, rows) };
  }

  const prepareDiscard: Handover['prepareDiscard'] = (core, { confirmed, allowed }) => {
    const open = live();
    if (!open) return refused(HandoverRefusal.None);
    if (!confirmed) return refused(HandoverRefusal.NotConfirmed);
    if (!open.canDiscard || !allowed) return refused(HandoverRefusal.NotAllowed);
    const rows = openRows(core) ?? [];
    const [businessId, ...others] = rowBusinessIds(rows);
    if (businessId === undefined) return refused(HandoverRefusal.NoRows);
    if (others.length > 0) return refused(HandoverRefusal.NotAllowed);
    if (rows.some(({ status }) => status === OutboxStatus.InFlight)) return refused(HandoverRefusal.Busy);
    const copy = copyOf(core, rows);
    open.discards.clear();
    return { ok: true, token: open.discards.prepare({ businessId }, rows), ...copy };
  };

  const commitDiscard: Handover['commitDiscard'] = (core, { token, allowed, exportFile = null }) => {
    const open = live();
    const copied = open?.discards.take(token);
    open?.discards.clear(); // a wrong token ends the right one too
    if (!open || !copied) return refused(HandoverRefusal.BadToken);
    if (!open.canDiscard || !allowed) return refused(HandoverRefusal.NotAllowed);
    const counts = discardAll(core, copied);
    if (!counts) return refused(HandoverRefusal.Changed);
    const { reason } = open;
    const detail = {
      action: 'discard-unsent',
      reason,
      businessIds: [copied.businessId],
      counts,
      export: exportFile?.slice(0, FILE_NAME_LENGTH) ?? null,
    };
    quietly(() => core.repos.audit.append('outbox.discard', detail, clock.now()));
    log('handover-discarded', { reason, count: counts.total });
    return { ok: true, discarded: counts.total };
  };

  return Object.freeze({
    open,
    state(core) {
      const open = live();
      return open && publicState(open, core);
    },
    current: live,
    matches(id) {
      const open = live();
      return open !== null && (id == null || id === open.id);
    },
    cancel,
    setStep(step) {
      if (held) held.step = step;
    },
    finish() {
      held = null;
    },
    uploadTry,
    exportDoc,
    prepareDiscard,
    commitDiscard,
  } satisfies Handover);
}

function refused(code: HandoverRefusal): HandoverRefused {
  return { ok: false, code };
}

/** What was deleted; null when something had changed, and then nothing was. */
function discardAll({ driver, repos: { outbox } }: SessionCore, copied: CopiedRows): UnsentCounts | null {
  // A shift that nobody will ever close would stay open.
  const place = { driver, outbox, alsoHidden: { [EntityType.Shift]: Entity.Shift } };
  return driver.transaction(() => {
    const rows = outbox.listOpen();
    return discardAsCopied(place, rows, copied) ? unsentCounts(rows) : null;
  });
}

/** Nothing when the outbox can't be read. */
function openRows(core: SessionCore): OutboxRow[] | undefined {
  return quietly(() => core.repos.outbox.listOpen());
}

function publicState({ id, reason, step, canDiscard }: Held, core: SessionCore): HandoverState {
  const rows = openRows(core) ?? [];
  const counts = unsentCounts(rows);
  const businessName = businessNameOf(core.repos.kv, rowBusinessIds(rows)[0] ?? core.session.get()?.businessId);
  const isSwitch = reason === HandoverReason.AccountSwitch;
  const userName = isSwitch ? userNameOf(core.repos.kv) : null;
  const by = userName === null ? '' : ` · ${userName}`;
  const business = businessName ?? (isSwitch ? HandoverText.anotherBusiness : HandoverText.thisBusiness);
  return {
    id,
    reason,
    step,
    counts,
    businessName,
    ...(userName !== null && { userName }),
    canDiscard,
    title: HandoverText.title,
    message: messageOf(reason, step, business, counts.total),
    lines: [
      ...(counts.bills > 0 ? [HandoverText.bills(counts.bills) + by] : []),
      ...(counts.cashEntries > 0 ? [HandoverText.cash(counts.cashEntries) + by] : []),
      ...(counts.others > 0 ? [HandoverText.others(counts.others) + by] : []),
    ],
    discardLabel: reason === HandoverReason.SignOut ? HandoverText.discardSignOut : HandoverText.discardContinue,
  };
}

function messageOf(reason: HandoverReason, step: HandoverStep, business: string, total: number): string {
  if (step === HandoverStep.UploadIncomplete) return HandoverText.left;
  if (step === HandoverStep.SignInAsOwner) return HandoverText.signInAs(business);
  if (reason === HandoverReason.SignOut) return HandoverText.signOutMessage(business);
  if (reason === HandoverReason.BusinessSwitch) return HandoverText.switchBlocked(total);
  return HandoverText.switchMessage(business);
}
