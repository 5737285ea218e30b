import type { ShopCalls } from '../../../base/shop.ts';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import type { ReportFiltersProps } from '../frame/ReportFilters.tsx';
import { useListed } from '../frame/useListed.tsx';
import type { Report } from '../frame/useReport.tsx';
import { CustomerFilter } from './CustomerFilter.tsx';
import { askedCustomer, customerFilterOptions } from './customerOptions.ts';

const listOptions = async ({ customers }: ShopCalls) => customerFilterOptions(await customers.listCustomers());

export const useCustomerOptions = (): readonly Option[] => useListed(listOptions, [], 'reports.noCustomers');

/** The filter of a report about all customers, or about one. */
export function useCustomerFilter({ desk, view }: Report): Pick<ReportFiltersProps, 'before' | 'onReset'> {
  const customers = useCustomerOptions();
  return {
    before: (
      <CustomerFilter
        options={customers}
        asked={view.extraParams}
        onChange={(customerId) => desk.setExtraParams(askedCustomer(customerId))}
      />
    ),
    onReset: () => desk.setExtraParams({}),
  };
}
