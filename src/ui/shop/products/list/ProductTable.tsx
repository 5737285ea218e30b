import { EllipsisVertical, Pencil, Trash2 } from 'lucide-react';
import { useCallback, useMemo, useState, useSyncExternalStore } from 'react';
import { StockStatus, stockStatusOf } from '../../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { shownLocalName } from '../../../../rules/shop/products/productTexts.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { EmptyList } from '../../../frame/pages/EmptyList.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Hue } from '../../../kit/choices/SearchList.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { EndOfRows } from '../../../kit/data/EndOfRows.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import type { MenuAction } from '../../../kit/over/MenuList.tsx';
import { SharedMenu } from '../../../kit/over/SharedMenu.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { ProductSwatch } from '../ProductSwatch.tsx';
import type { ProductListDesk, ProductListView } from './productListDesk.ts';
import { useFirstInSight } from './useFirstInSight.tsx';

export interface ProductTableProps {
  readonly view: ProductListView;
  readonly desk: ProductListDesk;
  /** Both must stay the same functions between renders, or all rows render again. */
  readonly onOpen: (product: Product) => void;
  readonly onEdit: (product: Product) => void;
}

interface Pressed {
  readonly key: HTMLElement;
  readonly product: Product;
}

const NONE: readonly Product[] = [];
const DASH = '—';
const NO_COLOUR = '#adb5bd';
const LOW_WITHOUT_A_LEVEL = 5;

const STOCK_LOOK = {
  [StockStatus.OUT]: { kind: 'danger', look: 'bad', key: 'catalog.outOfStock' },
  [StockStatus.LOW]: { kind: 'warning', look: 'warn', key: 'catalog.lowStock' },
  [StockStatus.IN_STOCK]: { kind: 'success', look: 'good', key: 'catalog.inStock' },
} as const;

export function ProductTable({ view, desk, onOpen, onEdit }: ProductTableProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const [pressed, setPressed] = useState<Pressed | null>(null);
  const [isMenuOpen, setMenuOpen] = useState(false);
  const openMenu = useCallback((next: Pressed) => {
    setPressed(next);
    setMenuOpen(true);
  }, []);
  const [mayEdit, mayDelete] = [hasPermission('ACCESS_PRODUCT_EDIT'), hasPermission('ACCESS_PRODUCT_DELETE')];
  const columns = useColumns(desk, mayEdit || mayDelete ? openMenu : null);
  const open = useMemo(() => ({ head: t('columns.action'), text: t('catalog.view'), onOpen }), [t, onOpen]);
  const { isLoading, isLoadingMore, hasMore, totalRecords } = view;
  const rows = useFirstInSight(view.rows);
  const hasFailed = rows === null && !isLoading;
  const isNarrowed = view.sought !== '' || view.categoryId !== '';
  const actions: readonly MenuAction[] = pressed
    ? [
        ...(mayEdit ? [{ text: t('common.edit'), icon: <Pencil />, onChoose: () => onEdit(pressed.product) }] : []),
        ...(mayDelete
          ? [{ text: t('common.delete'), icon: <Trash2 />, danger: true, onChoose: () => desk.askDelete(pressed.product) }]
          : []),
      ]
    : [];
  return (
    <>
      <DataTable
        label={t('catalog.products')}
        columns={columns}
        rows={hasFailed ? NONE : rows}
        keyOf={recordKeyOf}
        loading={isLoading}
        open={open}
        empty={
          <EmptyList
            none={t(isNarrowed ? 'catalog.noMatch' : 'catalog.noProductsYet')}
            failed={hasFailed && t('catalog.failedLoadProducts')}
            onRetry={desk.load}
          />
        }
        end={
          rows === view.rows && (
            <EndOfRows rows={rows} onSeen={hasMore ? desk.loadMore : undefined}>
              {isLoadingMore
                ? t('catalog.loadingMoreProducts')
                : !hasMore && t('catalog.allProductsLoaded', { count: totalRecords })}
            </EndOfRows>
          )
        }
      />
      {pressed && (
        <SharedMenu at={pressed.key} open={isMenuOpen} groups={[actions]} align="end" onClose={() => setMenuOpen(false)} />
      )}
    </>
  );
}

