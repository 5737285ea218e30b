import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CardProps } from './cardProps.ts';

export function PricingCard({ values, fill, isWrong, markOf, canSeeCost }: CardProps & { readonly canSeeCost: boolean }) {
  const { t } = useLanguage();
  const { currencySymbol, moneyStep, zeroMoneyText } = useMoney();
  const amount = { kind: 'money', min: 0, step: Number(moneyStep()), placeholder: zeroMoneyText() } as const;
  const symbol = currencySymbol();
  return (
    <Sheet title={t('catalog.pricing')}>
      <div className="f2">
        <Field label={t('catalog.sellingPriceSymbol', { symbol })} error={isWrong('sellingPrice')} doubt={markOf('price')}>
          <NumberInput {...amount} value={values.price} onChange={(price) => fill({ price })} />
        </Field>
        {canSeeCost && (
          <Field label={t('catalog.purchasePriceSymbol', { symbol })} error={isWrong('purchasePrice')}>
            <NumberInput {...amount} value={values.cost} onChange={(cost) => fill({ cost })} />
          </Field>
        )}
      </div>
    </Sheet>
  );
}
