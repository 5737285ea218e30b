// The history of a customer's points. Only the server has it, and few users look at it, so it is loaded when they do.

import type { Log } from '../../../../../contracts/log.ts';
import type { PointsRow } from '../../../../../rules/shop/customers/pointsRecord.ts';
import { isNetworkError } from '../../../../base/api/apiError.ts';
import type { CustomerCalls } from '../../../../base/api/customers.ts';
import { createView, type Desk } from '../../../../base/desk.ts';

export interface PointsView {
  readonly state: 'loading' | 'loaded' | 'needsInternet' | 'failed';
  readonly rows: readonly PointsRow[];
}

export interface PointsDeps {
  /** Null for a customer who was never saved. */
  readonly customerId: number | null;
  readonly calls: Pick<CustomerCalls, 'getCustomerLoyaltyHistory'>;
  readonly log: Log;
}

export interface PointsDesk extends Desk<PointsView> {
  load(): Promise<void>;
}

export function createPointsDesk({ customerId, calls, log }: PointsDeps): PointsDesk {
  const { change, ...shown } = createView<PointsView>({ state: 'loading', rows: [] });
  let readings = 0; // counts the requests: only the answer to the latest one is used

  async function load(): Promise<void> {
    readings += 1;
    const reading = readings;
    if (customerId === null) return change({ state: 'loaded', rows: [] });
    change({ state: 'loading' });
    try {
      const rows = await calls.getCustomerLoyaltyHistory(customerId);
      if (reading === readings) change({ state: 'loaded', rows });
    } catch (error) {
      log('customers.pointsNotRead', { error: String(error) });
      if (reading === readings) change({ state: isNetworkError(error) ? 'needsInternet' : 'failed' });
    }
  }

  return Object.freeze<PointsDesk>({
    ...shown,
    load,
    open() {
      void load();
      return () => {
        readings += 1;
      };
    },
  });
}
