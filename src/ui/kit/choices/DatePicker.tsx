import { Calendar as CalendarIcon } from 'lucide-react';
import { useState } from 'react';
import type { FieldSize } from '../fields/FieldBox.tsx';
import { useAlmanac } from './calendar/almanac.tsx';
import { Calendar } from './calendar/Calendar.tsx';
import { PickBox } from './lists/PickBox.tsx';

export interface DatePickerProps {
  /** "2026-12-30", or empty. */
  readonly value: string;
  readonly onChange: (day: string) => void;
  readonly placeholder: string;
  readonly min?: string | undefined;
  readonly max?: string | undefined;
  /** The name of the × that clears the field; without it the field has none. */
  readonly clearLabel?: string;
  readonly label?: string;
  readonly size?: FieldSize;
  readonly disabled?: boolean;
  /** For screens that open the calendar themselves, such as that of the second date after the first was picked. */
  readonly open?: boolean;
  readonly onOpen?: (open: boolean) => void;
}

export function DatePicker({ value, onChange, placeholder, min, max, clearLabel, open, onOpen, ...box }: DatePickerProps) {
  const { write } = useAlmanac();
  const [ownOpen, setOwnOpen] = useState(false);
  const setOpen = (next: boolean) => {
    setOwnOpen(next);
    onOpen?.(next);
  };
  const pick = (day: string) => {
    onChange(day);
    setOpen(false);
  };
  return (
    <PickBox
      {...box}
      open={open ?? ownOpen}
      onOpen={setOpen}
      icon={<CalendarIcon />}
      chosen={value ? <span className="num">{write(value)}</span> : null}
      placeholder={placeholder}
      onClear={clearLabel === undefined ? undefined : () => onChange('')}
      clearLabel={clearLabel}
      dropClass="dates"
    >
      <Calendar from={value} min={min} max={max} onPick={pick} />
    </PickBox>
  );
}
