// What is printed under a line of the bill: the product's codes, the modifiers, and the cashier's comment.

import type { SoldModifier } from '../../../../../rules/shop/receipts/billRecord.ts';
import type { ReceiptItem } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { Words } from './Words.tsx';

export function ItemCodes({ item: { sku, barcode } }: { readonly item: Pick<ReceiptItem, 'sku' | 'barcode'> }) {
  const { t } = useLanguage();
  if (!sku && !barcode) return null;
  return (
    <div className="more code">
      {sku && (
        <bdi>
          {t('receipt.sku')} <span className="num">{sku}</span>
        </bdi>
      )}
      {sku && barcode && ' | '}
      {barcode && (
        <bdi>
          {t('receipt.code')} <span className="num">{barcode}</span>
        </bdi>
      )}
    </div>
  );
}

function ModifierLine({ name, price }: SoldModifier) {
  const { formatMoney } = useMoney();
  return (
    <div className="more">
      + <Words>{name}</Words>
      {price > 0 && (
        <>
          {' '}
          <span className="num">(+{formatMoney(price)})</span>
        </>
      )}
    </div>
  );
}

export function ItemWishes({ item: { modifiers, comment } }: { readonly item: Pick<ReceiptItem, 'modifiers' | 'comment'> }) {
  return (
    <>
      {modifiers.map((modifier, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same modifier may be chosen twice, and a printed list never changes
        <ModifierLine key={at} {...modifier} />
      ))}
      {comment && (
        <div className="more says">
          <Words>{comment}</Words>
        </div>
      )}
    </>
  );
}
