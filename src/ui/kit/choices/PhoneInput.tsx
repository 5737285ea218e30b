import { ChevronDown, ChevronUp } from 'lucide-react';
import { useState } from 'react';
import { TextInput, type TextInputProps } from '../fields/TextInput.tsx';
import { Drop } from './lists/Drop.tsx';
import { PhoneCodeList, type PhoneCodeProps } from './phone/PhoneCodeList.tsx';
import { phoneDigits } from './phone/phoneNumber.ts';

export interface PhoneInputProps extends PhoneCodeProps, Omit<TextInputProps, 'type' | 'before' | 'after' | 'maxLength'> {
  /** The name of the button with the dial code, for screen readers. */
  readonly codeLabel: string;
  /** The button's text while the list doesn't contain the code; without it the code itself is shown. */
  readonly unknownCode?: string;
  /** The largest number of digits. */
  readonly longest: number;
}

/** A phone number with its dial code before it. Accepts only digits. */
export function PhoneInput({
  codes,
  code,
  onCode,
  searchPlaceholder,
  nothingFound,
  codeLabel,
  unknownCode,
  longest,
  onChange,
  ...rest
}: PhoneInputProps) {
  const [open, setOpen] = useState(false);
  const known = unknownCode === undefined || codes.some((one) => one.code === code);
  const choose = (next: string) => {
    onCode(next);
    setOpen(false);
  };
  const trigger = (
    <button type="button" className="code" disabled={rest.disabled} aria-label={`${codeLabel} +${code}`}>
      {known ? <span className="num">+{code}</span> : unknownCode}
      {open ? <ChevronUp /> : <ChevronDown />}
    </button>
  );
  return (
    <TextInput
      inputMode="numeric"
      autoComplete="off"
      {...rest}
      type="tel"
      onChange={(text) => onChange(phoneDigits(text, code, longest))}
      before={
        <Drop open={open} onOpen={setOpen} trigger={trigger} label={codeLabel}>
          <PhoneCodeList {...{ codes, code, searchPlaceholder, nothingFound }} onCode={choose} />
        </Drop>
      }
    />
  );
}
