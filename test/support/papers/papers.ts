// Receipts as the pages draw them, for tests that print or measure them, and for people who want to see them.

import { join } from 'node:path';
import { root } from '../../../scripts/packages.mjs';
import { ensurePapers } from '../../../scripts/pages.ts';
import type { ReceiptOrder } from '../../../src/rules/shop/receipts/receiptOrder.ts';
import { PAPER_SIZES, type PaperSize, paperSizeByKey, RECEIPT_TEMPLATES } from '../../../src/ui/base/receipt/receiptForms.ts';
import type { Shop } from '../../../src/ui/base/shop.ts';
import { createLanguage, type Language, type LanguageView } from '../../../src/ui/locales/language.ts';
import { folderOf, type LanguageCode } from '../../../src/ui/locales/languages.ts';
import { createTranslations } from '../../../src/ui/locales/translate.ts';
import type { PrintDocument } from '../../../src/ui/printing/printDocument.ts';
import type { StatementTexts } from '../../../src/ui/shop/customers/ledger/statement/statementTexts.ts';
import { type LabelPreset, labelPresetOf } from '../../../src/ui/shop/products/labels/labelPresets.ts';
import type { PrintedLabels } from '../../../src/ui/shop/products/labels/printedLabels.ts';
import type { ReceiptTemplateProps, TemplateSettings } from '../../../src/ui/shop/receipts/paper/receiptTemplate.ts';
import type { PrintedReorderList } from '../../../src/ui/shop/reports/stock/reorder/reorderTexts.ts';
import { openPageShop } from '../pageShop.ts';
import { reorderListOf, statementOf } from './officePapers.ts';
import { indianTaxes, type SaleKind, type Selling, sellOne, vat } from './sales.ts';
import { shiftReportRows, writtenPage } from './shiftPaper.ts';
import { type PaperLanguage, SHOP_TEXTS } from './shopTexts.ts';

export type PaperKey = PaperSize['key'];
export const PAPERS = PAPER_SIZES.map(({ key }) => key);
export const TEMPLATES = RECEIPT_TEMPLATES.map(({ id }) => id);
export type TemplateId = (typeof TEMPLATES)[number];

interface Drawing {
  drawReceipt(shop: Shop, language: Language, receipt: ReceiptTemplateProps): string;
  receiptPrintCss(paper: PaperSize): string;
  /** Needs a page's document. */
  drawSlip(rows: PrintDocument, language: Pick<LanguageView, 'lang' | 'dir'>): string;
  drawLabels(labels: PrintedLabels): string;
  /** The statement and the reorder list contain their styles. */
  drawStatement(texts: StatementTexts): string;
  drawReorderList(list: PrintedReorderList): string;
  labelPrintCss(preset: LabelPreset): string;
}

if (!(await ensurePapers())) throw new Error('What draws receipts could not be built.');
const drawing: Drawing = await import(join(root, 'build/papers/drawReceipt.js'));

export interface Paper {
  readonly kind?: SaleKind;
  readonly template?: TemplateId;
  readonly paper?: PaperKey;
  readonly settings?: Partial<TemplateSettings>;
  /** Printed in place of the sample sale of that kind. */
  readonly order?: ReceiptOrder;
}

export interface PaperShop extends Selling {
  /** The receipt's element, as a page hands it to the print window. */
  draw(paper?: Paper): string;
  /** The report that is printed when a shift is closed. */
  drawShiftReport(): string;
  /** The content of the back office's print windows. */
  drawOffice(): Readonly<Record<'statement' | 'reorderList' | 'labels', string>>;
}

const WHOLE_HEADER = ['NAME', 'PHONE', 'ADDRESS', 'TAXDETAIL', 'WEBSITE'].map((part) => [`RECEIPT.ENABLEBUSINESS${part}`, '1']);

async function languageOf(code: LanguageCode): Promise<Language> {
  const load = async () => (await import(`../../../src/ui/locales/${folderOf(code)}/dictionary.ts`)).dictionary;
  const translations = createTranslations({ loaders: { [code]: load }, taxMode: () => 'GST' });
  await translations.loadLocale(code);
  return createLanguage({ translations, storage: { getItem: () => code, setItem: () => undefined } });
}

