import { addDaysToKey } from '../../../../../rules/dateKeys.ts';
import { createView } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import { type BusyGrid, buildBusyGrid, cellAfter, HOURS, WINDOW_DAYS } from './busyGrid.ts';

export interface BusyHoursView {
  /** Null until it has loaded. */
  readonly grid: BusyGrid | null;
  readonly failed: boolean;
  /** The index of the cell that was picked; null for the busiest one. */
  readonly picked: number | null;
}

/** Each business needs a desk of its own, or one could show the figures of another. */
export function createBusyHoursDesk({ calls, dates, money, log }: Pick<Shop, 'calls' | 'dates' | 'money' | 'log'>) {
  const { change, ...shown } = createView<BusyHoursView>({ grid: null, failed: false, picked: null });
  const shownCell = () => {
    const { grid, picked } = shown.view();
    return (picked === null ? grid?.peak : grid?.cells[picked]) ?? null;
  };
  return Object.freeze({
    ...shown,
    open() {
      let isOpen = true;
      const today = dates.todayKey();
      calls.dashboard.getSalesByDateHour(addDaysToKey(today, 1 - WINDOW_DAYS), today).then(
        (hours) => isOpen && change({ grid: buildBusyGrid(hours, money.getMoneyDecimals()) }),
        (error: unknown) => {
          log('dashboard.notRead', { card: 'busyHours', error: String(error) });
          if (isOpen) change({ failed: true });
        },
      );
      return () => {
        isOpen = false;
      };
    },
    /** The cell that is described in words: the picked one, else the busiest. */
    shownCell,
    pick: (place: number) => change({ picked: place }),
    /** Moves by a key and returns the index of the new cell; null when the key leads nowhere. */
    move(key: string, isRightToLeft: boolean): number | null {
      const from = shownCell();
      const place = from && cellAfter(from, key, isRightToLeft);
      if (place !== null) change({ picked: place });
      return place;
    },
    placeOf: ({ day, hour }: { readonly day: number; readonly hour: number }) => (day - 1) * HOURS + hour,
  });
}
