import type { Fields } from '../../../contracts/records.ts';
import { numberOf, text, trimmedTextOf } from '../../values.ts';
import { withoutHash } from './ledgerEntries.ts';

type PointsRecord = Fields<'points' | 'type' | 'pointDate' | 'receiptNumber' | 'balanceAfter' | 'serverId' | 'uuid'>;

/** Points that a customer got or spent. */
export type PointsRow = ReturnType<typeof readPointsRow>;
export const readPointsRow = (record: PointsRecord) => ({
  key: trimmedTextOf(record.serverId ?? record.uuid),
  /** Below 0 when points were spent or taken back. */
  points: numberOf(record.points),
  /** The server's number for the kind of movement. */
  type: numberOf(record.type),
  pointDate: text(record.pointDate),
  /** The bill's number; empty without a bill. */
  receiptNumber: withoutHash(record.receiptNumber),
  balanceAfter: numberOf(record.balanceAfter),
});
