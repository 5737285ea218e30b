// Pulled collections without a table of their own, read from the key-value store. A till that has never pulled, or a text
// that doesn't read, means an empty collection: a figure without names is better than no figure.

import { isRecord, type JsonRecord, parse, recordsOf } from '../../rules/values.ts';
import { snapshotKey } from '../sync/pull/snapshotKey.ts';
import type { HandlerDeps } from './handlerTypes.ts';

export function snapshotValueOf({ kv }: Pick<HandlerDeps, 'kv'>, businessId: number, name: string): unknown {
  try {
    return parse(kv?.get(snapshotKey(businessId, name)) ?? null);
  } catch {
    return null;
  }
}

/** The server sends a list, or a record whose `data` is the list. */
export function snapshotOf(deps: Pick<HandlerDeps, 'kv'>, businessId: number, name: string): JsonRecord[] {
  const value = snapshotValueOf(deps, businessId, name);
  return recordsOf(isRecord(value) ? value.data : value);
}
