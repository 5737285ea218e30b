// Makes the body of a bill from the shop's products, calculated as a till does it. The demo shop's own bills are made with it,
// and so are those that tests send.

import type { BillBody } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { orderTotals } from '../../src/rules/shop/billing/billTotals.ts';
import { DESKTOP_APP_CHANNEL_TYPE } from '../../src/rules/shop/billing/channelType.ts';
import { writeBill } from '../../src/rules/shop/billing/writeBill.ts';
import { numberOf } from '../../src/rules/values.ts';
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
  /** Share of the bill's total; the last payment takes the rest. */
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
  /** Gives each line its uuid, by its index. */
  readonly lineUuid: (index: number) => string;
}

function cartLine(cloud: Cloud, { product, quantity, discountPercent = 0, modifiers = [] }: Sold) {
  const { uuid, fields, businessId } = product;
  return {
    productUUID: uuid,
    name: fields.title,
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
      return { uuid, name: tax.fields.name, approachType: tax.fields.type, taxPercentage: tax.fields.percentage };
    }),
  };
}

export function billBodyOf(cloud: Cloud, business: Business, sale: Sale): BillBody {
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
  const { uuid, lineUuid, receiptNumber, at, customerUuid, diningOptionId, note, onlineOrderId } = sale;
  const bill = writeBill({
    totals,
    payments,
    decimals,
    uuid,
    lineUuid,
    receiptNumber,
    orderedAt: at,
    customer: customerUuid ? { uuid: customerUuid } : null,
    diningOption: diningOptionId === undefined ? null : { id: diningOptionId },
    note,
    onlineOrderId,
  });
  return { ...bill, shiftUUID: sale.shiftUuid ?? null, channelType: sale.channelType ?? DESKTOP_APP_CHANNEL_TYPE };
}
