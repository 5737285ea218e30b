import type { DialCode } from '../../kit/choices/phone/phoneNumber.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { longestNumber } from './signInChannel.ts';

/** Who wants to sign in, as far as he has said. */
export interface Identity {
  readonly countries: readonly DialCode[];
  readonly dialCode: string;
  readonly email: string;
  readonly mobile: string;
  setDialCode(code: string): void;
  setEmail(email: string): void;
  setMobile(mobile: string): void;
}

/** What every choice of a dial code on these pages is given. */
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
