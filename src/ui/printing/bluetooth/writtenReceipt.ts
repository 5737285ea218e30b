// A receipt as plain English text. It has less content than the drawn receipts: no logo, no table of taxes, no points and no QR code.

import { Align, align, concat, INIT, LF, PARTIAL_CUT } from '../../../rules/printing/escPosCommands.ts';
import { printableOrderNote, wrapNoteLines } from '../../../rules/shop/online/orderNotes.ts';
import type { BusinessHeader } from '../../../rules/shop/receipts/businessHeader.ts';
import { invoiceLinePair } from '../../../rules/shop/receipts/invoiceNumber.ts';
import type { ReceiptItem, ReceiptOrder } from '../../../rules/shop/receipts/receiptOrder.ts';
import type { ShopMoney } from '../../base/money.ts';
import { stripBidiMarks } from '../../base/numbers/bidi.ts';
import type { ReceiptSettings } from '../../base/settings/receiptLayout.ts';
import { blankLines, inBold, inLarge, line, type PaperColumns, pairLine, printerBytes, ruleLine } from './writtenLines.ts';

export interface SoldReceipt {
  readonly order: ReceiptOrder;
  /** Null while the shop's data is unknown. */
  readonly business: Partial<BusinessHeader> | null;
  readonly settings: ReceiptSettings;
  /** Empty when unknown. */
  readonly cashierName: string;
}

export interface ReceiptWriting {
  readonly columns: PaperColumns;
  readonly money: Pick<ShopMoney, 'formatMoney' | 'signedAmount' | 'hasAmount'>;
  readonly formatDateTime: (time: unknown) => string;
  /** The name of the tax number, such as "GSTIN". */
  readonly taxNumberLabel: string;
  readonly showsDining: boolean;
  /** The shop's number of blank lines before the cut. */
  readonly endLines: number;
  /** An ISO time. */
  readonly now: string;
}

type Lines = readonly Uint8Array[];

const LINES_TO_CUTTER = 3;
const ADDRESS_LINES = 4;
const NOTE_LINES = 6;
const BARCODE = 1; // the value in the shop's settings that chooses a barcode
const NOBODY_NAMED = '—';

const when = (value: unknown, ...lines: Lines): Lines => (value ? lines : []);

export function writtenReceipt(
  { order: receipt, business, settings, cashierName }: SoldReceipt,
  writing: ReceiptWriting,
): Uint8Array {
  const { columns, formatDateTime, showsDining, endLines, now } = writing;
  const { lineWidth } = columns;
  const [rule, pair] = [ruleLine(lineWidth), (left: string, right: string) => pairLine(left, right, lineWidth)];
  const money = (amount: number) => stripBidiMarks(writing.money.formatMoney(amount));
  const invoice = invoiceLinePair(receipt.bill);
  const note = printableOrderNote(settings, receipt);
  const cashier = settings.showCashierName ? cashierName : '';
  const wrapped = (text: string, most: number) => wrapNoteLines(text, lineWidth, most).map(line);

  return concat([
    INIT,
    align(Align.Center),
    ...headerLines(business ?? {}, settings, writing.taxNumberLabel),
    rule,
    align(Align.Left),
    pair('Order #', receipt.number || '-'),
    ...(invoice ? [pair(...invoice)] : []),
    ...when(receipt.paidAt, pair('Date', formatDateTime(receipt.paidAt))),
    ...when(showsDining && receipt.diningOption, pair('Dining', receipt.diningOption)),
    ...when(cashier, pair('Cashier', cashier)),
    rule,
    inBold(line(inColumns('Item', 'Qty', 'Amt', columns))),
    rule,
    ...receipt.items.flatMap((item) => itemLines(item, columns, money)),
    rule,
    ...totalLines(receipt, writing.money, money, pair),
    rule,
    inLarge(pair('TOTAL', money(receipt.totals.grandTotal))),
    rule,
    ...receipt.payments.map(({ label, amount }) => pair(label || 'Payment', money(amount))),
    ...when(receipt.change > 0, pair('Change', money(receipt.change))),
    rule,
    ...customerLines(receipt, settings, rule),
    ...when(receipt.deliverTo, inBold(...wrapped(`Deliver to: ${receipt.deliverTo}`, ADDRESS_LINES)), rule),
    ...when(note, ...wrapped(`Note: ${note}`, NOTE_LINES), rule),
    ...when(settings.showOrderBarCode === BARCODE && receipt.number, ...barcode(receipt.number), rule),
    align(Align.Center),
    ...when(settings.footer, ...settings.footer.split(/\r?\n/).map((words) => line(words.slice(0, lineWidth)))),
    ...when(settings.showPrintedDate, line(`Printed: ${formatDateTime(now)}`)),
    ...when(cashier, line(`Cashier: ${cashier}`)),
    blankLines(endLines + LINES_TO_CUTTER),
    PARTIAL_CUT,
  ]);
}

