// What the customer takes home with his money, in a shop whose receipts come by themselves. The shop's name is asked for while the cashier
// still picks: the screen stands for a moment only once the refund is booked.

import { useEffect, useEffectEvent, useRef } from 'react';
import type { BillRecord } from '../../../contracts/records.ts';
import { receiptOrderFromStoredOrder } from '../../../rules/shop/receipts/storedReceipt.ts';
import { paperSizeByKey } from '../../base/receipt/receiptForms.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useReceiptPrinter } from '../../printing/useReceiptPrinter.tsx';
import { createSoldReceipt } from '../billing/success/soldReceipt.ts';
import { PrintableReceipt } from '../receipts/paper/PrintableReceipt.tsx';

/** `refund` is null until it is booked. */
export function RefundSlip({ refund }: { readonly refund: BillRecord | null }) {
  const { calls, receipt, money, log } = useShop();
  const { printReceiptElement } = useReceiptPrinter();
  const [paper, { business, isReady }] = useDesk(() =>
    createSoldReceipt({ businessDetail: null, getBusinessDetail: calls.account.getBusinessDetail, log }),
  );
  const element = useRef<HTMLDivElement>(null);
  const receiptSettings = receipt.readReceiptSettings();
  const receiptSize = paperSizeByKey(receiptSettings.receiptWidth);
  const print = useEffectEvent(() =>
    paper.printOnce(() => printReceiptElement(element.current, receiptSize, receiptSettings.numberOfCopies)),
  );
  const isDrawn = refund !== null && isReady;
  useEffect(() => {
    if (isDrawn) void print();
  }, [isDrawn]);
  return (
    isDrawn && (
      <PrintableReceipt
        receiptRef={element}
        orderData={receiptOrderFromStoredOrder(refund, money.getMoneyDecimals())}
        business={business}
        receiptSettings={receiptSettings}
        receiptSize={receiptSize}
      />
    )
  );
}
