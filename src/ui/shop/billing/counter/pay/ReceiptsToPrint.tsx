// Prints the receipts of "Save & Print" one after the other, whichever screen is open by then. A receipt is drawn only after the next customer's bill
// is on the screen, so that a long one keeps nobody waiting.

import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import type { BusinessHeader } from '../../../../../rules/shop/receipts/businessHeader.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { paperSizeByKey } from '../../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useReceiptPrinter } from '../../../../printing/useReceiptPrinter.tsx';
import { PrintableReceipt } from '../../../receipts/paper/PrintableReceipt.tsx';
import { useCashierName } from '../../../receipts/paper/useCashierName.tsx';

interface WaitingReceipt {
  readonly receipt: ReceiptOrder;
  readonly business: BusinessHeader | null;
}

type PrintLater = (waiting: WaitingReceipt) => void;

const ReceiptsContext = createContext<PrintLater | null>(null);

export function ReceiptsToPrint({ children }: { readonly children: ReactNode }) {
  const [waiting, setWaiting] = useState<readonly WaitingReceipt[]>([]);
  const printLater = useCallback<PrintLater>((last) => setWaiting((before) => [...before, last]), []);
  const first = useDeferredValue(waiting[0]);
  return (
    <ReceiptsContext value={printLater}>
      {children}
      {first && (
        <ReceiptToPrint
          key={first.receipt.bill.uuid}
          {...first}
          onPrinted={() => setWaiting((before) => before.filter((each) => each !== first))}
        />
      )}
    </ReceiptsContext>
  );
}

export function usePrintLater(): PrintLater {
  const printLater = use(ReceiptsContext);
  if (!printLater) throw new Error('usePrintLater must be used inside <ReceiptsToPrint>');
  return printLater;
}

function ReceiptToPrint({ receipt, business, onPrinted }: WaitingReceipt & { readonly onPrinted: () => void }) {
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
    onPrinted();
  });
  useEffect(() => void print(), []);
  return (
    <PrintableReceipt receiptRef={paper} orderData={receipt} business={business} receiptSettings={settings} receiptSize={size} />
  );
}
