import type { Category } from '../../../rules/shop/products/optionRecords.ts';
import { SearchableSelect } from '../../kit/choices/SearchableSelect.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface CategorySelectProps {
  readonly categories: readonly Category[];
  /** The server's id of the category; empty for all. */
  readonly value: string;
  readonly onChange: (categoryId: string) => void;
  /** The text while no category is chosen. */
  readonly all: string;
}

/** Narrows a list of products down to one category. */
export function CategorySelect({ categories, value, onChange, all }: CategorySelectProps) {
  const { t } = useLanguage();
  return (
    <SearchableSelect
      label={all}
      placeholder={all}
      clearLabel={all}
      nothingFound={t('catalog.noCategoriesFound')}
      options={categories.map(({ serverId, name, color }) => ({
        value: String(serverId),
        label: name,
        ...(color !== null && { color }),
      }))}
      value={value}
      onChange={onChange}
    />
  );
}
