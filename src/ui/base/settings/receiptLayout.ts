// The content and the layout of receipts. Most of it is set for the whole business; older versions kept the layout on each computer, where
// it stays until it is uploaded.

import { type JsonRecord, numberOf, textOf } from '../../../rules/values.ts';
import type { PageStore } from '../pageStore.ts';
import type { BusinessSettings } from './businessSettings.ts';
import { settingFlag } from './settingFlag.ts';

export interface ReceiptLayout {
  readonly showItemCode: boolean;
  readonly showBalanceAmount: boolean;
  readonly termsAndConditions: string;
  /** An address or the picture itself. */
  readonly businessLogo: string;
  readonly paddingTop: number;
  readonly paddingBottom: number;
  readonly paddingLeft: number;
  readonly paddingRight: number;
  readonly lineSpacing: number;
}

export interface ReceiptContent {
  readonly receiptTitle: string;
  readonly showBusinessName: boolean;
  readonly showBusinessPhone: boolean;
  readonly showBusinessAddress: boolean;
  readonly showBusinessTaxDetail: boolean;
  readonly showBusinessWebSite: boolean;
  /** 0 none, 1 barcode, 2 QR code. */
  readonly showOrderBarCode: number;
  readonly showOrderComment: boolean;
  readonly showCustomerName: boolean;
  readonly showCustomerPhone: boolean;
  readonly showCustomerAddress: boolean;
  readonly showPrintedDate: boolean;
  readonly showCashierName: boolean;
  readonly footer: string;
  readonly printCustomerNote: boolean;
}

export interface ReceiptPrintOptions {
  readonly autoPrint: boolean;
  readonly autoPrintShiftClose: boolean;
  readonly numberOfCopies: number;
  /** "80mm", "58mm" or "A4". */
  readonly receiptWidth: string;
}

export interface ReceiptSettings extends ReceiptContent, ReceiptLayout, ReceiptPrintOptions {
  readonly templateId: string;
}

export interface ReceiptPreferences {
  readReceiptSettings(): ReceiptSettings;
  receiptLayoutOf(settings: Readonly<JsonRecord>): ReceiptLayout;
  hasLocalReceiptLayout(): boolean;
  readLocalReceiptLayout(): ReceiptLayout;
  /** Stores the layout here while the server can't. The logo is uploaded separately. */
  saveLocalReceiptLayout(layout: Omit<ReceiptLayout, 'businessLogo'>): void;
  clearLocalReceiptLayout(): void;
  saveReceiptPrintOptions(options: Omit<ReceiptPrintOptions, 'autoPrintShiftClose'> & Partial<ReceiptPrintOptions>): void;
  setReceiptTemplateId(id: string): void;
}

export const RECEIPT_LAYOUT_KEYS = Object.freeze({
  showItemCode: 'RECEIPT.SHOW_ITEM_CODE',
  showBalanceAmount: 'RECEIPT.SHOW_BALANCE_AMOUNT',
  termsAndConditions: 'RECEIPT.TERMS_AND_CONDITIONS',
  businessLogo: 'RECEIPT.BUSINESS_LOGO',
  paddingTop: 'RECEIPT.PADDING_TOP',
  paddingBottom: 'RECEIPT.PADDING_BOTTOM',
  paddingLeft: 'RECEIPT.PADDING_LEFT',
  paddingRight: 'RECEIPT.PADDING_RIGHT',
  lineSpacing: 'RECEIPT.LINE_SPACING',
} satisfies Record<keyof ReceiptLayout, string>);

const LOCAL_KEYS = Object.values(RECEIPT_LAYOUT_KEYS);
const AUTO_PRINT = 'RECEIPT.AUTOPRINTRECEIPT';
const AUTO_PRINT_SHIFT_CLOSE = 'RECEIPT.AUTOPRINTSHIFTCLOSE';
const COPIES = 'RECEIPT.NUMBEROFCOPIES';
const WIDTH = 'RECEIPT.RECEIPTWIDTH';
const TEMPLATE = 'RECEIPT.TEMPLATE_ID';

function numberOr(value: unknown, usual: number): number {
  const number = Number(value);
  return value == null || value === '' || !Number.isFinite(number) ? usual : number;
}

export const isReceiptLayoutOnServer = (settings: Readonly<JsonRecord>): boolean =>
  textOf(settings['RECEIPT.LAYOUTINDB']) === '1';

export const isReceiptLayoutSaved = (settings: Readonly<JsonRecord>): boolean =>
  isReceiptLayoutOnServer(settings) && textOf(settings['RECEIPT.LAYOUTSAVED']) === '1';

