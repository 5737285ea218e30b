// Where an answer holds what was asked for: nearly all have it as `data`, and beside a page of a list stands what the list comes to.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../rules/values.ts';

export const listIn = <Thing>({ data }: JsonRecord, read: (record: JsonRecord) => Thing): readonly Thing[] =>
  recordsOf(data).map(read);

export interface ListInfo {
  readonly totalRecords: number;
  readonly totalPages: number;
}

/** Null where the answer doesn't tell. */
export const listInfoIn = ({ info }: JsonRecord): ListInfo | null =>
  isRecord(info) ? { totalRecords: numberOf(info.totalRecords), totalPages: numberOf(info.totalPages) || 1 } : null;
