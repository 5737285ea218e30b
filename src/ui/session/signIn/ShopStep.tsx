import { ArrowLeft } from 'lucide-react';
import { phoneExample } from '../../../rules/dialCodes.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { phoneDigits } from '../../kit/choices/phone/phoneNumber.ts';
import { Field } from '../../kit/fields/Field.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { BusinessTypePicker } from '../shops/BusinessTypePicker.tsx';
import { BUSINESS_NAME_MAX, SHOP_EMAIL_MAX, validateBusinessForm } from './businessForm.ts';
import type { CodeDesk, CodeView } from './codeDesk.ts';
import { longestNumber } from './signInChannel.ts';
import type { Identity } from './usePhoneChoice.tsx';

export interface ShopStepProps {
  readonly view: CodeView;
  readonly desk: CodeDesk;
  readonly identity: Identity;
}

/** The step that creates the first shop of a new account. */
export function ShopStep({ view: { shop, busy, problem, countryName }, desk, identity }: ShopStepProps) {
  const { t } = useLanguage();
  const { dialCode, countries } = identity;
  const missing = validateBusinessForm(shop, dialCode);
  const country = countryName || (countries.find(({ code }) => code === dialCode)?.country ?? `+${dialCode}`);
  const isWrong = (field: string) => problem?.fields.includes(field);
  return (
    <>
      <ErrorAlert kind="done">{t('auth.signupVerified')}</ErrorAlert>
      <div>
        <h3>{t('auth.signupTitle')}</h3>
        <p className="muted">{t('auth.signupSubtitle')}</p>
      </div>
      <div className="pair">
        <Field label={t('auth.businessName')} must error={isWrong('businessName')}>
          <TextInput
            maxLength={BUSINESS_NAME_MAX}
            placeholder={t('auth.businessNamePlaceholder')}
            value={shop.name}
            onChange={(name) => desk.tellOfShop({ name })}
            autoFocus
          />
        </Field>
        <Field label={t('settings.businessType')} must error={isWrong('businessTypeId')}>
          <BusinessTypePicker value={shop.typeId} onChange={(typeId) => desk.tellOfShop({ typeId })} />
        </Field>
      </div>
      <div className="pair">
        <Field label={t('auth.businessEmail')} must error={isWrong('businessEmail')}>
          <TextInput
            type="email"
            maxLength={SHOP_EMAIL_MAX}
            placeholder={t('auth.emailPlaceholder')}
            value={shop.email}
            onChange={(email) => desk.tellOfShop({ email })}
          />
        </Field>
        <Field label={t('auth.businessMobile')} must error={isWrong('businessPhone')}>
          <TextInput
            type="tel"
            inputMode="numeric"
            before={<span className="code num">+{dialCode}</span>}
            placeholder={phoneExample(dialCode) || t('auth.enterMobilePlaceholder')}
            value={shop.mobile}
            onChange={(text) => desk.tellOfShop({ mobile: phoneDigits(text, dialCode, longestNumber(dialCode)) })}
          />
        </Field>
      </div>
      <Field label={t('auth.country')} help={t('auth.signupCountryNote')}>
        <TextInput value={country} onChange={() => undefined} readOnly />
      </Field>
      {missing && <p className="muted s">{t(missing.key, missing.values)}</p>}
      <Button kind="next" size="big" type="submit" disabled={missing !== null} busy={busy} busyText={t('auth.creatingBusiness')}>
        {t('auth.createBusinessSignIn')}
      </Button>
      <p className="alt">
        <Button kind="link" onClick={desk.startAgain}>
          <ArrowLeft />
          {t('auth.backToSignIn')}
        </Button>
      </p>
    </>
  );
}
