import { useMoney } from '../../base/ShopProvider.tsx';
import { DEFAULT_PHONE_CODE } from '../../base/settings/businessSettings.ts';
import { Checkbox } from '../../kit/choices/Checkbox.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { MoneyInput } from '../../kit/fields/MoneyInput.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { GSTIN_LENGTH, TAX_ID_MAX_LENGTH } from './customerChecks.ts';
import type { FieldProps } from './fieldProps.ts';

interface AccountFieldsProps extends FieldProps {
  readonly asksOpening: boolean;
}

export function AccountFields({ form, fill, isWrong, asksOpening }: AccountFieldsProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const currency = money.currencySymbol();
  const isIndian = form.mobileNumberCountryCode === DEFAULT_PHONE_CODE;
  return (
    <section>
      <h3>{t('customers.billingTax')}</h3>
      <Field label={t('customers.vatGstNumber')} error={isWrong('vatNumber')}>
        <TextInput
          value={form.vatNumber}
          onChange={(vatNumber) => fill({ vatNumber })}
          maxLength={isIndian ? GSTIN_LENGTH : TAX_ID_MAX_LENGTH}
          spellCheck={false}
        />
      </Field>
      <Checkbox
        checked={form.enableCreditLimit}
        onChange={(on) => fill(on ? { enableCreditLimit: on } : { enableCreditLimit: on, creditLimit: '0' })}
      >
        {t('customers.enableCreditLimit')}
      </Checkbox>
      {form.enableCreditLimit && (
        <Field label={t('customers.creditLimitAmount')} error={isWrong('creditLimit')}>
          <MoneyInput currency={currency} min={0} value={form.creditLimit} onChange={(creditLimit) => fill({ creditLimit })} />
        </Field>
      )}
      {asksOpening && (
        <Field label={t('customers.openingBalance')} error={isWrong('openingBalance')}>
          <MoneyInput
            currency={currency}
            min={0}
            step={Number(money.moneyStep())}
            value={form.openingBalance}
            onChange={(openingBalance) => fill({ openingBalance })}
            placeholder={money.zeroMoneyText()}
          />
        </Field>
      )}
    </section>
  );
}
