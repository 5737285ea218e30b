import { useMoney } from '../../../base/ShopProvider.tsx';
import { SumList, type SumListRow } from '../../../kit/sell/SumList.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { LineEdit, summaryOf } from './lineEdit.ts';

export interface LineSummaryProps {
  readonly edit: LineEdit;
  readonly summary: ReturnType<typeof summaryOf>;
}

/** Shows how the price of the edited line is made up. */
export function LineSummary({ edit, summary }: LineSummaryProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { quantity, modifiers, discountPercent } = edit;
  const times = quantity > 1 ? ` × ${quantity}` : '';
  const rows: readonly (SumListRow | false)[] = [
    { label: `${t('billing.basePrice')}${times}`, amount: formatMoney(summary.price) },
    ...modifiers.map(({ name, price }) => ({
      label: `${name}${times}`,
      amount: `+${formatMoney(price * quantity)}`,
    })),
    summary.discount > 0 && {
      label: t('billing.discountPct', { value: discountPercent }),
      amount: `-${formatMoney(summary.discount)}`,
      bad: true,
    },
    ...summary.taxes.map(({ uuid, name, taxPercentage, isIncluded, amount }) => ({
      label: (
        <span key={uuid}>
          {name} {taxPercentage}% <small>({t(isIncluded ? 'billing.inclAbbr' : 'billing.exclAbbr')})</small>
        </span>
      ),
      amount: `${isIncluded ? '' : '+'}${formatMoney(amount)}`,
    })),
  ];
  return (
    <SumList
      rows={rows.filter((row) => row !== false)}
      total={{ label: t('billing.total'), amount: formatMoney(summary.total) }}
    />
  );
}
