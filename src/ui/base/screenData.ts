// What a screen is opened with. Every field may be missing: somebody comes by the address too, and the way back to a screen brings no
// record, since it may have changed.

import type { Customer } from '../../rules/shop/customers/customerRecord.ts';
import type { OrderLine, OrderType } from '../../rules/shop/online/onlineOrderRecord.ts';
import type { Modifier } from '../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../rules/shop/products/productRecord.ts';
import type { SoldOrder } from '../../rules/shop/receipts/receiptOrder.ts';
import type { HeldBill } from './bills/storedBills.ts';
import type { ScreenId } from './screenId.ts';

/** An order of the online store on its way from the inbox to the bill. */
export interface OnlineOrderCart {
  readonly onlineOrderId: number;
  readonly orderNo: number | null;
  readonly orderType: OrderType;
  readonly lines: readonly OrderLine[];
  readonly note: string;
  readonly customer: Customer | null;
}

/** All that any screen takes. */
export interface HandedOver {
  readonly customer?: Customer;
  readonly customerId?: number | null;
  readonly customerName?: string;
  readonly customerMobile?: string;
  /** What the list of customers begins with. */
  readonly filter?: string;
  readonly product?: Product;
  readonly productId?: number | null;
  readonly turnOnTracking?: boolean;
  /** A code that belongs to nothing yet. */
  readonly prefillBarCode?: string;
  readonly modifier?: Modifier;
  readonly orderId?: number | null;
  /** A customer for the bill on the screen. */
  readonly selectedCustomer?: Customer;
  /** A held bill; it is in no list any more. */
  readonly resumeOrder?: HeldBill;
  /** `resumeOrder` was opened to be paid at once. */
  readonly payNow?: boolean;
  /** Locked for this counter. */
  readonly onlineOrderCart?: OnlineOrderCart;
  /** The codes of the next customer's first items. */
  readonly scanned?: readonly string[];
  /** What was just sold. */
  readonly orderData?: SoldOrder;
  readonly skipSuccessScreen?: boolean;
  /** The number of a payment at the bank. */
  readonly paymentId?: string;
  /** The settings page that was left. */
  readonly from?: string;
}

type ForBill = 'selectedCustomer' | 'resumeOrder' | 'payNow' | 'onlineOrderCart' | 'scanned';

/** Any other screen takes nothing. */
interface TakenBy {
  readonly billing: ForBill;
  readonly counterBilling: ForBill;
  readonly paymentSuccess: 'orderData' | 'skipSuccessScreen';
  readonly customerList: 'filter' | 'customer';
  readonly customerDetail: 'customer' | 'customerId';
  readonly customerLedger: 'customer';
  readonly whatsappOffers: 'customerId' | 'customerName';
  readonly productDetail: 'product' | 'productId';
  readonly productForm: 'product' | 'turnOnTracking' | 'prefillBarCode';
  readonly modifierForm: 'modifier';
  readonly orderHistory: 'customerId' | 'customerName' | 'customerMobile';
  readonly orderDetail: 'orderId';
  readonly refund: 'orderId';
  readonly settings: 'from';
  readonly subscriptionPaymentResult: 'paymentId';
}

export type ScreenData<Id extends ScreenId> = Id extends keyof TakenBy
  ? Pick<HandedOver, TakenBy[Id]>
  : Readonly<Record<string, never>>;

/** A screen with what it takes. */
export type ScreenToOpen = { readonly [Id in ScreenId]: { readonly screen: Id; readonly data: ScreenData<Id> } }[ScreenId];

/** `isShiftOpen`: the screen has just seen it, so that the next one waits for no answer. */
export type OnNavigate = <Id extends ScreenId>(screen: Id, data?: ScreenData<Id>, isShiftOpen?: boolean) => void;
