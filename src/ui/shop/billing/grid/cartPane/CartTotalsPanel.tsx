import type { ReactNode } from 'react';
import type { OrderDiscount } from '../../../../../rules/shop/billing/linePricing.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { TotalsBlock } from '../../../../kit/sell/TotalsBlock.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type ShownTotals, totalsRows } from './totalsRows.ts';

export interface CartTotalsPanelProps {
  readonly totals: ShownTotals;
  readonly orderDiscount: OrderDiscount | null;
  readonly extraCharges: readonly unknown[];
  /** The PayButton. */
  readonly children?: ReactNode;
}

export function CartTotalsPanel({ totals, orderDiscount, extraCharges, children }: CartTotalsPanelProps) {
  const { t } = useLanguage();
  const money = useMoney();
  return (
    <TotalsBlock
      sums={totalsRows(totals, orderDiscount, extraCharges, { t, money })}
      label={t('billing.total')}
      note={t('billing.itemsQtyInfo', { items: totals.itemCount, qty: totals.totalQuantity })}
      total={money.formatMoney(totals.netPrice)}
    >
      {children}
    </TotalsBlock>
  );
}
