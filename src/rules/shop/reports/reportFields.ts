// Reads the fields of a report. The server leaves out figures that the user may not see, so a missing amount is null and not 0.

import { type JsonRecord, numberOf, numberOrNull, recordsOf, trimmedTextOf } from '../../values.ts';

const each = <Name extends string, Value>(names: readonly Name[], read: (name: Name) => Value) =>
  Object.fromEntries(names.map((name) => [name, read(name)])) as Readonly<Record<Name, Value>>; // the type that fromEntries loses

export const figuresIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => numberOrNull(record[name]));

/** For sums where a missing one counts as 0. */
export const totalsIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => numberOf(record[name]));

/** Empty when missing. */
export const textsIn = <Name extends string>(record: JsonRecord, ...names: readonly Name[]) =>
  each(names, (name) => trimmedTextOf(record[name]));

/** What every report reads from its answer; some reports read more than rows. */
export interface ReportAnswer<Row> {
  readonly rows: readonly Row[];
}

export const rowsBy =
  <Row>(read: (row: JsonRecord) => Row) =>
  ({ data }: JsonRecord): ReportAnswer<Row> => ({ rows: recordsOf(data).map(read) });

/** All figures of a record whose field names only the server or the shop knows. A figure that is missing has no field here. */
export type Sums = Readonly<Record<string, number | null>>;

export const sumsIn = (record: JsonRecord): Sums => figuresIn(record, ...Object.keys(record));
