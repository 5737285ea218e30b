import { type ReactNode, useMemo, useState } from 'react';
import type { StaffDetailedReply } from '../../../../rules/shop/reports/staffReport.ts';
import { formatQuantity } from '../../../base/numbers/digits.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { EndOfRows } from '../../../kit/data/EndOfRows.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { staffReportText } from '../../../locales/features/staffReport.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { STAFF_REPORT_COLUMNS, type StaffReportRow, staffReportRows } from './staffReport.ts';

const DRAWN_AT_ONCE = 60; // rows; a quarter of a year with many employees would take a second to draw

const keyOf = ({ key }: StaffReportRow) => key;
const isTotal = ({ kind }: StaffReportRow) => kind === 'employeeTotal';

export interface StaffTableProps {
  /** Null until the first answer has come. */
  readonly reply: StaffDetailedReply | null;
  readonly loading: boolean;
}

export function StaffTable({ reply, loading }: StaffTableProps) {
  const { t } = useLanguage();
  const all = useMemo(() => (reply ? staffReportRows(reply) : null), [reply]);
  const [drawn, setDrawn] = useState(DRAWN_AT_ONCE);
  const rows = useMemo(() => all?.filter(({ kind }) => kind !== 'grandTotal').slice(0, drawn) ?? null, [all, drawn]);
  const columns = useColumns(reply, all?.at(-1));
  return (
    <DataTable
      label={staffReportText(t, 'title')}
      columns={columns}
      rows={rows}
      keyOf={keyOf}
      isSum={isTotal}
      loading={loading}
      end={rows?.length === drawn && <EndOfRows rows={rows} onSeen={() => setDrawn(drawn + DRAWN_AT_ONCE)} />}
      wide
    />
  );
}

function useColumns(reply: StaffDetailedReply | null, grandTotal: StaffReportRow | undefined): readonly Column<StaffReportRow>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatShortDate } = useDates();
  return useMemo(() => {
    const total = staffReportText(t, 'total');
    const money = (amount: number) => <Money amount={formatMoney(amount)} />;
    const figure = (id: string, head: string, cell: (row: StaffReportRow) => ReactNode): Column<StaffReportRow> => ({
      id,
      head,
      end: true,
      cell,
      ...(grandTotal && { total: cell(grandTotal) }),
    });
    return [
      {
        id: 'employee',
        head: staffReportText(t, 'employee'),
        bold: true,
        pinnedAt: 0,
        cell: ({ employeeName }) => <span dir="auto">{employeeName}</span>,
        ...(grandTotal && { total: staffReportText(t, 'allStaff') }),
      },
      {
        id: 'date',
        head: staffReportText(t, 'date'),
        cell: ({ date }) => (date === null ? total : formatShortDate(date)),
        ...(grandTotal && { total }),
      },
      ...STAFF_REPORT_COLUMNS.map(({ field, text, as }) =>
        figure(field, staffReportText(t, text), ({ figures }) => {
          const value = figures[field] ?? 0;
          return as === 'money' ? money(value) : formatQuantity(value);
        }),
      ),
      ...(reply?.paymentTypes ?? []).map((type) =>
        figure(`paid-${type.id}`, type.name, ({ figures }) => money(figures.payments[type.id] ?? 0)),
      ),
    ];
  }, [t, formatMoney, formatShortDate, reply, grandTotal]);
}
