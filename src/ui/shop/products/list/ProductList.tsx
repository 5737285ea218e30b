import { Plus } from 'lucide-react';
import { useCallback, useMemo } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { CatalogStats } from '../../../base/api/catalog.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { CategorySelect } from '../CategorySelect.tsx';
import { DeleteProductDialog } from '../DeleteProductDialog.tsx';
import { ProductTable } from './ProductTable.tsx';
import { createProductListDesk } from './productListDesk.ts';
import './productList.css';

export interface ProductListProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** All products of the shop. The frame around the list is not rendered again while somebody types and rows load. */
export default function ProductList({ onNavigate, onLogout }: ProductListProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const add = hasPermission('ACCESS_PRODUCT_CREATE') ? () => onNavigate(ScreenId.PRODUCT_FORM) : null;
  return (
    <AdminLayout
      currentScreen={ScreenId.PRODUCTS}
      title={t('catalog.products')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={
        add && (
          <Button size="form" onClick={add}>
            <Plus />
            {t('catalog.addProduct')}
          </Button>
        )
      }
    >
      <Catalog onNavigate={onNavigate} />
    </AdminLayout>
  );
}

const UNKNOWN = '—';
const KEPT_LINE = '\u00a0'; // keeps the height of the line, or the table would jump when the figures come

function Catalog({ onNavigate }: Pick<ProductListProps, 'onNavigate'>) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, view] = useDesk(() => createProductListDesk(shop));
  const { stats, problem, leaving, deleted, deleteProblem, totalRecords } = view;
  const notTracked = typeof stats === 'object' ? (stats?.notTracked ?? 0) : 0;
  const say = useSaid();

  const open = useCallback(
    (product: Product) => onNavigate(ScreenId.PRODUCT_DETAIL, { product, productId: product.serverId }),
    [onNavigate],
  );
  /** A row is enough: the form reads the rest of the product itself. */
  const edit = useCallback((product: Product) => onNavigate(ScreenId.PRODUCT_FORM, { product }), [onNavigate]);
  const figure = (known: keyof CatalogStats) => (stats === 'unknown' ? UNKNOWN : stats && String(stats[known]));
  const toast = useMemo(
    () => deleted && { type: 'success' as const, message: t('catalog.productDeleted', deleted) },
    [deleted, t],
  );

  return (
    <>
      <ListFrame
        figures={
          <KeyFigures
            label={t('columns.stock')}
            figures={[
              { label: t('catalog.totalProducts'), figure: figure('total') },
              {
                label: t('catalog.inStock'),
                figure: figure('inStock'),
                tone: 'earned',
                note: notTracked > 0 ? t('catalog.notTrackedCount', { count: notTracked }) : KEPT_LINE,
              },
              { label: t('catalog.lowStock'), figure: figure('lowStock'), tone: 'waits' },
              { label: t('catalog.outOfStock'), figure: figure('outOfStock'), tone: 'owed' },
            ]}
          />
        }
        tools={
          <Toolbar
            end={
              <span className="muted">
                {view.rows &&
                  (totalRecords === 1 ? `1 ${t('catalog.productWord')}` : t('catalog.productsCount', { count: totalRecords }))}
              </span>
            }
          >
            <div className="productTools">
              <SearchInput
                label={t('catalog.searchProducts')}
                placeholder={t('catalog.searchProducts')}
                clearLabel={t('customers.clear')}
                value={view.typed}
                onChange={desk.type}
              />
              <CategorySelect
                all={t('catalog.allCategories')}
                categories={view.categories}
                value={view.categoryId}
                onChange={desk.pickCategory}
              />
            </div>
          </Toolbar>
        }
        problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
      >
        <ProductTable view={view} desk={desk} onOpen={open} onEdit={edit} />
      </ListFrame>
      <DeleteProductDialog
        open={leaving !== null}
        isDeleting={view.isDeleting}
        problem={deleteProblem && say(deleteProblem)}
        onDelete={() => void desk.remove()}
        onClose={desk.keep}
      >
        {t('catalog.confirmDelete')} <b dir="auto">{leaving?.title}</b>?
      </DeleteProductDialog>
      <ControlledToast toast={toast} onClose={desk.forgetDeleted} />
    </>
  );
}
