// Pulled collections without a table of their own, read from the key-value store. A till that has never pulled, or a text
// that doesn't read, means an empty collection: a figure without names is better than no figure.

import type { KvStore } from '../../contracts/entities.ts';
import { isRecord, type JsonRecord, parse, recordsOf } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

interface WithKv {
  readonly kv: Pick<KvStore, 'get'>;
}

/** Where such a collection is kept: its json as the server sent it. */
export function snapshotKey(businessId: number | null | undefined, name: string): string {
  return `pull.${businessId ?? 0}.${name}`;
}

export function snapshotValueOf({ kv }: WithKv, businessId: number, name: string): unknown {
  try {
    return parse(kv.get(snapshotKey(businessId, name)));
  } catch (error) {
    noteLoss(error);
    return null;
  }
}

/** The server sends a list, or a record whose `data` is the list. */
export function snapshotOf(deps: WithKv, businessId: number, name: string): JsonRecord[] {
  const value = snapshotValueOf(deps, businessId, name);
  return recordsOf(isRecord(value) ? value.data : value);
}
