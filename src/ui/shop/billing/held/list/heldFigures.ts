// The figures and the short list of products on the card of a held bill.

import { roundQuantity } from '../../../../../rules/rounding.ts';
import { sumOf } from '../../../../../rules/shop/billing/linePricing.ts';
import type { HeldBill } from '../../../../base/bills/storedBills.ts';

const PREVIEW_LINES = 3;

export const itemCountOf = ({ items }: HeldBill): number => roundQuantity(sumOf(items.map(({ quantity }) => quantity)));

/** Empty for a bill without lines. */
export const previewOf = ({ items }: HeldBill): string =>
  items
    .slice(0, PREVIEW_LINES)
    .map(({ name, quantity }) => `${name} x${quantity}`)
    .join(', ');

export const totalOfBills = (bills: readonly HeldBill[]): number => sumOf(bills.map(({ total }) => total));
