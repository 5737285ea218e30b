// The stock at the counter. The list of products may be some minutes old, so sales made here since are subtracted. When the shop sells only
// what is in stock, the figures are loaded again before a payment.

import type { Log } from '../../../contracts/log.ts';
import { roundQuantity } from '../../../rules/rounding.ts';
import { cartQuantityByProduct } from '../../../rules/shop/products/productGrid.ts';
import type { Product } from '../../../rules/shop/products/productRecord.ts';
import {
  exceedsStock,
  type Shortfall,
  type StockedProduct,
  type StockLine,
  stockShortfall,
} from '../../../rules/shop/products/stockLimit.ts';
import type { CatalogCalls } from '../api/catalog.ts';
import type { BusinessSettings } from '../settings/businessSettings.ts';

export interface StockDeps {
  readonly getProduct: CatalogCalls['getProduct'];
  readonly settings: Pick<BusinessSettings, 'isNegativeStockAlertOn'>;
  readonly log: Log;
}

export interface ShopStock {
  /** Null when enough is in stock to pay the bill. */
  checkStockBeforeSale(lines: readonly StockLine[]): Promise<Shortfall | null>;
  /** True when the shop sells nothing beyond its stock, whatever the single products allow. */
  isLimitedByShop(): boolean;
  /** While a quantity is typed, by the figures that the screen has. */
  isOverStock(product: StockedProduct, quantity: number): boolean;
  /** Sold here since the list of products was read. */
  readonly unsentStockOut: {
    add(lines: readonly StockLine[]): void;
    /** Called when the list was loaded again. */
    clear(): void;
    shownStockOf(product: Pick<Product, 'serverId' | 'stockInHand'>): number;
  };
}

export function createStock({ getProduct, settings, log }: StockDeps): ShopStock {
  const soldHere = new Map<number, number>();

  async function read(productId: number): Promise<readonly [number, Product] | null> {
    try {
      const product = await getProduct(productId);
      return product && [productId, product];
    } catch (error) {
      log('stock.notRead', { productId, error: String(error) });
      return null;
    }
  }

  const isLimitedByShop = () => !settings.isNegativeStockAlertOn();
  /** A shop that allows sales beyond its stock may still forbid them for single products. */
  const isLimited = ({ preventSaleWhenOutOfStock }: Pick<StockLine, 'preventSaleWhenOutOfStock'>) =>
    preventSaleWhenOutOfStock || isLimitedByShop();

  return Object.freeze<ShopStock>({
    async checkStockBeforeSale(lines) {
      const tracked = lines.filter((line) => line.trackStock && isLimited(line));
      const products = await Promise.all([...cartQuantityByProduct(tracked).keys()].map(read));
      return stockShortfall(tracked, new Map(products.filter((product) => product !== null)));
    },
    isLimitedByShop,
    isOverStock: (product, quantity) => isLimited(product) && exceedsStock(product, quantity),
    unsentStockOut: Object.freeze<ShopStock['unsentStockOut']>({
      add(lines) {
        for (const [id, quantity] of cartQuantityByProduct(lines)) soldHere.set(id, (soldHere.get(id) ?? 0) + quantity);
      },
      clear: () => soldHere.clear(),
      shownStockOf: ({ serverId, stockInHand }) => roundQuantity((stockInHand ?? 0) - (soldHere.get(serverId ?? 0) ?? 0)),
    }),
  });
}
