// Renders everything that a page prints, for tests and pictures: the markup that goes to the printer, with its style.

import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { ShopProvider } from '../base/ShopProvider.tsx';
import type { Shop } from '../base/shop.ts';
import { LanguageProvider } from '../locales/LanguageProvider.tsx';
import type { Language } from '../locales/language.ts';
import { receiptPrintCss } from '../printing/browser/paperStyle.ts';
import type { PrintDocument } from '../printing/printDocument.ts';
import { StatementPaper } from '../shop/customers/ledger/statement/StatementPaper.tsx';
import statementCss from '../shop/customers/ledger/statement/statement.css?inline';
import type { StatementTexts } from '../shop/customers/ledger/statement/statementTexts.ts';
import { labelPrintCss } from '../shop/products/labels/browser/labelPrintCss.ts';
import { LabelsPaper } from '../shop/products/labels/LabelsPaper.tsx';
import type { PrintedLabels } from '../shop/products/labels/printedLabels.ts';
import type { ReceiptTemplateProps } from '../shop/receipts/paper/receiptTemplate.ts';
import { receiptTemplateFor } from '../shop/receipts/paper/receiptTemplates.tsx';
import { ReorderPaper } from '../shop/reports/stock/reorder/ReorderPaper.tsx';
import reorderCss from '../shop/reports/stock/reorder/reorderPaper.css?inline';
import type { PrintedReorderList } from '../shop/reports/stock/reorder/reorderTexts.ts';
import { type SlipLanguage, slipElement } from '../shop/shifts/slips/browser/slipElement.ts';

export { labelPrintCss, receiptPrintCss };

export const drawSlip = (rows: PrintDocument, language: SlipLanguage): string => slipElement(rows, language, 0).outerHTML;

export const drawLabels = (labels: PrintedLabels): string => renderToStaticMarkup(<LabelsPaper {...labels} />);

const sheetOf = (css: string, body: ReactNode): string => `<style>${css}</style><div>${renderToStaticMarkup(body)}</div>`;

export const drawStatement = (texts: StatementTexts): string => sheetOf(statementCss, <StatementPaper texts={texts} />);

export const drawReorderList = (list: PrintedReorderList): string => sheetOf(reorderCss, <ReorderPaper {...list} />);

export function drawReceipt(shop: Shop, language: Language, receipt: ReceiptTemplateProps): string {
  const Template = receiptTemplateFor(receipt.settings.templateId);
  const markup = renderToStaticMarkup(
    <LanguageProvider language={language}>
      <ShopProvider shop={shop}>
        <Template {...receipt} />
      </ShopProvider>
    </LanguageProvider>,
  );
  return markup.slice(markup.indexOf('<article')); // React puts a preload link for the logo before it
}
