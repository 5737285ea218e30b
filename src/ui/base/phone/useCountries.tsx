import { useEffect, useState } from 'react';
import { DIAL_CODES } from '../../../rules/dialCodes.ts';
import type { DialCode } from '../../kit/choices/phone/phoneNumber.ts';
import { useCalls } from '../ShopProvider.tsx';

const KNOWN: readonly DialCode[] = DIAL_CODES.map(({ dialCode, country }) => ({ code: dialCode, country }));

/** Those that a mobile number may come from: the ones that this program knows, until the server's list is here. */
export function useCountries(): readonly DialCode[] {
  const { account } = useCalls();
  const [countries, setCountries] = useState(KNOWN);
  useEffect(() => {
    account.getCountryList().then(
      (listed) => {
        if (listed.length > 0) setCountries(listed.map(({ phoneCode, name }) => ({ code: phoneCode, country: name })));
      },
      () => undefined, // those known stay
    );
  }, [account]);
  return countries;
}
