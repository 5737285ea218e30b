import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import type { ReceiptOrder } from '../../../rules/shop/receipts/receiptOrder.ts';
import { sampleReceiptOrder } from '../../base/receipt/sampleReceipt.ts';
import { PAPER_COLUMNS } from './writtenLines.ts';
import { type SoldReceipt, writtenReceipt } from './writtenReceipt.ts';
import { writtenSlip } from './writtenSlip.ts';

const COMMANDS: readonly (readonly [bytes: string, name: string])[] = [
  ['\x1b@', '{init}'],
  ['\x1ba\0', '{left}'],
  ['\x1ba\x01', '{centre}'],
  ['\x1bE\x01', '{bold}'],
  ['\x1bE\0', '{/bold}'],
  ['\x1d!\x01', '{tall}'],
  ['\x1d!\0', '{/tall}'],
  ['\x1dV\x01', '{cut}'],
  ['\x1dh\x32', '{50 high}'],
  ['\x1dw\x02', '{2 wide}'],
  ['\x1dH\x02', '{text below}'],
];

const said = (bytes: Uint8Array) =>
  COMMANDS.reduce((words, [command, name]) => words.replaceAll(command, name), new TextDecoder().decode(bytes));

const money = () => openPageShop().shop.money;

const SETTINGS = {
  ...openPageShop().shop.receipt.readReceiptSettings(),
  receiptTitle: 'Tax Invoice',
  showBusinessName: true,
  showBusinessTaxDetail: true,
  showCustomerPhone: true,
  showCashierName: true,
  showOrderComment: true,
  showOrderBarCode: 1,
  footer: 'Thank you\nCome again',
};

const BOTTLE = {
  name: 'Steel water bottle of one litre',
  quantity: 12,
  price: 1250,
  amount: 15000,
  net: 15000,
  discount: 0,
  discountPercent: 0,
  tax: '',
  sku: '',
  barcode: '',
  modifiers: [{ name: 'Engraved', price: 20 }],
  comment: 'For a gift',
};

const SAMPLE = sampleReceiptOrder('91', '2026-12-30T05:50:00.000Z');
const ORDER: ReceiptOrder = {
  ...SAMPLE,
  number: 'TÉ-1042',
  diningOption: '',
  note: 'Ring twice',
  deliverTo: '12 Market Road, second floor, behind the temple',
  customer: { name: 'Asha', phone: '98450', address: '' },
  items: [BOTTLE, { ...BOTTLE, name: '—', quantity: 1, amount: 5, modifiers: [], comment: '' }],
  totals: { ...SAMPLE.totals, subtotal: 15005, discount: 5.25, tax: 0, charges: 0, roundOff: -0.25, grandTotal: 14999.5 },
  payments: [{ typeId: null, label: '', amount: 15000 }],
  change: 0.5,
};

function printed(part: Partial<SoldReceipt> = {}, endLines = 2) {
  const receipt = {
    order: ORDER,
    business: { name: 'Corner', taxNumber: '32AB' },
    settings: SETTINGS,
    cashierName: 'Ravi',
    ...part,
  };
  return said(
    writtenReceipt(receipt, {
      columns: PAPER_COLUMNS['58mm'],
      money: money(),
      formatDateTime: String,
      taxNumberLabel: 'GSTIN',
      showsDining: true,
      endLines,
      now: 'now',
    }),
  );
}

test('a receipt for 58 mm paper is written as text with the printer’s commands', () => {
  const rule = '-'.repeat(32);
  expect(printed().split('\n')).toEqual([
    '{init}{centre}{bold}{tall}Tax Invoice',
    '{/tall}{/bold}{bold}Corner',
    '{/bold}GSTIN: 32AB',
    rule,
    '{left}Order #                  TÉ-1042',
    'Date    2026-12-30T05:50:00.000Z',
    'Cashier                     Ravi',
    rule,
    '{bold}Item            Qty      Amt',
    `{/bold}${rule}`,
    'Steel water bott 12₹15000.00',
    ' +Engraved (₹20.00)',
    ' "For a gift"',
    '-                 1    ₹5.00',
    rule,
    'Subtotal               ₹15005.00',
    'Discount                  -₹5.25',
    'Round off                 -₹0.25',
    rule,
    '{bold}{tall}TOTAL                  ₹14999.50',
    `{/tall}{/bold}${rule}`,
    'Payment                ₹15000.00',
    'Change                     ₹0.50',
    rule,
    'Phone: 98450',
    rule,
    '{bold}Deliver to: 12 Market Road,',
    'second floor, behind the temple',
    `{/bold}${rule}`,
    'Note: Ring twice',
    rule,
    '{centre}{50 high}{2 wide}{text below}\x1dkI\x06T-1042',
    `{left}${rule}`,
    '{centre}Thank you',
    'Come again',
    'Cashier: Ravi',
    '',
    '',
    '',
    '',
    '',
    '{cut}',
  ]);
});

test.each([
  ['a QR code is left out', { settings: { ...SETTINGS, showOrderBarCode: 2 } }, /\x1dk/, false],
  ['of a long number the first 80 letters', { order: { ...ORDER, number: '7'.repeat(100) } }, /\x1dkIP7{80}\n/, true],
  ['nobody named', { order: { ...ORDER, customer: null } }, /Phone/, false],
])('a receipt that is written as text: %s', (_, part, found, isThere) => {
  expect(found.test(printed(part))).toBe(isThere);
});

test.each([
  [2, 4],
  [5, 5],
])('a slip in a shop with %d blank lines ends with %d', (endLines, lines) => {
  const slip = writtenSlip(
    [
      ['title', 'Cash Out', ''],
      ['center', 'Corner', ''],
      ['rule', '', ''],
      ['lr', 'Cashier', '\u2066Ravi\u2069'],
      ['bold', 'Amount', '₹240.00'],
      ['head', 'Sales', ''],
      ['text', 'Ice '.repeat(20), ''],
    ],
    20,
    endLines,
  );
  expect(said(slip)).toBe(
    [
      '{init}{centre}{bold}{tall}Cash Out',
      '{/tall}{/bold}{left}{centre}Corner',
      `{left}${'-'.repeat(20)}`,
      'Cashier         Ravi',
      '{bold}Amount       ₹240.00',
      '{/bold}{bold}Sales',
      `{/bold}${'Ice '.repeat(15)}`,
      `${'\n'.repeat(lines)}{cut}`,
    ].join('\n'),
  );
});
