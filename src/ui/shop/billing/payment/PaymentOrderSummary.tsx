import { Utensils } from 'lucide-react';
import type { CartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { DiningOption } from '../../../../rules/shop/products/optionRecords.ts';
import { useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { SumList } from '../../../kit/sell/SumList.tsx';
import { withOneSuffix } from '../../../locales/fillText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../cart/cartItem.ts';
import { type SummaryRow, summaryRowsOf } from './summaryRows.ts';

export interface PaymentOrderSummaryProps {
  readonly items: readonly CartItem[];
  readonly totals: CartTotals<unknown, unknown>;
  readonly diningOption: DiningOption | null;
}

export function PaymentOrderSummary({ items, totals, diningOption }: PaymentOrderSummaryProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const settings = useSettings();
  const served = settings.isDiningOptionEnabled() ? (diningOption?.name ?? '') : '';

  const written = ({ amount, sign }: SummaryRow) => {
    if (sign === 'own') return money.signedAmount(amount);
    return sign ? sign + money.formatMoney(amount) : money.formatMoney(amount);
  };
  return (
    <>
      <header>
        <h2>{t('payment.orderSummary')}</h2>
        <span className="muted">{t(withOneSuffix('payment.itemsCount', items.length), { count: items.length })}</span>
      </header>
      <ol className="goods">
        {items.map(({ id, name, sellingPrice, quantity }) => (
          <li key={id}>
            <div className="grow">{name}</div>
            <b>
              <Money amount={money.formatMoney(quantity * sellingPrice)} />
            </b>
            <span className="money muted">
              {quantity} x <Money amount={money.formatMoney(sellingPrice)} />
            </span>
          </li>
        ))}
      </ol>
      {served !== '' && (
        <p className="served">
          <Utensils />
          {served}
        </p>
      )}
      <SumList
        rows={summaryRowsOf(totals, money.hasAmount(totals.roundOff)).map((row) => ({
          label: t(row.key),
          amount: written(row),
          bad: row.isLess ?? false,
        }))}
        total={{ label: t('payment.total'), amount: money.formatMoney(totals.netPrice) }}
      />
    </>
  );
}
