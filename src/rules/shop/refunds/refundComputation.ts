// Computes what a refund pays back, by the server's own rules, roundings and messages, because a refund made offline must come
// out the same when it is uploaded. Rounding every share would lose or add a cent, so the refund that takes the last units of a
// line gets exactly what is left of it.

import type { BillLine, BillPayment, BillRecord, BillTax, Fields, RefundItem } from '../../../contracts/records.ts';
import { clampDecimals, cleanSum, roundRefundShare } from '../../rounding.ts';
import { isRecord, numberOf, text } from '../../values.ts';
import { PaymentStatus, STATUS_REFUND, STATUS_SALE } from '../billing/billBody.ts';
import { linesOf, modifiersOf, paymentsOf, taxesOf } from '../billing/billParts.ts';
import { sumOf, totalOf } from '../billing/linePricing.ts';
import { RoundOffMode, roundOffModeOf, roundPaise } from '../billing/roundOff.ts';

export interface RefundInput {
  /** The stored sale. */
  readonly original: BillRecord;
  /** The earlier refunds of this sale, from the store in which this one will be saved. */
  readonly priorRefunds: readonly BillRecord[];
  /** The lines as requested: `{orderItemUUID, refundQuantity}`. */
  readonly items: unknown;
  /** Whether a line was weighed: such a line is refunded whole or not at all. Without this function, no line was weighed. */
  readonly isWeight?: (line: BillLine) => boolean;
  readonly roundOffMode?: unknown;
  readonly decimals: unknown;
  readonly newUuid?: () => string;
  /** All that was paid back so far, when the server has sent it: it may include refunds that are missing in `priorRefunds`. */
  readonly refundedNetTotal?: unknown;
}

export type RefundResult =
  | { readonly errors: readonly [string]; readonly refund?: undefined }
  | { readonly errors: readonly []; readonly isFinalRefund: boolean; readonly refund: RefundBill };

/** The totals of a line that a refund takes its share of. */
export const LINE_FIELDS = Object.freeze([
  'grossPrice',
  'netPrice',
  'totalDiscount',
  'totaltaxableValue',
  'totaltaxIncludedInPriceValue',
  'totaltaxExcludedInPriceValue',
  'totalPrice',
  'totalModifierPrice',
  'totalBuyingPrice',
] as const);
type LineField = (typeof LINE_FIELDS)[number];
type LineAmounts = Readonly<Record<LineField, number>>;

export type RefundBill = BillRecord & {
  readonly status: typeof STATUS_REFUND;
  readonly discountExtra: number;
  readonly discountProduct: number;
  readonly totalDiscount: number;
  readonly totalTax: number;
  readonly grossPrice: number;
  readonly netPrice: number;
  readonly roundOff: number;
  readonly listOrderItems: readonly BillLine[];
  readonly listOrderPayments: readonly RefundPayment[];
};

export interface RefundPayment {
  readonly paymentTypeId: unknown;
  readonly paymentTotal: number;
  readonly paymentAmountTendered: number;
  readonly paymentChange: number;
}

export interface LineTotals extends LineAmounts {
  readonly qty: number;
  readonly billDiscountShare: number;
  readonly taxableAmount: number;
  /** By `taxUUID`, else id, else name. */
  readonly taxes: ReadonlyMap<string, number>;
}

export interface PriorTotals {
  /** By the uuid of the sale's line. */
  readonly lines: ReadonlyMap<string, LineTotals>;
  /** Paid back so far, by payment type. */
  readonly payments: ReadonlyMap<number, number>;
  readonly extraDiscount: number;
  readonly netPrice: number;
  readonly count: number;
}

/** Worded like the server's messages. */
export const RefundText = Object.freeze({
  ITEMS_REQUIRED: 'At least one item is required for refund',
  REASON_REQUIRED: 'Refund reason is required',
  ONLY_COMPLETED: 'Only completed orders can be refunded',
  SELECT_ITEM: 'Select at least one item to refund',
  QTY_POSITIVE: 'Refund quantity must be greater than zero',
});

const TOLERANCE = 1e-9; // covers binary rounding errors in quantities and amounts

/** A line of the sale and the quantity to refund. */
interface TakenLine {
  readonly line: BillLine;
  readonly qty: number;
}

type Rules = Pick<RefundInput, 'newUuid'> & { readonly mode: RoundOffMode; readonly decimals: number };

/** A refund can't be refunded itself. */
export function isRefundBill(bill: BillRecord & Fields<'refundedOrderId'>): boolean {
  return Number(bill.status) === STATUS_REFUND || text(bill.refundedOrderUUID) !== null || Number(bill.refundedOrderId) > 0;
}

export function prorateMoney(amount: number, ratio: number, decimals: unknown): number {
  return roundRefundShare(amount * ratio, decimals);
}

