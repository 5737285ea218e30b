// The customer of an online order, who may be new to the shop.

import type { OrderedBy } from '../../../rules/shop/online/onlineOrderRecord.ts';
import { digitsOf } from '../../../rules/values.ts';

/** What an order tells about its customer, and the shop's own customer who seems to be the same. */
export interface OrderCustomer extends Pick<OrderedBy, 'name' | 'phoneLocal' | 'phoneCc'> {
  readonly match: object | null;
}

const SHORTEST_PHONE = 6;
const NAME_LENGTH = 60;

export const canSaveOrderCustomer = ({ match, name, phoneLocal }: OrderCustomer): boolean =>
  match === null && name !== '' && phoneLocal.length >= SHORTEST_PHONE;

export interface NewCustomer {
  readonly uuid: string;
  /** The current time in the form that records use. */
  readonly updatedDate: string;
  /** Used when the order has no country code. */
  readonly shopCountryCode: string;
}

export function customerFromOnlineOrder(order: OrderCustomer, { uuid, updatedDate, shopCountryCode }: NewCustomer) {
  return {
    uuid,
    displayName: order.name.slice(0, NAME_LENGTH),
    mobileNumberCountryCode: order.phoneCc || digitsOf(shopCountryCode) || null,
    mobileNumber: order.phoneLocal,
    email: null,
    address: null,
    dob: null,
    nextCollectionDate: null,
    vatNumber: null,
    note: null,
    gender: 0,
    enableCreditLimit: false,
    creditLimit: 0,
    updatedDate,
  };
}
