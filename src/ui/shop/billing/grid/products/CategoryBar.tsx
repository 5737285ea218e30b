import { memo } from 'react';
import type { Category } from '../../../../../rules/shop/products/optionRecords.ts';
import { CategoryPills } from '../../../../kit/sell/CategoryPills.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type CategoryTab, FAVOURITES_TAB } from '../../../products/favourites.ts';

export interface CategoryBarProps {
  readonly categories: readonly Category[];
  /** Null: all products. */
  readonly selectedCategoryId: CategoryTab;
  readonly onCategorySelect: (id: CategoryTab) => void;
  readonly favouriteCount?: number;
}

/** Drawn again only when the categories change or another one is chosen. */
export const CategoryBar = memo(function CategoryBar({
  categories,
  selectedCategoryId,
  onCategorySelect,
  favouriteCount = 0,
}: CategoryBarProps) {
  const { t } = useLanguage();
  const pills = [
    ...(favouriteCount > 0 ? [{ id: FAVOURITES_TAB, text: `★ ${t('webParity.favourites')} (${favouriteCount})` }] : []),
    { id: null, text: t('billing.all') },
    ...categories.map(({ uuid, name }) => ({ id: uuid, text: name })),
  ];
  return (
    <CategoryPills label={t('columns.category')} categories={pills} chosen={selectedCategoryId} onChoose={onCategorySelect} />
  );
});
