// Small lists of a business that have no table of their own (units, employees, kinds of payment) are kept whole, as the
// pull received them. The pull writes them under these keys, and the local handlers read them.

import type { KvStore } from '../../../contracts/entities.ts';
import { isRecord, type JsonRecord, parse, recordsOf } from '../../routes/rules/values.ts';

export function snapshotKey(businessId: number | null | undefined, name: string): string {
  return `pull.${businessId ?? 0}.${name}`;
}

/** The records of a kept list; none while it is missing or can't be read. */
export function snapshotOf(
  { kv }: { readonly kv?: Pick<KvStore, 'get'> },
  businessId: number | null,
  name: string,
): JsonRecord[] {
  const kept = parse(kv?.get(snapshotKey(businessId, name)));
  return recordsOf(isRecord(kept) ? kept.data : kept);
}
