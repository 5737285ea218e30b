import type { ReceiptItem } from '../../../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';

/** The modifiers, the discount and the note of a line, shown below the product's name. */
export function LineNotes({ line, discountSign = '' }: { readonly line: ReceiptItem; readonly discountSign?: string }) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { modifiers, discountPercent, discount, comment } = line;
  return (
    <>
      {modifiers.map(({ name, price }) => (
        <small key={name}>
          + {name}
          {price > 0 && (
            <>
              {' '}
              (<span className="num">{formatMoneyGrouped(price)}</span>)
            </>
          )}
        </small>
      ))}
      {discountPercent > 0 && (
        <small className="less">
          {discountSign}
          {t('payment.discount')}: <span className="num">{discountPercent}%</span>
          {discount > 0 && (
            <>
              {' '}
              (<span className="num">{formatMoneyGrouped(-discount)}</span>)
            </>
          )}
        </small>
      )}
      {comment !== '' && <small>{comment}</small>}
    </>
  );
}
