// What a request is to the cashier who waits for it: a sale, something that this computer answers by itself, or a question to the server.

import { EntityType } from '../../../../contracts/outbox.ts';
import { type DesktopRequest, RouteKind } from '../../../../contracts/requests.ts';
import { matchRoute, ROUTES } from '../../../../rules/routes/routeTable.ts';
import type { PageEventDetails } from '../../pageEvents.ts';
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

/** Screens ask for these by themselves, in the background; how long one answer serves, in ms. */
const BACKGROUND_READS: ReadonlyMap<string, number> = new Map([
  ['/v1/business/detail', 30_000],
  ['/v1/business/setting', 30_000],
  ['/v1/whatsapp/setting', 30_000],
  ['/v1/whatsapp/balance', 0],
  ['/v1/onlineorders/count', 0],
]);

const LOCAL_ROUTES = ROUTES.filter(({ kind }) => kind === RouteKind.Local);

export const normalizedPath = (url: string): string => (url.split('?', 1)[0] ?? '').replace(/\/+$/, '').toLowerCase();

/** Null for whatever is no write of a sale, of its money or of its customer. */
export function unsentKindOf({ method, url }: Located): UnsentKind | null {
  const entityType = matchRoute(LOCAL_ROUTES, method, url)?.entry.entityType;
  return (entityType && UNSENT_KINDS[entityType]) ?? null;
}

/** Answered on this computer, so it needs no place among those that wait for the server. */
export const isLocal = ({ method, url, params }: Pick<DesktopRequest, 'method' | 'url' | 'params'>): boolean =>
  params?.storedOnly === true || /^\/v\d+\/desktop\//i.test(url) || matchRoute(LOCAL_ROUTES, method, url) !== null;

export const isAdminPath = (path: string): boolean => /^\/v\d+\/admin(\/|$)/.test(path);

/** Null for what a screen waits for. */
export const backgroundMemoMs = (method: string, path: string): number | null =>
  method === 'GET' ? (BACKGROUND_READS.get(path) ?? null) : null;

/**
 * The screen that has nothing to show without this answer. The product page asks for its stock history and the receipts for their export
 * as well, and both work on without.
 */
export function screenWithout(path: string): PageEventDetails['zelmar:needsInternet']['module'] | null {
  if (path === '/v1/whatsapp/packs') return 'online';
  if (path === '/v1/onlineorder/summary') return 'reports';
  const isAside = /\/(download|export)$|^\/v1\/report\/stocktimeline$/.test(path);
  return /^\/v\d+\/report\//.test(path) && !isAside ? 'reports' : null;
}
