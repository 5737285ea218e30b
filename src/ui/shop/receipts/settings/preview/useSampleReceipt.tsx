import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import type { BusinessHeader } from '../../../../../rules/shop/receipts/businessHeader.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { SAMPLE_BUSINESS_HEADER } from '../../../../base/receipt/sampleReceipt.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { ReceiptSettings } from '../../../../base/settings/receiptLayout.ts';
import { useTaxWord } from '../../../../base/useTaxWord.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCashierName } from '../../paper/useCashierName.tsx';
import { useTestPrint } from '../../paper/useTestPrint.tsx';
import { sampleBill } from './sampleBill.ts';

export interface SampleReceipt {
  readonly orderData: ReceiptOrder;
  readonly business: BusinessHeader;
  readonly cashierName: string;
  /** Receives the element that a test print takes. */
  readonly printRef: RefObject<HTMLDivElement | null>;
  readonly isPrinting: boolean;
  /** Resolves to an error text, or to null when it was printed. */
  print(): Promise<string | null>;
}

/** A sample receipt of this shop, for the preview and for test prints. */
export function useSampleReceipt(shown: ReceiptSettings): SampleReceipt {
  const { showOrderComment, printCustomerNote } = shown;
  const { t } = useLanguage();
  const { calls, settings, clock, log } = useShop();
  const taxWord = useTaxWord();
  const cashierName = useCashierName();
  const printTestReceipt = useTestPrint();
  const printRef = useRef<HTMLDivElement>(null);
  const [isPrinting, setPrinting] = useState(false);
  const [business, setBusiness] = useState(SAMPLE_BUSINESS_HEADER);
  const [paidAt] = useState(() => new Date(clock.now()).toISOString());
  const phoneCode = settings.getCountryPhoneCode();

  useEffect(() => {
    let isShown = true;
    calls.account.getBusinessDetail().then(
      (detail) => isShown && setBusiness(detail),
      (error: unknown) => log('receipt.noBusiness', { error: String(error) }),
    );
    return () => {
      isShown = false;
    };
  }, [calls, log]);

  const orderData = useMemo(
    () => sampleBill({ phoneCode, taxWord, paidAt }, { showOrderComment, printCustomerNote }),
    [phoneCode, taxWord, paidAt, showOrderComment, printCustomerNote],
  );
  return {
    orderData,
    business,
    cashierName,
    printRef,
    isPrinting,
    async print() {
      setPrinting(true);
      try {
        const { success, error } = await printTestReceipt(
          { order: orderData, business, settings: shown, cashierName },
          printRef.current,
        );
        return success ? null : (error ?? t('receipt.printFailed'));
      } catch (error) {
        log('receipt.notPrinted', { error: String(error) });
        return t('receipt.printFailed');
      } finally {
        setPrinting(false);
      }
    },
  };
}
