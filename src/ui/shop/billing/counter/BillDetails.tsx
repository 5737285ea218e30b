import { useMoney } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';

interface Row {
  readonly label: string | null | undefined;
  readonly amount: string;
  readonly less?: boolean;
}

const LEAST_ADJUSTMENT = 0.005;

/** The total of the bill, and the sums that make it up. */
export function BillDetails() {
  const { t } = useLanguage();
  const { formatMoney, hasAmount, signedAmount } = useMoney();
  const { totals } = useCart();
  const { discountProduct, discountExtra, totalTax, inclTaxAdjustment, roundOff, calculatedCharges } = totals;
  const rows: readonly (Row | false)[] = [
    { label: t('counter.subTotal'), amount: formatMoney(totals.grossPrice) },
    discountProduct > 0 && { label: t('counter.productDiscount'), amount: `-${formatMoney(discountProduct)}`, less: true },
    discountExtra > 0 && { label: t('counter.orderDiscount'), amount: `-${formatMoney(discountExtra)}`, less: true },
    totalTax > 0 && { label: t('counter.taxLabel'), amount: formatMoney(totalTax) },
    Math.abs(inclTaxAdjustment) >= LEAST_ADJUSTMENT && {
      label: t('billing.inclTaxAdjust'),
      amount: `${inclTaxAdjustment < 0 ? '-' : '+'}${formatMoney(Math.abs(inclTaxAdjustment))}`,
    },
    ...calculatedCharges.map(({ name, calculatedAmount, amount }) => ({
      label: name,
      amount: `+${formatMoney(calculatedAmount ?? amount ?? 0)}`,
    })),
    hasAmount(roundOff) && { label: t('billing.roundOff'), amount: signedAmount(roundOff) },
  ];
  return (
    <section className="readout" data-uncovered="whole">
      <h2>{t('counter.billDetails')}</h2>
      <div className="rows">
        {rows
          .filter((row) => row !== false)
          .map(({ label, amount, less }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two charges may have one name
            <div key={at} className={classNames('row', less && 'less')}>
              <bdi>{label}</bdi>
              <Money amount={amount} />
            </div>
          ))}
      </div>
      <div className="tot">
        <b>{t('counter.totalAmount')}</b>
        <MoneyFigure amount={formatMoney(totals.netPrice)} />
      </div>
    </section>
  );
}
