import type { CustomerRecord, Fields } from '../../../contracts/records.ts';
import { numberOf } from '../../../rules/values.ts';

/** What he owes the shop: a record mostly tells his balance alone, which is below 0 then. */
export const totalDueOf = ({ totalDue, totalBalance }: CustomerRecord & Fields<'totalDue'>): number =>
  totalDue == null ? Math.max(-numberOf(totalBalance), 0) : numberOf(totalDue);
