import { useEffect, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ShopCalls } from '../../../base/shop.ts';

/** What the current business has, for a filter or for names: `none` until it has come. A report does without. The same `list` each time. */
export function useListed<List>(list: (calls: ShopCalls) => Promise<List>, none: List, problem: string): List {
  const { calls, log } = useShop();
  const [listed, setListed] = useState(none);
  useEffect(() => {
    list(calls).then(
      (came) => setListed(() => came),
      (error: unknown) => log(problem, { error: String(error) }),
    );
  }, [list, calls, log, problem]);
  return listed;
}
