import type { ProductRecord } from '../../../../contracts/records.ts';
import { text } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useStrayCode } from '../../../kit/base/strayCode.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { paymentText } from '../../../locales/features/payment.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/**
 * Goods that were scanned where nobody waits for them. Over a question about the bill they wait for its answer (`wait`); over anything else they
 * are on no bill. Either is said, or they are scanned twice, or leave unpaid.
 */
export function useStrayGoods(products: readonly ProductRecord[], wait: ((code: string) => void) | null): void {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { productSearch } = useShop();
  useStrayCode((code) => {
    const wanted = code.trim().toLowerCase();
    const found = products.find((product) => {
      const { bar, sku } = productSearch.productSearchKeys(product);
      return bar === wanted || sku === wanted;
    });
    const name = text(found?.title) ?? text(found?.name) ?? code;
    wait?.(code);
    showToast(wait ? 'success' : 'warning', wait ? `+ ${name}` : paymentText(t, 'notOnBill', { name }));
  });
}
