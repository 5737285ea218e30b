// The root of every receipt: its width, its language, and whether its amounts are longer than usual and need more room.

import type { ReactNode } from 'react';
import type { ReceiptOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';
import { isTallLanguage } from './tallLetters.ts';

const USUAL_SIGNS = 8; // "₹1280.00"
const MOST_SIGNS = 12; // three amounts of this length still fit side by side on a wide roll

export interface ReceiptRootProps extends Pick<ReceiptTemplateProps, 'settings' | 'receiptSize'> {
  readonly form?: 'modern' | 'detailed' | 'invoice';
  readonly receipt: ReceiptOrder;
  readonly children: ReactNode;
}

const columnAmountsOf = ({ items, totals: { grandTotal, subtotal } }: ReceiptOrder) => [
  grandTotal,
  subtotal,
  ...items.flatMap(({ price, amount }) => [price, amount]),
];

export function ReceiptRoot({ form, receipt, settings, receiptSize, children }: ReceiptRootProps) {
  const { lang, dir } = useLanguage();
  const { formatMoney } = useMoney();
  const signs = Math.max(...columnAmountsOf(receipt).map((amount) => formatMoney(amount).length));
  const { paddingTop, paddingRight, paddingBottom, paddingLeft, lineSpacing } = settings;
  return (
    <article
      className={classNames(
        'receipt',
        form && `receipt-${form}`,
        isTallLanguage(lang) && 'tall',
        signs > USUAL_SIGNS && 'wide',
        signs > MOST_SIGNS && 'widest',
      )}
      lang={lang}
      dir={dir}
      data-paper={receiptSize.key}
      style={{
        width: `${receiptSize.width}mm`,
        padding: [paddingTop, paddingRight, paddingBottom, paddingLeft].map((mm) => `${mm || 0}mm`).join(' '),
        ...{ '--spacing': lineSpacing || 1 },
      }}
    >
      {children}
    </article>
  );
}
