// What a till keeps of bills that nobody has paid yet: the one in the cart, those in the tabs of the counter, those put aside, and the tables that
// these sit at. Programs of several years have written it, and an update must open it all. It is read here alone, field by field; from then on
// its figures can be trusted.

import type { OrderDiscount } from '../../../rules/shop/billing/linePricing.ts';
import type { SoldCharge } from '../../../rules/shop/billing/writeBill.ts';
import { type Customer, customerIn } from '../../../rules/shop/customers/customerRecord.ts';
import { type OrderCode, readOrderCode } from '../../../rules/shop/online/cartOrder.ts';
import { type DiningOption, readDiningOption } from '../../../rules/shop/products/optionRecords.ts';
import { idParam, isRecord, isUuid, type JsonRecord, numberOf, recordsOf, text, textOf } from '../../../rules/values.ts';

export interface ItemTax {
  readonly uuid: string | null;
  readonly name: string;
  readonly taxPercentage: number;
  /** 0: it is in the price. */
  readonly approachType: number;
  /** One that is off can be put on again. */
  readonly enabled: boolean;
}

export interface ItemModifier {
  readonly uuid: string | null;
  readonly name: string;
  readonly price: number;
}

/** What a cashier can change of a line. */
export interface ItemChoices {
  readonly quantity: number;
  /** Per unit, as the next two. */
  readonly sellingPrice: number;
  readonly modifierPrice: number;
  readonly discountPercent: number;
  /** Of the shop's list of discounts. */
  readonly discountUUID: string | null;
  readonly modifiers: readonly ItemModifier[];
  readonly taxes: readonly ItemTax[];
  readonly comment: string;
}

/** A line without the figures that follow from the rest. */
export interface ItemInputs extends ItemChoices {
  /** Rises with every line that is added. */
  readonly id: number;
  /** The server's. */
  readonly productId: number;
  readonly productUUID: string | null;
  readonly name: string;
  readonly purchasePrice: number;
  readonly soldBy: number;
  readonly unitId: number;
  readonly unitName: string;
  readonly skuCode: string;
  readonly barCode: string;
  readonly categoryUUId: string;
  readonly photo: string;
  /** 1: the photo, else the shape. */
  readonly photoDisplayType: number;
  readonly photoShape: number;
  readonly color: string;
  readonly trackStock: boolean;
  readonly preventSaleWhenOutOfStock: boolean;
  /** When it was added last. */
  readonly stockAvailable: number;
}

/** A charge of the shop's list, on this bill. */
export interface CartCharge extends SoldCharge {
  readonly serverId?: number | null;
  readonly value?: number | null;
}

/** What is kept of a bill wherever it waits. */
export interface KeptBill {
  readonly items: readonly ItemInputs[];
  readonly customer: Customer | null;
  readonly diningOption: DiningOption | null;
  readonly orderNote: string;
  readonly orderDiscount: OrderDiscount | null;
  readonly extraCharges: readonly CartCharge[];
  readonly orderCode: OrderCode | null;
  /** Given when it is first sent, and kept with every copy of it until its lines change: whoever saves it again saves the same bill. */
  readonly uuid: string | null;
  /** Given with the uuid: a server that knows the bill already has it under this number. */
  readonly receiptNumber: string | null;
}

/** With it the next hold writes the same bill, under the same name, and not a second one. */
export interface HeldLink {
  /** Null for a bill that was never held. */
  readonly holdId: number | null;
  readonly title: string;
  /** It was made of the time of day. */
  readonly autoTitle: boolean;
  /** The same for all bills of one table that was split. */
  readonly splitGroup: string | null;
  readonly billLetter: string | null;
}

export interface KeptCart extends KeptBill {
  readonly orderTitle: string;
  /** The held bill that this one goes on from. */
  readonly heldBill: HeldLink | null;
}

export interface TabBill extends KeptBill {
  readonly selectedRowIndex: number;
}

/** A bill that was put aside. */
export interface HeldBill extends KeptBill, HeldLink {
  /** As it was written; empty when unknown. */
  readonly heldAt: string;
  readonly customerName: string;
  /** Older versions kept this name alone. */
  readonly diningName: string | null;
  readonly total: number;
  /** As it is stored; a change is laid over it. */
  readonly record: JsonRecord;
}

export interface Table {
  readonly id: string;
  readonly name: string;
}

const DEFAULT_UNIT = 'PCS';

const writtenOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '');
const amountOf = (value: unknown) => (value == null ? null : numberOf(value));

export const clampPercent = (value: number): number => Math.min(100, Math.max(0, value));

const taxIn = (tax: JsonRecord): ItemTax => ({
  uuid: writtenOf(tax.uuid ?? tax.taxUUID) || null,
  name: writtenOf(tax.name ?? tax.taxName),
  taxPercentage: numberOf(tax.taxPercentage ?? tax.percentage),
  approachType: numberOf(tax.approachType), // older versions stored a text
  enabled: tax.enabled !== false,
});

const modifierIn = ({ uuid, modifierItemUUID, name, itemName, price }: JsonRecord): ItemModifier => ({
  uuid: writtenOf(uuid ?? modifierItemUUID) || null,
  name: writtenOf(name ?? itemName),
  price: numberOf(price),
});

