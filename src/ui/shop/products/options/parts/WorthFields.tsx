import type { KeyboardEvent } from 'react';
import { FIXED_AMOUNT, PERCENTAGE } from '../../../../../rules/shop/billing/billTotals.ts';
import type { Discount } from '../../../../../rules/shop/products/optionRecords.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import type { FormFields } from '../../../../frame/lists/FormDialog.tsx';
import { SegmentedChoice } from '../../../../kit/buttons/SegmentedChoice.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../../kit/fields/MoneyInput.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { WorthForm } from '../kinds/worth.ts';

type WorthFieldsProps = FormFields<WorthForm> & {
  readonly valueLabel: string;
  readonly placeholder?: string;
  /** False when another field follows: Enter then doesn't save yet. */
  readonly isLast?: boolean;
};

/** Whether the value is a percentage or an amount, and how much it is. */
export function WorthFields({ form, fill, isWrong, busy, valueLabel, placeholder, isLast = false }: WorthFieldsProps) {
  const { t } = useLanguage();
  const { currencySymbol, moneyStep } = useMoney();
  const { type, value } = form;
  const input = {
    value,
    placeholder,
    min: 0,
    step: Number(moneyStep()),
    readOnly: busy,
    onChange: (typed: string) => fill({ value: typed }),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key === 'Enter' && !isLast) event.preventDefault(); // it would save the form
    },
  };
  return (
    <>
      <Field label={t('columns.type')} must error={isWrong('type')}>
        <SegmentedChoice
          wide
          label={t('columns.type')}
          disabled={busy}
          options={[
            { value: String(PERCENTAGE), text: t('settings.discountPercentage') },
            { value: String(FIXED_AMOUNT), text: t('settings.discountFixedAmount') },
          ]}
          value={String(type)}
          onChange={(chosen) => fill({ type: Number(chosen) })}
        />
      </Field>
      <Field label={valueLabel} must error={isWrong('value')}>
        {type === PERCENTAGE ? (
          <NumberInput {...input} kind="measure" unit="%" />
        ) : (
          <MoneyInput {...input} currency={currencySymbol()} />
        )}
      </Field>
    </>
  );
}

/** "10%" or "₹50.00". */
export function Worth({ type, value }: Pick<Discount, 'type' | 'value'>) {
  const { formatMoney } = useMoney();
  return type === PERCENTAGE ? <span className="num">{`${value ?? 0}%`}</span> : <Money amount={formatMoney(value)} />;
}
