// Sorts requests by what the cashier waits for: writes that are uploaded later, and questions that this computer answers by itself.

import { EntityType } from '../../../../contracts/outbox.ts';
import { type DesktopRequest, RouteKind } from '../../../../contracts/requests.ts';
import { routeOf } from '../../../../rules/routes/routeTable.ts';
import type { UnsentKind } from '../../status/unsentKinds.ts';

type Located = Pick<DesktopRequest, 'method' | 'url'>;

/** The kind of change that waits for its upload after such a write, as the sync status names it. */
const UNSENT_KINDS: Partial<Readonly<Record<EntityType, UnsentKind>>> = {
  [EntityType.Order]: 'bills',
  [EntityType.Refund]: 'refunds',
  [EntityType.Cash]: 'cash',
  [EntityType.Shift]: 'other',
  [EntityType.Customer]: 'other',
  [EntityType.Ledger]: 'other',
};

export const normalizedPath = (url: string): string => (url.split('?', 1)[0] ?? '').replace(/\/+$/, '').toLowerCase();

/** Null when the request doesn't write a sale, its money or its customer. */
export function unsentKindOf({ method, url }: Located): UnsentKind | null {
  const entityType = routeOf(method, url)?.entityType;
  return (entityType && UNSENT_KINDS[entityType]) ?? null;
}

/** True when this computer answers the request, which then needs no place among those that wait for the server. */
export const isLocal = ({ method, url, params }: Pick<DesktopRequest, 'method' | 'url' | 'params'>): boolean =>
  params?.storedOnly === true || /^\/v\d+\/desktop\//i.test(url) || routeOf(method, url)?.kind === RouteKind.Local;

/** The administration of the cloud service must never be reached from a till, whatever requests the server offers one day. */
export const isAdminPath = (path: string): boolean => /^\/v\d+\/admin(\/|$)/.test(path);
