// Settings of the business. Request bodies use other names than the stored settings; settings missing from the body stay
// unchanged.

import { ianaZoneOf } from '../../../src/rules/session/timeZones.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { numberOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { openBusiness } from '../../trade/newBusiness.ts';
import { flagOf, idOf, textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { fieldRefusal, success } from '../replies.ts';

const EDIT = ['ACCESS_BUSINESS_EDIT'] as const;

type Form = 'flag' | 'value';
/** Body field → setting and form. */
type Names = Readonly<Record<string, readonly [setting: string, form: Form]>>;

const GENERAL: Names = {
  currencySymbol: ['GENERAL.CURRENCYSYMBOL', 'value'],
  decimalPlaces: ['GENERAL.DECIMALPLACES', 'value'],
  homeScreenLayoutType: ['GENERAL.HOMESCREENLAYOUTTYPE', 'value'],
  dateFormat: ['GENERAL.DATEFORMAT', 'value'],
  enableDiningOption: ['GENERAL.ENABLEDININGOPTION', 'flag'],
  enableSaveOrder: ['GENERAL.ENABLESAVEORDER', 'flag'],
  barCodeRequired: ['GENERAL.BARCODEREQUIRED', 'flag'],
  skuCodeRequired: ['GENERAL.SKUCODEREQUIRED', 'flag'],
  enableScanBarCode: ['GENERAL.ENABLESCANBARCODE', 'flag'],
  enableUseLowStockNotification: ['GENERAL.ENABLELOWSTOCKNOTIFICATION', 'flag'],
  salesReportFrequency: ['GENERAL.SALESREPORTFREQUENCY', 'value'],
  enableNegativeStockAlert: ['GENERAL.ENABLENEGATIVESTOCKALERT', 'flag'],
  roundOffMode: ['GENERAL.ROUNDOFF', 'value'],
  enableShift: ['GENERAL.ENABLESHIFT', 'flag'],
  timeZoneId: ['GENERAL.TIMEZONEID', 'value'],
};

const RECEIPT: Names = {
  receiptTitle: ['RECEIPT.RECEIPTTITLE', 'value'],
  footer: ['RECEIPT.FOOTER', 'value'],
  showBusinessName: ['RECEIPT.ENABLEBUSINESSNAME', 'flag'],
  showBusinessPhone: ['RECEIPT.ENABLEBUSINESSPHONE', 'flag'],
  showBusinessAddress: ['RECEIPT.ENABLEBUSINESSADDRESS', 'flag'],
  showBusinessTaxDetail: ['RECEIPT.ENABLEBUSINESSTAXDETAIL', 'flag'],
  showBusinessWebSite: ['RECEIPT.ENABLEBUSINESSWEBSITE', 'flag'],
  showOrderBarCode: ['RECEIPT.ENABLEORDERBARCODE', 'value'],
  showOrderComment: ['RECEIPT.ENABLEORDERCOMMENT', 'flag'],
  showCustomerName: ['RECEIPT.ENABLECUSTOMERNAME', 'flag'],
  showCustomerPhone: ['RECEIPT.ENABLECUSTOMERPHONE', 'flag'],
  showCustomerAddress: ['RECEIPT.ENABLECUSTOMERADDRESS', 'flag'],
  showPrintedDate: ['RECEIPT.ENABLEPRINTDATE', 'flag'],
  showCashierName: ['RECEIPT.ENABLECASHIERNAME', 'flag'],
  extraLinePrintEnd: ['RECEIPT.THERMALPRINTEREXTRAFOOTERLINES', 'value'],
  printCustomerNote: ['RECEIPT.PRINTCUSTOMERNOTE', 'flag'],
};

const RECEIPT_LAYOUT: Names = {
  showItemCode: ['RECEIPT.ENABLEITEMCODE', 'flag'],
  showBalanceAmount: ['RECEIPT.ENABLEBALANCEAMOUNT', 'flag'],
  termsAndConditions: ['RECEIPT.TERMSANDCONDITIONS', 'value'],
  paddingTop: ['RECEIPT.PADDINGTOP', 'value'],
  paddingBottom: ['RECEIPT.PADDINGBOTTOM', 'value'],
  paddingLeft: ['RECEIPT.PADDINGLEFT', 'value'],
  paddingRight: ['RECEIPT.PADDINGRIGHT', 'value'],
  lineSpacing: ['RECEIPT.LINESPACING', 'value'],
};

const BILLING_LAYOUT: Names = {
  homeScreenLayoutType: ['GENERAL.HOMESCREENLAYOUTTYPE', 'value'],
  autoRedirectSeconds: ['GENERAL.AUTOREDIRECTSECONDS', 'value'],
  changeDueDisplay: ['GENERAL.CHANGEDUEDISPLAY', 'value'],
  showPaymentSuccess: ['GENERAL.SHOWPAYMENTSUCCESS', 'flag'],
  paymentSuccessDesign: ['GENERAL.PAYMENTSUCCESSDESIGN', 'value'],
  showPriceOnCard: ['GENERAL.SHOWPRICEONCARD', 'flag'],
  showStockOnCard: ['GENERAL.SHOWSTOCKONCARD', 'flag'],
  showBarcodeOnCard: ['GENERAL.SHOWBARCODEONCARD', 'flag'],
  cartShowUnit: ['GENERAL.CARTSHOWUNIT', 'flag'],
  cartShowSku: ['GENERAL.CARTSHOWSKU', 'flag'],
  cartShowBarcode: ['GENERAL.CARTSHOWBARCODE', 'flag'],
};

const LOYALTY: Names = {
  loyaltyPercentage: ['GENERAL.LOYALTYPERCENTAGE', 'value'],
  loyaltyMinRedeem: ['GENERAL.LOYALTYMINREDEEM', 'value'],
  loyaltyMaxRedeemPercent: ['GENERAL.LOYALTYMAXREDEEMPERCENT', 'value'],
};

/** Stores the settings that the body contains; returns whether there were any. */
function write(business: Business, names: Names, body: JsonRecord): boolean {
  const given = Object.entries(names).filter(([field]) => body[field] !== undefined && body[field] !== null);
  for (const [field, [setting, form]] of given) {
    business.settings[setting] = form === 'flag' ? (flagOf(body[field]) ? '1' : '0') : textOf(body[field]);
  }
  return given.length > 0;
}

const PREFIX = /^[A-Za-z0-9/-]{0,8}$/;
const DATA_URL = /^data:image\/(?<type>[a-z]+)[a-z+]*;base64,(?<data>.+)$/;

export function settingCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'PUT',
      pattern: '/v3/Manage/EditGeneralSetting',
      needs: EDIT,
      run({ business, body }) {
        write(business, GENERAL, body);
        business.timeZone = ianaZoneOf(business.settings['GENERAL.TIMEZONEID']) ?? business.timeZone;
        return success();
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Manage/EditReceiptSetting',
      needs: EDIT,
      run({ business, body }) {
        const prefix = body.receiptIdPrefix;
        if (prefix !== undefined && prefix !== null) {
          if (!PREFIX.test(textOf(prefix))) {
            return fieldRefusal('receiptIdPrefix', 'Up to 8 letters, digits, "-" or "/"');
          }
          business.settings['RECEIPT.INVOICEPREFIX'] = textOf(prefix);
        }
        write(business, RECEIPT, body);
        const logo = DATA_URL.exec(textOf(body.billLogo))?.groups;
        if (flagOf(body.removeBillLogo)) business.settings['RECEIPT.BILLLOGOWEBURL'] = '';
        else if (logo?.data !== undefined) {
          const name = `${cloud.nextUuid()}.${logo.type}`;
          cloud.pictures.set(name, logo.data);
          business.settings['RECEIPT.BILLLOGOWEBURL'] = name;
        }
        if (write(business, RECEIPT_LAYOUT, body)) business.settings['RECEIPT.LAYOUTSAVED'] = '1';
        return success();
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Manage/EditBillingLayoutSetting',
      needs: EDIT,
      run({ business, body }) {
        write(business, BILLING_LAYOUT, body);
        business.settings['GENERAL.BILLINGLAYOUTSAVED'] = '1';
        return success();
      },
    },
    {
      method: 'PUT',
      pattern: '/v1/Business/EditLoyaltySetting',
      needs: ['ACCESS_LOYALTY_SETTINGS_EDIT'],
      run({ business, body }) {
        write(business, LOYALTY, body);
        return success();
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Manage/EditBusinessProfile',
      needs: EDIT,
      run({ business, body }) {
        const name = textOf(body.name);
        if (name === '') return fieldRefusal('name', 'Business name is required');
        business.businessName = name;
        business.businessPhone = textOf(body.phone);
        business.businessTaxNumber = textOf(body.tax);
        business.businessAddress = textOf(body.address);
        business.businessWebSite = textOf(body.website);
        business.businessTypeId = idOf(body.businessTypeId) || business.businessTypeId;
        business.settings['BUSINESS.TYPEID'] = String(business.businessTypeId);
        return success();
      },
    },
    {
      method: 'POST',
      pattern: '/v1/Business/Create',
      needs: ['ACCESS_BUSINESS_CREATE'],
      run({ business: present, user, body }) {
        const businessName = textOf(body.name);
        if (businessName.length < 2) return fieldRefusal('name', 'Business name is required');
        const { businessId } = openBusiness(cloud, {
          orgKey: present.orgKey,
          businessName,
          businessTypeId: numberOf(body.businessTypeId) || 1,
          businessPhone: textOf(body.phone),
          businessAddress: textOf(body.address),
          description: textOf(body.description),
          settings: present.settings,
          lists: present.lists,
        });
        user.businessIds.push(businessId);
        return success({ business: { businessId, businessName } });
      },
    },
  ];
}
