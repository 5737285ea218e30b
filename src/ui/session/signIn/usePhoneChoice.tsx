import type { DialCode } from '../../kit/choices/phone/phoneNumber.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { longestNumber } from './signInChannel.ts';

/** What the user has entered so far to sign in. */
export interface Identity {
  readonly countries: readonly DialCode[];
  readonly dialCode: string;
  readonly email: string;
  readonly mobile: string;
  setDialCode(code: string): void;
  setEmail(email: string): void;
  setMobile(mobile: string): void;
}

/** The props of all dial code lists on the sign-in pages. */
export function usePhoneChoice({ countries, dialCode, setDialCode }: Identity) {
  const { t } = useLanguage();
  return {
    codes: countries,
    code: dialCode,
    onCode: setDialCode,
    codeLabel: t('auth.country'),
    longest: longestNumber(dialCode),
    searchPlaceholder: t('auth.searchCountry'),
  };
}
