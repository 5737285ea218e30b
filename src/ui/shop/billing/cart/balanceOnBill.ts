// A bill may lie open since yesterday, or while its customer pays on his account. What it says of his debt is read anew when it is seen again:
// nobody shall be asked twice for the same money.

import type { Log } from '../../../../contracts/log.ts';
import { isRecord, numberOf } from '../../../../rules/values.ts';
import type { CustomerCalls } from '../../../base/api/customers.ts';
import type { Cart } from './cart.ts';

export async function renewBalance(
  { view, setCustomer }: Pick<Cart, 'view' | 'setCustomer'>,
  { getCustomer }: Pick<CustomerCalls, 'getCustomer'>,
  log: Log,
): Promise<void> {
  const { customer } = view();
  const serverId = numberOf(customer?.serverId);
  if (serverId === 0) return;
  try {
    const { customer: now } = await getCustomer(serverId);
    if (!isRecord(now) || view().customer !== customer || numberOf(now.totalBalance) === numberOf(customer?.totalBalance)) return;
    setCustomer({ ...customer, totalBalance: now.totalBalance }, { suggested: true }); // who he is was not asked
  } catch (error) {
    log('billing.balanceNotRead', { error: String(error) });
  }
}
