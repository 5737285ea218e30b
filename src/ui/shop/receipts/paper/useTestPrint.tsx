import { paperSizeByKey } from '../../../base/receipt/receiptForms.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type PrintResult, useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';

/** Prints what a preview shows, to see how the printer likes it. */
export type PrintTestReceipt = (preview: Element | null, receiptWidth: string, copies?: number) => Promise<PrintResult>;

export function useTestPrint(): PrintTestReceipt {
  const { t } = useLanguage();
  const { printReceiptElement } = useReceiptPrinter();
  return async (preview, receiptWidth, copies = 1) =>
    preview
      ? printReceiptElement(preview, paperSizeByKey(receiptWidth), copies)
      : { success: false, error: t('receipt.notReady') };
}
