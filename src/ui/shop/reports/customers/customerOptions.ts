import { type JsonRecord, text } from '../../../../rules/values.ts';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import type { ReportRow } from '../frame/reportDesk.ts';

/** Two customers of one name have two numbers. */
export const customerFilterOptions = (customers: readonly JsonRecord[]): readonly Option[] =>
  customers.map(({ serverId, displayName, mobileNumber }) => {
    const name = String(displayName ?? '');
    const number = text(String(mobileNumber ?? ''));
    return { value: String(serverId ?? ''), label: number === null ? name : `${name} (${number})` };
  });

/** What a report is asked for; everybody when nobody is chosen. */
export const askedCustomer = (customerId: string): ReportRow => (customerId === '' ? {} : { customerId: Number(customerId) });
