import { useMemo } from 'react';
import { desktopText } from '../../../base/api/apiError.ts';
import { createBidiIsolate, stripBidiMarks } from '../../../base/numbers/bidi.ts';
import { paperSizeByKey } from '../../../base/receipt/receiptForms.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { TextValues } from '../../../locales/fillText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { createTranslations } from '../../../locales/translate.ts';
import { useBluetoothPrinter } from '../../../printing/bluetooth/BluetoothProvider.tsx';
import { PAPER_COLUMNS } from '../../../printing/bluetooth/writtenLines.ts';
import { writtenSlip } from '../../../printing/bluetooth/writtenSlip.ts';
import { useReceiptPrinter } from '../../../printing/useReceiptPrinter.tsx';
import { slipElement } from './browser/slipElement.ts';
import { createSlips, type SlipPrinter, type Slips } from './slips.ts';

/** Slips go on printing after the screen has closed. */
export function useSlips(): Slips {
  const shop = useShop();
  const { t, lang, dir } = useLanguage();
  const { printReceiptElement } = useReceiptPrinter();
  const bluetooth = useBluetoothPrinter();
  return useMemo(() => {
    const { receipt, display, taxWord } = shop;
    const paper = () => paperSizeByKey(receipt.readReceiptSettings().receiptWidth);
    const { translate } = createTranslations({ loaders: {}, taxMode: taxWord.getTaxMode });
    const drawn: SlipPrinter = {
      t,
      say: (key) => desktopText(lang, key),
      isolate: createBidiIsolate(() => dir === 'rtl'),
      print: (rows) => printReceiptElement(slipElement(rows, { lang, dir }, display.getExtraEndLines()), paper()),
    };
    /** The Bluetooth printer's own letters are English ones, and so are its slips. */
    const written: SlipPrinter = {
      t: (key: string, values?: TextValues, english?: string) => translate('en', key, values, english),
      say: (key) => desktopText('en', key),
      isolate: stripBidiMarks,
      print: (rows) => bluetooth.print(() => writtenSlip(rows, PAPER_COLUMNS[paper().key].lineWidth, display.getExtraEndLines())),
    };
    return createSlips({ shop, printer: () => (bluetooth.view().status === 'connected' ? written : drawn) });
  }, [shop, t, lang, dir, printReceiptElement, bluetooth]);
}
