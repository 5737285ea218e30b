import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';

/** What the customer owes the shop. Most records have only his balance, which is below 0 for a debt. */
export const totalDueOf = ({ totalDue, totalBalance }: Customer): number => totalDue ?? Math.max(-totalBalance, 0);
