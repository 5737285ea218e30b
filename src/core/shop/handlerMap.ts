// All local handlers by the names that the route table uses. A request whose handler is missing here goes to the server, so that
// no write is kept on this computer by accident.

import { Entity } from '../../contracts/entities.ts';
import type { HandlerName } from '../../rules/routes/routeTable.ts';
import type { Handler, HandlerDeps } from '../routes/handlerTypes.ts';
import { createOrderCreate } from './billing/orderCreate.ts';
import { createOrderUpdate } from './billing/orderUpdate.ts';
import { createBusinessSettings } from './businessSettings.ts';
import { createCustomerLedger } from './customers/account/customerLedger.ts';
import { createNamedBills } from './customers/account/namedBills.ts';
import { createPendingBills } from './customers/account/pendingBills.ts';
import {
  createCustomerCreate,
  createCustomerDelete,
  createCustomerGet,
  createCustomerList,
  createCustomerUpdate,
} from './customers/customers.ts';
import { createLedgerCreate, createLedgerDelete, createLedgerUpdate } from './customers/ledger.ts';
import { createOnlineOrderUsed } from './online/onlineOrderUsed.ts';
import { createEntityGet, createEntityList, createProductGet, createProductList } from './products/catalogReads.ts';
import { createProductListPaged } from './products/productListPaged.ts';
import { createOrderGet } from './receipts/billDetail.ts';
import { createOrderList } from './receipts/receiptsLists.ts';
import { createRefundCreate } from './refunds/refund.ts';
import { createCashCreate } from './shifts/cash.ts';
import { createShiftClose, createShiftCreate } from './shifts/shift.ts';
import { createShiftCurrent } from './shifts/shiftCurrent.ts';

const REQUIRED = ['repo', 'idMap', 'outbox', 'writeTx'] as const satisfies readonly (keyof HandlerDeps)[];

export function createHandlers(deps: HandlerDeps): Readonly<Record<HandlerName, Handler>> {
  const missing = REQUIRED.find((name) => deps[name] == null);
  if (missing) throw new TypeError(`createHandlers: ${missing} is required`);
  const namedBills = createNamedBills();
  return Object.freeze({
    orderCreate: createOrderCreate(deps),
    refundCreate: createRefundCreate(deps),
    onlineOrderUsed: createOnlineOrderUsed(deps),
    shiftCurrent: createShiftCurrent(deps),
    shiftCreate: createShiftCreate(deps),
    shiftClose: createShiftClose(deps),
    cashCreate: createCashCreate(deps),
    customerList: createCustomerList(deps),
    customerGet: createCustomerGet(deps),
    customerCreate: createCustomerCreate(deps),
    customerUpdate: createCustomerUpdate(deps),
    customerDelete: createCustomerDelete(deps),
    customerLedger: createCustomerLedger(deps),
    pendingBills: createPendingBills(deps, namedBills),
    ledgerCreate: createLedgerCreate(deps, namedBills),
    ledgerUpdate: createLedgerUpdate(deps),
    ledgerDelete: createLedgerDelete(deps),
    productList: createProductList(deps),
    productGet: createProductGet(deps),
    productListPaged: createProductListPaged(deps),
    categoryList: createEntityList(deps, Entity.Category),
    taxList: createEntityList(deps, Entity.Tax),
    discountList: createEntityList(deps, Entity.Discount),
    modifierList: createEntityList(deps, Entity.Modifier),
    modifierGet: createEntityGet(deps, Entity.Modifier),
    otherChargesList: createEntityList(deps, Entity.OtherCharge),
    paymentTypeList: createEntityList(deps, Entity.PaymentType),
    businessSettings: createBusinessSettings(deps),
    orderUpdate: createOrderUpdate(deps),
    orderGet: createOrderGet(deps),
    orderListPM: createOrderList(deps, false),
    orderListPL: createOrderList(deps, true),
  });
}