type Press = (pressed: Pressed) => void;

/** The cells look up their categories themselves: if the columns changed when those load, every row would be rendered twice. */
function useColumns(desk: ProductListDesk, onMore: Press | null): readonly Column<Product>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const seesCost = useAuth().hasPermission('ACCESS_PRODUCT_COST_VIEW');
  return useMemo(() => {
    const more = (press: Press): Column<Product> => ({
      id: 'more',
      head: <span className="tx">{t('columns.actions')}</span>,
      cell: (product) => (
        <Button
          kind="text"
          size="row"
          aria-haspopup="menu"
          aria-label={`${t('columns.actions')}: ${product.title}`}
          onClick={({ currentTarget }) => press({ key: currentTarget, product })}
        >
          <EllipsisVertical />
        </Button>
      ),
    });
    return [
      placeColumn(),
      { id: 'product', head: t('columns.product'), fills: true, cell: (product) => <ProductCell product={product} /> },
      { id: 'category', head: t('columns.category'), cell: ({ categoryUUId }) => <Category desk={desk} uuid={categoryUUId} /> },
      {
        id: 'price',
        head: t(seesCost ? 'columns.priceSellBuy' : 'billing.price'),
        end: true,
        cell: ({ sellingPrice, purchasePrice }) => (
          <>
            <b>
              <Money amount={formatMoney(sellingPrice)} />
            </b>
            {seesCost && (
              <small>
                <MoneyText
                  text={t('catalog.buyPrice', { price: formatMoney(purchasePrice) })}
                  amount={formatMoney(purchasePrice)}
                />
              </small>
            )}
          </>
        ),
      },
      { id: 'stock', head: t('columns.stock'), end: true, cell: (product) => <Stock product={product} /> },
      ...(onMore ? [more(onMore)] : []),
    ];
  }, [t, formatMoney, seesCost, desk, onMore]);
}

function ProductCell({ product }: { readonly product: Product }) {
  const { t } = useLanguage();
  const codes = [
    [t('catalog.sku'), product.skuCode],
    [t('catalog.bar'), product.barCode],
  ].filter(([, code]) => code !== '');
  const localName = shownLocalName(product);
  return (
    <span className="product">
      <ProductSwatch product={product} />
      <span className="cut">
        <b dir="auto">{product.title}</b>
        {localName && (
          <span className="muted" dir="auto">
            {localName}
          </span>
        )}
        <small>
          {codes.map(([name, code]) => (
            <span key={name}>
              {name}: <span className="num">{code}</span>
            </span>
          ))}
        </small>
      </span>
    </span>
  );
}

function Category({ desk, uuid }: { readonly desk: ProductListDesk; readonly uuid: string | null }) {
  const category = useSyncExternalStore(desk.subscribe, () => desk.categoryOf(uuid));
  if (!category) return DASH;
  return (
    <span className="productCategory" dir="auto">
      <Hue color={category.color ?? NO_COLOUR} />
      {category.name}
    </span>
  );
}

function Stock({ product }: { readonly product: Product }) {
  const { t } = useLanguage();
  const level = product.lowStockReminder || LOW_WITHOUT_A_LEVEL;
  const status = stockStatusOf({ ...product, lowStockReminder: level });
  if (status === StockStatus.NOT_TRACKED) return <Badge kind="muted">{t('catalog.noTrack')}</Badge>;
  const { kind, look, key } = STOCK_LOOK[status];
  return (
    <>
      <b className={`num ${look}`}>{product.stockInHand ?? 0}</b>
      <small>
        <Badge kind={kind}>{t(key)}</Badge>
      </small>
    </>
  );
}
