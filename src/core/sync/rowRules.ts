// Rules for a single upload row: which records it waits for, whose it is, and the text that is stored when its upload fails. The
// sync problems page recognises these texts to say what to do, so their wording is fixed.

import { AFTER_PREFIX, EntityType, encodeDeps, Op, type OutboxRow, OutboxStatus, priorityOf } from '../../contracts/outbox.ts';
import type { Session } from '../../contracts/session.ts';

export const Text = Object.freeze({
  Offline: 'Offline',
  SignedOut: 'Signed out: sign in again with the same user and store',
  ServerUnavailable: 'Server unavailable',
  NotFoundOnServer: 'Not found on the server',
  CustomerNotUploaded: 'Customer not uploaded',
  NoPermission: 'You do not have permission for this action. Please ask the business owner.',
  LedgerEntryNotUploaded: 'Ledger entry not uploaded',
  UnreadablePayload: 'Unreadable outbox payload',
});

/** An error text begins like this when the server has the record nevertheless: such a row must not be thrown away. */
export const ON_SERVER = 'Saved on the server, but ';
/** Followed by a colon and the store's own message. */
export const ServerIdClashText = `${ON_SERVER}its id is already used by another record here`;

export function changeRefusedText(message: string | undefined): string {
  return `${ON_SERVER}not with what was changed since: ${message ?? ''}`;
}

/** The last error of a row that waits for another try. */
export const RetryReason = Object.freeze({
  OFFLINE: Text.Offline,
  SESSION_LOST: Text.SignedOut,
  SERVER_UNAVAILABLE: Text.ServerUnavailable,
});

/** Characters kept of a server's message, which may be a whole page. */
const MAX_REASON = 300;

/** The dependency list as it is stored, or as a row made in memory carries it. */
export interface RowWithDeps {
  readonly dependsOnUuids?: string | readonly unknown[] | null;
}

/** The uuid of an `after:` entry, which waits for every open row of that record; null for a plain entry. */
export function afterUuid(entry: unknown): string | null {
  return typeof entry === 'string' && entry.startsWith(AFTER_PREFIX) ? entry.slice(AFTER_PREFIX.length) : null;
}

/** The entries of a stored dependency list; an `after:` entry keeps its prefix. */
function decodeUuidList(stored: unknown): string[] {
  if (typeof stored !== 'string') return [];
  const list = encodeDeps(stored.split(','));
  return list === '' ? [] : list.split(',');
}

export function depsOf({ dependsOnUuids }: RowWithDeps): string[] {
  return decodeUuidList(typeof dependsOnUuids === 'string' ? dependsOnUuids : encodeDeps(dependsOnUuids));
}

/** The stored priority is for information only. */
export function rowPriority({ entityType, op }: Pick<OutboxRow, 'entityType' | 'op'>): number {
  return priorityOf(entityType, op);
}

export function isOpenStatus(status: OutboxStatus): boolean {
  return status !== OutboxStatus.Done;
}

/** The edit of a customer is built from the stored customer when it is sent, so any user of the business may upload it. */
function anyUserOfBusiness({ entityType, op }: Pick<OutboxRow, 'entityType' | 'op'>): boolean {
  return entityType === EntityType.Customer && op === Op.Update;
}

export function matchesSession(
  row: Pick<OutboxRow, 'entityType' | 'op' | 'userId' | 'businessId'>,
  session: Pick<Session, 'userId' | 'businessId'>,
): boolean {
  return row.businessId === session.businessId && (row.userId === session.userId || anyUserOfBusiness(row));
}

function reasonOf(code: number | null | undefined, message: string | null | undefined): string {
  return (message ?? '').trim().slice(0, MAX_REASON) || `code ${code ?? null}`;
}

export function serverRefusedText(count: number, max: number, code?: number | null, message?: string | null): string {
  return `Server refused (${count} of ${max}): ${reasonOf(code, message)}`;
}

export function rejectedByServerText(code?: number | null, message?: string | null): string {
  return `Rejected by server: ${reasonOf(code, message)}`;
}

export function errorCodeText(code: number | null | undefined, message?: string | null): string {
  return `Error ${code ?? null}: ${message ?? ''}`;
}

export function serverUnavailableHttpText(status: number, detail?: string | null): string {
  const page = `${Text.ServerUnavailable}, HTTP ${status}`;
  return detail?.trim() ? `${page}: ${detail}` : page;
}
