import { Plus, Star } from 'lucide-react';
import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { ToolbarListSkeleton } from '../../../kit/skeletons/ToolbarListSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { favouriteKeyOf } from '../favourites.ts';
import { AddFavouriteDialog } from './AddFavouriteDialog.tsx';
import { FavouriteTile } from './FavouriteTile.tsx';
import { createSalesPagesDesk } from './salesPagesDesk.ts';
import './salesPages.css';

export interface SalesPagesScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** Arranges the products with which the billing screen begins. */
export default function SalesPagesScreen({ onNavigate, onLogout }: SalesPagesScreenProps) {
  const { t, lang } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const { showToast } = useToast();
  const mayEdit = useAuth().hasPermission('ACCESS_PRODUCT_EDIT');
  const [desk, view] = useDesk(() => createSalesPagesDesk({ ...shop, compare: new Intl.Collator(lang).compare }));
  const [isAdding, setAdding] = useState(false);
  const { products, problem, picked } = view;
  const tiles = desk.tiles();
  const moving = tiles.find((product) => favouriteKeyOf(product) === picked);

  const finish = () => {
    if (mayEdit && desk.keep()) showToast('success', t('webParity.salesPageSaved'));
    onNavigate(ScreenId.PRODUCTS);
  };
  return (
    <AdminLayout
      currentScreen={ScreenId.SALES_PAGES}
      title={t('webParity.salesPages')}
      actions={
        <>
          {mayEdit && (
            <Button size="form" disabled={products === null} onClick={() => setAdding(true)}>
              <Plus />
              {t('webParity.addToFavourites')}
            </Button>
          )}
          <Button kind="next" size="form" onClick={finish}>
            {t('webParity.done')}
          </Button>
        </>
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Page>
        {!mayEdit && <ErrorAlert kind="info">{t('common.readOnlyNoPermission')}</ErrorAlert>}
        {problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
        <div className="salesPages">
          <header>
            <h2>
              <Star />
              {t('webParity.pageFavourites')}
            </h2>
            <p aria-live="polite">
              {moving ? t('webParity.salesPageMoving', { name: moving.title }) : mayEdit && t('webParity.salesPageHint')}
            </p>
            <small>{t('webParity.salesPageLocal')}</small>
          </header>
          {products === null && <ToolbarListSkeleton count={8} showToolbar={false} />}
          {products !== null && tiles.length === 0 && (
            <EmptyState icon={<Star />} title={t(mayEdit ? 'webParity.salesPageEmpty' : 'webParity.favouritesEmpty')} />
          )}
          {tiles.length > 0 && (
            <ol className={moving && 'moving'}>
              {tiles.map((product, at) => (
                <FavouriteTile
                  key={favouriteKeyOf(product)}
                  product={product}
                  isPicked={product === moving}
                  isFirst={at === 0}
                  isLast={at === tiles.length - 1}
                  desk={mayEdit ? desk : null}
                />
              ))}
            </ol>
          )}
        </div>
      </Page>
      {isAdding && <AddFavouriteDialog desk={desk} onClose={() => setAdding(false)} />}
    </AdminLayout>
  );
}
