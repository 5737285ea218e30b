// The report that is printed when a shift is closed. A page builds it from DOM elements; without a page, the elements are only
// written as text.

import { readShift } from '../../../src/rules/shop/shifts/shiftRecord.ts';
import { createBidiIsolate } from '../../../src/ui/base/numbers/bidi.ts';
import type { Shop } from '../../../src/ui/base/shop.ts';
import type { LanguageView } from '../../../src/ui/locales/language.ts';
import type { PrintDocument } from '../../../src/ui/printing/printDocument.ts';
import { shiftReportDocument } from '../../../src/ui/shop/shifts/slips/shiftReport.ts';
import type { ShopTexts } from './shopTexts.ts';

interface WrittenElement {
  readonly outerHTML: string;
}

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');

function createElement(tag: string) {
  const attributes = new Map<string, string>();
  let inside = '';
  return {
    set className(names: string) {
      attributes.set('class', names);
    },
    set lang(code: string) {
      attributes.set('lang', code);
    },
    set dir(direction: string) {
      attributes.set('dir', direction);
    },
    set textContent(text: string) {
      inside = escaped(text);
    },
    setAttribute: (name: string, value: string) => void attributes.set(name, value),
    append(...children: readonly WrittenElement[]) {
      inside += children.map(({ outerHTML }) => outerHTML).join('');
    },
    get outerHTML() {
      return `<${tag}${[...attributes].map(([name, value]) => ` ${name}="${value}"`).join('')}>${inside}</${tag}>`;
    },
  };
}

/** Replaces the page's `document` while a slip is made. */
export const writtenPage = Object.freeze({ createElement });

const OPENED = Date.UTC(2026, 11, 30, 2, 32);
const CLOSED = Date.UTC(2026, 11, 30, 14, 30);

export function shiftReportRows({ money, dates }: Shop, { t, dir }: LanguageView, texts: ShopTexts): PrintDocument {
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const cash = { paymentTypeId: 2, paymentTypeName: texts.cash, totalSaleAmount: 18420.5, netAmount: 18230.5 };
  const report = readShift({
    sequenceNo: 1548,
    shiftOpenedUser: texts.cashier,
    shiftOpenedAtUtc: new Date(OPENED).toISOString(),
    openingBalance: 2000,
    totalCashPayment: 18420.5,
    totalCashRefund: 190,
    totalCashIn: 1750,
    totalCashOut: 1800,
    totalExpectedCashAmount: 20180.5,
    totalGrossSale: 18600,
    totalDiscount: 262.5,
    totalTax: 235,
    totalNetSale: 18590.5,
    totalRefund: 190,
    duePaymentSummary: [{ isCash: true, amount: 1250 }],
    paymentTypeSummary: [cash],
    item: [{ type: 2, amount: 1800, paymentDate: '2026-12-30 07:10:00' }],
  });
  const closing = {
    countedCash: 20130.5,
    notes: texts.note,
    shopName: texts.business,
    closedBy: texts.cashier,
    closedAt: dates.formatDateTime(CLOSED),
  };
  return shiftReportDocument(report, closing, {
    t,
    fmt: (amount) => isolate(money.formatMoney(amount)),
    fmtDate: dates.formatDateTime,
    decimals: money.getMoneyDecimals(),
    figuresMissing: '',
  });
}
