// Builds the key under which the last good reply of a read is stored. Equal requests give equal keys whatever the order of their
// members. The background refresh splits a key back into its request, so its form is fixed.

import type { CacheStore } from '../../contracts/entities.ts';
import { isRecord } from '../../rules/values.ts';

/** JSON text without white space, members in the order of their names. */
export function stableJson(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(stableJson).join(',')}]`;
  if (isRecord(value)) {
    const members = Object.keys(value)
      .filter((name) => value[name] !== undefined)
      .sort()
      .map((name) => `${JSON.stringify(name)}:${stableJson(value[name])}`);
    return `{${members.join(',')}}`;
  }
  return JSON.stringify(value) ?? 'null';
}

const isEmpty = (value: unknown) => value == null || (typeof value === 'object' && Object.keys(value).length === 0);

export function cacheKeyOf(
  businessId: number | null | undefined,
  method: string,
  path: string,
  query?: Readonly<Record<string, unknown>> | null,
  body?: unknown,
): string {
  const part = (value: unknown) => (isEmpty(value) ? '' : stableJson(value));
  return [businessId ?? 0, `${method} ${path.toLowerCase()}`, part(query), part(body)].join('|');
}

const SURELY_LATER_MS = 60_000;

/**
 * Stores the reply unless a newer one is there. A reply is dated by its request: on a slow line, the answer to an earlier request
 * may come last. A stored reply from the future was dated by a wrong clock, and is replaced.
 */
export function keepReply(
  cache: Pick<CacheStore, 'get' | 'put'>,
  key: string,
  reply: unknown,
  { askedAt, now }: { readonly askedAt: number; readonly now: number },
): void {
  const keptAt = cache.get(key)?.at ?? 0;
  if (keptAt <= askedAt || keptAt > now + SURELY_LATER_MS) cache.put(key, reply, askedAt);
}
