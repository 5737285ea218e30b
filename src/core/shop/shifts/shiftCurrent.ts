// Returns the open shift of the signed-in user. Sales may have been made on other devices too, so the server is asked first, with
// a short time limit, and what its figures lack is added. The stored rows are used when the server doesn't answer, and while the
// shift's uploads are under way, because the server's figures may or may not contain them.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, OutboxStatus } from '../../../contracts/outbox.ts';
import type { ShiftRecord, ShiftSummary } from '../../../contracts/records.ts';
import type { OkReply, RouterReply } from '../../../contracts/requests.ts';
import type { Session } from '../../../contracts/session.ts';
import { businessError, success } from '../../../rules/routes/replies.ts';
import { cashRowForScreen, SHIFT_FIGURE_KEYS, shiftUuidOf } from '../../../rules/shop/shifts/shiftFigures.ts';
import {
  isRecord,
  isUuid,
  type JsonRecord,
  numberOf,
  parseRecord,
  recordOf,
  recordsOf,
  text,
  utcMsOf,
} from '../../../rules/values.ts';
import { noteLoss } from '../../quietly.ts';
import {
  isClosedElsewhere,
  isShiftClosed,
  moneyDecimalsOf,
  openedMsOf,
  openShiftOf,
  type StoredShift,
  uploadTimeOf,
} from '../../routes/handlerFrame.ts';
import type { Handler, HandlerDeps } from '../../routes/handlerTypes.ts';
import { holdUploads, maybeSentOf, type UploadHold } from '../../routes/uploadHold.ts';
import { adoptServerShift, forgetServerShiftFigures, noteServerShiftFigures, serverShiftFiguresOf } from './serverShift.ts';
import { type RowTest, SHIFT_TEXT, unsentRowsOfShift } from './shift.ts';
import { deliveredSince, figuresOf, type ShiftFacts, userNameOf } from './shiftTotals.ts';

/** How long a cashier who opens the register waits for the server. */
export const SHIFT_ONLINE_TIMEOUT_MS = 4_000;
/**
 * The limit while no open shift is known here. After a wrong answer "none", the cashier would open a second shift, and the server
 * would refuse its bills.
 */
const FIRST_SHIFT_TIMEOUT_MS = 10_000;
/** How long to wait for the uploads to pause; after that, the server is asked while they go on. */
export const SHIFT_UPLOAD_HOLD_WAIT_MS = 3_000;
/** The uploads go on after this time, even if nobody has ended the pause. */
export const SHIFT_UPLOAD_HOLD_MAX_MS = SHIFT_ONLINE_TIMEOUT_MS + 2_000;

/**
 * If the server doesn't show a shift this long after its opening was uploaded, the shift was closed elsewhere; before, the server
 * may just be late.
 */
const SHIFT_KNOWN_AFTER_MS = 60_000;

/** Shown for a shift that was opened on another device, until the server has sent its figures to this computer. */
export const SHIFT_FIGURES_MISSING =
  'The sales that this shift made on the other device are not known here yet. They will show once the uploads are through.';

/** Clears the page's strip "not uploaded yet, not included": register figures always include unsent rows. */
export function withIncludedStrip(reply: RouterReply): RouterReply {
  if (!reply.ok) return reply;
  return { ...reply, meta: { ...reply.meta, stripChecked: true, notUploaded: null, unsentIncluded: true } };
}

/** True while anything in the shift's figures waits for upload, including the ledger rows of its user. */
export function shiftHasUnsent(
  deps: HandlerDeps,
  businessId: number,
  shiftUuid: string,
  userId: number | null,
  waits: RowTest = () => true,
): boolean {
  const isOwnLedgerRow = (row: { readonly entityType: EntityType; readonly userId: number | null }) =>
    row.entityType === EntityType.Ledger && (row.userId === null || userId === null || row.userId === userId);
  return (
    deps.openHeads({ businessId }).some((row) => waits(row) && (row.entityUuid === shiftUuid || isOwnLedgerRow(row))) ||
    unsentRowsOfShift(deps, businessId, shiftUuid, waits).length > 0
  );
}

