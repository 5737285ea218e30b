import { ChevronLeft, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react';
import { classNames } from '../base/classNames.ts';
import { dayWriter, plusDays, plusMonths, weekStartOf, weeksOf } from './days.ts';
import { Select } from './Select.tsx';

/** What all calendars of the program have alike: handed in as one. */
export interface Almanac {
  /** As the page's `lang`. */
  readonly language: string;
  /** The business's day, as all days here: "2026-12-30". */
  readonly today: string;
  /** How the shop writes a day: "30-Dec-2026". */
  readonly write: (day: string) => string;
  readonly words: { readonly before: string; readonly next: string; readonly month: string; readonly year: string };
}

export interface CalendarProps {
  readonly almanac: Almanac;
  /** The chosen day, or the ends of a span. */
  readonly from?: string | null | undefined;
  readonly to?: string | null | undefined;
  readonly min?: string | undefined;
  readonly max?: string | undefined;
  readonly onPick: (day: string) => void;
}

const MONTHS = ['01', '02', '03', '04', '05', '06', '07', '08', '09', '10', '11', '12'];

/** A month to pick a day from. */
export function Calendar({ almanac, from, to, min = '1900-01-01', max = '2100-12-31', onPick }: CalendarProps) {
  const { language, today, words } = almanac;
  const table = useRef<HTMLTableElement>(null);
  const within = (key: string) => (key < min ? min : key > max ? max : key);
  const [day, setDay] = useState(() => within(to || from || today));
  const byKey = useRef(false); // the day was reached from a day: the focus goes along
  useEffect(() => {
    if (byKey.current) table.current?.querySelector<HTMLElement>(`[data-day="${day}"]`)?.focus();
    byKey.current = false;
  }, [day]);

  const names = useMemo(() => dayWriter(language), [language]);
  const month = day.slice(0, 7);
  const weeks = weeksOf(month, weekStartOf(language));
  const [firstYear, lastYear] = [Number(min.slice(0, 4)), Number(max.slice(0, 4))];
  const years = Array.from({ length: lastYear - firstYear + 1 }, (_, ago) => String(lastYear - ago));
  const goMonths = (months: number) => setDay(within(plusMonths(day, months)));

  const hear = (event: KeyboardEvent) => {
    const turn = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1;
    const target = {
      ArrowLeft: () => plusDays(day, -turn),
      ArrowRight: () => plusDays(day, turn),
      ArrowUp: () => plusDays(day, -7),
      ArrowDown: () => plusDays(day, 7),
      PageUp: () => plusMonths(day, event.shiftKey ? -12 : -1),
      PageDown: () => plusMonths(day, event.shiftKey ? 12 : 1),
      Home: () => `${month}-01`,
      End: () => plusDays(plusMonths(`${month}-01`, 1), -1),
    }[event.key];
    if (!target) return;
    event.preventDefault();
    byKey.current = true;
    setDay(within(target()));
  };

  return (
    <div className="cal">
      <header>
        <button
          type="button"
          className="flat"
          aria-label={words.before}
          disabled={`${month}-01` <= min}
          onClick={() => goMonths(-1)}
        >
          <ChevronLeft />
        </button>
        <Select
          size="plain"
          label={words.month}
          value={month.slice(5)}
          options={MONTHS.map((value) => ({ value, text: names.month(`2026-${value}-01`) }))}
          onChange={(value) => goMonths(Number(value) - Number(month.slice(5)))}
        />
        <Select
          size="plain"
          label={words.year}
          value={month.slice(0, 4)}
          options={years.map((value) => ({ value, text: value }))}
          onChange={(value) => goMonths(12 * (Number(value) - Number(month.slice(0, 4))))}
        />
        <button
          type="button"
          className="flat"
          aria-label={words.next}
          disabled={plusMonths(`${month}-01`, 1) > max}
          onClick={() => goMonths(1)}
        >
          <ChevronRight />
        </button>
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: as a grid, screen readers pass the arrow keys on to it */}
      <table ref={table} role="grid" aria-label={`${names.month(day)} ${month.slice(0, 4)}`} onKeyDown={hear}>
        <thead>
          <tr>
            {weeks[0]?.map((key) => (
              <th key={key} abbr={names.weekday(key)}>
                {names.weekdayShort(key)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map((week) => (
            <tr key={week[0]}>
              {week.map((key) => {
                const end = key === from || key === to;
                return (
                  // biome-ignore lint/a11y/useAriaPropsSupportedByRole: in a grid, a cell can be chosen
                  <td
                    key={key}
                    aria-selected={end}
                    className={classNames(
                      key.slice(0, 7) !== month && 'out',
                      end && 'end',
                      from && to && key > from && key < to && 'in',
                      key === today && 'today',
                    )}
                  >
                    <button
                      type="button"
                      data-day={key}
                      data-first={key === day || undefined}
                      tabIndex={key === day ? 0 : -1}
                      disabled={key < min || key > max}
                      aria-current={key === today ? 'date' : undefined}
                      aria-label={names.full(key)}
                      onClick={() => onPick(key)}
                    >
                      {Number(key.slice(8))}
                    </button>
                  </td>
                );
              })}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
