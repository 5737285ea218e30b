// The key under which the last good reply of a read is kept. Equal requests give equal keys whatever the order of their
// members; the background refresh splits a key back into its request, so its form is fixed.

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
 * An answer is as old as its question: on a slow line that of an earlier one may come last. One from the future was kept while the clock was
 * wrong.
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
