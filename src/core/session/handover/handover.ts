// Signing out, or switching account or business, would strand items that haven't uploaded. So it is refused, and the user
// chooses: upload now, save a copy, discard, or cancel. Only a confirmed discard deletes anything, after its copy was saved and
// only when no row has changed since. At most one such choice is open, and only in memory: after a restart the rows wait on.

import { setTimeout as wait } from 'node:timers/promises';
import type { Clock } from '../../../contracts/clock.ts';
import { Entity } from '../../../contracts/entities.ts';
import { HandoverReason, type HandoverState, HandoverStep, type UnsentCounts } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import { EntityType, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import { HandoverText } from '../../../rules/session/handoverText.ts';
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
import { copyUnsent, type ProblemsExport, type UnsentCopy } from './copyUnsent.ts';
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

/** A refused sign-in that continues once nothing waits to upload. Its token is held only here and never uploads a row. */
export interface ParkedSignIn {
  readonly kind: AuthKind;
  readonly info: SignInInfo;
  /** The server's reply, which the page gets once the sign-in is complete. */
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
  /** Replaces an open handover and drops its parked sign-in. */
  open(
    reason: HandoverReason,
    core: SessionCore,
    options?: { readonly canDiscard?: boolean; readonly parked?: ParkedSignIn },
  ): HandoverState;
  /** The part of the handover that the page may see. */
  state(core: SessionCore): HandoverState | null;
  /** Includes the parked sign-in, so it must never reach a page. */
  current(): OpenHandover | null;
  matches(id?: string | null): boolean;
  cancel(): { readonly ok: true };
  setStep(step: HandoverStep): void;
  finish(): void;
  /** Tries to upload for a limited time; returns the number of rows left. */
  uploadTry(core: SessionCore): Promise<number>;
  exportDoc(core: SessionCore): CopyReply;
  /** Makes the copy and the token for a discard; deletes nothing. `allowed`: whether the user has the right at this moment. */
  prepareDiscard(core: SessionCore, options: { readonly confirmed: boolean; readonly allowed: boolean }): PrepareReply;
  commitDiscard(
    core: SessionCore,
    options: { readonly token: unknown; readonly allowed: boolean; readonly exportFile?: string | null },
  ): CommitReply;
}

export const UPLOAD_WAIT_MS = 20_000; // how long the dialog waits for the upload, which goes on afterwards
export const HANDOVER_TTL_MS = DISCARD_TOKEN_TTL_MS; // so that another user's login isn't kept for longer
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

  /** The open handover; null once it has expired. */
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
    open?.discards.clear(); // a wrong token invalidates the right one too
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

/** Returns the counts of the deleted rows; null when a row had changed, and then nothing is deleted. */
function discardAll({ driver, repos: { outbox } }: SessionCore, copied: CopiedRows): UnsentCounts | null {
  // Shifts are hidden too: one that the server never gets would otherwise stay open here for ever.
  const place = { driver, outbox, alsoHidden: { [EntityType.Shift]: Entity.Shift } };
  return driver.transaction(() => {
    const rows = outbox.listOpen();
    return discardAsCopied(place, rows, copied) ? unsentCounts(rows) : null;
  });
}

/** Undefined when the outbox can't be read. */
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
