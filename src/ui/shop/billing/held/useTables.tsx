import { useMemo } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { createTables, type Tables } from './tables.ts';

export function useTables(): Tables {
  const { store, businessKeys, clock, newUuid } = useShop();
  return useMemo(() => createTables({ store, businessKeys, now: clock.now, newUuid }), [store, businessKeys, clock, newUuid]);
}
