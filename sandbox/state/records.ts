// The records that the cloud stores. They have the fields that the server's rules read. Bills are also kept as they were
// uploaded, because the till's bill is the valid one and is never calculated again.

import type { BillBody } from '../../src/contracts/records.ts';
import type { ReorderSettings } from '../../src/rules/shop/reports/reorderSettings.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import type { Item } from './table.ts';

export const CASH_TYPE_ID = 2;
/** Direction of cash movements, ledger entries and stock movements. */
export const Way = Object.freeze({ In: 1, Out: 2 });
export const OWNER_ROLE_ID = 1;

/** Small lists that only the back office changes. */
export interface FixedLists {
  readonly diningOption: readonly { readonly diningOptionid: number; readonly id: number; readonly name: string }[];
  readonly unit: readonly { readonly id: number; readonly name: string; readonly code: string }[];
  /** `type` 1 for cash in, 2 for cash out; the first category of a type is its default. */
  readonly expensesCategory: readonly { readonly id: number; readonly type: number; readonly name: string }[];
  /** Payments of a type with "online" in its name don't change the drawer. */
  readonly expensesPaymentType: readonly { readonly id: number; readonly name: string }[];
  readonly customerLedgerPaymentType: readonly { readonly ledgerPaymentTypeId: number; readonly name: string }[];
}

export interface Business {
  readonly businessId: number;
  readonly orgKey: string;
  businessName: string;
  businessTypeId: number;
  businessPhone: string;
  businessTaxNumber: string;
  businessAddress: string;
  businessWebSite: string;
  city: string;
  description: string;
  timeZone: string;
  /** Names and values as Business/Setting lists them; values are always text. */
  settings: Record<string, string>;
  lists: FixedLists;
  intake: OnlineIntake;
  /** The page of the online store, as saved by the settings screen. */
  storefront: JsonRecord;
  /** How the menu on the shop's television looks; missing until the owner has changed it. */
  tvDisplay?: JsonRecord;
  whatsApp: WhatsApp;
  /** The settings of the reorder list; missing until the owner has changed them. */
  reorder?: ReorderSettings;
  /** The shop's last request for a call from the seller; missing before the first one. */
  callBack?: CallBack;
}

export interface CallBack {
  readonly name: string;
  readonly phone: string;
  readonly bestTime: string;
  readonly topic: string;
  readonly note: string;
  readonly createdAt: number;
  readonly status: 'new' | 'called' | 'closed';
  /** Null while it is new. */
  readonly handledAt: number | null;
}

/** Messages to customers, each for one credit. */
export interface WhatsApp {
  readonly enabled: boolean;
  readonly billReceipt: boolean;
  readonly dueReminder: boolean;
  readonly dueReminderDays: number;
  readonly credits: number;
  /** Payments for packs of credits, the oldest first; missing before the first one. */
  readonly payments?: readonly CreditPayment[];
}

export interface CreditPayment {
  readonly paymentId: number;
  readonly whatsAppPackageId: number;
  readonly startedAt: number;
  readonly state: 'pending' | 'paid' | 'failed';
}

export interface Role {
  readonly roleId: number;
  readonly orgKey: string;
  roleName: string;
  roleDesc: string;
  functionCode: string;
  readonly isSystem: boolean;
}

export interface User {
  readonly userId: number;
  readonly orgKey: string;
  userName: string;
  email: string;
  phoneCode: string;
  mobileNumber: string;
  roleId: number;
  blocked: boolean;
  /** Deleted, but still the author of old bills. */
  removed: boolean;
  businessIds: number[];
  passwordHash: string;
  readonly createdAt: number;
  modifiedAt: number;
}

/** A sign-in. Only the hash of its token is stored. */
export interface Grant {
  readonly tokenHash: string;
  readonly userId: number;
  readonly businessId: number;
  readonly device: string;
  /** Why it no longer counts: signed out or replaced, or signed in on another device. */
  ended?: 'revoked' | 'elsewhere';
}

export interface Category {
  name: string;
  color: string;
}
export interface Tax {
  name: string;
  /** 0 included in the price, 1 added on top. */
  type: number;
  percentage: number;
}
export interface Discount {
  name: string;
  /** 0 percent, 1 fixed. */
  type: number;
  value: number;
  isActive: boolean;
}
export interface ModifierChoice {
  uuid: string;
  serverId: number;
  name: string;
  price: number;
  position: number;
}
export interface Modifier {
  name: string;
  modifierItem: readonly ModifierChoice[];
}
export interface ExtraCharge {
  name: string;
  /** 0 percent, 1 fixed. */
  type: number;
  value: number;
  defaultAddToBill: boolean;
}
export interface PaymentType {
  name: string;
  isActive: boolean;
  isDefault: boolean;
}

export interface Product {
  title: string;
  localName: string;
  description: string;
  /** 0 piece, 1 weight. */
  soldBy: number;
  categoryUuid: string | null;
  discountUuid: string | null;
  taxUuids: readonly string[];
  modifierUuids: readonly string[];
  trackStock: boolean;
  barCode: string | null;
  skuCode: string | null;
  purchasePrice: number;
  sellingPrice: number;
  stockInHand: number;
  lowStockReminder: number;
  preventSaleWhenOutOfStock: boolean;
  /** 0 colour and shape, 1 photo. */
  photoDisplayType: number;
  color: string | null;
  photoShape: number;
  /** The picture's name, null without one. */
  photo: string | null;
  unitId: number | null;
}

