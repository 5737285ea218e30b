import { useMemo } from 'react';
import { figuresIn, rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { formatQuantity } from '../../../base/numbers/digits.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import type { ShopCalls } from '../../../base/shop.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { SearchableSelect } from '../../../kit/choices/SearchableSelect.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { BusinessChoice } from '../frame/businessChoice.ts';
import { DASH } from '../frame/FigureCell.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { useListed } from '../frame/useListed.tsx';
import { useReport } from '../frame/useReport.tsx';
import { categoryOptions, createOutOfStockFilter, isNarrowed, OUT_OF_STOCK_TITLE_MAX } from './outOfStockFilter.ts';

const readProduct = (row: JsonRecord) => ({
  ...textsIn(row, 'productName', 'category', 'skuCode', 'barCode', 'lastSoldDate'),
  ...figuresIn(row, 'quantity'),
});
type Product = ReturnType<typeof readProduct>;

const listCategories = async ({ catalog }: ShopCalls) => categoryOptions(await catalog.listCategories());
const OPTIONS = { datesOptional: true, businessFilterKey: 'outOfStock' } as const;
const CELLS = { quantity: Left };

/** The products that are out of stock now; this report has no dates. */
export default function OutOfStock(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('OutOfStock', rowsBy(readProduct), OPTIONS);
  const { desk, businessFilter } = report;
  const [filter, { title, categoryId }] = useDesk(() => createOutOfStockFilter(desk));
  const columns = useColumns();

  const chooseBusiness = (choice: BusinessChoice) => {
    if (choice !== businessFilter.currentId) filter.leaveBusiness();
    businessFilter.setChoice(choice);
  };
  const categories = useListed(listCategories, [], 'reports.noCategories');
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
        onReset: filter.clear,
        before: (
          <>
            <SearchInput
              size="form"
              label={t('catalog.searchProducts')}
              placeholder={t('catalog.searchProducts')}
              maxLength={OUT_OF_STOCK_TITLE_MAX}
              value={title}
              onChange={(typed) => filter.narrow({ title: typed })}
              onKeyDown={({ key, nativeEvent }) => {
                if (key === 'Enter' && !nativeEvent.isComposing) void desk.search();
              }}
            />
            <SearchableSelect
              label={t('columns.category')}
              placeholder={t('catalog.allCategories')}
              clearLabel={t('catalog.allCategories')}
              options={categories}
              value={categoryId}
              onChange={(chosen) => filter.narrow({ categoryId: chosen })}
              disabled={businessFilter.isNonCurrent}
            />
          </>
        ),
      }}
      table={{
        emptyKey: isNarrowed({ title, categoryId }) ? 'reports.noOutOfStockMatch' : 'reports.noOutOfStock',
        cells: CELLS,
      }}
    />
  );
}

function useColumns(): readonly ReportColumn<Product>[] {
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

/** Below zero, more was sold than was ever counted in. */
function Left({ quantity }: Product) {
  if (quantity === null) return DASH;
  return <span className={quantity < 0 ? 'num bad' : 'num'}>{formatQuantity(quantity)}</span>;
}
