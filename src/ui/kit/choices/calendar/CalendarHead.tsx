import { ChevronLeft, ChevronRight } from 'lucide-react';
import { memo } from 'react';
import { Select } from '../Select.tsx';
import { dayWriter, plusMonths } from './days.ts';

export interface CalendarHeadProps {
  readonly language: string;
  /** "2026-12" */
  readonly month: string;
  readonly min: string;
  readonly max: string;
  readonly onTurn: (turn: (day: string) => string) => void;
}

const MONTHS = ['01', '02', '03', '04', '05', '06', '07', '08', '09', '10', '11', '12'];

/** Shows the month and the year, and changes them. Memoized, because the list of years is long and the arrow keys change only the day. */
export const CalendarHead = memo(function CalendarHead({ language, month, min, max, onTurn }: CalendarHeadProps) {
  const names = dayWriter(language);
  const [year, monthOfYear] = [month.slice(0, 4), month.slice(5)];
  const [firstYear, lastYear] = [Number(min.slice(0, 4)), Number(max.slice(0, 4))];
  const years = Array.from({ length: lastYear - firstYear + 1 }, (_, ago) => String(lastYear - ago));
  const titleOf = (months: number) => names.monthAndYear(plusMonths(`${month}-01`, months));
  const turn = (months: number) => onTurn((day) => plusMonths(day, months));
  return (
    <header>
      <button type="button" className="flat" aria-label={titleOf(-1)} disabled={`${month}-01` <= min} onClick={() => turn(-1)}>
        <ChevronLeft />
      </button>
      <Select
        size="plain"
        label={names.monthWord}
        value={monthOfYear}
        options={MONTHS.map((value) => ({ value, text: names.month(`2026-${value}-01`) }))}
        onChange={(value) => turn(Number(value) - Number(monthOfYear))}
      />
      <Select
        size="plain"
        label={names.yearWord}
        value={year}
        options={years.map((value) => ({ value, text: value }))}
        onChange={(value) => turn(12 * (Number(value) - Number(year)))}
      />
      <button
        type="button"
        className="flat"
        aria-label={titleOf(1)}
        disabled={plusMonths(`${month}-01`, 1) > max}
        onClick={() => turn(1)}
      >
        <ChevronRight />
      </button>
    </header>
  );
});
