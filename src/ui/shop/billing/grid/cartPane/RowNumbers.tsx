// When the first of 300 lines is taken off, all others get a new number. Handed to the lines it would draw each of them anew; so the numbers
// alone look up their place.

import { createContext, type ReactNode, use, useMemo } from 'react';
import type { CartItem } from '../../cart/cartItem.ts';

const PlacesContext = createContext<ReadonlyMap<number, number>>(new Map());

export interface RowNumbersProps {
  readonly items: readonly CartItem[];
  readonly children: ReactNode;
}

export function RowNumbers({ items, children }: RowNumbersProps) {
  const order = items.map(({ id }) => id).join(' ');
  // biome-ignore lint/correctness/useExhaustiveDependencies: another price moves no line
  const places = useMemo(() => new Map(items.map(({ id }, at) => [id, at + 1])), [order]);
  return <PlacesContext value={places}>{children}</PlacesContext>;
}

export const RowNumber = ({ id }: Pick<CartItem, 'id'>) => use(PlacesContext).get(id);
