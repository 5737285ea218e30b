// The two demo businesses. Every setting of the kiosk differs from the grocery's, so that anything left over
// after a switch shows at once.

import type { JsonRecord } from '../../src/rules/values.ts';
import { NEW_LISTS, NEW_SETTINGS } from '../reference/newBusiness.ts';
import type { Business, FixedLists } from '../state/records.ts';
import { NEW_INTAKE } from '../trade/onlineOrders.ts';
import { GROCERY_ID, KIOSK_ID, ORG_KEY } from './people.ts';

/** In minutes; the same all year. */
export const GROCERY_UTC_OFFSET = 330;
export const KIOSK_UTC_OFFSET = 180;

const KIOSK_LISTS: FixedLists = {
  ...NEW_LISTS,
  diningOption: [],
  unit: [
    { id: 1, name: 'Piece', code: 'pc' },
    { id: 6, name: 'Bottle', code: 'btl' },
  ],
  expensesCategory: [
    { id: 7, type: 1, name: 'Float' },
    { id: 8, type: 2, name: 'Petty cash' },
  ],
};

const GROCERY_SETTINGS: Readonly<Record<string, string>> = {
  ...NEW_SETTINGS,
  'GENERAL.LOYALTYPERCENTAGE': '1',
  'GENERAL.LOYALTYMINREDEEM': '50',
  'GENERAL.LOYALTYMAXREDEEMPERCENT': '50',
  'GENERAL.LOYALTYEXPIRYMONTHS': '12',
  'GENERAL.BILLINGLAYOUTSAVED': '1',
  'RECEIPT.RECEIPTTITLE': 'Tax invoice',
  'RECEIPT.FOOTER': 'Thank you! Goods can be exchanged within 7 days with this receipt.',
  'RECEIPT.INVOICEPREFIX': 'BC-',
  'RECEIPT.BILLLOGOWEBURL': 'banyan-logo.svg',
  'RECEIPT.LAYOUTSAVED': '1',
};

const KIOSK_SETTINGS: Readonly<Record<string, string>> = {
  'BUSINESS.TYPEID': '2',
  'GENERAL.CURRENCYSYMBOL': 'BHD',
  'GENERAL.DECIMALPLACES': '3',
  'GENERAL.DATEFORMAT': 'YYYY-MM-DD',
  'GENERAL.TIMEZONEID': '73',
  'GENERAL.TIMEZONENAME': 'Arab Standard Time',
  'GENERAL.COUNTRYPHONECODE': '973',
  'GENERAL.ROUNDOFF': '0',
  'GENERAL.HOMESCREENLAYOUTTYPE': '2',
  'GENERAL.ENABLEDININGOPTION': '0',
  'GENERAL.ENABLESAVEORDER': '0',
  'GENERAL.ENABLESCANBARCODE': '0',
  'GENERAL.BARCODEREQUIRED': '1',
  'GENERAL.SKUCODEREQUIRED': '1',
  'GENERAL.ENABLELOWSTOCKNOTIFICATION': '0',
  'GENERAL.ENABLENEGATIVESTOCKALERT': '0',
  'GENERAL.SALESREPORTFREQUENCY': '2',
  'GENERAL.LOYALTYPERCENTAGE': '0',
  'GENERAL.LOYALTYMINREDEEM': '0',
  'GENERAL.LOYALTYMAXREDEEMPERCENT': '100',
  'GENERAL.LOYALTYEXPIRYMONTHS': '0',
  'GENERAL.LOYALTYREDEEMREADY': '1',
  'GENERAL.BILLINGLAYOUTINDB': '1',
  'GENERAL.BILLINGLAYOUTSAVED': '0',
  'GENERAL.AUTOREDIRECTSECONDS': '0',
  'GENERAL.CHANGEDUEDISPLAY': '1',
  'GENERAL.SHOWPAYMENTSUCCESS': '0',
  'GENERAL.PAYMENTSUCCESSDESIGN': '3',
  'GENERAL.SHOWPRICEONCARD': '0',
  'GENERAL.SHOWSTOCKONCARD': '0',
  'GENERAL.SHOWBARCODEONCARD': '1',
  'GENERAL.CARTSHOWUNIT': '0',
  'GENERAL.CARTSHOWSKU': '1',
  'GENERAL.CARTSHOWBARCODE': '1',
  'RECEIPT.RECEIPTTITLE': 'Banyan Kiosk Manama, VAT 200000000100002',
  'RECEIPT.FOOTER': 'Shukran!',
  'RECEIPT.INVOICEPREFIX': 'MK/',
  'RECEIPT.NEXTINVOICESEQ': '501',
  'RECEIPT.BILLLOGOWEBURL': '',
  'RECEIPT.PRINTCUSTOMERNOTE': '0',
  'RECEIPT.LAYOUTINDB': '1',
  'RECEIPT.LAYOUTSAVED': '0',
  'RECEIPT.TERMSANDCONDITIONS': 'No cash refunds.',
  'RECEIPT.PADDINGTOP': '2',
  'RECEIPT.PADDINGBOTTOM': '2',
  'RECEIPT.PADDINGLEFT': '1',
  'RECEIPT.PADDINGRIGHT': '1',
  'RECEIPT.LINESPACING': '1.2',
  'RECEIPT.THERMALPRINTEREXTRAFOOTERLINES': '0',
  'RECEIPT.ENABLEBUSINESSNAME': '0',
  'RECEIPT.ENABLEBUSINESSPHONE': '0',
  'RECEIPT.ENABLEBUSINESSADDRESS': '0',
  'RECEIPT.ENABLEBUSINESSTAXDETAIL': '0',
  'RECEIPT.ENABLEBUSINESSWEBSITE': '1',
  'RECEIPT.ENABLEORDERBARCODE': '2',
  'RECEIPT.ENABLEORDERCOMMENT': '0',
  'RECEIPT.ENABLECUSTOMERNAME': '0',
  'RECEIPT.ENABLECUSTOMERPHONE': '0',
  'RECEIPT.ENABLECUSTOMERADDRESS': '1',
  'RECEIPT.ENABLEPRINTDATE': '0',
  'RECEIPT.ENABLECASHIERNAME': '0',
  'RECEIPT.ENABLEITEMCODE': '1',
  'RECEIPT.ENABLEBALANCEAMOUNT': '0',
};

