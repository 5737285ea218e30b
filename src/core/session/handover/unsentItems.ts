// Counts the items that wait to upload, and decides who may discard them: only a user with that right in the one business that
// made all of these items.

import type { UnsentCounts } from '../../../contracts/handover.ts';
import { EntityType, type OutboxRow, OutboxStatus } from '../../../contracts/outbox.ts';
import type { Session } from '../../../contracts/session.ts';
import { DISCARD_REFUSED_UPLOAD } from '../../../rules/routes/pageRequests.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { isRecord } from '../../../rules/values.ts';
import { AuthKind } from '../authReplies.ts';

/** The account that wants to sign in while another one's items wait. */
export interface IncomingAccount {
  readonly kind: AuthKind;
  readonly permissions: readonly string[];
  readonly roleId: number | null;
  readonly tokenBusinessId: number | null;
  readonly businesses: readonly unknown[];
}

type Kind = Pick<OutboxRow, 'entityType' | 'status'>;
type Owned = Pick<OutboxRow, 'businessId'>;

export function unsentCounts(rows: readonly Kind[]): UnsentCounts {
  const bills = rows.filter(({ entityType }) => entityType === EntityType.Order).length;
  const cashEntries = rows.filter(({ entityType }) => entityType === EntityType.Cash).length;
  const refused = rows.filter(({ status }) => status === OutboxStatus.Conflict).length;
  return { bills, cashEntries, others: rows.length - bills - cashEntries, refused, total: rows.length };
}

/** Each business once, in the order of the rows. */
export function rowBusinessIds(rows: readonly Owned[]): number[] {
  return [...new Set(rows.map(({ businessId }) => Number(businessId)))];
}

export function mayDiscardOnSignOut(session: Session | null, rows: readonly Owned[]): boolean {
  return session !== null && ownsAll(session.businessId, rows) && holdsAny(session, DISCARD_REFUSED_UPLOAD);
}

/** False for a new account, and for rows of any business other than the one that the login is for. */
export function incomingMayDiscard(incoming: IncomingAccount | null, rows: readonly Owned[]): boolean {
  if (!incoming || incoming.kind === AuthKind.SignupBusiness) return false;
  const { tokenBusinessId, businesses } = incoming;
  if (tokenBusinessId === null || tokenBusinessId <= 0) return false;
  if (!businesses.some((business) => isRecord(business) && Number(business.businessId) === tokenBusinessId)) return false;
  return ownsAll(tokenBusinessId, rows) && holdsAny(incoming, DISCARD_REFUSED_UPLOAD);
}

function ownsAll(businessId: number, rows: readonly Owned[]): boolean {
  return rows.length > 0 && rows.every((row) => row.businessId === businessId);
}
