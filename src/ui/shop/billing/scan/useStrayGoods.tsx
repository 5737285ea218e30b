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
  /** Queues a code for the bill until the open question is answered or the lists are read. Null when the goods may belong to another bill. */
  readonly wait: ((code: string) => void) | null;
  /** The search field, which handles scanned codes itself. */
  readonly search?: RefObject<HTMLInputElement | null>;
}

/**
 * Handles products that were scanned outside the search field. With `wait` they are queued for the bill, without it they are on no bill. A toast
 * tells which, or they would be scanned twice, or leave the shop unpaid.
 */
export function useStrayGoods({ lists, wait, search }: StrayGoods): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { clock } = useShop();
  const told = useRef({ lost: [] as readonly string[], at: Number.NEGATIVE_INFINITY });
  useStrayCode((code, written) => {
    if (written && written.field === search?.current) return;
    const product = productOfCode(lists.products, code);
    if (written && !product) return; // ordinary text, or the number of a device: it stays in the field
    written?.takeOut();
    const name = product?.title ?? code;
    const comes = wait !== null && (product !== undefined || !lists.isLoaded);
    if (comes) {
      wait(code);
      showToast('success', `+ ${name}`);
      return;
    }
    const now = clock.elapsed();
    const before = now - told.current.at < TOAST_MS ? told.current.lost : []; // scans come faster than anybody reads: one toast names them all
    const lost = [name, ...before.filter((other) => other !== name)];
    told.current = { lost, at: now };
    showToast('warning', paymentText(t, 'notOnBill', { name: lost.join(', ') }));
  });
}
