import { useMemo } from 'react';
import type { CustomerImportRow } from '../../../../rules/shop/customers/importRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ImportView } from './importDesk.ts';
import { type ImportFilter, importRowCounts, importRowProblemText, rowsInFilter } from './importRows.ts';

interface PreviewStepProps {
  readonly view: ImportView;
  readonly onFilter: (filter: ImportFilter) => void;
}

const IMPORT_STATUS_STYLE = {
  ok: { kind: 'success', key: 'customerImport.status.ok' },
  exists: { kind: 'warning', key: 'customerImport.status.exists' },
  error: { kind: 'danger', key: 'customerImport.status.error' },
} as const;

const statusOf = ({ status }: CustomerImportRow) =>
  IMPORT_STATUS_STYLE[status === 'ok' || status === 'exists' ? status : 'error'];
const keyOf = ({ rowNo }: CustomerImportRow) => String(rowNo);

function phoneOf({ phone, phoneCode, mobileNumber }: CustomerImportRow): string {
  return phoneCode && mobileNumber ? `+${phoneCode} ${mobileNumber}` : phone.trim() || '—';
}

/** Shows what would become of each row, before anything is saved. */
export function PreviewStep({ view: { fileName, preview, filter }, onFilter }: PreviewStepProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { rows, decimals } = preview;
  const counts = importRowCounts(rows);
  const shown = useMemo(() => rowsInFilter(rows, filter), [rows, filter]);
  const columns = useMemo((): readonly Column<CustomerImportRow>[] => {
    const marked = (row: CustomerImportRow, field: string) =>
      row.field === field && row.status !== 'exists' ? 'bad' : undefined;
    return [
      { id: 'row', head: t('customerImport.colRow'), cell: ({ rowNo }) => String(rowNo) },
      {
        id: 'name',
        head: t('customerImport.colName'),
        bold: true,
        cell: (row) => (
          <span dir="auto" className={marked(row, 'name')}>
            {row.name.trim() || '—'}
          </span>
        ),
      },
      {
        id: 'phone',
        head: t('customerImport.colPhone'),
        cell: (row) => (
          <span dir="ltr" className={marked(row, 'phone')}>
            {phoneOf(row)}
          </span>
        ),
      },
      {
        id: 'email',
        head: t('customerImport.colEmail'),
        cell: (row) => (
          <span dir="ltr" className={marked(row, 'email')}>
            {row.email}
          </span>
        ),
      },
      {
        id: 'credit',
        head: t('customerImport.colCredit'),
        end: true,
        cell: (row) =>
          (row.openingCredit ?? 0) > 0 && (
            <Money className={marked(row, 'openingCredit')} amount={formatMoney(row.openingCredit, decimals)} />
          ),
      },
      {
        id: 'status',
        head: t('customerImport.colStatus'),
        cell: (row) => {
          const { kind, key } = statusOf(row);
          return (
            <>
              <Badge kind={kind}>{t(key)}</Badge>
              {row.status !== 'ok' && <small>{importRowProblemText(row, decimals, t)}</small>}
            </>
          );
        },
      },
    ];
  }, [t, formatMoney, decimals]);

  return (
    <>
      <div className="what">
        <b dir="auto">{fileName}</b>
        <SegmentedChoice
          label={t('customerImport.colStatus')}
          value={filter}
          onChange={onFilter}
          options={[
            { value: 'all', text: t('customerImport.filterAll', { count: counts.total }) },
            { value: 'ok', text: t('customerImport.filterOk', { count: counts.ok }) },
            { value: 'problems', text: t('customerImport.filterProblems', { count: counts.error + counts.exists }) },
          ]}
        />
      </div>
      <p className="muted">{t('customerImport.previewSummary', counts)}</p>
      <DataTable
        label={fileName}
        columns={columns}
        rows={shown}
        keyOf={keyOf}
        empty={<EmptyState compact title={t('customerImport.noRowsHere')} />}
      />
    </>
  );
}
