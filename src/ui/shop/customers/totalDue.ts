import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';

/** What he owes the shop: a record mostly tells his balance alone, which is below 0 then. */
export const totalDueOf = ({ totalDue, totalBalance }: Customer): number => totalDue ?? Math.max(-totalBalance, 0);
