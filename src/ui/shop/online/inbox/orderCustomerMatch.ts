// Who has ordered: by the server's word, else by the phone number, which people write with and without zeros and country codes.

import type { Fields } from '../../../../contracts/records.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { isRecord, text } from '../../../../rules/values.ts';
import type { OrderCustomer } from '../orderCustomer.ts';

export interface OrderCustomerMatch extends OrderCustomer {
  readonly match: Customer | null;
  /** The server knows him, and this computer doesn't yet: to save him would make two of him. */
  readonly isOnHisWay: boolean;
}

const SHORTEST_PHONE = 6;

const digitsOnly = (value: unknown) => String(value ?? '').replace(/\D/g, '');
const localDigitsOf = (value: unknown) => digitsOnly(value).replace(/^0+/, '');
const idText = (value: unknown) => (value == null || value === '' ? null : String(value));

export function matchOnlineOrderCustomer(
  { customer, suggestedCustomer }: Fields<'customer' | 'suggestedCustomer'>,
  customers: readonly Customer[],
): OrderCustomerMatch {
  const ordered = isRecord(customer) ? customer : {};
  const phoneLocal = localDigitsOf(ordered.phoneLocal ?? ordered.phone);
  const phoneCc = digitsOnly(ordered.phoneCc);

  const byId = (id: unknown) => {
    const wanted = idText(id);
    return wanted === null ? undefined : customers.find(({ serverId }) => idText(serverId) === wanted);
  };
  const byPhone = () =>
    phoneLocal.length < SHORTEST_PHONE
      ? undefined
      : customers.find(
          ({ mobileNumber, mobileNumberCountryCode: code }) =>
            localDigitsOf(mobileNumber) === phoneLocal && (code === '' || phoneCc === '' || code === phoneCc),
        );
  const suggested = isRecord(suggestedCustomer) ? suggestedCustomer.customerId : null;
  const match = byId(ordered.customerId) ?? byPhone() ?? byId(suggested) ?? null;
  const isOnHisWay = match === null && (idText(ordered.customerId) ?? idText(suggested)) !== null;
  return { match, isOnHisWay, name: text(ordered.name) ?? '', phoneLocal, phoneCc };
}