/** No open shift is known on this computer, and the server did not answer: there may still be one. */
const SILENT: JsonRecord = Object.freeze({ shift: {}, desktopServerSilent: true });

const ownerOf = (shift: ShiftRecord, session: Session) => numberOf(shift.userId ?? session.userId);
const isoOf = (ms: number) => (ms > 0 ? new Date(ms).toISOString() : null);

/** What the printing of the shift slip needs. */
const printingOf = (deps: HandlerDeps) => ({
  desktopMoneyDecimals: moneyDecimalsOf(deps),
  desktopTimeZone: deps.timeZone ?? null,
});

/** Whether the figures are known without the server. Those of a shift from another device are, once the server has sent them. */
function knowsFigures(deps: HandlerDeps, businessId: number, { row, json }: StoredShift): boolean {
  return json.desktopAdopted !== true || serverShiftFiguresOf(deps, businessId, row.uuid) !== null;
}

/** No figures at all while some sales are unknown: a part of the sum would be taken for the whole. */
const MISSING_FIGURES: JsonRecord = Object.freeze({
  ...Object.fromEntries(SHIFT_FIGURE_KEYS.map((key) => [key, null])),
  totalCustomerCashIn: null,
  totalCustomerCashOut: null,
  paymentTypeSummary: null,
  duePaymentSummary: null,
  item: null,
  desktopFiguresMissing: SHIFT_FIGURES_MISSING,
});

function localFiguresOf(deps: HandlerDeps, businessId: number, shift: StoredShift, facts: ShiftFacts): ShiftSummary {
  if (!knowsFigures(deps, businessId, shift)) return { cashOnStart: facts.cashOnStart, ...MISSING_FIGURES };
  const { uuid } = shift.row;
  return figuresOf(deps, businessId, uuid, facts, serverShiftFiguresOf(deps, businessId, uuid));
}

function localDetailOf(deps: HandlerDeps, session: Session, { row, json }: StoredShift): ShiftSummary {
  const { businessId } = session;
  const userId = ownerOf(json, session);
  const openedMs = openedMsOf(json);
  const cashOnStart = numberOf(json.cashOnStart ?? json.openingBalance);
  const businessDay = openedMs > 0 ? deps.toBusinessDate?.(openedMs) : '';
  return {
    serverId: row.serverId ?? deps.idMap.serverIdOf(Entity.Shift, row.uuid) ?? 0,
    uuid: row.uuid,
    shiftNumber: json.shiftNumber ?? json.sequenceNo ?? 0,
    shiftExist: true,
    shiftOpenedUser: json.shiftOpenedUser ?? json.shiftOpenedUserDisplayName ?? userNameOf(deps, businessId, userId),
    shiftOpenedDate: deps.toBusinessDate ? businessDay : (json.openedDate ?? null),
    shiftClosingDate: null,
    shiftOpenedAtUtc: isoOf(openedMs),
    shiftClosedAtUtc: null,
    ...localFiguresOf(deps, businessId, { row, json }, { userId, openedMs, cashOnStart }),
    ...printingOf(deps),
  };
}

function localReply(deps: HandlerDeps, session: Session, more: JsonRecord = {}): RouterReply {
  const open = openShiftOf(deps, session);
  if (!open) return businessError(SHIFT_TEXT.NOT_FOUND, { shift: {} });
  return withIncludedStrip(success({ shift: { ...localDetailOf(deps, session, open), ...more } }));
}

function succeeds(step: () => void): boolean {
  try {
    step();
    return true;
  } catch (error) {
    noteLoss(error);
    return false;
  }
}

/** True when a row of the shift may or may not be in the server's figures: it was being uploaded, or its upload got no answer. */
function isInDoubt(deps: HandlerDeps, businessId: number, shiftUuid: string, userId: number, startedAt: number): boolean {
  const sent = maybeSentOf(deps, businessId).map(({ entityUuid }) => entityUuid);
  return [...sent, ...deliveredSince(deps, businessId, startedAt)].some((uuid) => {
    const entry = deps.repo.getByUuid(Entity.LedgerEntry, uuid);
    if (entry) return numberOf(parseRecord(entry.json).userId ?? userId) === userId;
    const row = deps.repo.getByUuid(Entity.SalesOrder, uuid) ?? deps.repo.getByUuid(Entity.CashTxn, uuid);
    return row !== undefined && shiftUuidOf(parseRecord(row.json)) === shiftUuid;
  });
}

