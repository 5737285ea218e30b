import { useEffect, useState } from 'react';
import { DIAL_CODES } from '../../../rules/dialCodes.ts';
import type { DialCode } from '../../kit/choices/phone/phoneNumber.ts';
import { useCalls } from '../ShopProvider.tsx';

const KNOWN: readonly DialCode[] = DIAL_CODES.map(({ dialCode, country }) => ({ code: dialCode, country }));

/** The countries whose mobile numbers are accepted: the built-in ones until the server's list has loaded. */
export function useCountries(): readonly DialCode[] {
  const { account } = useCalls();
  const [countries, setCountries] = useState(KNOWN);
  useEffect(() => {
    account.getCountryList().then(
      (listed) => {
        if (listed.length > 0) setCountries(listed.map(({ phoneCode, name }) => ({ code: phoneCode, country: name })));
      },
      () => undefined, // the built-in countries stay
    );
  }, [account]);
  return countries;
}
