// What an owner sets for the billing screens of all tills, and what each till sets for itself.

import type { JsonRecord } from '../../../rules/values.ts';
import { BillingLayoutKey, type BusinessSettings, type HomeLayoutType } from '../../base/settings/businessSettings.ts';
import type { CardSize, CounterTableLayout, DisplayPreferences, ToastCorner } from '../../base/settings/displayPreferences.ts';

/** The server uses the same field names, except for the first one. */
export interface BillingLayout {
  /** Shows the change due as a toast instead of a banner. */
  readonly changeDueToast: boolean;
  readonly homeScreenLayoutType: HomeLayoutType;
  /** Seconds until the screen after a sale closes; 0 when it stays until the cashier closes it. */
  readonly autoRedirectSeconds: number;
  readonly showPaymentSuccess: boolean;
  readonly paymentSuccessDesign: number;
  readonly showPriceOnCard: boolean;
  readonly showStockOnCard: boolean;
  readonly showBarcodeOnCard: boolean;
  readonly cartShowUnit: boolean;
  readonly cartShowSku: boolean;
  readonly cartShowBarcode: boolean;
}

export interface CounterLayout {
  readonly rightHandUx: boolean;
  readonly showProductImage: boolean;
  readonly cardSize: CardSize;
  readonly cartDisplay: string;
  readonly showCartImage: boolean;
  readonly counterTableLayout: CounterTableLayout;
  readonly changeDueToastCorner: ToastCorner;
}

export const MAX_REDIRECT_SECONDS = 30;
export const USUAL_REDIRECT_SECONDS = 3;

function secondsOf(value: unknown): number {
  const seconds = value == null ? Number.NaN : Number(value);
  return Number.isNaN(seconds) ? USUAL_REDIRECT_SECONDS : Math.min(MAX_REDIRECT_SECONDS, Math.max(0, Math.trunc(seconds)));
}

export const readBillingLayout = (settings: BusinessSettings, display: DisplayPreferences): BillingLayout =>
  Object.freeze({
    changeDueToast: display.getChangeDueDisplay() !== 'banner',
    homeScreenLayoutType: settings.homeLayoutType(),
    autoRedirectSeconds: secondsOf(settings.readBusinessSetting(BillingLayoutKey.AUTO_REDIRECT_SECONDS)),
    showPaymentSuccess: display.showPaymentSuccess(),
    paymentSuccessDesign: display.getPaymentSuccessDesign(),
    showPriceOnCard: display.showPriceOnCard(),
    showStockOnCard: display.showStockOnCard(),
    showBarcodeOnCard: display.showBarcodeOnCard(),
    cartShowUnit: display.cartShowUnit(),
    cartShowSku: display.cartShowSku(),
    cartShowBarcode: display.cartShowBarcode(),
  });

export const billingLayoutBody = ({ changeDueToast, ...changes }: Partial<BillingLayout>): JsonRecord => ({
  ...changes,
  ...(changeDueToast !== undefined && { changeDueDisplay: changeDueToast ? 1 : 0 }),
});

export const readCounterLayout = (display: DisplayPreferences): CounterLayout =>
  Object.freeze({
    rightHandUx: display.getRightHandUx(),
    showProductImage: display.getShowProductImage(),
    cardSize: display.getCardSize(),
    cartDisplay: display.getCartDisplay(),
    showCartImage: display.getShowCartImage(),
    counterTableLayout: display.getCounterTableLayout(),
    changeDueToastCorner: display.getChangeDueToastCorner(),
  });