export const readItem = (line: JsonRecord): ItemInputs => ({
  id: numberOf(line.id),
  productId: numberOf(line.productId),
  productUUID: writtenOf(line.productUUID) || null,
  name: writtenOf(line.name ?? line.productName ?? line.itemName),
  sellingPrice: numberOf(line.sellingPrice),
  purchasePrice: numberOf(line.purchasePrice),
  quantity: numberOf(line.quantity, 1),
  modifiers: recordsOf(line.modifiers).map(modifierIn),
  modifierPrice: numberOf(line.modifierPrice),
  discountPercent: clampPercent(numberOf(line.discountPercent)),
  discountUUID: writtenOf(line.discountUUID) || null,
  taxes: recordsOf(line.taxes).map(taxIn),
  comment: writtenOf(line.comment),
  soldBy: numberOf(line.soldBy),
  unitId: numberOf(line.unitId),
  unitName: writtenOf(line.unitName) || DEFAULT_UNIT,
  skuCode: writtenOf(line.skuCode),
  barCode: writtenOf(line.barCode),
  categoryUUId: writtenOf(line.categoryUUId),
  photo: writtenOf(line.photo),
  photoDisplayType: numberOf(line.photoDisplayType),
  photoShape: numberOf(line.photoShape),
  color: writtenOf(line.color),
  trackStock: Boolean(line.trackStock),
  preventSaleWhenOutOfStock: Boolean(line.preventSaleWhenOutOfStock),
  stockAvailable: numberOf(line.stockAvailable),
});

/** Two lines with one id, as a split and a merge leave them, would be removed together; so the later one gets a new one. */
function itemsIn(stored: unknown): readonly ItemInputs[] {
  const ids = new Set<number>();
  return recordsOf(stored).map((record) => {
    const line = readItem(record);
    const id = line.id > 0 && !ids.has(line.id) ? line.id : Math.max(0, ...ids) + 1;
    ids.add(id);
    return id === line.id ? line : { ...line, id };
  });
}

const discountIn = (discount: unknown): OrderDiscount | null =>
  isRecord(discount) ? { type: textOf(discount.type), value: numberOf(discount.value) } : null;

const chargeIn = (charge: JsonRecord): CartCharge => ({
  uuid: textOf(charge.uuid ?? charge.otherChargesOnBillUUID) || null,
  serverId: amountOf(charge.serverId ?? charge.id),
  name: textOf(charge.name),
  type: charge.type === 'percentage' ? charge.type : amountOf(charge.type),
  percentage: amountOf(charge.percentage),
  value: amountOf(charge.value),
  amount: amountOf(charge.amount),
});

function diningOptionIn(option: unknown): DiningOption | null {
  const { id, serverId, name } = isRecord(option) ? option : {};
  const read = readDiningOption({ id: id ?? serverId, name });
  return read.id === 0 ? null : read;
}

const billIn = (bill: JsonRecord): KeptBill => ({
  items: itemsIn(bill.items),
  customer: customerIn(bill.customer),
  diningOption: diningOptionIn(bill.diningOption),
  orderNote: textOf(bill.orderNote),
  orderDiscount: discountIn(bill.orderDiscount),
  extraCharges: recordsOf(bill.extraCharges).map(chargeIn),
  orderCode: readOrderCode(bill.orderCode),
  uuid: isUuid(bill.uuid) ? bill.uuid : null,
  receiptNumber: textOf(bill.receiptNumber) || null,
});

const linkIn = (held: JsonRecord): HeldLink => ({
  holdId: idParam(held.holdId),
  title: writtenOf(held.title),
  autoTitle: Boolean(held.autoTitle),
  splitGroup: text(held.splitGroup),
  billLetter: writtenOf(held.billLetter) || null,
});

export const writeLink = ({ holdId, title, autoTitle, splitGroup, billLetter }: HeldLink): JsonRecord => ({
  ...(holdId !== null && { holdId }),
  title,
  ...(autoTitle && { autoTitle }),
  ...(splitGroup !== null && { splitGroup, billLetter }),
});

/** Null for what is no bill. */
export const readKeptCart = (stored: unknown): KeptCart | null =>
  isRecord(stored) && Array.isArray(stored.items)
    ? {
        ...billIn(stored),
        orderTitle: textOf(stored.orderTitle),
        heldBill: isRecord(stored.heldBill) ? linkIn(stored.heldBill) : null,
      }
    : null;

export function readHeldBill(record: JsonRecord): HeldBill {
  const bill = billIn(record);
  const { diningOption } = record;
  return {
    ...bill,
    ...linkIn(record),
    heldAt: textOf(record.heldAt),
    customerName: text(record.customerName) ?? bill.customer?.displayName ?? '',
    diningName: text(isRecord(diningOption) ? diningOption.name : diningOption),
    total: numberOf(record.total),
    record,
  };
}

export const readHeldBills = (stored: unknown): readonly HeldBill[] => recordsOf(stored).map(readHeldBill);

/** Null when the list was never written. */
export const readTabIds = (stored: unknown): readonly number[] | null =>
  Array.isArray(stored) ? recordsOf(stored).map(({ id }) => numberOf(id)) : null;

/** By the tab's id; an empty one has none. */
export const readTabBills = (stored: unknown): ReadonlyMap<number, TabBill> =>
  new Map(
    Object.entries(isRecord(stored) ? stored : {})
      .flatMap(([tab, bill]) => (isRecord(bill) ? [[Number(tab), bill] as const] : []))
      .map(([tab, bill]) => [tab, { ...billIn(bill), selectedRowIndex: numberOf(bill.selectedRowIndex) }] as const)
      .filter(([, { items }]) => items.length > 0),
  );

const isTable = (value: unknown): value is Table =>
  isRecord(value) && typeof value.id === 'string' && value.id !== '' && typeof value.name === 'string';

export const readTableList = (stored: unknown): readonly Table[] => (Array.isArray(stored) ? stored.filter(isTable) : []);
