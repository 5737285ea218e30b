import { Calendar as CalendarIcon, Check } from 'lucide-react';
import { useState } from 'react';
import type { FieldSize } from '../fields/FieldBox.tsx';
import { useAlmanac } from './calendar/almanac.tsx';
import { Calendar } from './calendar/Calendar.tsx';
import { PickBox } from './lists/PickBox.tsx';

export interface Span {
  readonly from: string;
  readonly to: string;
}

export interface DateRangeProps {
  readonly value: Span | null;
  readonly onChange: (span: Span) => void;
  /** Spans such as "Today" and "Last 7 days", which are what people choose most. */
  readonly ready: readonly (Span & { readonly text: string })[];
  readonly placeholder: string;
  readonly min?: string;
  readonly max?: string;
  readonly label?: string;
  readonly size?: FieldSize;
  readonly disabled?: boolean;
}

/** Chooses a span of days, either a ready one or by its first and last day. */
export function DateRange({ value, onChange, ready, placeholder, min, max, ...box }: DateRangeProps) {
  const { write } = useAlmanac();
  const [open, setOpen] = useState(false);
  const [begun, setBegun] = useState<string | null>(null); // the first of the two days, until the second is picked
  const turn = (next: boolean) => {
    setOpen(next);
    setBegun(null);
  };
  const choose = ({ from, to }: Span) => {
    onChange({ from, to });
    turn(false);
  };
  const pick = (day: string) => {
    if (begun === null) setBegun(day);
    else choose(day < begun ? { from: day, to: begun } : { from: begun, to: day });
  };
  return (
    <PickBox
      {...box}
      open={open}
      onOpen={turn}
      icon={<CalendarIcon />}
      chosen={value && <span className="num">{[...new Set([value.from, value.to])].map(write).join(' – ')}</span>}
      placeholder={placeholder}
      dropClass="dates"
    >
      <div className="ready">
        {ready.map((span) => {
          const chosen = begun === null && span.from === value?.from && span.to === value.to;
          return (
            <button key={span.text} type="button" className="opt" aria-pressed={chosen} onClick={() => choose(span)}>
              <span className="grow">{span.text}</span>
              {chosen && <Check />}
            </button>
          );
        })}
      </div>
      <Calendar from={begun ?? value?.from} to={begun ?? value?.to} min={min} max={max} onPick={pick} />
    </PickBox>
  );
}
