// Who may do what with online orders. A user who may not see them may do nothing with them.

import type { Right } from '../../../contracts/rights.ts';

export interface OnlineOrderRights {
  readonly canView: boolean;
  /** Accept, reject, prepare, pause, and all settings. */
  readonly canManage: boolean;
  readonly canBill: boolean;
  readonly canCancel: boolean;
  /** Save the customer of an order. */
  readonly canCreateCustomers: boolean;
}

export function onlineOrderRightsOf(hasPermission: (code: Right) => boolean): OnlineOrderRights {
  const canView = hasPermission('ACCESS_ONLINE_ORDER_VIEW');
  return {
    canView,
    canManage: canView && hasPermission('ACCESS_ONLINE_ORDER_MANAGE'),
    canBill: canView && hasPermission('ACCESS_POS'),
    canCancel: canView && hasPermission('ACCESS_ONLINE_ORDER_CANCEL'),
    canCreateCustomers: hasPermission('ACCESS_CUSTOMER_CREATE'),
  };
}
