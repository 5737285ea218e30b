import { type JsonRecord, recordOf, recordsOf, text, trimmedTextOf } from '../../../values.ts';

export interface SummaryLine {
  readonly key: string;
  readonly icon: string;
  /** Shown as it is. */
  readonly text: string;
  readonly link: string | null;
}

/** What the server writes of a shop's day. */
export interface DailySummary {
  /** "firstDay" and "noSales" are said in other words. */
  readonly state: string;
  readonly lines: readonly SummaryLine[];
  /** The day that it is about. */
  readonly dateLocal: string;
  /** As it came, for whoever keeps it. */
  readonly record: JsonRecord;
}

/** Null when there is no list of lines in it. */
export function readDailySummary(data: unknown): DailySummary | null {
  const record = recordOf(data);
  if (!Array.isArray(record.lines)) return null;
  return {
    state: trimmedTextOf(record.state),
    dateLocal: trimmedTextOf(record.dateLocal),
    lines: recordsOf(record.lines).map((line) => ({
      key: String(line.key ?? ''),
      icon: String(line.icon ?? ''),
      text: String(line.text ?? ''),
      link: text(line.link),
    })),
    record,
  };
}