const storefront = (slug: string, tags: string, about: string): JsonRecord => ({
  slug,
  isEnabled: true,
  orderMode: 'whatsapp',
  orderHandling: 'whatsapp-only',
  whatsappNumber: '',
  themeColor: '#1f6f4a',
  tags,
  about,
  deliveryTime: '',
  deliveryFee: null,
  minOrder: null,
  hoursJson: '["Mon - Sun 8:00 AM - 9:00 PM"]',
  messageFooter: '',
  messageStyle: 1,
  qrDesignJson: null,
  storePageLabel: 0,
});

export function demoBusinesses(): Business[] {
  return [
    {
      businessId: GROCERY_ID,
      orgKey: ORG_KEY,
      businessName: 'Banyan Corner Grocery & Café',
      businessTypeId: 1,
      businessPhone: '9000000101',
      businessTaxNumber: '29ABCDE1234F1Z5',
      businessAddress: '14 Banyan Circle, Jayanagar',
      businessWebSite: 'www.banyan-corner.example',
      city: 'Bengaluru',
      description: 'Groceries by the front door, filter coffee by the window.',
      timeZone: 'Asia/Kolkata',
      settings: { ...GROCERY_SETTINGS },
      lists: NEW_LISTS,
      intake: NEW_INTAKE,
      storefront: storefront('banyan-corner', 'Groceries · Filter coffee', 'Order by noon, collect on the way home.'),
      whatsApp: { enabled: true, billReceipt: false, dueReminder: false, dueReminderDays: 7, credits: 42 },
    },
    {
      businessId: KIOSK_ID,
      orgKey: ORG_KEY,
      businessName: 'Banyan Kiosk Manama',
      businessTypeId: 2,
      businessPhone: '30000102',
      businessTaxNumber: '200000000100002',
      businessAddress: 'Kiosk 7, Pearl Walk',
      businessWebSite: 'www.banyan-kiosk.example',
      city: 'Manama',
      description: 'Cold drinks and snacks on the waterfront.',
      timeZone: 'Asia/Riyadh',
      settings: { ...KIOSK_SETTINGS },
      lists: KIOSK_LISTS,
      intake: { ...NEW_INTAKE, takeOrders: false },
      storefront: { ...storefront('banyan-kiosk', 'Cold drinks', ''), isEnabled: false },
      whatsApp: { enabled: false, billReceipt: true, dueReminder: false, dueReminderDays: 7, credits: 0 },
    },
  ];
}
