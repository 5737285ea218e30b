import { Button } from '../../kit/buttons/Button.tsx';
import { PhoneCodeSelect } from '../../kit/choices/PhoneCodeSelect.tsx';
import { phoneDigits } from '../../kit/choices/phone/phoneNumber.ts';
import { Field } from '../../kit/fields/Field.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { CodeView } from './codeDesk.ts';
import { getsCodeByPhone } from './signInChannel.ts';
import { type Identity, usePhoneChoice } from './usePhoneChoice.tsx';

export interface IdentityStepProps {
  readonly identity: Identity;
  readonly view: CodeView;
  readonly onType: () => void;
  readonly onPassword: () => void;
}

const EMAIL_MAX = 128;

/** The step that asks where to send the code. */
export function IdentityStep({ identity, view: { busy, problem }, onType, onPassword }: IdentityStepProps) {
  const { t } = useLanguage();
  const { codes, code, onCode, longest, searchPlaceholder } = usePhoneChoice(identity);
  const byPhone = getsCodeByPhone(code);
  const { email, setEmail, mobile, setMobile } = identity;
  const typed = (take: (text: string) => void) => (text: string) => {
    onType();
    take(text);
  };
  const choose = (next: string) => {
    if (getsCodeByPhone(next) !== byPhone) (byPhone ? setMobile : setEmail)(''); // the code goes another way now
    onCode(next);
  };
  const field = { size: 'till', autoFocus: true } as const;
  return (
    <>
      <Field label={t('auth.country')}>
        <PhoneCodeSelect
          {...{ codes, code, searchPlaceholder }}
          size="till"
          placeholder={t('auth.selectCountry')}
          onCode={typed(choose)}
        />
      </Field>
      <Field
        key={byPhone ? 'mobile' : 'email'}
        label={t(byPhone ? 'auth.mobileNumber' : 'auth.emailAddress')}
        help={t(byPhone ? 'auth.otpHintMobile' : 'auth.otpHintEmail')}
        error={problem?.fields.includes('identifier')}
      >
        {byPhone ? (
          <TextInput
            {...field}
            type="tel"
            inputMode="numeric"
            placeholder={t('auth.enterMobilePlaceholder')}
            value={mobile}
            onChange={typed((text) => setMobile(phoneDigits(text, code, longest)))}
          />
        ) : (
          <TextInput
            {...field}
            type="email"
            autoComplete="username"
            maxLength={EMAIL_MAX}
            placeholder={t('auth.emailPlaceholder')}
            value={email}
            onChange={typed(setEmail)}
          />
        )}
      </Field>
      <Button kind="next" size="big" type="submit" busy={busy} busyText={t('auth.sending')}>
        {t('auth.sendOtp')}
      </Button>
      <p className="alt">
        {t('auth.alreadyPassword')}{' '}
        <Button kind="link" onClick={onPassword}>
          {t('auth.signInWithPassword')}
        </Button>
      </p>
    </>
  );
}
