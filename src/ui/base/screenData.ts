// The data with which a screen is opened. Every field may be missing: a screen can be opened by its address too, and the way back to a
// screen brings no record, since the record may have changed.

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

/** All fields that any screen accepts. */
export interface HandedOver {
  readonly customer?: Customer;
  readonly customerId?: number | null;
  readonly customerName?: string;
  readonly customerMobile?: string;
  /** The filter with which the customer list opens. */
  readonly filter?: string;
  readonly product?: Product;
  readonly productId?: number | null;
  readonly turnOnTracking?: boolean;
  /** A scanned barcode that belongs to no product yet. */
  readonly prefillBarCode?: string;
  readonly modifier?: Modifier;
  readonly orderId?: number | null;
  /** A customer for the bill on the screen. */
  readonly selectedCustomer?: Customer;
  /** A held bill, already removed from the list of held bills. */
  readonly resumeOrder?: HeldBill;
  /** True when `resumeOrder` is to be paid at once. */
  readonly payNow?: boolean;
  /** The order is locked for this counter. */
  readonly onlineOrderCart?: OnlineOrderCart;
  /** Barcodes that were scanned for the next customer. */
  readonly scanned?: readonly string[];
  /** The bill that was just paid. */
  readonly orderData?: SoldOrder;
  readonly skipSuccessScreen?: boolean;
  /** The number of a payment at the bank. */
  readonly paymentId?: string;
  /** The settings page that the user came from. */
  readonly from?: string;
}

type ForBill = 'selectedCustomer' | 'resumeOrder' | 'payNow' | 'onlineOrderCart' | 'scanned';

/** The fields that each screen accepts; other screens accept none. */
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

/** A screen together with its data. */
export type ScreenToOpen = { readonly [Id in ScreenId]: { readonly screen: Id; readonly data: ScreenData<Id> } }[ScreenId];

/** `isShiftOpen` passes on that the caller has just seen an open shift, so that the next screen doesn't have to ask again. */
export type OnNavigate = <Id extends ScreenId>(screen: Id, data?: ScreenData<Id>, isShiftOpen?: boolean) => void;
