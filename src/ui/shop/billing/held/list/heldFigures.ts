// What a held bill shows of itself on its card.

import { roundQuantity } from '../../../../../rules/rounding.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import { isRecord, numberOf, recordsOf, text } from '../../../../../rules/values.ts';
import type { HeldBill } from '../../../../base/bills/heldBills.ts';
import { cartLineName } from '../../cart/heldBillText.ts';

const PREVIEW_LINES = 3;

const quantityOf = ({ quantity }: HeldBill) => numberOf(quantity) || 1;

export const itemCountOf = ({ items }: HeldBill): number => roundQuantity(sumOf(recordsOf(items).map(quantityOf)));

/** Empty for a bill without lines. */
export const previewOf = ({ items }: HeldBill): string =>
  recordsOf(items)
    .slice(0, PREVIEW_LINES)
    .map((line) => `${cartLineName(line)} x${quantityOf(line)}`)
    .join(', ');

export const totalOfBills = (bills: readonly HeldBill[]): number => sumOf(bills.map(({ total }) => numberOf(total)));

/** Older versions kept its name alone. */
export const diningNameOf = ({ diningOption }: HeldBill): string | null =>
  text(isRecord(diningOption) ? diningOption.name : diningOption);
