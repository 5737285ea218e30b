// The register of the signed-in user. Sales of the shift may have been made on other devices too, so the server is asked
// first, but only for a moment; what it didn't have yet is added to its figures. Without it the stored rows answer, and also
// while the shift's own uploads catch up: nobody can tell then which of them the server's figures hold.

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

/** A cashier who opens the register doesn't wait longer for the server. */
export const SHIFT_ONLINE_TIMEOUT_MS = 4_000;
/** As long as none is known here: whoever hears "none" by mistake opens a second register, and its bills are refused. */
const FIRST_SHIFT_TIMEOUT_MS = 10_000;
/** The longest wait for uploads to pause; after it the read goes ahead beside them. */
export const SHIFT_UPLOAD_HOLD_WAIT_MS = 3_000;
/** A pause that nobody ends is over by then. */
export const SHIFT_UPLOAD_HOLD_MAX_MS = SHIFT_ONLINE_TIMEOUT_MS + 2_000;

/** So long after its opening has gone up, a server that doesn't show a shift has closed it, and isn't merely late. */
const SHIFT_KNOWN_AFTER_MS = 60_000;

/** For a shift that was opened elsewhere, as long as the server has never summed it for this computer. */
export const SHIFT_FIGURES_MISSING =
  'The sales that this shift made on the other device are not known here yet. They will show once the uploads are through.';

/** Clears the page's strip "not uploaded yet, not included": register figures always include unsent rows. */
export function withIncludedStrip(reply: RouterReply): RouterReply {
  if (!reply.ok) return reply;
  return { ...reply, meta: { ...reply.meta, stripChecked: true, notUploaded: null, unsentIncluded: true } };
}

/** True while anything that counts in the shift's figures waits for upload; ledger rows count by their user. */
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

/** None is known here, and the server, which may know of one, has failed to say. */
const SILENT: JsonRecord = Object.freeze({ shift: {}, desktopServerSilent: true });

const ownerOf = (shift: ShiftRecord, session: Session) => numberOf(shift.userId ?? session.userId);
const isoOf = (ms: number) => (ms > 0 ? new Date(ms).toISOString() : null);

/** What the shift slip is printed with. */
const printingOf = (deps: HandlerDeps) => ({
  desktopMoneyDecimals: moneyDecimalsOf(deps),
  desktopTimeZone: deps.timeZone ?? null,
});

/** Whether the figures can be told without the server; of a shift from another device only once the server has summed it. */
function knowsFigures(deps: HandlerDeps, businessId: number, { row, json }: StoredShift): boolean {
  return json.desktopAdopted !== true || serverShiftFiguresOf(deps, businessId, row.uuid) !== null;
}

/** A part of the sum would pass for the whole. */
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

/** Whether the server's figures may hold a row of the shift or lack it, and nobody here can tell. */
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

/** The server's open shift, or null; its envelope stays around it in the reply. */
function serverShiftIn(envelope: JsonRecord): (ShiftSummary & { readonly uuid: string }) | null {
  const { code, shift } = envelope;
  if (String(code) !== '0' || !isRecord(shift) || !isUuid(shift.uuid)) return null;
  return { ...shift, uuid: shift.uuid.trim() };
}

/** What the server says of a shift that is stored here. */
function keep(deps: HandlerDeps, session: Session, { row, json }: StoredShift, told: ShiftSummary): void {
  const { uuid, serverId, businessId, updatedUtc } = row;
  const stored = { uuid, serverId, businessId: businessId ?? session.businessId, updatedUtc, json: { ...json, ...told } };
  deps.repo.upsertFromServer(Entity.Shift, stored);
}

/** The number and name that the server gave a shift, kept for the next read without it. */
function noteNumberAndName(deps: HandlerDeps, session: Session, { row, json }: StoredShift, server: ShiftSummary): void {
  const number = numberOf(server.shiftNumber);
  const name = text(server.shiftOpenedUser);
  const isNew = (number > 0 && number !== numberOf(json.shiftNumber)) || (name !== null && name !== json.shiftOpenedUser);
  if (row.deleted || !isNew) return;
  const told = { ...(number > 0 && { shiftNumber: server.shiftNumber }), ...(name !== null && { shiftOpenedUser: name }) };
  keep(deps, session, { row, json }, told);
}

/** Whether the server had the open shift before it was asked: it has shown it, or took it a while ago. */
function wasKnown(deps: HandlerDeps, businessId: number, { uuid, serverId }: StoredShift['row'], startedAt: number): boolean {
  const shown = serverShiftFiguresOf(deps, businessId, uuid);
  if (shown !== null && shown.at < startedAt) return true;
  const since = uploadTimeOf(deps, startedAt - SHIFT_KNOWN_AFTER_MS);
  return serverId !== null && !deps.outbox.doneUuidsSince({ businessId, entityTypes: [EntityType.Shift], since }).includes(uuid);
}

/** What the server refuses may wait for ever. */
const isNotRefused: RowTest = ({ status }) => status !== OutboxStatus.Conflict;

/** The server knew the open shift, has all of it that it takes, and shows it no more. */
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
    // The bills of the shift opened here are safe here; the server will say what is wrong with it when it is uploaded.
    const { shiftNumber = null, shiftOpenedAtUtc = null } = server;
    return localReply(deps, session, { desktopServerOpenShift: { uuid, shiftNumber, shiftOpenedAtUtc } });
  }
  if (!open) {
    const known = deps.repo.getByUuid(Entity.Shift, uuid);
    const shift = parseRecord(known?.json);
    // A close that was discarded never reaches the server, which refuses every further register until this one is closed.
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