export function receiptContentOf(settings: Readonly<JsonRecord>): ReceiptContent {
  const isOn = (name: string) => settingFlag(settings[`RECEIPT.${name}`]);
  const note = settings['RECEIPT.PRINTCUSTOMERNOTE'] ?? settings.printCustomerNote;
  return {
    receiptTitle: textOf(settings['RECEIPT.RECEIPTTITLE']),
    showBusinessName: isOn('ENABLEBUSINESSNAME'),
    showBusinessPhone: isOn('ENABLEBUSINESSPHONE'),
    showBusinessAddress: isOn('ENABLEBUSINESSADDRESS'),
    showBusinessTaxDetail: isOn('ENABLEBUSINESSTAXDETAIL'),
    showBusinessWebSite: isOn('ENABLEBUSINESSWEBSITE'),
    showOrderBarCode: numberOf(settings['RECEIPT.ENABLEORDERBARCODE']),
    showOrderComment: isOn('ENABLEORDERCOMMENT'),
    showCustomerName: isOn('ENABLECUSTOMERNAME'),
    showCustomerPhone: isOn('ENABLECUSTOMERPHONE'),
    showCustomerAddress: isOn('ENABLECUSTOMERADDRESS'),
    showPrintedDate: isOn('ENABLEPRINTDATE'),
    showCashierName: isOn('ENABLECASHIERNAME'),
    footer: textOf(settings['RECEIPT.FOOTER']),
    printCustomerNote: !['0', 'false'].includes(textOf(note).trim().toLowerCase()),
  };
}

export function createReceiptPreferences(store: PageStore, settings: BusinessSettings): ReceiptPreferences {
  function readLocalReceiptLayout(): ReceiptLayout {
    const stored = (field: keyof ReceiptLayout) => store.get(RECEIPT_LAYOUT_KEYS[field]);
    return {
      showItemCode: stored('showItemCode') === '1',
      showBalanceAmount: stored('showBalanceAmount') === '1',
      termsAndConditions: stored('termsAndConditions') ?? '',
      businessLogo: stored('businessLogo') ?? '',
      paddingTop: numberOr(stored('paddingTop'), 0),
      paddingBottom: numberOr(stored('paddingBottom'), 0),
      paddingLeft: numberOr(stored('paddingLeft'), 0),
      paddingRight: numberOr(stored('paddingRight'), 0),
      lineSpacing: numberOr(stored('lineSpacing'), 1),
    };
  }

  function receiptLayoutOf(all: Readonly<JsonRecord>): ReceiptLayout {
    const logo = textOf(all['RECEIPT.BILLLOGOWEBURL']);
    if (!isReceiptLayoutSaved(all)) {
      const local = readLocalReceiptLayout();
      return { ...local, businessLogo: logo || local.businessLogo };
    }
    return {
      showItemCode: settingFlag(all['RECEIPT.ENABLEITEMCODE']),
      showBalanceAmount: settingFlag(all['RECEIPT.ENABLEBALANCEAMOUNT']),
      termsAndConditions: textOf(all['RECEIPT.TERMSANDCONDITIONS']),
      businessLogo: logo,
      paddingTop: numberOr(all['RECEIPT.PADDINGTOP'], 0),
      paddingBottom: numberOr(all['RECEIPT.PADDINGBOTTOM'], 0),
      paddingLeft: numberOr(all['RECEIPT.PADDINGLEFT'], 0),
      paddingRight: numberOr(all['RECEIPT.PADDINGRIGHT'], 0),
      lineSpacing: numberOr(all['RECEIPT.LINESPACING'], 1),
    };
  }

  const write = (key: string, on: boolean) => store.set(key, on ? '1' : '0');

  return Object.freeze<ReceiptPreferences>({
    readReceiptSettings() {
      const all = settings.businessSettingsOrEmpty();
      return {
        ...receiptContentOf(all),
        ...receiptLayoutOf(all),
        autoPrint: store.get(AUTO_PRINT) === '1',
        autoPrintShiftClose: store.get(AUTO_PRINT_SHIFT_CLOSE) !== '0',
        numberOfCopies: numberOr(store.get(COPIES), 1),
        receiptWidth: store.get(WIDTH) || '80mm',
        templateId: store.get(TEMPLATE) || 'standard',
      };
    },
    receiptLayoutOf,
    hasLocalReceiptLayout: () => LOCAL_KEYS.some((key) => store.get(key) !== null),
    readLocalReceiptLayout,
    saveLocalReceiptLayout({ showItemCode, showBalanceAmount, termsAndConditions, ...spacing }) {
      write(RECEIPT_LAYOUT_KEYS.showItemCode, showItemCode);
      write(RECEIPT_LAYOUT_KEYS.showBalanceAmount, showBalanceAmount);
      store.set(RECEIPT_LAYOUT_KEYS.termsAndConditions, termsAndConditions);
      for (const field of ['paddingTop', 'paddingBottom', 'paddingLeft', 'paddingRight', 'lineSpacing'] as const) {
        store.set(RECEIPT_LAYOUT_KEYS[field], String(spacing[field]));
      }
      store.remove(RECEIPT_LAYOUT_KEYS.businessLogo);
    },
    clearLocalReceiptLayout() {
      for (const key of LOCAL_KEYS) store.remove(key);
    },
    saveReceiptPrintOptions({ autoPrint, numberOfCopies, receiptWidth, autoPrintShiftClose }) {
      write(AUTO_PRINT, autoPrint);
      store.set(COPIES, String(numberOfCopies));
      store.set(WIDTH, receiptWidth);
      if (autoPrintShiftClose !== undefined) write(AUTO_PRINT_SHIFT_CLOSE, autoPrintShiftClose);
    },
    setReceiptTemplateId: (id) => void store.set(TEMPLATE, id),
  });
}
