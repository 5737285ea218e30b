import { memo, startTransition, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { CategoryRecord, DiscountRecord, ProductRecord } from '../../../../../contracts/records.ts';
import { cartQuantities, nextShownCount, SEARCH_PAGE_SIZE } from '../../../../../rules/shop/products/productGrid.ts';
import { numberOf, text } from '../../../../../rules/values.ts';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { productDiscount } from '../../shopData/prepareProduct.ts';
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
  const quantities = useMemo(() => cartQuantities(cartItems), [cartItems]);
  const colours = useMemo(() => new Map(categories.map(({ uuid, color }) => [uuid, text(color) ?? undefined])), [categories]);
  const { box, end, shown } = useSteps(products.length, resetKey);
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
      {shown < products.length && <i className="more" key={shown} ref={end} />}
    </div>
  );
});

/** How many cards are drawn: more of them whenever the last one comes near. */
function useSteps(total: number, resetKey: string) {
  const box = useRef<HTMLDivElement>(null);
  const end = useRef<HTMLElement>(null);
  const [steps, setSteps] = useState({ resetKey, shown: SEARCH_PAGE_SIZE });
  if (steps.resetKey !== resetKey) setSteps({ resetKey, shown: SEARCH_PAGE_SIZE });
  const { shown } = steps;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another choice begins at the top
  useLayoutEffect(() => {
    box.current?.scrollTo({ top: 0 });
  }, [resetKey]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the mark behind the last card is a new one after each step
  useEffect(() => {
    if (!end.current) return;
    const watch = new IntersectionObserver(
      ([mark]) => {
        if (!mark?.isIntersecting) return;
        startTransition(() => setSteps((now) => ({ ...now, shown: nextShownCount(now.shown, total) })));
      },
      { root: box.current, rootMargin: AHEAD },
    );
    watch.observe(end.current);
    return () => watch.disconnect();
  }, [shown, total]);

  return { box, end, shown };
}
