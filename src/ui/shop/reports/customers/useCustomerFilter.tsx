import type { ReportFiltersProps } from '../frame/ReportFilters.tsx';
import type { Report } from '../frame/useReport.tsx';
import { CustomerFilter } from './CustomerFilter.tsx';
import { askedCustomer } from './customerOptions.ts';
import { useCustomerOptions } from './useCustomerOptions.tsx';

/** For a report that tells of all customers, or of one. */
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
