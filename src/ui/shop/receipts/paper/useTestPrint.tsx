import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { SoldReceipt } from '../../../printing/bluetooth/writtenReceipt.ts';
import type { PrintResult } from '../../../printing/printResult.ts';
import { useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';

/** Prints the receipt that a preview shows, to try the printer. */
export type PrintTestReceipt = (receipt: SoldReceipt, preview: Element | null) => Promise<PrintResult>;

export function useTestPrint(): PrintTestReceipt {
  const { t } = useLanguage();
  const { printReceipt } = useReceiptPrinter();
  return async (receipt, preview) =>
    preview ? printReceipt(receipt, preview) : { success: false, error: t('receipt.notReady') };
}
