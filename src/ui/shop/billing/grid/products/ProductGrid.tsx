import { memo, startTransition, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { CategoryRecord, DiscountRecord, ProductRecord } from '../../../../../contracts/records.ts';
import { cartQuantityByProduct, nextGridCount, SEARCH_PAGE_SIZE } from '../../../../../rules/shop/products/productGrid.ts';
import { numberOf, text } from '../../../../../rules/values.ts';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { productDiscount } from '../../shopData/shopDiscounts.ts';
import type { BillingDisplaySettings } from '../displaySettings.ts';
import { ProductCard, type ProductClick } from './ProductCard.tsx';

export interface ProductGridProps {
  readonly products: readonly ProductRecord[];
  readonly cartItems: readonly CartItem[];
  /** By uuid. */
  readonly discountMap: ReadonlyMap<string, DiscountRecord>;
  readonly categories: readonly CategoryRecord[];
  readonly onProductClick: ProductClick;
  readonly displaySettings: BillingDisplaySettings;
  /** Another one begins the grid at its top again. */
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
  const colours = useMemo(() => new Map(categories.map(({ uuid, color }) => [uuid, text(color) ?? undefined])), [categories]);
  const { box, end, shown, isWhole } = useSteps(products.length, resetKey);
  if (products.length === 0) return <EmptyState className="no-products" title={t('billing.noProducts')} />;
  return (
    <div className="product-grid" ref={box}>
      {products.slice(0, shown).map((product) => (
        <ProductCard
          key={String(product.serverId)}
          product={product}
          discount={productDiscount(product, discountMap)}
          categoryColour={colours.get(product.categoryUUId)}
          cartQuantity={quantities.get(numberOf(product.serverId)) ?? 0}
          onProductClick={onProductClick}
          displaySettings={displaySettings}
        />
      ))}
      {isWhole && shown < products.length && <i className="more" key={shown} ref={end} />}
    </div>
  );
});

/**
 * How many cards are drawn: more of them whenever the last one comes near. They come a few at a time, each with a picture of its own, since
 * 120 at once would hold up a letter, a scan or the hand that scrolls.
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
    startTransition(() => setSteps((now) => ({ ...now, shown: Math.min(now.shown + CARDS_A_PICTURE, now.wanted) })));
  }, [isWhole, shown, resetKey]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark behind the last card is a new one after each step
  useEffect(() => {
    if (!end.current) return;
    const watch = new IntersectionObserver(
      ([mark]) => {
        if (mark?.isIntersecting) setSteps((now) => ({ ...now, wanted: nextGridCount(now.wanted, total) }));
      },
      { root: box.current, rootMargin: AHEAD },
    );
    watch.observe(end.current);
    return () => watch.disconnect();
  }, [isWhole, shown, total]);

  return { box, end, shown, isWhole };
}