interface OnlineRead extends Pick<UploadHold, 'startedAt' | 'isHeld'> {
  readonly reply: OkReply;
}

/** The open shift in the server's answer, or null. */
function serverShiftIn(envelope: JsonRecord): (ShiftSummary & { readonly uuid: string }) | null {
  const { code, shift } = envelope;
  if (String(code) !== '0' || !isRecord(shift) || !isUuid(shift.uuid)) return null;
  return { ...shift, uuid: shift.uuid.trim() };
}

/** Adds fields from the server to a stored shift. */
function keep(deps: HandlerDeps, session: Session, { row, json }: StoredShift, told: ShiftSummary): void {
  const { uuid, serverId, businessId, updatedUtc } = row;
  const stored = { uuid, serverId, businessId: businessId ?? session.businessId, updatedUtc, json: { ...json, ...told } };
  deps.repo.upsertFromServer(Entity.Shift, stored);
}

/** Stores the number and the user's name that the server gave a shift, for the next answer without the server. */
function noteNumberAndName(deps: HandlerDeps, session: Session, { row, json }: StoredShift, server: ShiftSummary): void {
  const number = numberOf(server.shiftNumber);
  const name = text(server.shiftOpenedUser);
  const isNew = (number > 0 && number !== numberOf(json.shiftNumber)) || (name !== null && name !== json.shiftOpenedUser);
  if (row.deleted || !isNew) return;
  const told = { ...(number > 0 && { shiftNumber: server.shiftNumber }), ...(name !== null && { shiftOpenedUser: name }) };
  keep(deps, session, { row, json }, told);
}

/**
 * Whether the server already knew the open shift when it was asked: it has returned the shift before, or the opening was uploaded
 * a while ago.
 */
function wasKnown(deps: HandlerDeps, businessId: number, { uuid, serverId }: StoredShift['row'], startedAt: number): boolean {
  const shown = serverShiftFiguresOf(deps, businessId, uuid);
  if (shown !== null && shown.at < startedAt) return true;
  const since = uploadTimeOf(deps, startedAt - SHIFT_KNOWN_AFTER_MS);
  return serverId !== null && !deps.outbox.doneUuidsSince({ businessId, entityTypes: [EntityType.Shift], since }).includes(uuid);
}

/** Refused rows don't count as unsent here, because they may wait for ever. */
const isNotRefused: RowTest = ({ status }) => status !== OutboxStatus.Conflict;

/** Marks the open shift as closed if the server knew it, has all rows that it accepts, and no longer returns it. */
function noteClosedElsewhere(deps: HandlerDeps, session: Session, shownUuid: string | null, startedAt: number): void {
  const { businessId } = session;
  const open = openShiftOf(deps, session);
  if (!open || open.row.uuid === shownUuid) return;
  const { row, json } = open;
  const userId = ownerOf(json, session);
  const isAllThere =
    !shiftHasUnsent(deps, businessId, row.uuid, userId, isNotRefused) &&
    !isInDoubt(deps, businessId, row.uuid, userId, startedAt);
  if (!isAllThere || !wasKnown(deps, businessId, row, startedAt)) return;
  keep(deps, session, open, { isClosed: true });
  forgetServerShiftFigures(deps, businessId, row.uuid);
}

