import { type JsonRecord, recordOf, recordsOf, text, trimmedTextOf } from '../../../values.ts';

export interface SummaryLine {
  readonly key: string;
  readonly icon: string;
  /** Shown unchanged. */
  readonly text: string;
  readonly link: string | null;
}

/** The server's summary of one day in the shop. */
export interface DailySummary {
  /** For "firstDay" and "noSales", other texts are shown. */
  readonly state: string;
  readonly lines: readonly SummaryLine[];
  /** The date of the summarised day. */
  readonly dateLocal: string;
  /** The original record, for storing it. */
  readonly record: JsonRecord;
}

/** Null when the answer holds no list of lines. */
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
