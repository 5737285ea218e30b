// What the screen after a payment shows of a sale, whichever of its designs the shop has chosen.

import type { Fields } from '../../../../contracts/records.ts';
import { roundQuantity } from '../../../../rules/rounding.ts';
import { sumOf } from '../../../../rules/shop/billing/linePricing.ts';
import type { LoyaltySettingKey } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { loyaltyEarnInfo } from '../../../../rules/shop/customers/orderLoyalty.ts';
import type { ReceiptOrder, SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';

export interface SoldBill extends ReceiptOrder {
  readonly quantity: number;
  /** Null until the server has answered: only it works them out. */
  readonly pointsEarned: number | null;
  /** The points of the customer, as the cart knew them. */
  readonly pointsHeld: number | null;
}

export const soldBillOf = (order: SoldOrder, settings: Fields<LoyaltySettingKey>): SoldBill => ({
  ...order,
  quantity: roundQuantity(sumOf(order.items.map(({ quantity }) => quantity))),
  pointsEarned: order.points?.earned || null,
  pointsHeld: loyaltyEarnInfo(order.buyer?.loyaltyPoints ?? null, settings),
});