const taxKeyOf = (tax: BillTax & Fields<'taxId'>) => String(tax.taxUUID ?? tax.taxId ?? tax.taxName ?? '');
const soldLineUuidOf = (refundLine: BillLine & Fields<'refundedOrderItemUuid'>) =>
  text(refundLine.refundedOrderItemUUID ?? refundLine.refundedOrderItemUuid);
const carriesBillDiscount = (line: BillLine) => line.billDiscountShare != null;

function amountsOf(amountOf: (field: LineField) => number): LineAmounts {
  return Object.fromEntries(LINE_FIELDS.map((field) => [field, amountOf(field)])) as LineAmounts;
}

function sumsBy<Part, Key>(records: readonly Part[], keyOf: (record: Part) => Key, field: keyof Part): Map<Key, number> {
  return new Map([...Map.groupBy(records, keyOf)].map(([key, group]) => [key, totalOf(group, field)]));
}

export function priorRefundTotals(refunds: readonly BillRecord[]): PriorTotals {
  const refundLines = refunds.flatMap((refund) => linesOf(refund));
  const lines = new Map<string, LineTotals>();
  for (const [uuid, group] of Map.groupBy(refundLines, soldLineUuidOf)) {
    if (uuid === null) continue;
    lines.set(uuid, {
      ...amountsOf((field) => totalOf(group, field)),
      qty: totalOf(group, 'quantity'),
      billDiscountShare: totalOf(group, 'billDiscountShare'),
      taxableAmount: totalOf(group, 'taxableAmount'),
      taxes: sumsBy(group.flatMap(taxesOf), taxKeyOf, 'lineTaxValue'),
    });
  }
  return {
    lines,
    payments: sumsBy(refunds.flatMap(paymentsOf), (payment) => numberOf(payment.paymentTypeId), 'paymentTotal'),
    extraDiscount: totalOf(refunds, 'discountExtra'),
    netPrice: totalOf(refunds, 'netPrice'),
    count: refunds.length,
  };
}

const priorOf = (prior: PriorTotals, line: BillLine): LineTotals | undefined => prior.lines.get(text(line.uuid) ?? '');

/**
 * How much of a sale's line is already refunded. The server's count and this computer's cover the same refunds, so the
 * larger one counts, not their sum.
 */
export function refundedQuantityOf(line: BillLine, prior: PriorTotals): number {
  return Math.max(numberOf(line.refundedQuantity), priorOf(prior, line)?.qty ?? 0);
}

const shown = (quantity: number) => String(Math.max(0, cleanSum(quantity, 3)));

/**
 * The reason why this quantity can't be refunded, or null. `available` is what the request's other lines leave of the item;
 * `leftOfItem` ignores them.
 */
export function validateRefundLine(
  requested: number,
  available: number,
  isWeight: boolean,
  itemName: string,
  leftOfItem = available,
): string | null {
  if (!(requested > 0)) return `${RefundText.QTY_POSITIVE} for '${itemName}'`;
  if (!(leftOfItem > TOLERANCE)) return `Item '${itemName}' has already been fully refunded`;
  if (isWeight && Math.abs(requested - available) > TOLERANCE) {
    return `Weight-based item '${itemName}' must be fully refunded (available: ${shown(available)})`;
  }
  if (!isWeight && Math.abs(requested - Math.round(requested)) > TOLERANCE) {
    return `Refund quantity must be a whole number for '${itemName}'`;
  }
  if (requested > available + TOLERANCE) {
    return `Refund quantity (${shown(requested)}) exceeds available quantity (${shown(available)}) for '${itemName}'`;
  }
  return null;
}

/** The requested lines, or the first reason against them. */
function takenLinesOf(input: RefundInput, prior: PriorTotals): TakenLine[] | string {
  const { original, items, isWeight = () => false } = input;
  if (Number(original.status) !== STATUS_SALE || isRefundBill(original)) return RefundText.ONLY_COMPLETED;
  if (!Array.isArray(items) || items.length === 0) return RefundText.SELECT_ITEM;

  const saleLines = linesOf(original);
  const taken: TakenLine[] = [];
  for (const item of items) {
    if (!isRecord(item)) return RefundText.QTY_POSITIVE;
    const { orderItemUUID, orderItemUuid, refundQuantity }: RefundItem & Fields<'orderItemUuid'> = item;
    const uuid = text(orderItemUUID ?? orderItemUuid)?.toLowerCase();
    const line = uuid === undefined ? undefined : saleLines.find((sold) => text(sold.uuid)?.toLowerCase() === uuid);
    if (!line) return `Order item not found: ${String(orderItemUUID ?? '')}`;
    const qty = numberOf(refundQuantity);
    const left = numberOf(line.quantity) - refundedQuantityOf(line, prior);
    const asked = sumOf(taken.filter((other) => other.line === line).map((other) => other.qty));
    const problem = validateRefundLine(qty, left - asked, isWeight(line), String(line.itemName ?? ''), left);
    if (problem !== null) return problem;
    taken.push({ line, qty });
  }
  return taken;
}

