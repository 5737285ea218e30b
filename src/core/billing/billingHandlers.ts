// The local handlers of bills that are already saved: their edit, their detail and their lists.

import type { Handler, HandlerDeps } from '../routes/handlerTypes.ts';
import { createOrderUpdate } from '../shop/billing/heldBillUpdate.ts';
import { createOrderGet } from '../shop/receipts/billDetail.ts';
import { createOrderList } from '../shop/receipts/receiptsLists.ts';

/** As the route table names them. */
export const BILLING_HANDLERS = Object.freeze(['orderUpdate', 'orderGet', 'orderListPM', 'orderListPL'] as const);

export function createBillingHandlers(deps: HandlerDeps): Readonly<Record<(typeof BILLING_HANDLERS)[number], Handler>> {
  return Object.freeze({
    orderUpdate: createOrderUpdate(deps),
    orderGet: createOrderGet(deps),
    orderListPM: createOrderList(deps, false),
    orderListPL: createOrderList(deps, true),
  });
}
