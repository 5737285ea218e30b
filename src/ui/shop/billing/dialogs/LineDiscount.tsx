import type { Discount } from '../../../../rules/shop/products/optionRecords.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../cart/cartItem.ts';
import { isPercentageDiscount, isTooLarge, type LineEdit } from './lineEdit.ts';

export interface LineDiscountProps {
  readonly item: CartItem;
  readonly edit: LineEdit;
  /** The shop's discounts that can be chosen. */
  readonly discounts: readonly Discount[];
  /** What the chosen discount takes off now. */
  readonly amount: number;
  readonly disabled: boolean;
  readonly onChoose: (discount: Discount | null) => void;
}

const NONE = '';

export function LineDiscount({ item, edit, discounts, amount, disabled, onChoose }: LineDiscountProps) {
  const { t } = useLanguage();
  const { formatMoney, formatMoneyGrouped } = useMoney();
  const { discountUUID, discountPercent } = edit;
  const percent = `${discountPercent}%`;
  const discountText = (discount: Discount) => {
    const value = isPercentageDiscount(discount) ? `${discount.value ?? 0}%` : formatMoneyGrouped(discount.value);
    const reason = isTooLarge(discount, edit, item) ? ` (${t('billing.discountTooLarge')})` : '';
    return `${discount.name} — ${value}${reason}`;
  };
  return (
    <>
      <Select
        label={t('billing.discount')}
        size="till"
        disabled={disabled}
        value={discountUUID ?? (discountPercent > 0 ? null : NONE)} // a typed percentage is not in the list
        placeholder={percent}
        onChange={(uuid) => onChoose(discounts.find((discount) => discount.uuid === uuid) ?? null)}
        options={[
          { value: NONE, text: t('billing.noDiscount') },
          ...discounts.map((discount) => ({
            value: discount.uuid,
            text: discountText(discount),
            disabled: isTooLarge(discount, edit, item),
          })),
        ]}
      />
      <p className="hint bad">
        {discountPercent > 0 && (
          <span>
            {t('billing.discount')}: {percent} = <Money amount={`−${formatMoney(amount)}`} />
          </span>
        )}
      </p>
    </>
  );
}
