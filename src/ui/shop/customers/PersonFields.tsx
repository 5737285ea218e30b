import { useMemo } from 'react';
import { dateToKey } from '../../../rules/dateKeys.ts';
import { phoneExample } from '../../../rules/dialCodes.ts';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { useCountries } from '../../base/phone/useCountries.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import { DatePicker } from '../../kit/choices/DatePicker.tsx';
import { PhoneInput } from '../../kit/choices/PhoneInput.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { Gender, MAX_LENGTH } from './customerForm.ts';
import type { FieldProps } from './fieldProps.ts';
import { ownerOfPhone } from './ownerOfPhone.ts';

interface PersonFieldsProps extends FieldProps {
  readonly editing: Customer | null;
  readonly customers: readonly Customer[];
}

export function PersonFields({ form, fill, isWrong, editing, customers }: PersonFieldsProps) {
  const { t } = useLanguage();
  const { clock } = useShop();
  const countries = useCountries();
  const { mobileNumberCountryCode: code, mobileNumber } = form;
  const owner = useMemo(() => ownerOfPhone(customers, editing, code, mobileNumber), [customers, editing, code, mobileNumber]);
  return (
    <section>
      <h3>{t('customers.basicInformation')}</h3>
      <Field label={t('columns.name')} must error={isWrong('displayName')}>
        <TextInput
          value={form.displayName}
          onChange={(displayName) => fill({ displayName })}
          maxLength={MAX_LENGTH.displayName}
        />
      </Field>
      <Field
        label={t('customers.mobileNumber')}
        must
        error={isWrong('mobileNumber') || isWrong('mobileNumberCountryCode')}
        doubt={owner && t('customers.phoneTaken', { name: owner.displayName })}
      >
        <PhoneInput
          codes={countries}
          code={code}
          onCode={(mobileNumberCountryCode) => fill({ mobileNumberCountryCode })}
          codeLabel={t('customers.code')}
          unknownCode={t('customers.code')}
          searchPlaceholder={t('customers.searchCountry')}
          nothingFound={t('customers.noMatch')}
          longest={MAX_LENGTH.mobileNumber}
          value={mobileNumber}
          onChange={(number) => fill({ mobileNumber: number })}
          placeholder={phoneExample(code) || t('customers.mobileNumber')}
        />
      </Field>
      <Field label={t('columns.email')} error={isWrong('email')}>
        <TextInput
          type="email"
          value={form.email}
          onChange={(email) => fill({ email })}
          placeholder={t('customers.emailPlaceholder')}
          maxLength={MAX_LENGTH.email}
        />
      </Field>
      <Field label={t('customers.gender')} error={isWrong('gender')}>
        <SegmentedChoice
          label={t('customers.gender')}
          wide
          value={form.gender}
          onChange={(gender) => fill({ gender })}
          options={[
            { value: Gender.NONE, text: t('customers.none') },
            { value: Gender.MALE, text: t('customers.male') },
            { value: Gender.FEMALE, text: t('customers.female') },
          ]}
        />
      </Field>
      <Field label={t('customers.dateOfBirth')} error={isWrong('dob')}>
        <DatePicker
          value={form.dob}
          onChange={(dob) => fill({ dob })}
          max={dateToKey(new Date(clock.now())) ?? undefined}
          placeholder={t('customers.selectDate')}
          clearLabel={t('customers.clear')}
        />
      </Field>
      <Field label={t('customers.address')} error={isWrong('address')}>
        <TextArea value={form.address} onChange={(address) => fill({ address })} maxLength={MAX_LENGTH.address} rows={4} />
      </Field>
    </section>
  );
}
