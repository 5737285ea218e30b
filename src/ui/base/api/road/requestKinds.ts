// What a request is to the cashier who waits for it: a write that will upload, or something that this computer answers by itself.

import { EntityType } from '../../../../contracts/outbox.ts';
import { type DesktopRequest, RouteKind } from '../../../../contracts/requests.ts';
import { routeOf } from '../../../../rules/routes/routeTable.ts';
import type { UnsentKind } from '../../status/unsentKinds.ts';

type Located = Pick<DesktopRequest, 'method' | 'url'>;

/** What waits to upload after such a write, in the words of the status. */
const UNSENT_KINDS: Partial<Readonly<Record<EntityType, UnsentKind>>> = {
  [EntityType.Order]: 'bills',
  [EntityType.Refund]: 'refunds',
  [EntityType.Cash]: 'cash',
  [EntityType.Shift]: 'other',
  [EntityType.Customer]: 'other',
  [EntityType.Ledger]: 'other',
};

export const normalizedPath = (url: string): string => (url.split('?', 1)[0] ?? '').replace(/\/+$/, '').toLowerCase();

/** Null for whatever is no write of a sale, of its money or of its customer. */
export function unsentKindOf({ method, url }: Located): UnsentKind | null {
  const entityType = routeOf(method, url)?.entityType;
  return (entityType && UNSENT_KINDS[entityType]) ?? null;
}

/** Answered on this computer, so it needs no place among those that wait for the server. */
export const isLocal = ({ method, url, params }: Pick<DesktopRequest, 'method' | 'url' | 'params'>): boolean =>
  params?.storedOnly === true || /^\/v\d+\/desktop\//i.test(url) || routeOf(method, url)?.kind === RouteKind.Local;

/** The service's own administration has no place at a counter, whatever else it may offer one day. */
export const isAdminPath = (path: string): boolean => /^\/v\d+\/admin(\/|$)/.test(path);
