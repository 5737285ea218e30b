// Writes the body of a bill, which the cart sends, the till stores and the server keeps. No other code writes one: a field that
// is missing or misspelt would only be noticed months later, on a refund or in the books.

import type { BillBody, BillCharge, BillLine } from '../../../contracts/records.ts';
import { utcStamp } from '../../values.ts';
import { onlineOrderIdOf } from '../online/onlineOrder.ts';
import { STATUS_SALE } from './billBody.ts';
import {
  type CartLine,
  type ExtraCharge,
  FIXED_AMOUNT,
  type OrderTotals,
  type Payment,
  PERCENTAGE,
  paymentLinesOf,
} from './billTotals.ts';
import { WEB_CHANNEL_TYPE } from './channelType.ts';

export interface ChosenModifier {
  readonly uuid: string | null;
  readonly name: string;
  readonly price: number;
}

export interface SoldLine extends CartLine {
  readonly productUUID?: string | null;
  readonly name?: string;
  readonly modifiers?: readonly ChosenModifier[];
  readonly discountUUID?: string | null;
  readonly comment?: string;
}

export interface SoldCharge extends ExtraCharge {
  readonly uuid?: string | null;
  readonly name?: string;
}

export interface BillToWrite {
  /** All amounts of the bill, computed by `orderTotals`. */
  readonly totals: OrderTotals<SoldLine, SoldCharge>;
  readonly payments: readonly Payment[];
  readonly decimals: unknown;
  readonly uuid: string;
  /** The uuid for the line at this index. */
  readonly lineUuid: (index: number) => string;
  readonly receiptNumber: string;
  /** Epoch ms. */
  readonly orderedAt: number;
  readonly customer?: { readonly uuid: string } | null;
  /** Null when the shop uses no dining options. */
  readonly diningOption?: { readonly id: number } | null;
  readonly title?: string;
  readonly note?: string;
  /** Ignored unless it is a whole number above 0. */
  readonly onlineOrderId?: unknown;
}

const NO_DINING_OPTION = 1;

const linesOf = ({ totals, lineUuid }: BillToWrite) =>
  totals.calculated.map((line, index) => {
    const priced = totals.gstLines[index]!;
    return {
      uuid: lineUuid(index),
      productUUID: line.productUUID ?? null,
      itemName: line.name ?? '',
      totalBuyingPrice: line.totalBuyingPrice,
      quantity: line.quantity,
      refundedQuantity: 0,
      price: line.sellingPrice,
      modifierPrice: line.modifierPrice ?? 0,
      discountUUID: line.discountUUID || null,
      discountPercentage: line.discountPercent ?? 0,
      discountValue: line.discountValue,
      totalPrice: line.totalPrice,
      totalModifierPrice: line.totalModifierPrice,
      itemGrossPrice: line.itemGrossPrice,
      grossPrice: line.grossPrice,
      totaltaxIncludedInPriceValue: priced.taxIncluded,
      totaltaxExcludedInPriceValue: priced.taxExcluded,
      totaltaxableValue: priced.lineTax,
      totaltaxPercentage: line.totaltaxPercentage,
      totalDiscount: line.totalDiscount,
      billDiscountShare: priced.billDiscountShare,
      taxableAmount: priced.taxableValue,
      netPrice: priced.lineTotal,
      comment: line.comment ?? '',
      refundedOrderItemUUID: null,
      listOrderItemTax: priced.taxes
        .filter(({ enabled, uuid }) => enabled && uuid)
        .map(({ uuid, name, approachType, taxPercentage, taxValue, lineTaxValue }) => ({
          taxUUID: uuid,
          taxName: name,
          approachType,
          taxPercentage,
          taxValue,
          lineTaxValue,
        })),
      listOrderItemModifier: (line.modifiers ?? []).map(({ uuid, name, price }) => ({
        modifierItemUUID: uuid,
        itemName: name,
        price,
      })),
    } satisfies BillLine;
  });

const chargesOf = ({ totals }: BillToWrite) =>
  totals.calculatedCharges.map(
    (charge) =>
      ({
        otherChargesOnBillUUID: charge.uuid ?? null,
        type: charge.type === 'percentage' ? PERCENTAGE : (charge.type ?? FIXED_AMOUNT),
        name: charge.name ?? '',
        percentage: charge.percentage ?? charge.value ?? 0,
        amount: charge.calculatedAmount,
      }) satisfies BillCharge,
  );

export function writeBill(bill: BillToWrite) {
  const { totals } = bill;
  const ordered = utcStamp(bill.orderedAt);
  const onlineOrderId = onlineOrderIdOf(bill);
  return {
    uuid: bill.uuid,
    receiptNumber: bill.receiptNumber,
    customerUUID: bill.customer?.uuid || null,
    title: bill.title ?? '',
    diningOptionId: bill.diningOption?.id ?? NO_DINING_OPTION,
    shiftID: null, // the till adds its shift when it saves the bill
    discountCoupon: 0,
    discountExtra: totals.discountExtra,
    discountLoyalty: 0,
    discountProduct: totals.discountProduct,
    totalDiscount: totals.totalDiscount,
    totalTax: totals.totalTax,
    totalOtherCharges: totals.totalOtherCharges,
    grossPrice: totals.grossPrice,
    netPrice: totals.netPrice,
    roundOff: totals.roundOff,
    status: STATUS_SALE,
    channelType: WEB_CHANNEL_TYPE,
    refundedOrderUUID: null,
    orderedDate: ordered,
    updatedDate: ordered,
    note: bill.note ?? '',
    ...(onlineOrderId !== null && { onlineOrderId }),
    listOrderPayments: paymentLinesOf(bill.payments, bill.decimals),
    listOrderItems: linesOf(bill),
    listOrderOtherCharges: chargesOf(bill),
  } satisfies BillBody;
}

export type SalesOrderPayload = ReturnType<typeof writeBill>;
