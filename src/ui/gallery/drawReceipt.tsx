// Receipts, slips and labels without a page, for tests and for pictures of them: the markup that a page hands to the printer, and the style it sends along.

import { renderToStaticMarkup } from 'react-dom/server';
import { ShopProvider } from '../base/ShopProvider.tsx';
import type { Shop } from '../base/shop.ts';
import { LanguageProvider } from '../locales/LanguageProvider.tsx';
import type { Language } from '../locales/language.ts';
import { receiptPrintCss } from '../printing/browser/paperStyle.ts';
import type { PrintDocument } from '../printing/printDocument.ts';
import { labelPrintCss } from '../shop/products/labels/browser/labelPrintCss.ts';
import { LabelsPaper } from '../shop/products/labels/LabelsPaper.tsx';
import type { PrintedLabels } from '../shop/products/labels/printedLabels.ts';
import type { ReceiptTemplateProps } from '../shop/receipts/paper/receiptTemplate.ts';
import { receiptTemplateFor } from '../shop/receipts/paper/receiptTemplates.tsx';
import { type SlipLanguage, slipElement } from '../shop/shifts/slips/browser/slipElement.ts';

export { labelPrintCss, receiptPrintCss };

export const drawSlip = (rows: PrintDocument, language: SlipLanguage): string => slipElement(rows, language, 0).outerHTML;

export const drawLabels = (labels: PrintedLabels): string => renderToStaticMarkup(<LabelsPaper {...labels} />);

export function drawReceipt(shop: Shop, language: Language, receipt: ReceiptTemplateProps): string {
  const Template = receiptTemplateFor(receipt.settings.templateId);
  const markup = renderToStaticMarkup(
    <LanguageProvider language={language}>
      <ShopProvider shop={shop}>
        <Template {...receipt} />
      </ShopProvider>
    </LanguageProvider>,
  );
  return markup.slice(markup.indexOf('<article')); // React puts the logo's address before it, for a page to load ahead
}
