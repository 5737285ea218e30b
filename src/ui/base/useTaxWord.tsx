import { useEffect, useState } from 'react';
import type { TaxMode } from '../locales/taxWording.ts';
import { useShop } from './ShopProvider.tsx';

/** The shop's word for tax. Renders the component again once the word is known, since its texts depend on it. */
export function useTaxWord(): TaxMode {
  const { taxWord, loadTaxWord } = useShop();
  const [word, setWord] = useState(taxWord.getTaxMode);
  useEffect(() => {
    let isShown = true;
    void loadTaxWord().then((settled) => isShown && setWord(settled));
    return () => {
      isShown = false;
    };
  }, [loadTaxWord]);
  return word;
}
