import { memo, type RefObject, startTransition, useEffect, useState } from 'react';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { BillingDesk } from '../billingDesk.ts';
import { ProductSearchBox } from './ProductSearchBox.tsx';

export interface ProductFinderProps {
  /** Called with the text to search for. */
  readonly onQuery: (query: string) => void;
  readonly desk: BillingDesk;
  /** The products are there, and no question is open. */
  readonly isReady: boolean;
  readonly searchField: RefObject<HTMLInputElement | null>;
}

const PAUSE_MS = 30; // longer than between two letters of a scanner, shorter than between those of a hand

/**
 * The search field keeps its text to itself: a letter shows at once, and nothing else is drawn. The search starts after a short pause, because 20,000
 * products would otherwise be searched for each letter of a scanned code.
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
    if (isFound) searchField.current?.blur(); // the next scan focuses the field again; until then, "+" adds one piece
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
