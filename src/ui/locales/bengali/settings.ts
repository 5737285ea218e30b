import { accountSettings } from './settings/account.ts';
import { auditLogSettings } from './settings/auditLog.ts';
import { billingLayoutSettings } from './settings/billingLayout.ts';
import { businessSettings } from './settings/business.ts';
import { generalSettings } from './settings/general.ts';
import { listsSettings } from './settings/lists.ts';
import { loyaltySettings } from './settings/loyalty.ts';
import { onlineStoreSettings } from './settings/onlineStore.ts';
import { receiptSettings } from './settings/receipt.ts';

export const settings = {
  ...generalSettings,
  ...billingLayoutSettings,
  ...receiptSettings,
  ...listsSettings,
  ...auditLogSettings,
  ...businessSettings,
  ...accountSettings,
  ...loyaltySettings,
  ...onlineStoreSettings,
};
