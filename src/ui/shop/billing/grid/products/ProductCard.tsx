import { type MouseEvent, memo } from 'react';
import type { Discount } from '../../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { shownLocalName } from '../../../../../rules/shop/products/productTexts.ts';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { ProductCard as Card } from '../../../../kit/sell/ProductCard.tsx';
import { StockBadge } from '../../../../kit/sell/StockBadge.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { BillingDisplaySettings } from '../displaySettings.ts';
import { cardPhotoOf } from './cardPhoto.ts';
import { cardStockOf } from './cardStock.ts';

export type ProductClick = (product: Product, event: MouseEvent<HTMLButtonElement>) => void;

export interface ProductCardProps {
  readonly product: Product;
  /** The product's own discount. */
  readonly discount: Discount | null;
  readonly categoryColor: string | undefined;
  /** How many of it are on the bill. */
  readonly cartQuantity: number;
  /** The same for all cards, and for as long as they show. */
  readonly onProductClick: ProductClick;
  readonly displaySettings: BillingDisplaySettings;
}

const NO_COLOUR = '#ccc';
const LETTERS = 2; // in a shape, as many as one reads at a glance

/** Drawn again only when its own props change, so that a tap on one card doesn't draw all others. */
export const ProductCard = memo(function ProductCard({
  product,
  discount,
  categoryColor,
  cartQuantity,
  onProductClick,
  displaySettings,
}: ProductCardProps) {
  const { t, dir } = useLanguage();
  const { money, stock } = useShop();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const { showProductImage, cardSize, showPriceOnCard, showStockOnCard, showBarcodeOnCard } = displaySettings;
  const left = showStockOnCard ? cardStockOf(product, stock.unsentStockOut.shownStockOf) : null;
  const name = product.title;
  const code = showBarcodeOnCard && (product.barCode || product.skuCode);
  return (
    <Card
      id={String(product.serverId)}
      onPress={(_, event) => onProductClick(product, event)}
      name={name}
      localName={shownLocalName(product)}
      photo={cardPhotoOf(product)}
      shape={product.shape}
      colour={product.color ?? NO_COLOUR}
      letters={[...name].slice(0, LETTERS).join('')}
      categoryColour={categoryColor}
      price={showPriceOnCard ? money.formatMoney(product.sellingPrice) : undefined}
      stock={left !== null && <StockBadge left={left} text={`${t('columns.stock')}: ${isolate(String(left))}`} />}
      code={code || undefined}
      discount={discount ? `${discount.value}%` : undefined}
      inCart={cartQuantity > 0 ? String(cartQuantity) : undefined}
      size={cardSize}
      withPicture={showProductImage}
    />
  );
});