/** The quantities that were refunded without this computer; their money is paid back already too. */
function refundedElsewhere(saleLines: readonly BillLine[], prior: PriorTotals): TakenLine[] {
  return saleLines
    .map((line) => ({ line, qty: refundedQuantityOf(line, prior) - (priorOf(prior, line)?.qty ?? 0) }))
    .filter(({ qty }) => qty > TOLERANCE);
}

function refundLineOf({ line, qty }: TakenLine, prior: PriorTotals, isShared: boolean, { decimals, newUuid }: Rules): BillLine {
  const before = priorOf(prior, line);
  const sold = numberOf(line.quantity);
  const ratio = sold > 0 ? qty / sold : 0;
  const isRest = Math.abs(sold - (before?.qty ?? 0) - qty) <= TOLERANCE;
  const shareOf = (amount: number, refunded = 0) =>
    isRest ? cleanSum(Math.max(0, amount - refunded), decimals) : prorateMoney(amount, ratio, decimals);
  const sharedIfPresent = (value: unknown, refunded?: number) =>
    isShared && value != null ? shareOf(numberOf(value), refunded) : null;

  return {
    uuid: newUuid?.() ?? crypto.randomUUID(),
    productUUID: line.productUUID ?? null,
    itemName: line.itemName ?? '',
    quantity: qty,
    refundedQuantity: 0,
    refundedOrderItemUUID: line.uuid,
    price: line.price ?? 0,
    modifierPrice: line.modifierPrice ?? 0,
    discountPercentage: line.discountPercentage ?? 0,
    discountValue: line.discountValue ?? 0,
    itemGrossPrice: line.itemGrossPrice ?? 0,
    totaltaxPercentage: line.totaltaxPercentage ?? 0,
    discountUUID: line.discountUUID ?? null,
    comment: line.comment ?? '',
    ...amountsOf((field) => {
      const amount = numberOf(line[field]);
      return shareOf(field === 'netPrice' ? Math.max(0, amount) : amount, before?.[field]);
    }),
    ...(isShared && {
      billDiscountShare: sharedIfPresent(line.billDiscountShare, before?.billDiscountShare),
      taxableAmount: sharedIfPresent(line.taxableAmount, before?.taxableAmount),
    }),
    listOrderItemTax: taxesOf(line).map((tax) => ({
      taxUUID: tax.taxUUID ?? null,
      taxName: tax.taxName ?? '',
      approachType: tax.approachType,
      taxPercentage: tax.taxPercentage,
      taxValue: tax.taxValue,
      lineTaxValue: sharedIfPresent(tax.lineTaxValue, before?.taxes.get(taxKeyOf(tax))),
    })),
    listOrderItemModifier: modifiersOf(line).map((modifier) => ({
      modifierItemUUID: modifier.modifierItemUUID ?? null,
      itemName: modifier.itemName ?? '',
      price: modifier.price ?? 0,
    })),
  };
}

/** Rounds a refund. It never exceeds what is left of the amount paid, and the last refund pays back exactly that. */
export function roundRefund(
  itemsAmount: number,
  remainingPaid: number,
  isFinal: boolean,
  mode: RoundOffMode,
  decimals: unknown,
): { readonly netPrice: number; readonly roundOff: number } {
  const unit = 10 ** clampDecimals(decimals);
  const items = Math.round(Math.max(0, itemsAmount) * unit);
  const left = Math.round(Math.max(0, remainingPaid) * unit);
  const total = isFinal ? left : Math.min(roundPaise(items, mode, unit), left);
  return { netPrice: total / unit, roundOff: (total - items) / unit + 0 };
}

/** Divides the refund among the sale's payment types in proportion; no type gets more than was paid with it. */
function refundPaymentsOf(
  salePayments: readonly BillPayment[],
  net: number,
  prior: PriorTotals,
  decimals: number,
): RefundPayment[] {
  const clean = (value: number) => cleanSum(value, decimals);
  const totalPaid = totalOf(salePayments, 'paymentTotal');
  let left = net;
  const shares = salePayments.map((payment, index) => {
    const paid = numberOf(payment.paymentTotal);
    const capacity = clean(Math.max(0, paid - (prior.payments.get(numberOf(payment.paymentTypeId)) ?? 0)));
    const isLast = index === salePayments.length - 1;
    const ratio = totalPaid > 0 ? paid / totalPaid : 1 / salePayments.length;
    const amount = Math.min(isLast ? Math.max(0, left) : prorateMoney(net, ratio, decimals), capacity);
    left = clean(left - amount);
    return { paymentTypeId: payment.paymentTypeId, amount, capacity };
  });
  return shares.map(({ paymentTypeId, amount, capacity }) => {
    const more = Math.max(0, Math.min(left, clean(capacity - amount)));
    left = clean(left - more);
    const paymentTotal = clean(amount + more);
    return { paymentTypeId, paymentTotal, paymentAmountTendered: paymentTotal, paymentChange: 0 };
  });
}

