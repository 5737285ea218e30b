import type { Fields } from '../../../contracts/records.ts';
import { numberOf, text, trimmedTextOf } from '../../values.ts';

/** Points that a customer got or spent. */
export interface PointsRow {
  readonly key: string;
  /** Below 0: spent or taken back. */
  readonly points: number;
  /** What happened, by the server's number for it. */
  readonly type: number;
  readonly pointDate: string | null;
  /** Of the bill; empty without one. */
  readonly receiptNumber: string;
  readonly balanceAfter: number;
}

type PointsRecord = Fields<'points' | 'type' | 'pointDate' | 'receiptNumber' | 'balanceAfter' | 'serverId' | 'uuid'>;

export const readPointsRow = (record: PointsRecord): PointsRow => ({
  key: trimmedTextOf(record.serverId ?? record.uuid),
  points: numberOf(record.points),
  type: numberOf(record.type),
  pointDate: text(record.pointDate),
  receiptNumber: trimmedTextOf(record.receiptNumber).replace(/^#/, ''),
  balanceAfter: numberOf(record.balanceAfter),
});
