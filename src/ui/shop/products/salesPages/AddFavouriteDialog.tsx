import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { SearchList } from '../../../kit/choices/SearchList.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { favouriteKeyOf } from '../favourites.ts';
import type { SalesPagesDesk } from './salesPagesDesk.ts';

export interface AddFavouriteDialogProps {
  readonly desk: SalesPagesDesk;
  readonly onClose: () => void;
}

export function AddFavouriteDialog({ desk, onClose }: AddFavouriteDialogProps) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const rowOf = (product: Product) => ({
    value: favouriteKeyOf(product),
    label: `${product.title} · ${formatMoneyGrouped(product.sellingPrice)}`,
    ...(product.color !== null && { color: product.color }),
    product,
  });
  return (
    <Dialog open title={t('webParity.addToFavourites')} className="addFavourite" onClose={onClose}>
      <SearchList
        find={(search) => desk.candidates(search).map(rowOf)}
        chosen=""
        typed={desk.view().search}
        onType={desk.type}
        searchPlaceholder={t('webParity.searchItems')}
        nothingFound={t('webParity.nothingToAdd')}
        onChoose={({ product }) => {
          desk.add(product);
          onClose();
        }}
      />
    </Dialog>
  );
}
