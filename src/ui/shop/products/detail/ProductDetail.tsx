import { Pencil, Trash2 } from 'lucide-react';
import { type ReactNode, useMemo } from 'react';
import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import { type Product, readProduct } from '../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Page } from '../../../frame/pages/Page.tsx';
import { RecordFrame } from '../../../frame/pages/RecordFrame.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { DeleteProductDialog } from '../DeleteProductDialog.tsx';
import { AdjustPanel } from './AdjustPanel.tsx';
import { createAdjustDesk } from './adjustDesk.ts';
import { ItemHead } from './ItemHead.tsx';
import { ItemHistory } from './ItemHistory.tsx';
import { createItemDesk } from './itemDesk.ts';
import { itemFactsOf } from './itemFacts.ts';
import { StockPanel } from './StockPanel.tsx';
import './productDetail.css';

export interface ProductDetailProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `product` is the row that was pressed. When a user returns to this page, there is only `productId`. */
  readonly screenData: ScreenData<'productDetail'>;
}

/** One product: its price, its stock, and what happened to it. */
export default function ProductDetail({ onNavigate, onLogout, screenData }: ProductDetailProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { hasPermission } = useAuth();
  const { product: opened, productId: serverId } = screenData;
  const [desk, view] = useDesk(() => createItemDesk({ ...shop, opened: opened ?? readProduct({ serverId }) }));
  const { product, problem, isDeleting, deleteProblem } = view;
  const say = useSaid();
  const toList = () => onNavigate(ScreenId.PRODUCTS);
  const remove = async () => {
    if (await desk.remove()) toList();
  };

  return (
    <AdminLayout
      currentScreen={ScreenId.PRODUCT_DETAIL}
      onNavigate={onNavigate}
      onLogout={onLogout}
      back={{ text: t('common.back'), onBack: toList }}
      title={product ? <ItemTitle product={product} /> : t('catalog.productDetail')}
      actions={
        product && (
          <>
            {hasPermission('ACCESS_PRODUCT_EDIT') && (
              <Button
                kind="outline"
                size="form"
                disabled={isDeleting}
                onClick={() => onNavigate(ScreenId.PRODUCT_FORM, { product })}
              >
                <Pencil />
                {t('common.edit')}
              </Button>
            )}
            {hasPermission('ACCESS_PRODUCT_DELETE') && (
              <Button kind="outline" size="form" danger disabled={isDeleting} onClick={desk.askDelete}>
                <Trash2 />
                {t('common.delete')}
              </Button>
            )}
          </>
        )
      }
    >
      {product ? (
        <Item
          product={product}
          desk={desk}
          view={view}
          alert={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
          onTrack={() => onNavigate(ScreenId.PRODUCT_FORM, { product, turnOnTracking: true })}
        />
      ) : (
        <Page>
          {problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
          {view.isLoading && (
            <Sheet>
              <DetailSkeleton rows={8} />
            </Sheet>
          )}
        </Page>
      )}
      <DeleteProductDialog
        open={view.asksDelete}
        isDeleting={isDeleting}
        problem={deleteProblem && say(deleteProblem)}
        onDelete={() => void remove()}
        onClose={desk.keep}
      >
        <b>
          <bdi>{product?.title}</bdi>
        </b>
        <br />
        {t('itemDetail.deleteMessage')}
      </DeleteProductDialog>
    </AdminLayout>
  );
}

function ItemTitle({ product: { title, categoryName } }: { readonly product: Product }) {
  return (
    <span className="itemTitle">
      <bdi>{title}</bdi>
      <small>
        <bdi>{categoryName}</bdi>
      </small>
    </span>
  );
}

interface ItemProps {
  readonly product: Product;
  readonly desk: ReturnType<typeof createItemDesk>;
  readonly view: ReturnType<ReturnType<typeof createItemDesk>['view']>;
  readonly alert: ReactNode;
  readonly onTrack: () => void;
}

function Item({ product, desk, view, alert, onTrack }: ItemProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { hasPermission } = useAuth();
  const [adjust, adjustView] = useDesk(() => createAdjustDesk({ ...shop, item: desk }));
  const byWeight = isSoldByWeight(product);
  const seesCost = hasPermission('ACCESS_PRODUCT_COST_VIEW');
  const cost = seesCost ? Math.max(0, product.purchasePrice) : 0;
  const { saved } = adjustView;
  const toast = useMemo(() => saved && { type: 'success' as const, message: t(saved.key) }, [saved, t]);
  return (
    <>
      <RecordFrame
        sums={
          <StockPanel
            product={product}
            byWeight={byWeight}
            seesCost={seesCost}
            onAdjust={hasPermission('ACCESS_PRODUCT_EDIT') ? adjust.start : null}
            onTrack={onTrack}
          />
        }
      >
        {alert}
        <ItemHead product={product} cost={cost} />
        <ItemHistory desk={desk} view={view} byWeight={byWeight} cost={cost} />
        <Sheet>
          <details className="itemFacts">
            <summary>{t('itemDetail.moreDetails')}</summary>
            <KeyValueList facts={itemFactsOf(product, { ...shop, t })} />
          </details>
        </Sheet>
      </RecordFrame>
      <AdjustPanel product={product} byWeight={byWeight} today={desk.today} desk={adjust} view={adjustView} />
      <ControlledToast toast={toast} onClose={adjust.forgetSaved} />
    </>
  );
}
