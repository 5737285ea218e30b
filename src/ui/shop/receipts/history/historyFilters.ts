// The filters of the bill history, and the requests that are made from them.

import { addDaysToKey, keyOfParts } from '../../../../rules/dateKeys.ts';
import { numberOrNull } from '../../../../rules/values.ts';

/** An empty text means no filter. Days are keys such as "2024-03-05". */
export interface HistoryFilters {
  readonly status: '' | '1' | '2';
  readonly paymentStatus: '' | '10' | '11' | '12' | '13';
  readonly source: '' | '1' | '2';
  readonly fromDate: string;
  readonly toDate: string;
  readonly customerId: string;
  readonly employeeId: string;
}

export const NO_FILTERS: HistoryFilters = Object.freeze({
  status: '',
  paymentStatus: '',
  source: '',
  fromDate: '',
  toDate: '',
  customerId: '',
  employeeId: '',
});

export const HISTORY_PAGE_SIZES = Object.freeze(['10', '25', '50'] as const);

const FIRST_DAY = '2000-01-01'; // earlier than any bill
const EXPORT_MONTHS = 3;
const EXCEL = 2;

/** The first day of the last `months` months: the day after today's date so many months ago, or after the last day of a shorter month. */
export function monthsBackKey(today: string, months: number): string {
  const [year = 0, month = 1, day = 1] = today.split('-').map(Number);
  const monthsSince = year * 12 + month - 1 - months;
  const [backYear, backMonth] = [Math.floor(monthsSince / 12), (monthsSince % 12) + 1];
  const lastDay = new Date(Date.UTC(backYear, backMonth, 0)).getUTCDate();
  return addDaysToKey(keyOfParts(backYear, backMonth, Math.min(day, lastDay)), 1);
}

function rangeOf({ fromDate, toDate }: HistoryFilters, today: string) {
  return { fromDate: fromDate || FIRST_DAY, toDate: toDate || today };
}

const hasDates = ({ fromDate, toDate }: HistoryFilters) => fromDate !== '' || toDate !== '';

const sharedBody = (filters: HistoryFilters, sought: string) => ({
  referenceNumber: sought.trim() || null,
  customerId: numberOrNull(filters.customerId),
  employeeId: numberOrNull(filters.employeeId),
  orderSource: numberOrNull(filters.source),
});

export interface WantedPage {
  readonly filters: HistoryFilters;
  readonly sought: string;
  readonly page: number;
  readonly pageSize: number;
}

export const listBodyOf = ({ filters, sought, page, pageSize }: WantedPage, today: string) => ({
  page,
  pageSize,
  status: numberOrNull(filters.status),
  paymentStatus: numberOrNull(filters.paymentStatus),
  ...sharedBody(filters, sought),
  ...(hasDates(filters) ? rangeOf(filters, today) : { fromDate: null, toDate: null }),
});

/**
 * Without days, the file covers the last months only: one of all years would never arrive. It is not filtered by type or payment, for which
 * it has columns.
 */
export const buildReceiptsExportBody = (filters: HistoryFilters, sought: string, today: string) => ({
  ...(hasDates(filters) ? rangeOf(filters, today) : { fromDate: monthsBackKey(today, EXPORT_MONTHS), toDate: today }),
  ...sharedBody(filters, sought),
  exportType: EXCEL,
});

export const isFiltered = (filters: HistoryFilters, typed: string): boolean =>
  typed !== '' || Object.values(filters).some((value) => value !== '');

/** Counts the filters that are hidden while the filter fields are folded away. */
export const hiddenFilterCount = ({ status, paymentStatus, ...hidden }: HistoryFilters, typed: string): number =>
  [...Object.values(hidden), typed.trim()].filter((value) => value !== '').length;