function refundBillOf(
  original: BillRecord,
  priorRefunds: readonly BillRecord[],
  taken: readonly TakenLine[],
  rules: Rules,
): { readonly isFinalRefund: boolean; readonly refund: RefundBill } {
  const { decimals, mode } = rules;
  const clean = (value: number) => cleanSum(value, decimals);
  const prior = priorRefundTotals(priorRefunds);
  const saleLines = linesOf(original);
  // When the taxes were computed after the bill discount, the lines already contain that discount.
  const isShared = saleLines.some(carriesBillDiscount);
  const orderDiscount = isShared ? 0 : Math.max(0, numberOf(original.totalDiscount) - totalOf(saleLines, 'totalDiscount'));
  const itemsNet = sumOf(saleLines.map((line) => Math.max(0, numberOf(line.netPrice))));

  const lines = taken.map((line) => refundLineOf(line, prior, isShared, rules));
  const linesTotal = (field: LineField | 'billDiscountShare') => clean(totalOf(lines, field));
  const linesNet = linesTotal('netPrice');
  const discountProduct = linesTotal('totalDiscount');

  const isFinalRefund = saleLines.every((line) => {
    const now = sumOf(taken.filter((entry) => entry.line === line).map(({ qty }) => qty));
    return numberOf(line.quantity) - (priorOf(prior, line)?.qty ?? 0) - now <= TOLERANCE;
  });

  const discountLeft = Math.max(0, orderDiscount - prior.extraDiscount);
  const inProportion = itemsNet > 0 ? prorateMoney(orderDiscount, linesNet / itemsNet, decimals) : 0;
  const ownDiscount = clean(Math.min(isFinalRefund ? discountLeft : Math.min(inProportion, discountLeft), linesNet));
  const discountExtra = isShared ? linesTotal('billDiscountShare') : ownDiscount;

  const beforeRounding = clean(linesNet - ownDiscount);
  const isRounded = mode !== RoundOffMode.OFF || Math.abs(numberOf(original.roundOff)) > TOLERANCE;
  const paid = numberOf(original.netPrice, itemsNet - orderDiscount) - numberOf(original.totalOtherCharges);
  // The limit matters without rounding too: when shares of a discount were rounded down, the last lines may cost less
  // than the discount that is left.
  const { netPrice, roundOff } = roundRefund(beforeRounding, paid - prior.netPrice, isRounded && isFinalRefund, mode, decimals);

  return {
    isFinalRefund,
    refund: {
      status: STATUS_REFUND,
      paymentStatus: PaymentStatus.Paid,
      billType: original.billType ?? null,
      customerUUID: original.customerUUID ?? null,
      diningOptionId: original.diningOptionId ?? null,
      title: original.title ?? '',
      discountCoupon: 0,
      discountLoyalty: 0,
      discountExtra,
      discountProduct,
      totalDiscount: clean(discountProduct + discountExtra),
      totalTax: linesTotal('totaltaxExcludedInPriceValue'),
      totalOtherCharges: 0, // never refunded
      grossPrice: linesTotal('grossPrice'),
      netPrice,
      roundOff,
      listOrderItems: lines,
      listOrderPayments: refundPaymentsOf(paymentsOf(original), netPrice, prior, decimals),
      listOrderOtherCharges: [],
    },
  };
}

export function computeRefund(input: RefundInput): RefundResult {
  const { original, newUuid } = input;
  const prior = priorRefundTotals(input.priorRefunds);
  const taken = takenLinesOf(input, prior);
  if (typeof taken === 'string') return { errors: [taken] };

  const rules: Rules = { newUuid, mode: roundOffModeOf(input.roundOffMode), decimals: clampDecimals(input.decimals) };
  const elsewhere = refundedElsewhere(linesOf(original), prior);
  if (elsewhere.length === 0) return { errors: [], ...refundBillOf(original, input.priorRefunds, taken, rules) };

  const { refund } = refundBillOf(original, input.priorRefunds, elsewhere, rules);
  const told = numberOf(input.refundedNetTotal) - prior.netPrice;
  const others = told > TOLERANCE ? { ...refund, netPrice: told } : refund;
  return { errors: [], ...refundBillOf(original, [...input.priorRefunds, others], taken, rules) };
}
