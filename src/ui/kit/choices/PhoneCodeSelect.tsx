import { useState } from 'react';
import type { FieldSize } from '../fields/FieldBox.tsx';
import { PickBox } from './lists/PickBox.tsx';
import { PhoneCodeList, type PhoneCodeProps } from './phone/PhoneCodeList.tsx';

export interface PhoneCodeSelectProps extends PhoneCodeProps {
  /** The text after the code while the list doesn't contain it. */
  readonly placeholder: string;
  readonly label?: string;
  readonly size?: FieldSize;
  readonly disabled?: boolean;
}

/** Chooses the country for a phone number or an e-mail address. */
export function PhoneCodeSelect({ placeholder, label, size, disabled, ...list }: PhoneCodeSelectProps) {
  const [open, setOpen] = useState(false);
  const country = list.codes.find(({ code }) => code === list.code)?.country;
  const choose = (code: string) => {
    list.onCode(code);
    setOpen(false);
  };
  return (
    <PickBox
      open={open}
      onOpen={setOpen}
      chosen={
        <>
          <span className="num">+{list.code}</span> {country ?? placeholder}
        </>
      }
      placeholder={placeholder}
      label={label}
      size={size}
      disabled={disabled}
    >
      <PhoneCodeList {...list} onCode={choose} />
    </PickBox>
  );
}
