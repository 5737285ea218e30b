// The day on which the shop means to collect what a customer owes.

import type { Log } from '../../../../../contracts/log.ts';
import { type Customer, changedCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { CustomerCalls } from '../../../../base/api/customers.ts';
import { createView } from '../../../../base/desk.ts';
import { type Said, saidBy } from '../../../../base/said.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

export interface CollectionDeps {
  readonly calls: Pick<CustomerCalls, 'setNextCollectionDate'>;
  readonly todayKey: () => string;
  readonly log: Log;
  /** Called with the customer, who has the new day. */
  readonly onSaved: (customer: Customer, message: TextKey) => void;
  readonly onProblem: (problem: Said) => void;
}

export function createCollectionDesk({ calls, todayKey, log, onSaved, onProblem }: CollectionDeps) {
  const { change, ...shown } = createView({ isSaving: false });
  return Object.freeze({
    ...shown,
    /** Null removes the day. */
    async set(customer: Customer, day: string | null): Promise<void> {
      if (shown.view().isSaving || day === customer.nextCollectionDate) return;
      if (day !== null && day < todayKey()) return onProblem('customers.nextCollectionPastDate');
      change({ isSaving: true });
      try {
        await calls.setNextCollectionDate(customer, day);
        onSaved(
          changedCustomer(customer, { nextCollectionDate: day }),
          day === null ? 'customers.nextCollectionCleared' : 'customers.nextCollectionSaved',
        );
      } catch (error) {
        log('customers.collectionDayNotSaved', { error: String(error) });
        onProblem(saidBy(error, 'customers.nextCollectionFailed'));
      } finally {
        change({ isSaving: false });
      }
    },
  });
}
