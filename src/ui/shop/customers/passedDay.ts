import type { Log } from '../../../contracts/log.ts';
import { amountOwed } from '../../../rules/shop/customers/collectionsDue.ts';
import { type Customer, changedCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import type { Shop } from '../../base/shop.ts';

export interface PassedDayDeps {
  readonly calls: { readonly customers: Pick<Shop['calls']['customers'], 'setNextCollectionDate'> };
  readonly log: Log;
}

/** Removes the collection day of a customer who no longer owes anything. */
export async function withoutPassedDay(customer: Customer, { calls, log }: PassedDayDeps): Promise<Customer> {
  if (customer.serverId === null || customer.nextCollectionDate === null || amountOwed(customer) > 0) return customer;
  try {
    await calls.customers.setNextCollectionDate(customer, null);
    return changedCustomer(customer, { nextCollectionDate: null });
  } catch (error) {
    log('customers.collectionDayKept', { error: String(error) });
    return customer;
  }
}
