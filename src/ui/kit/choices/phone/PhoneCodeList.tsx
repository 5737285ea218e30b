import { SearchList } from '../SearchList.tsx';
import { type DialCode, matchingCodes } from './phoneNumber.ts';

/** The texts and data of the dial code list, which is used beside a number and alone. */
export interface PhoneCodeProps {
  readonly codes: readonly DialCode[];
  /** Digits alone: "91". */
  readonly code: string;
  readonly onCode: (code: string) => void;
  readonly searchPlaceholder?: string;
  readonly nothingFound?: string;
}

export function PhoneCodeList({ codes, code, onCode, searchPlaceholder, nothingFound }: PhoneCodeProps) {
  return (
    <SearchList
      find={(search) =>
        matchingCodes(codes, search).map((found) => ({
          value: found.code,
          label: `\u2066+${found.code}\u2069 — ${found.country}`,
        }))
      }
      chosen={code}
      onChoose={({ value }) => onCode(value)}
      searchPlaceholder={searchPlaceholder}
      nothingFound={nothingFound}
    />
  );
}
