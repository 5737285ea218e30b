import { useMemo } from 'react';
import { desktopText } from '../../../base/api/apiError.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { paperSizeByKey } from '../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';
import { slipElement } from './browser/slipElement.ts';
import { createSlips, type Slips } from './slips.ts';

/** They go on printing when the screen has gone. */
export function useSlips(): Slips {
  const shop = useShop();
  const { t, lang, dir } = useLanguage();
  const { printReceiptElement } = useReceiptPrinter();
  return useMemo(() => {
    const { receipt, display } = shop;
    return createSlips({
      shop,
      t,
      say: (key) => desktopText(lang, key),
      isolate: createBidiIsolate(() => dir === 'rtl'),
      print: (rows) =>
        printReceiptElement(
          slipElement(rows, { lang, dir }, display.getExtraEndLines()),
          paperSizeByKey(receipt.readReceiptSettings().receiptWidth),
        ),
    });
  }, [shop, t, lang, dir, printReceiptElement]);
}
