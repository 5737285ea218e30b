// What the cloud keeps. A record holds the fields that a rule of the server reads; bills also keep the body as
// it was sent, since the till's bill is the truth and nothing in it is computed again.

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
  /** `type` 1 for money in, 2 for money out; the first of a type is its default. */
  readonly expensesCategory: readonly { readonly id: number; readonly type: number; readonly name: string }[];
  /** Money of a type with "online" in its name never touches the drawer. */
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
  /** The online store's page, as the settings screen sends it. */
  storefront: JsonRecord;
  /** How the menu on the shop's television looks; the standard until the owner has chosen. */
  tvDisplay?: JsonRecord;
  whatsApp: WhatsApp;
  /** What the reorder list reckons with; the usual days until the owner has chosen. */
  reorder?: ReorderSettings;
  /** When somebody of the shop last asked the seller to call; none before the first time. */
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
  /** For packs of credits, the oldest first; none before the first. */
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

/** A sign-in that the server remembers; the token itself is never kept. */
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
  /** Points given by hand, beside those of the bills. */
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
  /** The sale that a refund takes back. */
  refundOf: number | null;
  /** Line uuid → quantity taken back so far. */
  refundedQuantities: Readonly<Record<string, number>>;
  refundedNet: number;
  /** Sold on credit, and how much of that has been paid or refunded since. */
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
  /** When it was made at the counter. */
  madeAt: number;
  /** The bill or refund whose credit made this entry; such an entry can't be deleted. */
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
  /** Of one, when the customer ordered. */
  readonly price: number;
}

export interface OnlineStep {
  readonly at: number;
  readonly statusId: number;
  /** Null for what the customer did. */
  readonly userId: number | null;
  readonly reasonCode: number | null;
  readonly note: string;
}

/** Who is making the bill of an order. */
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
  /** Null while not paused, or paused until someone turns it on. */
  readonly pausedUntil: number | null;
  readonly blockedPhones: readonly string[];
}

/** A code that came with an order, closed by the bill made for it. */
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

/** Something that was done, for the owner to look up. */
export interface AuditEntry {
  /** What it was done to, by its number among the modules. */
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
