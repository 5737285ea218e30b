// Reads the payload of an answer: nearly all answers have it as `data`, and a page of a list has the totals of the list beside it.

import { isRecord, type JsonRecord, numberOf, recordsOf } from '../../../rules/values.ts';

export const listIn = <Thing>({ data }: JsonRecord, read: (record: JsonRecord) => Thing): readonly Thing[] =>
  recordsOf(data).map(read);

export interface ListInfo {
  readonly totalRecords: number;
  readonly totalPages: number;
}

/** Null when the answer holds no totals. */
export const listInfoIn = ({ info }: JsonRecord): ListInfo | null =>
  isRecord(info) ? { totalRecords: numberOf(info.totalRecords), totalPages: numberOf(info.totalPages) || 1 } : null;
