import { useEffect, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { Option } from '../../../kit/choices/lists/searchList.ts';
import { customerFilterOptions } from './customerOptions.ts';

/** Those of the current business; none until they have come. */
export function useCustomerOptions(): readonly Option[] {
  const { calls, log } = useShop();
  const [options, setOptions] = useState<readonly Option[]>([]);
  useEffect(() => {
    calls.customers.listCustomers().then(
      (customers) => setOptions(customerFilterOptions(customers)),
      (error: unknown) => log('reports.noCustomers', { error: String(error) }),
    );
  }, [calls, log]);
  return options;
}
