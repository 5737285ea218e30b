import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import type { ReportParams } from '../frame/reportDesk.ts';

/** The phone number tells two customers of the same name apart. */
export const customerFilterOptions = (customers: readonly Customer[]): readonly Option[] =>
  customers.map(({ serverId, displayName, mobileNumber }) => ({
    value: String(serverId ?? ''),
    label: mobileNumber === '' ? displayName : `${displayName} (${mobileNumber})`,
  }));

/** The parameter for one customer; none for all customers. */
export const askedCustomer = (customerId: string): ReportParams => (customerId === '' ? {} : { customerId: Number(customerId) });
