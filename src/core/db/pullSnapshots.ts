// Pulled collections without a table of their own, read from the key-value store. When nothing has been pulled yet, or the stored
// text can't be parsed, the collection is empty: a figure without names is better than no figure.

import type { KvStore } from '../../contracts/entities.ts';
import { isRecord, type JsonRecord, parse, recordsOf } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

interface WithKv {
  readonly kv: Pick<KvStore, 'get'>;
}

/** Key under which a collection is stored, as the JSON that the server sent. */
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
