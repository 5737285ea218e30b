// The invoice number of a bill, or what it still waits for, in the language of the screens.

import { useMemo } from 'react';
import {
  type InvoiceDisplayState,
  type InvoicedOrder,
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
  /** Null when there is nothing to say. */
  invoiceDisplayOf(order: InvoicedOrder | null): InvoiceDisplayState | null;
  /** "Invoice No: GM-26/02931", or what it waits for. */
  invoiceLine(order: InvoicedOrder | null): string | null;
  /** The same for receipts: null as long as there is no number. */
  numberedInvoiceLine(order: InvoicedOrder | null): string | null;
  /** For a column of numbers; "—" where there is none. */
  invoiceLabel(order: InvoicedOrder | null): string;
  invoiceValueText(state: InvoiceDisplayState): string;
}

export function useInvoiceTexts(): InvoiceTexts {
  const { t } = useLanguage();
  const { lang, say } = useDesktopText();
  const { status } = useShop();
  // biome-ignore lint/correctness/useExhaustiveDependencies: `say` is made anew with every drawing and hangs on the language alone
  return useMemo(() => {
    const words: InvoiceWords = (key, values) => (key === 'desktop.invoicePendingUpload' ? say(key) : t(key, values));
    return {
      invoiceDisplayOf: (order) => invoiceDisplayOf(order, status),
      invoiceLine: (order) => invoiceLine(order, status, words),
      numberedInvoiceLine: (order) => numberedInvoiceLine(order, words),
      invoiceLabel: (order) => invoiceLabel(order, status, words),
      invoiceValueText: (state) => invoiceValueText(state, words),
    };
  }, [t, lang, status]);
}
