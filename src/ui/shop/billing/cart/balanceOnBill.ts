// Reads the customer's debt and points again when an open bill is shown again: he may have paid on his account meanwhile, and nobody shall be asked
// twice for the same money or be promised points that are spent.

import type { Log } from '../../../../contracts/log.ts';
import { changedCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { CustomerCalls } from '../../../base/api/customers.ts';
import type { Cart } from './cart.ts';

export async function renewBalance(
  { view, setCustomer }: Pick<Cart, 'view' | 'setCustomer'>,
  { getCustomer }: Pick<CustomerCalls, 'getCustomer'>,
  log: Log,
): Promise<void> {
  const { customer } = view();
  if (!customer?.serverId) return;
  try {
    const now = await getCustomer(customer.serverId);
    if (!now || view().customer !== customer) return;
    const { totalBalance } = now;
    const loyaltyPoints = now.loyaltyPoints ?? customer.loyaltyPoints;
    if (totalBalance === customer.totalBalance && loyaltyPoints === customer.loyaltyPoints) return;
    setCustomer(changedCustomer(customer, { totalBalance, loyaltyPoints }), { suggested: true }); // a new balance doesn't confirm who he is
  } catch (error) {
    log('billing.balanceNotRead', { error: String(error) });
  }
}
