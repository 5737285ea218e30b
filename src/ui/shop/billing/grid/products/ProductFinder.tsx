import { memo, type RefObject, startTransition, useEffect, useState } from 'react';
import type { ProductRecord } from '../../../../../contracts/records.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { ProductSearchBox } from './ProductSearchBox.tsx';

export interface ProductFinderProps {
  /** What is to be found now. */
  readonly onQuery: (query: string) => void;
  /** Null when no product has that code. */
  readonly onCode: (code: string) => ProductRecord | null;
  readonly searchField: RefObject<HTMLInputElement | null>;
  /** Gives the code that was scanned before this came, the first time; empty when there is none. */
  readonly takeScanned: () => string;
}

const PAUSE_MS = 30; // longer than between two letters of a scanner, shorter than between those of a hand

/**
 * A letter shows at once and draws nothing but itself. What it finds comes after a short pause: nobody wants to see what the first half of a
 * scanned code finds, and 20,000 products would be looked through for each letter of it.
 */
export const ProductFinder = memo(function ProductFinder({ onQuery, onCode, searchField, takeScanned }: ProductFinderProps) {
  const { timers } = useShop();
  const [typed, setTyped] = useState('');
  useEffect(() => {
    const pause = timers.setTimeout(() => startTransition(() => onQuery(typed)), PAUSE_MS);
    return () => timers.clearTimeout(pause);
  }, [typed, timers, onQuery]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    const scanned = takeScanned();
    if (scanned !== '' && !onCode(scanned)) setTyped(scanned); // as if it had been scanned here
  }, []);

  const enter = (text: string, scanned: string) => {
    if (!(onCode(text) ?? (scanned === '' ? null : onCode(scanned)))) return;
    setTyped('');
    searchField.current?.blur(); // the next scan finds its way back, and "+" is one piece more until then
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
