import type { Option } from '../../../kit/choices/lists/searchList.ts';
import { SearchableSelect } from '../../../kit/choices/SearchableSelect.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ReportParams } from '../frame/reportDesk.ts';

export interface CustomerFilterProps {
  readonly options: readonly Option[];
  /** The parameters with which the report is asked for now. */
  readonly asked: ReportParams;
  /** Empty for all. */
  readonly onChange: (customerId: string) => void;
  /** The report is about another business, whose customers are not known here. */
  readonly ofOtherShop?: boolean;
}

export function CustomerFilter({ options, asked, onChange, ofOtherShop = false }: CustomerFilterProps) {
  const { t } = useLanguage();
  return (
    <SearchableSelect
      label={t('columns.customer')}
      placeholder={t(ofOtherShop ? 'reports.bizCustomerCurrentOnly' : 'reports.searchCustomer')}
      searchPlaceholder={t('reports.searchCustomer')}
      clearLabel={t('reports.all')}
      nothingFound={t('reports.noCustomersFound')}
      options={options}
      value={String(asked.customerId ?? '')}
      onChange={onChange}
      disabled={ofOtherShop}
    />
  );
}
