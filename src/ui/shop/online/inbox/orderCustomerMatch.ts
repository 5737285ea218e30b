// Finds the customer who has ordered: by the server's id, else by his phone number, with or without leading zeros and country code.

import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { OrderedBy } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { digitsOf } from '../../../../rules/values.ts';
import type { OrderCustomer } from '../orderCustomer.ts';

export interface OrderCustomerMatch extends OrderCustomer {
  readonly match: Customer | null;
  /** The server knows this customer, but this computer doesn't yet: saving him would create him twice. */
  readonly isOnHisWay: boolean;
}

const SHORTEST_PHONE = 6;

const localDigitsOf = (number: string) => digitsOf(number).replace(/^0+/, '');

export function matchOnlineOrderCustomer(
  { name, phoneLocal, phoneCc, customerId, suggestedId }: OrderedBy,
  customers: readonly Customer[],
): OrderCustomerMatch {
  const byId = (id: number | null) => (id === null ? undefined : customers.find(({ serverId }) => serverId === id));
  const byPhone = () =>
    phoneLocal.length < SHORTEST_PHONE
      ? undefined
      : customers.find(
          ({ mobileNumber, mobileNumberCountryCode: code }) =>
            localDigitsOf(mobileNumber) === phoneLocal && (code === '' || phoneCc === '' || code === phoneCc),
        );
  const match = byId(customerId) ?? byPhone() ?? byId(suggestedId) ?? null;
  return { match, isOnHisWay: match === null && (customerId ?? suggestedId) !== null, name, phoneLocal, phoneCc };
}