export async function openPaperShop(
  lang: PaperLanguage = 'en',
  more: Readonly<Record<string, unknown>> = {},
): Promise<PaperShop> {
  const texts = SHOP_TEXTS[lang];
  const isIndia = lang !== 'ar';
  const settings = {
    ...Object.fromEntries(WHOLE_HEADER),
    'GENERAL.CURRENCYSYMBOL': isIndia ? '₹' : 'AED',
    'GENERAL.ROUNDOFF': '1',
    'GENERAL.ENABLEDININGOPTION': '1',
    'BUSINESS.TYPEID': '1',
    'RECEIPT.ENABLECASHIERNAME': '1',
    'RECEIPT.FOOTER': texts.footer,
    ...more,
  };
  const { shop } = openPageShop({ settings, lang });
  shop.taxWord.setTaxMode(isIndia ? 'GST' : 'VAT');
  const language = await languageOf(lang);
  const selling: Selling = { shop, texts, taxes: isIndia ? indianTaxes : vat };
  const business = {
    name: texts.business,
    phone: texts.phone,
    address: texts.address,
    city: texts.city,
    taxNumber: texts.taxNumber,
    website: 'greenmill.example',
  };
  const everything: Partial<TemplateSettings> = {
    receiptTitle: texts.title,
    showItemCode: true,
    showOrderBarCode: 1,
    showOrderComment: true,
    showCustomerName: true,
    showCustomerPhone: true,
    showCustomerAddress: true,
    showPrintedDate: true,
    termsAndConditions: texts.terms,
  };
  return {
    ...selling,
    draw({ kind = 'plain', template = 'standard', paper = '80mm', settings: given, order = sellOne(kind, selling) } = {}) {
      return drawing.drawReceipt(shop, language, {
        orderData: order,
        business,
        settings: {
          ...shop.receipt.readReceiptSettings(),
          showBalanceAmount: true,
          ...(kind === 'everything' && everything),
          templateId: template,
          ...given,
        },
        receiptSize: paperSizeByKey(paper),
        cashierName: texts.cashier,
      });
    },
    drawShiftReport() {
      const view = language.view();
      Reflect.set(globalThis, 'document', writtenPage);
      const markup = drawing.drawSlip(shiftReportRows(shop, view, texts), view);
      Reflect.deleteProperty(globalThis, 'document'); // other code takes a global `document` as the sign of a page
      return markup;
    },
    drawOffice() {
      const view = language.view();
      const inWindow = (markup: string) =>
        `<!doctype html><html lang="${view.lang}" dir="${view.dir}"><body>${markup}</body></html>`;
      const preset = labelPresetOf('DYMO_1_X2_18');
      const label = { price: shop.money.formatMoney(1250), name: texts.oil, code: '114-OL' };
      const labels: PrintedLabels = { preset, format: 'CODE128', labels: [label], noBarcode: '' };
      return {
        statement: inWindow(drawing.drawStatement(statementOf(shop, view, texts))),
        reorderList: inWindow(drawing.drawReorderList(reorderListOf(shop, view, texts))),
        labels: inWindow(`<style>${drawing.labelPrintCss(preset)}</style>${drawing.drawLabels(labels)}`),
      };
    },
  };
}

/** The content of the labels' print window when the page prints. */
export const labelWindowHtml = (labels: PrintedLabels): string =>
  `<!DOCTYPE html><html><head><style>${drawing.labelPrintCss(labels.preset)}</style></head><body><div>${drawing.drawLabels(labels)}</div></body></html>`;

const headOf = (paper: PaperKey, title: string) =>
  `<head><title>${title}</title><style>${drawing.receiptPrintCss(paperSizeByKey(paper))}</style></head>`;

/** What a page writes into its print window before the receipt. */
export const printWindowStart = (paper: PaperKey, title: string): string =>
  `<!DOCTYPE html><html>${headOf(paper, title)}<body><div id="receipt-root"></div></body></html>`;

/** The complete markup of a print window when the page prints. */
export function printWindowHtml(element: string, paper: PaperKey = '80mm', endLines = 0): string {
  const root = `<div id="receipt-root">${element}${'<div class="receipt-end-line">&nbsp;</div>'.repeat(endLines)}</div>`;
  return `<html>${headOf(paper, 'Receipt')}<body>${root}</body></html>`;
}
