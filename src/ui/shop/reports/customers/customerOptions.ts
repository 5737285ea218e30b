import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import type { ReportParams } from '../frame/reportDesk.ts';

/** Two customers of one name have two numbers. */
export const customerFilterOptions = (customers: readonly Customer[]): readonly Option[] =>
  customers.map(({ serverId, displayName, mobileNumber }) => ({
    value: String(serverId ?? ''),
    label: mobileNumber === '' ? displayName : `${displayName} (${mobileNumber})`,
  }));

/** What a report is asked for; everybody when nobody is chosen. */
export const askedCustomer = (customerId: string): ReportParams => (customerId === '' ? {} : { customerId: Number(customerId) });
