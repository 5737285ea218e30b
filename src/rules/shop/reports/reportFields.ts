// How the fields of a report are read. The server leaves out what somebody may not see, and an amount that nobody told is not 0.

import { type JsonRecord, numberOf, numberOrNull, recordsOf, trimmedTextOf } from '../../values.ts';

const each = <Name extends string, Value>(names: readonly Name[], read: (name: Name) => Value) =>
  Object.fromEntries(names.map((name) => [name, read(name)])) as Readonly<Record<Name, Value>>; // each name has its value

export const figuresIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => numberOrNull(record[name]));

/** For sums of which a missing one is 0. */
export const totalsIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => numberOf(record[name]));

/** Empty where there is none. */
export const textsIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => trimmedTextOf(record[name]));

/** What every report reads out of its answer; some have more to tell than rows. */
export interface ReportAnswer<Row> {
  readonly rows: readonly Row[];
}

export const rowsBy =
  <Row>(read: (row: JsonRecord) => Row) =>
  ({ data }: JsonRecord): ReportAnswer<Row> => ({ rows: recordsOf(data).map(read) });

/** All figures of a record whose names only the server knows, or the shop: one that is missing has no name here. */
export type Sums = Readonly<Record<string, number | null>>;

export const sumsIn = (record: JsonRecord): Sums => figuresIn(record, ...Object.keys(record));
