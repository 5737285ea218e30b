// The page settings that belong to this computer and not to an account: a second cashier who signs in finds screen and printer
// set up as before. Everything else that pages store, PINs included, belongs to one account.

import type { StorageDelta } from '../../contracts/pageStorage.ts';

/** Names without the page prefix. */
export const DEVICE_KEYS: ReadonlySet<string> = new Set([
  'posLanguage',
  'posLayoutType',
  'posCardSize',
  'posCartDisplay',
  'posRightHandUX',
  'posShowProductImage',
  'posShowCartImage',
  'posShowPriceOnCard',
  'posShowStockOnCard',
  'posShowBarcodeOnCard',
  'posShowCartSku',
  'posShowCartUnit',
  'posShowCartBarcode',
  'posShowPaymentSuccess',
  'counterTableLayout',
  'changeDueToastCorner',
  'changeDueDisplay',
  'paymentSuccessDesign',
  'BT_PRINTER_NAME',
  'printer.extraEndLines',
  'RECEIPT.TEMPLATE_ID',
  'RECEIPT.RECEIPTWIDTH',
  'RECEIPT.NUMBEROFCOPIES',
  'RECEIPT.AUTOPRINTRECEIPT',
  'RECEIPT.AUTOPRINTSHIFTCLOSE',
  'channelDeviceId',
  'zelmar.askai.voiceNotice',
  'zelmar.askai.voiceOff',
  'zelmar.askai.readAloud',
]);
export const DEVICE_KEY_PREFIXES: readonly string[] = Object.freeze(['vqc_', 'vqc.']);

/** Reduces a page's change to the computer's own settings: a page that shows another account may store nothing else. */
export const ofDeviceKeys = ({ set, remove }: Pick<StorageDelta, 'set' | 'remove'>): StorageDelta => ({
  clear: false,
  set: Object.fromEntries(Object.entries(set).filter(([key]) => isDeviceKey(key))),
  remove: remove.filter(isDeviceKey),
});

export function isDeviceKey(key: string): boolean {
  return DEVICE_KEYS.has(key) || DEVICE_KEY_PREFIXES.some((prefix) => key.startsWith(prefix));
}
