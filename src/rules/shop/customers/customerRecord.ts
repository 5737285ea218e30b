// One sign for every screen: a record's `totalBalance` is below 0 when the customer owes the shop, and above 0 when the shop holds his advance.
// A running account shows it the other way round, as what he owes.

import type { CustomerRecord } from '../../../contracts/records.ts';
import { cleanSum } from '../../rounding.ts';
import { idParam, numberOf } from '../../values.ts';

/** "receive": he owes; "pay": the shop holds his advance. */
export type BalanceState = 'receive' | 'pay' | 'settled';

/** What screens call him in paths and bodies; below 0 while he is not uploaded. Null for a record that was never saved. */
export const customerIdOf = ({ serverId, id }: Pick<CustomerRecord, 'serverId' | 'id'>): number | null => idParam(serverId ?? id);

/** A rest below the shop's smallest coin is none. */
export function balanceStateOf(totalBalance: unknown, decimals: number): BalanceState {
  const balance = cleanSum(totalBalance, decimals);
  if (balance === 0) return 'settled';
  return balance < 0 ? 'receive' : 'pay';
}

const SMALLEST_OPEN = 0.005; // currency units

/** Only then is there anything to settle with him. */
export const isNonZeroBalance = (totalBalance: unknown): boolean => Math.abs(numberOf(totalBalance)) > SMALLEST_OPEN;
