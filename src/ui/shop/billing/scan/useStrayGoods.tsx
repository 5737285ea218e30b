import { type RefObject, useRef } from 'react';
import { productOfCode } from '../../../../rules/shop/products/productSearch.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useStrayCode } from '../../../kit/base/strayCode.tsx';
import { TOAST_MS } from '../../../kit/over/ControlledToast.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { paymentText } from '../../../locales/features/payment.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ShopDataView } from '../shopData/shopData.ts';

export interface StrayGoods {
  readonly lists: Pick<ShopDataView, 'products' | 'isLoaded'>;
  /** Puts them on the bill once the question is answered that stands over it, or the lists are read. Null: another bill may be meant. */
  readonly wait: ((code: string) => void) | null;
  /** The field that is there for codes. */
  readonly search?: RefObject<HTMLInputElement | null>;
}

/**
 * Goods that were scanned where nobody waits for them. Over a question about the bill they wait for its answer; over anything else they are on no
 * bill. Either is said, or they are scanned twice, or leave unpaid.
 */
export function useStrayGoods({ lists, wait, search }: StrayGoods): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { clock } = useShop();
  const told = useRef({ lost: [] as readonly string[], at: Number.NEGATIVE_INFINITY });
  useStrayCode((code, written) => {
    if (written && written.field === search?.current) return;
    const product = productOfCode(lists.products, code);
    if (written && !product) return; // a word, or the number of a device
    written?.takeOut();
    const name = product?.title ?? code;
    const comes = wait !== null && (product !== undefined || !lists.isLoaded);
    if (comes) {
      wait(code);
      showToast('success', `+ ${name}`);
      return;
    }
    const now = clock.elapsed();
    const before = now - told.current.at < TOAST_MS ? told.current.lost : []; // nobody reads as fast as a scanner is
    const lost = [name, ...before.filter((other) => other !== name)];
    told.current = { lost, at: now };
    showToast('warning', paymentText(t, 'notOnBill', { name: lost.join(', ') }));
  });
}
