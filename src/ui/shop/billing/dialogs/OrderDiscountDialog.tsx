import { useLayoutEffect, useRef, useState } from 'react';
import { checkOrderDiscount, DiscountProblem, discountPreview } from '../../../../rules/shop/billing/billDiscount.ts';
import type { OrderDiscount } from '../../../../rules/shop/billing/linePricing.ts';
import { numberOf } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { NumberInput } from '../../../kit/fields/NumberInput.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { SumList } from '../../../kit/sell/SumList.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import './dialogs.css';

export interface OrderDiscountDialogProps {
  readonly currentDiscount: OrderDiscount | null;
  /** What a percentage is taken of: the bill's `billDiscountBase`. */
  readonly subtotal: number;
  /** What an amount is taken of: its `fixedDiscountBase`. */
  readonly fixedSubtotal: number;
  /** Whether `subtotal` is without taxes. */
  readonly beforeTax?: boolean;
  readonly onApply: (discount: { readonly type: DiscountType; readonly value: number }) => void;
  readonly onRemove: () => void;
  readonly onClose: () => void;
}

type DiscountType = 'percentage' | 'fixed';

const QUICK_DISCOUNT_PERCENTS = [5, 10, 15, 20];

const PROBLEM_TEXT = {
  [DiscountProblem.NOT_POSITIVE]: 'billing.discountGtZero',
  [DiscountProblem.PERCENT_OVER_100]: 'billing.pctMax100',
  [DiscountProblem.FIXED_NOT_BELOW_SUBTOTAL]: 'billing.fixedLtSubtotal',
} as const;

/** Rendered only while it is open. */
export function OrderDiscountDialog({
  currentDiscount,
  subtotal,
  fixedSubtotal,
  beforeTax = false,
  onApply,
  onRemove,
  onClose,
}: OrderDiscountDialogProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const [type, setType] = useState<DiscountType>(
    currentDiscount && currentDiscount.type !== 'percentage' ? 'fixed' : 'percentage',
  );
  const [typed, setTyped] = useState(() => String(currentDiscount?.value || ''));

  const input = useRef<HTMLInputElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after choosing the type, a cashier types the value
  useLayoutEffect(() => input.current?.focus(), [type]);

  const { formatMoney } = money;
  const decimals = money.getMoneyDecimals();
  const isPercentage = type === 'percentage';
  const base = isPercentage ? subtotal : fixedSubtotal;
  const value = Math.max(0, numberOf(typed));
  const problem = checkOrderDiscount(value, isPercentage, base, decimals);
  const { discount, afterDiscount } = discountPreview({ type, value }, base, decimals);
  const baseText = formatMoney(base);
  const isOff = problem !== null || afterDiscount < 0;

  const error = value > 0 && problem ? t(PROBLEM_TEXT[problem], { amount: money.formatMoneyGrouped(base) }) : null;
  const choose = (next: DiscountType) => {
    setType(next);
    setTyped('');
  };
  const field = { ref: input, value: typed, onChange: setTyped, size: 'till', min: 0, max: isPercentage ? 100 : base } as const;
  return (
    <Dialog
      open
      onClose={onClose}
      className="bill-dialog"
      title={t('billing.orderDiscount')}
      onSubmit={() => isOff || onApply({ type, value })}
      footer={
        <>
          {currentDiscount && (
            <Button kind="outline" danger onClick={onRemove}>
              {t('billing.remove')}
            </Button>
          )}
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit" disabled={isOff}>
            {t('billing.apply')}
          </Button>
        </>
      }
    >
      <SegmentedChoice
        label={t('billing.orderDiscount')}
        tall
        wide
        value={type}
        onChange={choose}
        options={[
          { value: 'percentage', text: t('billing.percentageType') },
          { value: 'fixed', text: t('billing.fixedType', { symbol: money.currencySymbol() }) },
        ]}
      />
      <Field label={t('billing.discountValue')} help="" error={error}>
        {isPercentage ? (
          <NumberInput {...field} kind="measure" unit="%" placeholder="0" />
        ) : (
          <MoneyInput
            {...field}
            currency={money.currencySymbol()}
            step={Number(money.moneyStep())}
            placeholder={money.zeroMoneyText()}
          />
        )}
      </Field>
      <fieldset>
        <legend>{t('billing.quickSelect')}</legend>
        <div className="quick">
          {QUICK_DISCOUNT_PERCENTS.map((percent) => (
            <Button
              key={percent}
              on={isPercentage && value === percent}
              onClick={() => {
                setType('percentage');
                setTyped(String(percent));
              }}
            >
              {percent}%
            </Button>
          ))}
        </div>
      </fieldset>
      <SumList
        rows={[
          { label: t(beforeTax && isPercentage ? 'billing.taxableValue' : 'billing.subtotal'), amount: baseText },
          {
            label: `${t('billing.discount')}${isPercentage && value > 0 ? ` (${value}%)` : ''}`,
            amount: `-${formatMoney(discount)}`,
            bad: discount > 0,
          },
        ]}
        total={{ label: t('billing.afterDiscount'), amount: formatMoney(afterDiscount), bad: afterDiscount < 0 }}
      />
    </Dialog>
  );
}