export interface Customer {
  displayName: string;
  mobileNumberCountryCode: string;
  mobileNumber: string;
  email: string;
  address: string;
  gender: number;
  dob: string | null;
  nextCollectionDate: string | null;
  enableCreditLimit: boolean;
  creditLimit: number;
  vatNumber: string;
  note: string;
  whatsappOptOut: boolean;
  /** Points added by hand, besides those earned with bills. */
  openingPoints: number;
}

export interface Bill {
  body: BillBody;
  receiptNumber: string;
  invoiceNo: string | null;
  status: number;
  paymentStatus: number;
  userId: number;
  customerId: number | null;
  shiftId: number | null;
  orderedAt: number;
  onlineOrderId: number | null;
  /** Id of the sale that this refund belongs to. */
  refundOf: number | null;
  /** Line uuid → quantity taken back so far. */
  refundedQuantities: Readonly<Record<string, number>>;
  refundedNet: number;
  /** The amount sold on credit, and how much of it was paid or refunded since. */
  credit: number;
  creditSettled: number;
  creditRefunded: number;
  pointsUsed: number;
  pointsEarned: number;
  pointsBalance: number | null;
}

export interface Settlement {
  readonly billId: number;
  readonly amount: number;
}

export interface LedgerEntry {
  customerId: number;
  type: number;
  amount: number;
  comment: string;
  paymentTypeId: number | null;
  paymentDate: string | null;
  userId: number;
  /** The time of the entry at the counter. */
  madeAt: number;
  /** The bill or refund on credit that created this entry, which can't be deleted. */
  billId: number | null;
  settlements: readonly Settlement[];
}

export interface Shift {
  number: number;
  userId: number;
  cashOnStart: number;
  openedAt: number;
  closedAt: number | null;
  cashOnEnd: number | null;
  reason: string | null;
}

export interface CashMove {
  shiftId: number | null;
  shiftUuid: string | null;
  userId: number;
  type: number;
  amount: number;
  comment: string;
  categoryId: number;
  paymentTypeId: number | null;
  madeAt: number;
}

export interface StockMove {
  productId: number;
  /** 1 in, 2 out. */
  type: number;
  quantity: number;
  reason: string;
  userId: number;
  movedAt: number;
}

export interface OnlineLine {
  readonly productId: number;
  readonly qty: number;
  /** Price of one piece at the time of the order. */
  readonly price: number;
}

export interface OnlineStep {
  readonly at: number;
  readonly statusId: number;
  /** Null when the customer did this. */
  readonly userId: number | null;
  readonly reasonCode: number | null;
  readonly note: string;
}

/** The user and device that are making an order's bill right now. */
export interface BillLock {
  readonly userId: number;
  readonly deviceKey: string;
  readonly since: number;
  readonly until: number;
}

export interface OnlineOrder {
  orderNo: number;
  statusId: number;
  billId: number | null;
  placedAt: number;
  /** 1 pickup, 2 dine in, 3 delivery. */
  orderTypeId: number;
  table: string;
  customerName: string;
  phoneCc: string;
  phoneLocal: string;
  lines: readonly OnlineLine[];
  note: string;
  addressLine: string;
  landmark: string;
  /** Empty without one. */
  mapsUrl: string;
  isTest: boolean;
  lock: BillLock | null;
  steps: readonly OnlineStep[];
}

/** How a shop takes orders from its online store. */
export interface OnlineIntake {
  readonly takeOrders: boolean;
  readonly pauseMessage: string;
  readonly allowPickup: boolean;
  readonly allowDineIn: boolean;
  readonly allowDelivery: boolean;
  /** "30m", "1h", "today", "manual" or "off". */
  readonly pauseFor: string;
  /** Null while orders are taken, or when the pause lasts until someone ends it. */
  readonly pausedUntil: number | null;
  readonly blockedPhones: readonly string[];
}

/** A code that came with an order and was used for this bill. */
export interface OrderCode {
  billUuid: string;
  receiptNumber: string;
}

export interface FieldChange {
  readonly field: string;
  /** Both as text; empty for nothing. */
  readonly oldValue: string;
  readonly newValue: string;
}

/** An entry in the log of who did what. */
export interface AuditEntry {
  /** The kind of record that was changed, by its number in `AUDIT_MODULES`. */
  module: number;
  action: number;
  description: string;
  userId: number;
  changes: readonly FieldChange[];
}

export interface Records {
  category: Category;
  tax: Tax;
  discount: Discount;
  modifier: Modifier;
  extraCharge: ExtraCharge;
  paymentType: PaymentType;
  product: Product;
  customer: Customer;
  bill: Bill;
  ledger: LedgerEntry;
  shift: Shift;
  cash: CashMove;
  stockMove: StockMove;
  onlineOrder: OnlineOrder;
  orderCode: OrderCode;
  audit: AuditEntry;
}

export type Kind = keyof Records;
export type Stored<K extends Kind> = Item<Records[K]>;
