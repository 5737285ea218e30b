// Writes a bill's body as the till's cart writes it, from products of the shop: the demo's own bills are made so, and
// so are those that tests send.

import { roundMoney } from '../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { orderTotals, paymentLinesOf } from '../../src/rules/shop/billing/billTotals.ts';
import { type JsonRecord, numberOf, utcText } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business, ModifierChoice, Stored } from '../state/records.ts';
import { sum } from '../values.ts';

export interface Sold {
  readonly product: Stored<'product'>;
  readonly quantity: number;
  readonly discountPercent?: number;
  readonly modifiers?: readonly ModifierChoice[];
}

export interface Paid {
  readonly paymentTypeId: number;
  /** Of the bill's total; the last payment takes what is left. */
  readonly share?: number;
  readonly amount?: number;
  /** Paid in notes of this value, with change back. */
  readonly notesOf?: number;
}

export interface Sale {
  readonly uuid: string;
  readonly receiptNumber: string;
  readonly at: number;
  readonly lines: readonly Sold[];
  readonly paid: readonly Paid[];
  readonly customerUuid?: string | null;
  readonly shiftUuid?: string | null;
  readonly orderDiscount?: { readonly type: 'percentage' | 'fixed'; readonly value: number };
  readonly extraCharges?: readonly Stored<'extraCharge'>[];
  readonly note?: string;
  readonly diningOptionId?: number;
  readonly channelType?: number;
  readonly onlineOrderId?: number;
  /** The uuid of the n-th line. */
  readonly lineUuid: (index: number) => string;
}

function cartLine(cloud: Cloud, { product, quantity, discountPercent = 0, modifiers = [] }: Sold) {
  const { fields, businessId } = product;
  return {
    product,
    sellingPrice: fields.sellingPrice,
    purchasePrice: fields.purchasePrice,
    modifiers,
    modifierPrice: sum(modifiers.map(({ price }) => price)),
    quantity,
    discountPercent,
    soldBy: fields.soldBy,
    taxes: fields.taxUuids.flatMap((uuid) => {
      const tax = cloud.tables.tax.byUuid(businessId, uuid);
      if (!tax) return [];
      return { taxUUID: uuid, taxName: tax.fields.name, approachType: tax.fields.type, taxPercentage: tax.fields.percentage };
    }),
  };
}

export function billBodyOf(cloud: Cloud, business: Business, sale: Sale): JsonRecord {
  const decimals = numberOf(business.settings['GENERAL.DECIMALPLACES']);
  const totals = orderTotals(
    sale.lines.map((line) => cartLine(cloud, line)),
    sale.orderDiscount,
    sale.extraCharges?.map(({ uuid, fields }) => ({ uuid, ...fields })),
    business.settings['GENERAL.ROUNDOFF'],
    decimals,
  );
  let left = totals.netPrice;
  const payments = sale.paid.map(({ paymentTypeId, share, amount, notesOf }) => {
    const paid = amount ?? (share === undefined ? left : Math.floor(totals.netPrice * share));
    left = roundMoney(left - paid, decimals);
    const tendered = notesOf === undefined ? paid : Math.ceil(paid / notesOf) * notesOf;
    return { paymentTypeId, paymentAmountTendered: tendered, paymentChange: tendered - paid };
  });
  const ordered = utcText(sale.at);
  return {
    uuid: sale.uuid,
    receiptNumber: sale.receiptNumber,
    customerUUID: sale.customerUuid ?? null,
    title: '',
    diningOptionId: sale.diningOptionId ?? 1,
    shiftID: null,
    shiftUUID: sale.shiftUuid ?? null,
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
    channelType: sale.channelType ?? 102,
    refundedOrderUUID: null,
    orderedDate: ordered,
    updatedDate: ordered,
    note: sale.note ?? '',
    ...(sale.onlineOrderId === undefined ? {} : { onlineOrderId: sale.onlineOrderId }),
    listOrderPayments: paymentLinesOf(payments, decimals),
    listOrderItems: totals.calculated.map((line, index) => {
      const priced = totals.gstLines[index];
      return {
        uuid: sale.lineUuid(index),
        productUUID: line.product.uuid,
        itemName: line.product.fields.title,
        totalBuyingPrice: line.totalBuyingPrice,
        quantity: line.quantity,
        refundedQuantity: 0,
        price: line.sellingPrice,
        modifierPrice: line.modifierPrice,
        discountUUID: null,
        discountPercentage: line.discountPercent,
        discountValue: line.discountValue,
        totalPrice: line.totalPrice,
        totalModifierPrice: line.totalModifierPrice,
        itemGrossPrice: line.itemGrossPrice,
        grossPrice: line.grossPrice,
        totaltaxIncludedInPriceValue: priced?.taxIncluded,
        totaltaxExcludedInPriceValue: priced?.taxExcluded,
        totaltaxableValue: priced?.lineTax,
        totaltaxPercentage: line.totaltaxPercentage,
        totalDiscount: line.totalDiscount,
        billDiscountShare: priced?.billDiscountShare,
        taxableAmount: priced?.taxableValue,
        netPrice: priced?.lineTotal,
        comment: '',
        refundedOrderItemUUID: null,
        listOrderItemTax: priced?.taxes
          .filter(({ enabled }) => enabled)
          .map(({ taxUUID, taxName, approachType, taxPercentage, taxValue, lineTaxValue }) => ({
            taxUUID,
            taxName,
            approachType,
            taxPercentage,
            taxValue,
            lineTaxValue,
          })),
        listOrderItemModifier: line.modifiers.map(({ uuid, name, price }) => ({
          modifierItemUUID: uuid,
          itemName: name,
          price,
        })),
      };
    }),
    listOrderOtherCharges: totals.calculatedCharges.map((charge) => ({
      otherChargesOnBillUUID: charge.uuid,
      type: charge.type,
      name: charge.name,
      percentage: charge.value,
      amount: charge.calculatedAmount,
    })),
  };
}
