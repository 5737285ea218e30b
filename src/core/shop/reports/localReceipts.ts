// Receipts without a live server: the detail of a stored bill, and the removal of bills that the user may not see from a page
// that the server has not checked.

import { Entity } from '../../../contracts/entities.ts';
import type { Session } from '../../../contracts/session.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { desktopChannelOf } from '../../../rules/shop/billing/channelType.ts';
import { storedBillStatusOf } from '../../../rules/shop/billing/uploadStatus.ts';
import { isRecord, type JsonRecord, parseRecord } from '../../../rules/values.ts';
import { screenIdOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import { namedBillReplyOf } from '../receipts/billCustomer.ts';
import { openOrderRowsByUuid } from '../receipts/billRows.ts';
import { SEES_ALL_BILLS } from '../receipts/receiptsLists.ts';

export interface ReceiptDeps extends Pick<HandlerDeps, 'repo' | 'idMap' | 'openHeads'> {
  /** Epoch ms by the trusted clock. */
  readonly now: () => number;
}

/** Removes other users' bills from a page that no live server has checked, unless the user may see them. */
export function applyLocalRules(user: Pick<Session, 'userId' | 'permissions' | 'roleId'>, envelope: unknown): unknown {
  if (!isSuccess(envelope) || !Array.isArray(envelope.data) || holdsAny(user, SEES_ALL_BILLS)) return envelope;
  const rows: readonly unknown[] = envelope.data;
  const own = rows.filter((row) => {
    const creator = isRecord(row) ? row.createdByUserId : null;
    return creator == null || Number(creator) === user.userId;
  });
  const dropped = rows.length - own.length;
  if (dropped === 0) return envelope;
  const info: JsonRecord = isRecord(envelope.info) ? { ...envelope.info } : {};
  if (typeof info.totalRecords === 'number') info.totalRecords = Math.max(0, info.totalRecords - dropped);
  return { ...envelope, data: own, info };
}

/** The envelope of one bill's detail, or null when it isn't stored here. */
export function localReceipt(deps: ReceiptDeps, businessId: number, id: number): JsonRecord | null {
  if (!Number.isInteger(id) || id === 0) return null;
  const stored = deps.repo.getByAnyId(Entity.SalesOrder, id);
  if (!stored || stored.deleted || (stored.businessId !== null && stored.businessId !== businessId)) return null;
  const bill = parseRecord(stored.json);
  const openRows = openOrderRowsByUuid(deps, businessId).get(stored.uuid) ?? [];
  const isUnsent = openRows.length > 0;
  const reply = namedBillReplyOf(deps, bill);
  const screenId = screenIdOf(deps, Entity.SalesOrder, stored);
  const salesOrder = {
    ...reply,
    customerId: reply.customerId ?? bill.customerId ?? null,
    salesOrderId: screenId,
    invoiceNo: isUnsent ? null : (bill.invoiceNo ?? null),
    channelType: isUnsent ? desktopChannelOf(bill.channelType) : reply.channelType,
    refundedInvoiceNo: bill.refundedInvoiceNo ?? null,
    ...storedBillStatusOf({ localOnly: stored.localOnly, screenId }, openRows, deps.now()),
  };
  return { code: '0', message: 'Success', salesOrder, desktopSource: 'local' };
}