function mergedReply(deps: HandlerDeps, session: Session, { reply, startedAt, isHeld }: OnlineRead): RouterReply {
  const { businessId } = session;
  const envelope = recordOf(reply.data);
  const server = serverShiftIn(envelope);
  const isNoneOpen = String(envelope.code) === '-1' && envelope.message === SHIFT_TEXT.NOT_FOUND;
  if (server || isNoneOpen) succeeds(() => noteClosedElsewhere(deps, session, server?.uuid ?? null, startedAt));
  if (!server) return localReply(deps, session);
  const { uuid } = server;

  const open = openShiftOf(deps, session);
  if (open && open.row.uuid !== uuid) {
    // The server has another shift open. The one opened here goes on: its bills are stored, and the server will report the
    // conflict at the upload.
    const { shiftNumber = null, shiftOpenedAtUtc = null } = server;
    return localReply(deps, session, { desktopServerOpenShift: { uuid, shiftNumber, shiftOpenedAtUtc } });
  }
  if (!open) {
    const known = deps.repo.getByUuid(Entity.Shift, uuid);
    const shift = parseRecord(known?.json);
    // A discarded close never reaches the server, which refuses every further shift until this one is closed. So the
    // shift is opened again here.
    const isCloseKept = deps.outbox.rowsOfEntity(uuid).some(({ op }) => op === Op.Close);
    const closedHere = !known?.deleted && isShiftClosed(shift) && !isClosedElsewhere(shift) && isCloseKept;
    if (closedHere || !succeeds(() => adoptServerShift(deps, session, server))) return localReply(deps, session);
  }

  const row = deps.repo.getByUuid(Entity.Shift, uuid);
  const json = parseRecord(row?.json);
  const userId = ownerOf(json, session);
  if (row) succeeds(() => noteNumberAndName(deps, session, { row, json }, server));
  if (isInDoubt(deps, businessId, uuid, userId, startedAt)) return localReply(deps, session);
  succeeds(() => noteServerShiftFigures(deps, businessId, server, startedAt));

  const isWaiting = shiftHasUnsent(deps, businessId, uuid, userId);
  const facts = {
    userId,
    openedMs: openedMsOf(json) || utcMsOf(server.shiftOpenedAtUtc),
    cashOnStart: numberOf(server.cashOnStart),
  };
  const figures = isWaiting ? figuresOf(deps, businessId, uuid, facts, { at: startedAt, figures: server }) : {};

  const serverId = Number(server.serverId);
  const shift = {
    ...server,
    item: Array.isArray(server.item) ? recordsOf(server.item).map(cashRowForScreen) : server.item,
    ...figures,
    serverId: serverId > 0 ? serverId : (row?.serverId ?? deps.idMap.serverIdOf(Entity.Shift, uuid) ?? 0),
    shiftOpenedUser: text(server.shiftOpenedUser) ?? userNameOf(deps, businessId, userId),
    ...printingOf(deps),
    ...(!isHeld && { desktopUploadsNotHeld: true }),
  };
  return { ...reply, data: { ...envelope, shift } };
}

export function createShiftCurrent(deps: HandlerDeps): Handler {
  return async ({ session, clock, online, query }) => {
    if (!online || query.storedOnly === true) return localReply(deps, session);
    const { businessId } = session;
    const limits = { waitMs: SHIFT_UPLOAD_HOLD_WAIT_MS, maxHoldMs: SHIFT_UPLOAD_HOLD_MAX_MS };
    const { isHeld, startedAt, thenRelease } = await holdUploads(deps, businessId, clock, limits);

    const open = isHeld ? null : openShiftOf(deps, session);
    const isCatchingUp = open !== null && shiftHasUnsent(deps, businessId, open.row.uuid, ownerOf(open.json, session));
    if (isCatchingUp && knowsFigures(deps, businessId, open)) return localReply(deps, session);

    return {
      ok: true,
      passThrough: true,
      kind: 'online',
      data: null,
      timeoutMs: openShiftOf(deps, session) === null ? FIRST_SHIFT_TIMEOUT_MS : SHIFT_ONLINE_TIMEOUT_MS,
      fallback: () =>
        thenRelease(() => (openShiftOf(deps, session) ? localReply(deps, session) : businessError(SHIFT_TEXT.NOT_FOUND, SILENT))),
      merge: (reply) =>
        thenRelease(() => (reply.ok ? withIncludedStrip(mergedReply(deps, session, { reply, startedAt, isHeld })) : reply)),
    };
  };
}
