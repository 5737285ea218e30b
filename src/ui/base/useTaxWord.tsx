import { useEffect, useState } from 'react';
import type { TaxMode } from '../locales/taxWording.ts';
import { useShop } from './ShopProvider.tsx';

/** The shop's word for tax. The screen is drawn again once it is settled, since its texts follow it. */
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
