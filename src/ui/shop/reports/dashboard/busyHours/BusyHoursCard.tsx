import { type KeyboardEvent, useMemo, useRef } from 'react';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { Money } from '../../../../kit/data/Money.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { withOneSuffix } from '../../../../locales/fillText.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAmountText } from '../cards/useAmountText.tsx';
import { type BusyCell, DAYS, HOURS } from './busyGrid.ts';
import { createBusyHoursDesk } from './busyHoursDesk.ts';
import { hourLabel, weekdayLabel } from './busyLabels.ts';

const NAMED_TOGETHER = 3; // hours

const everyHour = Array.from({ length: HOURS }, (_, hour) => hour);
const everyThird = everyHour.filter((hour) => hour % NAMED_TOGETHER === 0);
const everyDay = Array.from({ length: DAYS }, (_, at) => at + 1);

/** The hours in which the shop is busy. The card loads its own data, and is left out when there is no answer. */
export function BusyHoursCard() {
  const { t, lang, dir } = useLanguage();
  const shop = useShop();
  const { formatMoney } = shop.money;
  const amountText = useAmountText();
  const [desk, { grid, failed }] = useDesk(() => createBusyHoursDesk(shop));
  const cells = useRef<HTMLTableElement>(null);
  const hours = useMemo(() => everyHour.map((hour) => hourLabel(hour, lang)), [lang]);
  const days = useMemo(() => everyDay.map((day) => weekdayLabel(day, lang, t)), [lang, t]);
  if (failed) return null;

  const shown = desk.shownCell();
  const timeOf = ({ day, hour }: BusyCell) => `${days[day - 1]} ${hours[hour]}`;
  const billsOf = ({ bills }: BusyCell) => t(withOneSuffix('dashboard.billsCount', bills), { count: bills });
  const readout = (cell: BusyCell) => `${timeOf(cell)} · ${amountText(cell.net)} · ${billsOf(cell)}`;
  const lead = (event: KeyboardEvent) => {
    const place = event.ctrlKey || event.altKey || event.metaKey ? null : desk.move(event.key, dir === 'rtl');
    if (place === null) return;
    event.preventDefault();
    cells.current?.querySelectorAll<HTMLElement>('button')[place]?.focus();
  };
  const peak = grid?.peak;
  return (
    <Sheet
      title={t('dashboard.busyHours')}
      note={peak ? t('dashboard.busiestAt', { day: days[peak.day - 1], hour: hours[peak.hour] }) : t('dashboard.last4Weeks')}
    >
      {!grid && '…'}
      {grid && !shown && <EmptyState compact size={24} title={t('dashboard.noSalesYet')} />}
      {grid && shown && (
        <>
          <p className="said" aria-live="polite" aria-atomic>
            <b>{timeOf(shown)}</b> · <Money amount={formatMoney(shown.net)} /> · <span>{billsOf(shown)}</span>
          </p>
          <table className="heat" ref={cells} aria-label={t('dashboard.busyHours')}>
            <thead>
              <tr>
                <td />
                {everyThird.map((hour) => (
                  <th key={hour} scope="colgroup" colSpan={NAMED_TOGETHER}>
                    {lang === 'en' ? hours[hour]?.replace(' ', '') : hour}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {days.map((day, at) => (
                <tr key={everyDay[at]}>
                  <th scope="row">{day}</th>
                  {grid.cells.slice(at * HOURS, (at + 1) * HOURS).map((cell) => (
                    <td key={cell.hour}>
                      <button
                        type="button"
                        className={classNames(`b${cell.level}`, cell === shown && 'pick')}
                        title={readout(cell)}
                        aria-label={readout(cell)}
                        aria-pressed={cell === shown}
                        tabIndex={cell === shown ? 0 : -1}
                        onClick={() => desk.pick(desk.placeOf(cell))}
                        onKeyDown={lead}
                      />
                    </td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </>
      )}
    </Sheet>
  );
}
