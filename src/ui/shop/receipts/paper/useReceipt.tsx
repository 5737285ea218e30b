import { useMemo } from 'react';
import { readLoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { type Receipt, type ReceiptOrder, readReceipt } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useSettings } from '../../../base/ShopProvider.tsx';

/** The order's figures as receipts show them. */
export function useReceipt(order: ReceiptOrder): Receipt {
  const { earnPercent } = readLoyaltyConfig(useSettings().businessSettingsOrEmpty());
  return useMemo(() => readReceipt(order, earnPercent), [order, earnPercent]);
}
