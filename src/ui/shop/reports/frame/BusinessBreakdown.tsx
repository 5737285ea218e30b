import { useMemo } from 'react';
import { recordsOf, text } from '../../../../rules/values.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { hasSeveralCurrencies, moneyOf } from './answerMoney.ts';
import { isMultiBusinessReply } from './businessChoice.ts';
import { reportColumn } from './ReportTable.tsx';
import type { ReportColumn } from './reportColumn.ts';
import { partOf, type ReportRow } from './reportDesk.ts';

export interface BusinessBreakdownProps {
  /** What the answer holds beside its rows. */
  readonly extra: ReportRow;
  /** Those that the answer's totals have are shown. */
  readonly columns: readonly ReportColumn[];
}

/** The same figures, a row a business. */
export function BusinessBreakdown({ extra, columns }: BusinessBreakdownProps) {
  const { t } = useLanguage();
  const rows = useMemo(() => recordsOf(extra.byBusiness), [extra]);
  const shown = useColumns(extra, rows, columns);
  if (!isMultiBusinessReply(extra)) return null;
  const { skipped } = partOf(extra, 'businessFilter');
  const left = Array.isArray(skipped) ? skipped.length : 0;
  return (
    <Sheet flush title={t('reports.bizByBusiness')} note={t('reports.bizCountBusinesses', { count: rows.length })}>
      {hasSeveralCurrencies(extra) && <p className="left-out">{t('reports.bizCurrencies')}</p>}
      {left > 0 && <p className="left-out">{t('reports.bizSkipped', { count: left })}</p>}
      <DataTable
        label={t('reports.bizByBusiness')}
        columns={shown}
        rows={rows}
        keyOf={(row) => String(row.businessId)}
        wide={shown.length > 10}
      />
    </Sheet>
  );
}

function useColumns(
  extra: ReportRow,
  rows: readonly ReportRow[],
  columns: readonly ReportColumn[],
): readonly Column<ReportRow>[] {
  const { t } = useLanguage();
  const money = useMoney();
  return useMemo(() => {
    const total = partOf(extra, 'byBusinessTotal');
    const hasTotal = Object.keys(total).length > 0 && !hasSeveralCurrencies(extra);
    const model = hasTotal ? total : (rows[0] ?? {});
    const figures = columns
      .filter(({ key }) => Object.hasOwn(model, key))
      .map((column) => reportColumn(column, t, (amount, row) => moneyOf(money, row).formatMoney(amount), true))
      .map((column) => ({ ...column, ...(hasTotal && { total: column.cell(total, 0) }) }));
    const name: Column<ReportRow> = {
      id: 'business',
      head: t('reports.bizLabel'),
      bold: true,
      pinnedAt: 0,
      cell: ({ businessName, businessId }) => <span dir="auto">{text(businessName) ?? String(businessId)}</span>,
      ...(hasTotal && { total: t('reports.bizTotal') }),
    };
    return [name, ...figures];
  }, [extra, rows, columns, t, money]);
}