function headerLines(business: Partial<BusinessHeader>, settings: ReceiptSettings, taxNumberLabel: string): Lines {
  const { name = '', phone = '', address = '', city = '', taxNumber = '', website = '' } = business;
  return [
    ...when(settings.receiptTitle, inLarge(line(settings.receiptTitle))),
    ...when(settings.showBusinessName && name, inBold(line(name))),
    ...when(settings.showBusinessPhone && phone, line(phone)),
    ...when(settings.showBusinessAddress && address, line(address)),
    ...when(settings.showBusinessAddress && city, line(city)),
    ...when(settings.showBusinessTaxDetail && taxNumber, line(`${taxNumberLabel}: ${taxNumber}`)),
    ...when(settings.showBusinessWebSite && website, line(website)),
  ];
}

/** An amount is never cut: it rather pushes the line past its end. */
const inColumns = (item: string, quantity: string, amount: string, { name, qty, price }: PaperColumns): string =>
  item.slice(0, name).padEnd(name) + quantity.padStart(qty) + amount.padStart(price);

function itemLines(item: ReceiptItem, columns: PaperColumns, money: (amount: number) => string): Lines {
  const { name, quantity, amount, modifiers, comment } = item;
  const { lineWidth } = columns;
  const shownName = name === NOBODY_NAMED ? '-' : stripBidiMarks(name);
  return [
    line(inColumns(shownName, String(quantity), money(amount), columns)),
    ...modifiers.map((modifier) =>
      line(` +${modifier.name}${modifier.price > 0 ? ` (${money(modifier.price)})` : ''}`.slice(0, lineWidth)),
    ),
    ...when(comment, line(` "${comment.slice(0, lineWidth - 4)}"`)),
  ];
}

function totalLines(
  { totals }: ReceiptOrder,
  { hasAmount, signedAmount }: ReceiptWriting['money'],
  money: (amount: number) => string,
  pair: (left: string, right: string) => Uint8Array,
): Lines {
  const { subtotal, discount, tax, charges, roundOff } = totals;
  return [
    pair('Subtotal', money(subtotal)),
    ...when(discount > 0, pair('Discount', `-${money(discount)}`)),
    ...when(tax > 0, pair('Tax', money(tax))),
    ...when(charges > 0, pair('Charges', money(charges))),
    ...when(hasAmount(roundOff), pair('Round off', signedAmount(roundOff).replace('−', '-'))),
  ];
}

function customerLines({ customer }: ReceiptOrder, settings: ReceiptSettings, rule: Uint8Array): Lines {
  const { showCustomerName, showCustomerPhone, showCustomerAddress } = settings;
  if (!customer || !(showCustomerName || showCustomerPhone || showCustomerAddress)) return [];
  const { name, phone, address } = customer;
  return [
    ...when(showCustomerName && name, line(`Customer: ${name}`)),
    ...when(showCustomerPhone && phone, line(`Phone: ${phone}`)),
    ...when(showCustomerAddress && address, line(`Address: ${address}`)),
    rule,
  ];
}

const GS = 0x1d;
const BARCODE_HEIGHT = 50; // dots
const BARCODE_MODULE = 2; // the width of the thinnest bar, in dots
const LONGEST_BARCODE = 80;

/** Code 128, with its text below. The printer takes printable ASCII only. */
function barcode(number: string): Lines {
  const data = printerBytes(number.replace(/[^ -~]/g, '').slice(0, LONGEST_BARCODE));
  return [
    align(Align.Center),
    Uint8Array.of(GS, 0x68, BARCODE_HEIGHT),
    Uint8Array.of(GS, 0x77, BARCODE_MODULE),
    Uint8Array.of(GS, 0x48, 2),
    Uint8Array.of(GS, 0x6b, 73, data.length),
    data,
    LF,
    align(Align.Left),
  ];
}
