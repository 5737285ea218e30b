// What this counter shows of a product on its card and in the bill.

import type { CardSize, DisplayPreferences } from '../../../base/settings/displayPreferences.ts';

export interface BillingDisplaySettings {
  readonly showProductImage: boolean;
  readonly cardSize: CardSize;
  readonly showPriceOnCard: boolean;
  readonly showStockOnCard: boolean;
  readonly showBarcodeOnCard: boolean;
  readonly showCartImage: boolean;
  readonly showCartSku: boolean;
  readonly showCartBarcode: boolean;
  readonly showCartUnit: boolean;
}

export const readDisplaySettings = (display: DisplayPreferences): BillingDisplaySettings => ({
  showProductImage: display.getShowProductImage(),
  cardSize: display.getCardSize(),
  showPriceOnCard: display.showPriceOnCard(),
  showStockOnCard: display.showStockOnCard(),
  showBarcodeOnCard: display.showBarcodeOnCard(),
  showCartImage: display.getShowCartImage(),
  showCartSku: display.cartShowSku(),
  showCartBarcode: display.cartShowBarcode(),
  showCartUnit: display.cartShowUnit(),
});
