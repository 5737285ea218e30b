// The list of all shifts of the business. The server sends them all at once, so filters, pages and the export need no further request.

import type { ListedShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { shiftNetSales } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { csvFile } from '../../../base/csvFile.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import type { Shop } from '../../../base/shop.ts';
import { nextSort } from '../../../base/sorting.ts';
import { toCsv } from '../../../base/toCsv.ts';
import type { Translate } from '../../../locales/translate.ts';
import { isClosed, NO_FILTERS, type ShiftFilters, type ShiftSort, type ShiftSortKey, shownShifts } from './shiftRows.ts';

export interface ShiftListView {
  /** Null until they are loaded. Null without `isLoading` means that they could not be read. */
  readonly shifts: readonly ListedShift[] | null;
  readonly isLoading: boolean;
  readonly employees: readonly string[];
  /** Why the shifts could not be read. */
  readonly problem: Said | null;
  readonly filters: ShiftFilters;
  readonly sort: ShiftSort | null;
  /** From 1. */
  readonly page: number;
  readonly pageSize: number;
  /** How many shifts the last export holds. */
  readonly exported: { readonly count: number } | null;
}

export interface ShiftListDeps extends Pick<Shop, 'calls' | 'dates' | 'log'> {
  readonly saveFile: (file: ServerFile) => void;
}

export const SHIFT_PAGE_SIZES = Object.freeze([10, 25, 50]);

export type ShiftListDesk = ReturnType<typeof createShiftListDesk>;

export function createShiftListDesk({ calls, dates, log, saveFile }: ShiftListDeps) {
  const { change, ...shown } = createView<ShiftListView>({
    shifts: null,
    isLoading: true,
    employees: [],
    problem: null,
    filters: NO_FILTERS,
    sort: null,
    page: 1,
    pageSize: SHIFT_PAGE_SIZES[0] ?? 10,
    exported: null,
  });
  const found = () => {
    const { shifts, filters, sort } = shown.view();
    return shownShifts(shifts ?? [], filters, sort, dates.isDateKeyInRange);
  };

  let asked = 0; // counts the requests: only the answer to the latest one is shown

  function load(): void {
    asked += 1;
    const question = asked;
    const show = (part: Partial<ShiftListView>) => question === asked && change({ ...part, isLoading: false });
    change({ isLoading: true, problem: null });
    calls.shifts.listShifts().then(
      (shifts) => show({ shifts }),
      (error: unknown) => show({ problem: saidBy(error, 'shift.failedLoadShifts') }),
    );
  }

  return Object.freeze({
    ...shown,
    load,
    open() {
      load();
      calls.staff.listEmployees().then(
        (employees) => change({ employees: [...new Set(employees.map(({ name }) => name).filter((name) => name !== ''))] }),
        (error: unknown) => log('shifts.noEmployees', { error: String(error) }),
      );
      return () => undefined;
    },
    found,
    filter: (part: Partial<ShiftFilters>) => change({ filters: { ...shown.view().filters, ...part }, page: 1 }),
    reset: () => change({ filters: NO_FILTERS, page: 1 }),
    sortBy: (by: ShiftSortKey) => change({ sort: nextSort(shown.view().sort, by) }),
    turnTo: (page: number) => change({ page }),
    setPageSize: (pageSize: number) => change({ pageSize, page: 1 }),
    forgetProblem: () => change({ problem: null }),
    forgetExported: () => change({ exported: null }),
    exportAll(t: Translate, money: Pick<Shop['money'], 'toFixedMoney' | 'getMoneyDecimals'>): void {
      const shifts = found();
      if (shifts.length === 0) return;
      const csv = toCsv([HEADERS.map((key) => t(key)), ...shifts.map((shift) => cellsOf(shift, t, dates, money))]);
      saveFile(csvFile(`Shift-Report-${dates.todayKey()}.csv`, csv));
      change({ exported: { count: shifts.length } });
    },
  });
}

const HEADERS = [
  'shift.shiftNumber',
  'shift.openedByCol',
  'shift.openingTime',
  'shift.closingTime',
  'shift.expectedCash',
  'shift.actualCash',
  'shift.difference',
  'shift.grossSales',
  'shift.netSales',
  'columns.status',
] as const;

function cellsOf(
  shift: ListedShift,
  t: Translate,
  { formatDateTimeText }: Pick<Shop['dates'], 'formatDateTimeText'>,
  { toFixedMoney, getMoneyDecimals }: Pick<Shop['money'], 'toFixedMoney' | 'getMoneyDecimals'>,
): readonly unknown[] {
  const { figures, openedAt, closedAt } = shift;
  return [
    shift.shiftNumber,
    shift.openedBy,
    openedAt && formatDateTimeText(openedAt),
    closedAt && formatDateTimeText(closedAt),
    toFixedMoney(figures.totalExpectedCashAmount),
    toFixedMoney(shift.cashOnEnd),
    toFixedMoney(shift.difference),
    toFixedMoney(figures.totalGrossSale),
    toFixedMoney(shiftNetSales(figures, getMoneyDecimals())),
    t(isClosed(shift) ? 'shift.closed' : 'shift.open'),
  ];
}
