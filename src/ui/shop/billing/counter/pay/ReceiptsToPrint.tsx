// The receipts of "Save & Print", one after the other. Each is drawn beside the page once the next customer's bill is on the screen: he must
// not wait for a long receipt.

import { useDeferredValue, useEffect, useEffectEvent, useRef } from 'react';
import type { BusinessHeader } from '../../../../../rules/shop/receipts/businessHeader.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { paperSizeByKey } from '../../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useReceiptPrinter } from '../../../../printing/useReceiptPrinter.tsx';
import { PrintableReceipt } from '../../../receipts/paper/PrintableReceipt.tsx';
import { useCashierName } from '../../../receipts/paper/useCashierName.tsx';

export interface ReceiptsToPrintProps {
  readonly receipts: readonly ReceiptOrder[];
  readonly business: BusinessHeader | null;
  readonly onPrinted: (receipt: ReceiptOrder) => void;
}

export function ReceiptsToPrint({ receipts, ...rest }: ReceiptsToPrintProps) {
  const receipt = useDeferredValue(receipts[0]);
  return receipt && <ReceiptToPrint key={receipt.bill.uuid} receipt={receipt} {...rest} />;
}

function ReceiptToPrint({
  receipt,
  business,
  onPrinted,
}: Omit<ReceiptsToPrintProps, 'receipts'> & { readonly receipt: ReceiptOrder }) {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { receipt: preferences, log } = useShop();
  const { printReceipt } = useReceiptPrinter();
  const cashierName = useCashierName();
  const paper = useRef<HTMLDivElement>(null);
  const settings = preferences.readReceiptSettings();
  const size = paperSizeByKey(settings.receiptWidth);

  const print = useEffectEvent(async () => {
    try {
      const { success, error } = await printReceipt({ order: receipt, business, settings, cashierName }, paper.current);
      if (!success) log('receipt.notPrinted', { error });
    } catch (error) {
      log('receipt.notPrinted', { error: String(error) });
      const reason = error instanceof Error && error.message !== '' ? error.message : t('counter.unknownError');
      showToast('error', t('counter.printFailed', { error: reason }));
    }
    onPrinted(receipt);
  });
  useEffect(() => void print(), []);
  return (
    <PrintableReceipt receiptRef={paper} orderData={receipt} business={business} receiptSettings={settings} receiptSize={size} />
  );
}
