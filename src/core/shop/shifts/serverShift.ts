// Stores what the server last said about a user's shift: an open shift that this computer doesn't know yet, and the shift's
// figures, so that the register shows the same sums without the internet.

import { Entity } from '../../../contracts/entities.ts';
import type { ShiftSummary } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { SHIFT_FIGURE_KEYS } from '../../../rules/shop/shifts/shiftFigures.ts';
import { isRecord, isUuid, numberOf, parse, recordsOf, text, utcMsOf } from '../../../rules/values.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import type { ServerFigures } from './shiftTotals.ts';

type FigureDeps = Pick<HandlerDeps, 'kv'>;

export function shiftFiguresKey(businessId: number | null | undefined, shiftUuid: string): string {
  return `shift.serverFigures.${businessId ?? 0}.${shiftUuid}`;
}

/** `at`: epoch ms at which the request that returned `shift` was sent. */
export function noteServerShiftFigures(deps: FigureDeps, businessId: number, shift: ShiftSummary, at: number): void {
  if (!isRecord(shift) || !isUuid(shift.uuid) || !Number.isFinite(at)) return;
  const figures = {
    ...Object.fromEntries(SHIFT_FIGURE_KEYS.map((key) => [key, numberOf(shift[key])])),
    cashOnStart: numberOf(shift.cashOnStart ?? shift.openingBalance),
    paymentTypeSummary: recordsOf(shift.paymentTypeSummary),
    duePaymentSummary: recordsOf(shift.duePaymentSummary),
    item: recordsOf(shift.item),
  };
  deps.kv.set(shiftFiguresKey(businessId, shift.uuid.trim()), JSON.stringify({ at, figures }));
}

export function serverShiftFiguresOf(deps: FigureDeps, businessId: number, shiftUuid: string): ServerFigures | null {
  const kept = parse(deps.kv.get(shiftFiguresKey(businessId, shiftUuid)));
  if (!isRecord(kept) || typeof kept.at !== 'number' || !Number.isFinite(kept.at) || !isRecord(kept.figures)) return null;
  return { at: kept.at, figures: kept.figures };
}

/** Removes the shift's stored figures, but not those from before `since`. */
export function forgetServerShiftFigures(deps: FigureDeps, businessId: number, shiftUuid: string, since = 0): void {
  const at = serverShiftFiguresOf(deps, businessId, shiftUuid)?.at ?? 0;
  if (at >= since) deps.kv.del(shiftFiguresKey(businessId, shiftUuid));
}

/** Stores the shift that the server has open for this user. Nothing is queued: the server has it already. */
export function adoptServerShift(deps: Pick<HandlerDeps, 'repo'>, session: Session, shift: ShiftSummary): void {
  const uuid = text(shift.uuid) ?? '';
  const openedAt = utcMsOf(shift.shiftOpenedAtUtc) || utcMsOf(shift.openedDate);
  const serverId = Number(shift.serverId);
  deps.repo.upsertFromServer(Entity.Shift, {
    uuid,
    serverId: Number.isSafeInteger(serverId) && serverId > 0 ? serverId : null,
    businessId: session.businessId,
    json: {
      uuid,
      cashOnStart: numberOf(shift.cashOnStart ?? shift.openingBalance),
      openedDate: openedAt > 0 ? new Date(openedAt).toISOString() : (shift.shiftOpenedAtUtc ?? null),
      closedDate: null,
      userId: session.userId,
      shiftNumber: numberOf(shift.shiftNumber ?? shift.sequenceNo),
      shiftOpenedUser: text(shift.shiftOpenedUser ?? shift.shiftOpenedUserDisplayName),
      desktopAdopted: true,
    },
  });
}
