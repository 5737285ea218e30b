// The numbers of the bill's lines. When the first of 300 lines is removed, all others get a new number. As a prop, it would draw every line again; so
// only the number itself reads its place, from a context.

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
