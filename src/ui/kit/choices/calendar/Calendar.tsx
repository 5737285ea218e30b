import { type KeyboardEvent, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { classNames } from '../../base/classNames.ts';
import { useAlmanac } from './almanac.tsx';
import { CalendarHead } from './CalendarHead.tsx';
import { dayWriter, plusDays, plusMonths, weekStartOf, weeksOf } from './days.ts';

export interface CalendarProps {
  /** The chosen day, or the ends of a span. */
  readonly from?: string | null | undefined;
  readonly to?: string | null | undefined;
  readonly min?: string | undefined;
  readonly max?: string | undefined;
  readonly onPick: (day: string) => void;
}

const within = (day: string, min: string, max: string) => (day < min ? min : day > max ? max : day);

/** A month to pick a day from. */
export function Calendar({ from, to, min = '1900-01-01', max = '2100-12-31', onPick }: CalendarProps) {
  const { language, today } = useAlmanac();
  const table = useRef<HTMLTableElement>(null);
  const [day, setDay] = useState(() => within(to || from || today, min, max));
  const turn = useCallback((next: (day: string) => string) => setDay((now) => within(next(now), min, max)), [min, max]);
  const byKey = useRef(false); // true when the day was reached by a key: then the focus moves along
  useEffect(() => {
    if (byKey.current) table.current?.querySelector<HTMLElement>(`[data-day="${day}"]`)?.focus();
    byKey.current = false;
  }, [day]);

  const names = useMemo(() => dayWriter(language), [language]);
  const month = day.slice(0, 7);
  const weeks = weeksOf(month, weekStartOf(language));

  const hear = (event: KeyboardEvent) => {
    const ahead = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1;
    const target = {
      ArrowLeft: () => plusDays(day, -ahead),
      ArrowRight: () => plusDays(day, ahead),
      ArrowUp: () => plusDays(day, -7),
      ArrowDown: () => plusDays(day, 7),
      PageUp: () => plusMonths(day, event.shiftKey ? -12 : -1),
      PageDown: () => plusMonths(day, event.shiftKey ? 12 : 1),
      Home: () => `${month}-01`,
      End: () => plusDays(plusMonths(`${month}-01`, 1), -1),
    }[event.key];
    if (!target) return;
    event.preventDefault();
    const next = within(target(), min, max);
    byKey.current = next !== day;
    setDay(next);
  };

  return (
    <div className="cal">
      <CalendarHead language={language} month={month} min={min} max={max} onTurn={turn} />
      {/* biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: as a grid, screen readers pass the arrow keys on to it */}
      <table ref={table} role="grid" aria-label={names.monthAndYear(day)} onKeyDown={hear}>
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
