import { memo, type RefObject, startTransition, useEffect, useState } from 'react';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { BillingDesk } from '../billingDesk.ts';
import { ProductSearchBox } from './ProductSearchBox.tsx';

export interface ProductFinderProps {
  /** What is to be found now. */
  readonly onQuery: (query: string) => void;
  readonly desk: BillingDesk;
  /** The products are there, and no question is open. */
  readonly isReady: boolean;
  readonly searchField: RefObject<HTMLInputElement | null>;
}

const PAUSE_MS = 30; // longer than between two letters of a scanner, shorter than between those of a hand

/**
 * A letter shows at once and draws nothing but itself. What it finds comes after a short pause: nobody wants to see what the first half of a
 * scanned code finds, and 20,000 products would be looked through for each letter of it.
 */
export const ProductFinder = memo(function ProductFinder({ onQuery, desk, isReady, searchField }: ProductFinderProps) {
  const { timers } = useShop();
  const [typed, setTyped] = useState('');
  useEffect(() => {
    const pause = timers.setTimeout(() => startTransition(() => onQuery(typed)), PAUSE_MS);
    return () => timers.clearTimeout(pause);
  }, [typed, timers, onQuery]);

  useEffect(() => {
    const unknown = isReady ? desk.pickWaiting() : '';
    if (unknown !== '') setTyped(unknown); // as if it had been scanned now
  }, [desk, isReady]);

  const enter = (text: string, scanned: string) => {
    const isFound = desk.enter(text, scanned);
    setTyped(isFound ? '' : text);
    if (isFound) searchField.current?.blur(); // the next scan finds its way back, and "+" is one piece more until then
  };
  return (
    <ProductSearchBox
      searchQuery={typed}
      onSearchChange={setTyped}
      onEnter={enter}
      onTab={() => onQuery(typed)}
      ref={searchField}
    />
  );
});
