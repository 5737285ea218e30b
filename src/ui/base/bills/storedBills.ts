// The stored form of bills that nobody has paid yet: the one in the cart, those in the counter's tabs, held ones, and their tables.
// Versions of several years have written them, and an update must open them all, so this file alone reads them, field by field; from then
// on their figures can be trusted.

import type { SoldCharge } from '../../../rules/shop/billing/writeBill.ts';
import { readKeptCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { readOrderCode } from '../../../rules/shop/online/cartOrder.ts';
import { type DiningOption, readDiningOption } from '../../../rules/shop/products/optionRecords.ts';
import {
  idParam,
  isRecord,
  isUuid,
  type JsonRecord,
  numberOf,
  numberOrNull,
  recordOf,
  recordsOf,
  text,
  textOf,
} from '../../../rules/values.ts';

const DEFAULT_UNIT = 'PCS';

const readEach = <Part>(list: unknown, read: (part: JsonRecord) => Part): readonly Part[] => recordsOf(list).map(read);

export const clampPercent = (value: number): number => Math.min(100, Math.max(0, value));

const readTax = (tax: JsonRecord) => ({
  uuid: textOf(tax.uuid ?? tax.taxUUID) || null,
  name: textOf(tax.name ?? tax.taxName),
  taxPercentage: numberOf(tax.taxPercentage ?? tax.percentage),
  /** 0 when the tax is included in the price. */
  approachType: numberOf(tax.approachType), // older versions stored a text
  /** A tax that was switched off can be switched on again. */
  enabled: tax.enabled !== false,
});
export type ItemTax = Readonly<ReturnType<typeof readTax>>;

const readModifier = ({ uuid, modifierItemUUID, name, itemName, price }: JsonRecord) => ({
  uuid: textOf(uuid ?? modifierItemUUID) || null,
  name: textOf(name ?? itemName),
  price: numberOf(price),
});
export type ItemModifier = Readonly<ReturnType<typeof readModifier>>;

export const readItem = (line: JsonRecord) => ({
  /** Rises with every line that is added. */
  id: numberOf(line.id),
  /** The server's id. */
  productId: numberOf(line.productId),
  productUUID: textOf(line.productUUID) || null,
  name: textOf(line.name ?? line.productName ?? line.itemName),
  /** Per unit, like all prices of a line. */
  sellingPrice: numberOf(line.sellingPrice),
  purchasePrice: numberOf(line.purchasePrice),
  quantity: numberOf(line.quantity, 1),
  modifiers: readEach(line.modifiers, readModifier),
  modifierPrice: numberOf(line.modifierPrice),
  discountPercent: clampPercent(numberOf(line.discountPercent)),
  /** Of the shop's list of discounts. */
  discountUUID: textOf(line.discountUUID) || null,
  taxes: readEach(line.taxes, readTax),
  comment: textOf(line.comment),
  soldBy: numberOf(line.soldBy),
  unitId: numberOf(line.unitId),
  unitName: textOf(line.unitName) || DEFAULT_UNIT,
  skuCode: textOf(line.skuCode),
  barCode: textOf(line.barCode),
  categoryUUId: textOf(line.categoryUUId),
  photo: textOf(line.photo),
  /** 1 shows the photo, any other value the shape. */
  photoDisplayType: numberOf(line.photoDisplayType),
  photoShape: numberOf(line.photoShape),
  color: textOf(line.color),
  trackStock: Boolean(line.trackStock),
  preventSaleWhenOutOfStock: Boolean(line.preventSaleWhenOutOfStock),
  /** The stock when the product was last added. */
  stockAvailable: numberOf(line.stockAvailable),
});
/** The fields of a line that are entered; all other figures follow from them. */
export type ItemInputs = Readonly<ReturnType<typeof readItem>>;

/** The fields of a line that a cashier can change. */
export type ItemChoices = Pick<
  ItemInputs,
  'quantity' | 'sellingPrice' | 'modifierPrice' | 'discountPercent' | 'discountUUID' | 'modifiers' | 'taxes' | 'comment'
>;

/** Splitting and merging bills may leave two lines with the same id, which would be removed together; so the later line gets a new id. */
function readItems(stored: unknown): readonly ItemInputs[] {
  const ids = new Set<number>();
  return recordsOf(stored).map((record) => {
    const line = readItem(record);
    const id = line.id > 0 && !ids.has(line.id) ? line.id : Math.max(0, ...ids) + 1;
    ids.add(id);
    return { ...line, id };
  });
}

/** A charge of the shop's list, on this bill. */
export interface CartCharge extends SoldCharge {
  readonly serverId?: number | null;
  readonly value?: number | null;
}

const readCharge = (charge: JsonRecord): CartCharge => ({
  uuid: textOf(charge.uuid ?? charge.otherChargesOnBillUUID) || null,
  serverId: numberOrNull(charge.serverId ?? charge.id),
  name: textOf(charge.name),
  type: charge.type === 'percentage' ? charge.type : numberOrNull(charge.type),
  percentage: numberOrNull(charge.percentage),
  value: numberOrNull(charge.value),
  amount: numberOrNull(charge.amount),
});

function readKeptDiningOption(option: unknown): DiningOption | null {
  const { id, serverId, name } = recordOf(option);
  const read = readDiningOption({ id: id ?? serverId, name });
  return read.id === 0 ? null : read;
}

const readCounted = (part: JsonRecord) => ({
  paymentTypeId: numberOf(part.paymentTypeId),
  /** The payment type, by the shop's own name. */
  method: textOf(part.method),
  /** The cash received, or the part of the bill that is paid by this type. */
  amount: numberOf(part.amount),
  tendered: numberOf(part.tendered),
  change: numberOf(part.change),
});
/** How a bill, or a part of it, is going to be paid. */
export type CountedPayment = Readonly<ReturnType<typeof readCounted>>;

/** The numbers by which the server identifies a bill. */
export interface BillNumbers {
  readonly uuid: string;
  readonly receiptNumber: string;
}

function readNumbers(numbers: unknown): BillNumbers | null {
  const { uuid, receiptNumber } = recordOf(numbers);
  const printed = text(receiptNumber);
  return isUuid(uuid) && printed !== null ? { uuid, receiptNumber: printed } : null;
}

const readTerms = (bill: JsonRecord) => ({
  customer: readKeptCustomer(bill.customer),
  diningOption: readKeptDiningOption(bill.diningOption),
  orderNote: textOf(bill.orderNote),
  orderDiscount: isRecord(bill.orderDiscount)
    ? { type: textOf(bill.orderDiscount.type), value: numberOf(bill.orderDiscount.value) }
    : null,
  extraCharges: readEach(bill.extraCharges, readCharge),
});
/** The fields that apply to all lines of a bill. */
export type BillTerms = Readonly<ReturnType<typeof readTerms>>;

const readKeptBill = (bill: JsonRecord) => ({
  ...readTerms(bill),
  items: readItems(bill.items),
  orderCode: readOrderCode(bill.orderCode),
  /** The terms of the other tables that pay with an online order, restored when it is cancelled. Null when no table has joined. */
  withoutOrder: isRecord(bill.withoutOrder) ? readTerms(bill.withoutOrder) : null,
  /** The payment as it was chosen and counted at the counter; empty means cash. */
  payBy: readEach(bill.payBy, readCounted),
  /** Assigned when the bill is first sent, and copied with it until its lines change: saving the bill again then creates no second sale. */
  uuid: isUuid(bill.uuid) ? bill.uuid : null,
  /** Assigned together with the uuid, since the server may already know the bill under this number. */
  receiptNumber: textOf(bill.receiptNumber) || null,
  /**
   * Set when the bill was paid with points and sent straight to the server, which may have saved it although no answer came: the bill then
   * always keeps these numbers.
   */
  sentAs: readNumbers(bill.sentAs),
});
/** The fields that are stored of a bill wherever it waits. */
export type KeptBill = Readonly<ReturnType<typeof readKeptBill>>;

const readLink = (held: JsonRecord) => ({
  /** Null for a bill that was never held. */
  holdId: idParam(held.holdId),
  title: textOf(held.title),
  /** True when the title was made from the time of day. */
  autoTitle: Boolean(held.autoTitle),
  /** The same for all bills into which one table was split. */
  splitGroup: text(held.splitGroup),
  billLetter: textOf(held.billLetter) || null,
});
/** Links a bill to its held copy, so that holding it again overwrites that copy under the same name. */
export type HeldLink = Readonly<ReturnType<typeof readLink>>;

export const writeLink = ({ holdId, title, autoTitle, splitGroup, billLetter }: HeldLink): JsonRecord => ({
  ...(holdId !== null && { holdId }),
  title,
  ...(autoTitle && { autoTitle }),
  ...(splitGroup !== null && { splitGroup, billLetter }),
});

const readCart = (cart: JsonRecord) => ({
  ...readKeptBill(cart),
  orderTitle: textOf(cart.orderTitle),
  /** The held bill that this cart continues. */
  heldBill: isRecord(cart.heldBill) ? readLink(cart.heldBill) : null,
});
export type KeptCart = Readonly<ReturnType<typeof readCart>>;

/** Null when the stored value is not a cart. */
export const readKeptCart = (stored: unknown): KeptCart | null =>
  isRecord(stored) && Array.isArray(stored.items) ? readCart(stored) : null;

export function readHeldBill(record: JsonRecord) {
  const bill = readKeptBill(record);
  const { diningOption } = record;
  return {
    ...bill,
    ...readLink(record),
    /** The time as it was stored; empty when unknown. */
    heldAt: textOf(record.heldAt),
    customerName: text(record.customerName) ?? bill.customer?.displayName ?? '',
    /** Older versions stored only the name. */
    diningName: text(isRecord(diningOption) ? diningOption.name : diningOption),
    total: numberOf(record.total),
    /** The record as it is stored; changes are applied to it. */
    record,
  };
}
/** A bill that was put aside. */
export type HeldBill = Readonly<ReturnType<typeof readHeldBill>>;

export const readHeldBills = (stored: unknown): readonly HeldBill[] => readEach(stored, readHeldBill);

/** Null when the list was never written. */
export const readTabIds = (stored: unknown): readonly number[] | null =>
  Array.isArray(stored) ? recordsOf(stored).map(({ id }) => numberOf(id)) : null;

const readTabBill = (bill: JsonRecord) => ({ ...readKeptBill(bill), selectedRowIndex: numberOf(bill.selectedRowIndex) });
export type TabBill = Readonly<ReturnType<typeof readTabBill>>;

/** By the tab's id; tabs without a bill are left out. */
export const readTabBills = (stored: unknown): ReadonlyMap<number, TabBill> =>
  new Map(
    Object.entries(recordOf(stored))
      .map(([tab, bill]) => [Number(tab), readTabBill(recordOf(bill))] as const)
      .filter(([, { items }]) => items.length > 0),
  );

export interface Table {
  readonly id: string;
  readonly name: string;
}

const isTable = (value: unknown): value is Table =>
  isRecord(value) && typeof value.id === 'string' && value.id !== '' && typeof value.name === 'string';

export const readTableList = (stored: unknown): readonly Table[] => (Array.isArray(stored) ? stored.filter(isTable) : []);
