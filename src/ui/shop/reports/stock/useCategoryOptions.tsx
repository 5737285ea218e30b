import { useEffect, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { type CategoryOption, categoryOptions } from './outOfStockFilter.ts';

/** Those of the current business; none until they have come. */
export function useCategoryOptions(): readonly CategoryOption[] {
  const { calls, log } = useShop();
  const [options, setOptions] = useState<readonly CategoryOption[]>([]);
  useEffect(() => {
    calls.catalog.listCategories().then(
      (categories) => setOptions(categoryOptions(categories)),
      (error: unknown) => log('reports.noCategories', { error: String(error) }),
    );
  }, [calls, log]);
  return options;
}
