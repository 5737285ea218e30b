import type { Fields } from '../../../contracts/records.ts';
import { numberOf, text, trimmedTextOf } from '../../values.ts';
import { withoutHash } from './ledgerEntries.ts';

type PointsRecord = Fields<'points' | 'type' | 'pointDate' | 'receiptNumber' | 'balanceAfter' | 'serverId' | 'uuid'>;

/** Points that a customer got or spent. */
export type PointsRow = ReturnType<typeof readPointsRow>;
export const readPointsRow = (record: PointsRecord) => ({
  key: trimmedTextOf(record.serverId ?? record.uuid),
  /** Below 0: spent or taken back. */
  points: numberOf(record.points),
  /** What happened, by the server's number for it. */
  type: numberOf(record.type),
  pointDate: text(record.pointDate),
  /** Of the bill; empty without one. */
  receiptNumber: withoutHash(record.receiptNumber),
  balanceAfter: numberOf(record.balanceAfter),
});
