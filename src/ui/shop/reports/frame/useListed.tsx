import { useEffect, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ShopCalls } from '../../../base/shop.ts';

/**
 * Loads a list of the current business, for a filter or for names. Returns `none` until it has loaded, and when that fails. `list` must stay
 * the same function between renders.
 */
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
