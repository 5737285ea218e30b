import { useMemo, useState } from 'react';
import { numberOf } from '../../../../rules/values.ts';
import { formatQuantity } from '../../../base/numbers/digits.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import { SearchableSelect } from '../../../kit/choices/SearchableSelect.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { OUT_OF_STOCK_TITLE_MAX, outOfStockQuery } from '../../products/outOfStock.ts';
import type { BusinessChoice } from '../frame/businessChoice.ts';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import type { ReportRow } from '../frame/reportDesk.ts';
import { useReport } from '../frame/useReport.tsx';
import { useCategoryOptions } from './useCategoryOptions.tsx';

const OPTIONS = { datesOptional: true, businessFilterKey: 'outOfStock' } as const;
const NO_FILTER = { title: '', categoryId: '' };
const CELLS = { quantity: Left };

/** What there is none left of, now: it has no days to choose. */
export default function OutOfStock(props: ReportScreenProps) {
  const { t } = useLanguage();
  const [filter, setFilter] = useState(NO_FILTER);
  const report = useReport('OutOfStock', OPTIONS);
  const { desk, businessFilter } = report;
  const columns = useColumns();

  const narrow = (change: Partial<typeof NO_FILTER>) => {
    const next = { ...filter, ...change };
    setFilter(next);
    desk.setExtraParams(outOfStockQuery(next));
  };
  const chooseBusiness = (choice: BusinessChoice) => {
    if (choice !== businessFilter.currentId) narrow({ categoryId: '' }); // before the search that this brings about
    businessFilter.setChoice(choice);
  };
  const isNarrowed = filter.title.trim() !== '' || filter.categoryId !== '';
  const categories = useCategoryOptions();
  return (
    <ReportPage
      {...props}
      title={t('reports.outOfStock')}
      report={{ ...report, businessFilter: { ...businessFilter, setChoice: chooseBusiness } }}
      columns={columns}
      keepsRows
      filters={{
        withoutDates: true,
        resetSearches: true,
        onReset: () => narrow(NO_FILTER),
        before: (
          <>
            <SearchInput
              size="form"
              label={t('catalog.searchProducts')}
              placeholder={t('catalog.searchProducts')}
              maxLength={OUT_OF_STOCK_TITLE_MAX}
              value={filter.title}
              onChange={(title) => narrow({ title })}
              onKeyDown={({ key, nativeEvent }) => {
                if (key === 'Enter' && !nativeEvent.isComposing) void desk.search();
              }}
            />
            <SearchableSelect
              label={t('columns.category')}
              placeholder={t('catalog.allCategories')}
              clearLabel={t('catalog.allCategories')}
              options={categories.map(({ value, label }) => ({ value: String(value), label }))}
              value={filter.categoryId}
              onChange={(categoryId) => narrow({ categoryId })}
              disabled={businessFilter.isNonCurrent}
            />
          </>
        ),
      }}
      table={{ emptyTitle: t(isNarrowed ? 'reports.noOutOfStockMatch' : 'reports.noOutOfStock'), cells: CELLS }}
    />
  );
}

function useColumns(): readonly ReportColumn[] {
  const { t } = useLanguage();
  const { formatDateTime } = useDates();
  return useMemo(
    () => [
      { key: 'productName', labelKey: 'columns.product' },
      { key: 'category', labelKey: 'columns.category' },
      { key: 'skuCode', labelKey: 'reports.skuCode' },
      { key: 'barCode', labelKey: 'catalog.barcode' },
      { key: 'quantity', labelKey: 'reports.currentStock', qty: true },
      {
        key: 'lastSoldDate',
        labelKey: 'reports.lastSoldDate',
        write: ({ lastSoldDate }) => (lastSoldDate ? formatDateTime(lastSoldDate) : t('reports.neverSold')),
      },
    ],
    [t, formatDateTime],
  );
}

/** Less than nothing: more was sold than anybody counted in. */
function Left({ quantity }: ReportRow) {
  if (quantity == null) return '—';
  const left = numberOf(quantity);
  return <span className={left < 0 ? 'num bad' : 'num'}>{formatQuantity(left)}</span>;
}
