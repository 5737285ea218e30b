import { memo, startTransition, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { Category, Discount } from '../../../../../rules/shop/products/optionRecords.ts';
import { cartQuantityByProduct, nextGridCount, SEARCH_PAGE_SIZE } from '../../../../../rules/shop/products/productGrid.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { productDiscount } from '../../shopData/shopDiscounts.ts';
import type { BillingDisplaySettings } from '../displaySettings.ts';
import { ProductCard, type ProductClick } from './ProductCard.tsx';

export interface ProductGridProps {
  readonly products: readonly Product[];
  readonly cartItems: readonly CartItem[];
  /** By uuid. */
  readonly discountMap: ReadonlyMap<string, Discount>;
  readonly categories: readonly Category[];
  readonly onProductClick: ProductClick;
  readonly displaySettings: BillingDisplaySettings;
  /** When it changes, the grid begins at its top again. */
  readonly resetKey: string;
}

/** What is drawn before it comes into sight, above and below. */
const AHEAD = '600px 0px';
const FIRST_CARDS = 40; // as many as a usual window shows
const CARDS_A_PICTURE = 12;

export const ProductGrid = memo(function ProductGrid({
  products,
  cartItems,
  discountMap,
  categories,
  onProductClick,
  displaySettings,
  resetKey,
}: ProductGridProps) {
  const { t } = useLanguage();
  const quantities = useMemo(() => cartQuantityByProduct(cartItems), [cartItems]);
  const colours = useMemo(
    () => new Map<string | null, string | undefined>(categories.map(({ uuid, color }) => [uuid, color ?? undefined])),
    [categories],
  );
  if (products.length === 0) return <EmptyState className="no-products" title={t('billing.noProducts')} />;
  return <Shelves resetKey={resetKey} {...{ products, quantities, colours, discountMap, onProductClick, displaySettings }} />;
});

interface Goods extends Pick<ProductGridProps, 'products' | 'discountMap' | 'onProductClick' | 'displaySettings'> {
  readonly quantities: ReadonlyMap<number, number>;
  readonly colours: ReadonlyMap<string | null, string | undefined>;
}

/**
 * The cards stand in rows, and each row is a box of its own: for a card that comes into sight the browser lays out its row, and not the
 * thousands before it.
 */
function Shelves({ resetKey, ...goods }: Goods & Pick<ProductGridProps, 'resetKey'>) {
  const total = goods.products.length;
  const { box, end, shown, isWhole } = useSteps(total, resetKey);
  const [columns, ruler] = useColumns();
  const drawn = columns === 0 ? 0 : Math.min(shown, total);
  return (
    <div className="product-grid" ref={box}>
      <i className="ruler" ref={ruler} />
      {Array.from({ length: Math.ceil(drawn / columns) || 0 }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is its place
        <Shelf key={row} {...goods} from={row * columns} to={Math.min((row + 1) * columns, drawn)} />
      ))}
      {isWhole && shown < total && <i className="more" key={shown} ref={end} />}
    </div>
  );
}

const Shelf = memo(function Shelf({
  products,
  quantities,
  colours,
  discountMap,
  onProductClick,
  displaySettings,
  from,
  to,
}: Goods & { readonly from: number; readonly to: number }) {
  return (
    <div className="shelf">
      {products.slice(from, to).map((product) => (
        <ProductCard
          key={String(product.serverId)}
          product={product}
          discount={productDiscount(product, discountMap)}
          categoryColor={colours.get(product.categoryUUId)}
          cartQuantity={quantities.get(product.serverId ?? 0) ?? 0}
          onProductClick={onProductClick}
          displaySettings={displaySettings}
        />
      ))}
    </div>
  );
});

/** How many columns fit into the window, measured on an empty row; 0 before the first layout. */
function useColumns() {
  const [columns, setColumns] = useState(0);
  const ruler = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const row = ruler.current;
    if (!row) return;
    const count = () => setColumns(getComputedStyle(row).gridTemplateColumns.split(' ').length);
    count();
    const watch = new ResizeObserver(count);
    watch.observe(row);
    return () => watch.disconnect();
  }, []);
  return [columns, ruler] as const;
}

/**
 * How many cards are drawn: more of them whenever the last one comes near. Each frame adds only a few, because 120 at once would hold up typing,
 * scans and scrolling.
 */
function useSteps(total: number, resetKey: string) {
  const box = useRef<HTMLDivElement>(null);
  const end = useRef<HTMLElement>(null);
  const first = { resetKey, wanted: SEARCH_PAGE_SIZE, shown: FIRST_CARDS };
  const [steps, setSteps] = useState(first);
  if (steps.resetKey !== resetKey) setSteps(first);
  const { wanted, shown } = steps;
  const isWhole = shown >= Math.min(wanted, total);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another choice begins at the top
  useLayoutEffect(() => {
    box.current?.scrollTo({ top: 0 });
  }, [resetKey]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the next few come once these are drawn
  useEffect(() => {
    if (isWhole) return;
    const more = () => setSteps((now) => ({ ...now, shown: Math.min(now.shown + CARDS_A_PICTURE, now.wanted) }));
    const picture = requestAnimationFrame(() => startTransition(more)); // else several steps would run before one frame
    return () => cancelAnimationFrame(picture);
  }, [isWhole, shown, resetKey]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark behind the last card is a new one after each step
  useEffect(() => {
    if (!end.current) return;
    const watch = new IntersectionObserver(
      (looks) => {
        if (looks.at(-1)?.isIntersecting) setSteps((now) => ({ ...now, wanted: nextGridCount(now.wanted, total) }));
      },
      { root: box.current, rootMargin: AHEAD },
    );
    watch.observe(end.current);
    return () => watch.disconnect();
  }, [isWhole, shown, total]);

  return { box, end, shown, isWhole };
}
