// The invoice number of a bill, or why it has none yet, in the language of the screens.

import { useMemo } from 'react';
import type { BillHead } from '../../../rules/shop/receipts/billRecord.ts';
import {
  type InvoiceDisplayState,
  type InvoiceWords,
  invoiceDisplayOf,
  invoiceLabel,
  invoiceLine,
  invoiceValueText,
  numberedInvoiceLine,
} from '../../../rules/shop/receipts/invoiceNumber.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useShop } from '../ShopProvider.tsx';
import { useDesktopText } from '../useDesktopText.tsx';

export interface InvoiceTexts {
  /** Null when the bill has no invoice number and waits for none. */
  invoiceDisplayOf(bill: BillHead): InvoiceDisplayState | null;
  /** "Invoice No: GM-26/02931", or why there is no number yet. */
  invoiceLine(bill: BillHead): string | null;
  /** The same for receipts: null as long as there is no number. */
  numberedInvoiceLine(bill: BillHead): string | null;
  /** For a column of numbers; "—" where there is none. */
  invoiceLabel(bill: BillHead): string;
  invoiceValueText(state: InvoiceDisplayState): string;
}

export function useInvoiceTexts(): InvoiceTexts {
  const { t } = useLanguage();
  const { lang, say } = useDesktopText();
  const { status } = useShop();
  // biome-ignore lint/correctness/useExhaustiveDependencies: `say` is a new function at every render and depends on the language alone
  return useMemo(() => {
    const words: InvoiceWords = (key, values) => (key === 'desktop.invoicePendingUpload' ? say(key) : t(key, values));
    return {
      invoiceDisplayOf: (bill) => invoiceDisplayOf(bill, status),
      invoiceLine: (bill) => invoiceLine(bill, status, words),
      numberedInvoiceLine: (bill) => numberedInvoiceLine(bill, words),
      invoiceLabel: (bill) => invoiceLabel(bill, status, words),
      invoiceValueText: (state) => invoiceValueText(state, words),
    };
  }, [t, lang, status]);
}
