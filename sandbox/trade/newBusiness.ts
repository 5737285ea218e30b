// Opens a business: empty but for the payment types that every shop has.

import { ianaZoneOf } from '../../src/rules/session/timeZones.ts';
import { BUILT_IN_PAYMENT_TYPES } from '../reference/newBusiness.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business } from '../state/records.ts';
import { NEW_INTAKE } from './onlineOrders.ts';

type Wish = Pick<Business, 'orgKey' | 'businessName' | 'businessTypeId' | 'businessPhone' | 'settings' | 'lists'> &
  Partial<Business>;

export function openBusiness(cloud: Cloud, wish: Wish): Business {
  const businessId = cloud.nextId('business');
  const at = cloud.clock.now();
  const business: Business = {
    businessTaxNumber: '',
    businessAddress: '',
    businessWebSite: '',
    city: '',
    description: '',
    timeZone: ianaZoneOf(wish.settings['GENERAL.TIMEZONEID']) ?? 'UTC',
    intake: NEW_INTAKE,
    storefront: {},
    whatsApp: { enabled: false, billReceipt: true, dueReminder: false, dueReminderDays: 7, credits: 0 },
    ...wish,
    businessId,
    settings: {
      ...wish.settings,
      'BUSINESS.TYPEID': String(wish.businessTypeId),
      'RECEIPT.INVOICEPREFIX': '',
      'RECEIPT.NEXTINVOICESEQ': '1',
      'RECEIPT.BILLLOGOWEBURL': '',
    },
  };
  cloud.businesses.set(businessId, business);
  for (const [id, fields] of Object.entries(BUILT_IN_PAYMENT_TYPES)) {
    cloud.tables.paymentType.add({ id: Number(id), uuid: cloud.nextUuid(), businessId, fields }, { device: '', at });
  }
  return business;
}
