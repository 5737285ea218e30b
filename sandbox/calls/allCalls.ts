// The table of all endpoints of the sandbox.

import type { Releases } from '../http/releases.ts';
import type { Cloud } from '../state/cloud.ts';
import { auditCalls } from './account/audit.ts';
import { createOneTimeCodes } from './account/oneTimeCodes.ts';
import { ownAccountCalls } from './account/ownAccount.ts';
import { accountCalls } from './account/profile.ts';
import { settingCalls } from './account/settings.ts';
import { signInCalls } from './account/signIn.ts';
import { staffCalls } from './account/staff.ts';
import { updateCalls } from './account/updates.ts';
import { assistantCalls } from './assistant/assistant.ts';
import { billOptionCalls } from './catalog/billOptions.ts';
import { listCalls } from './catalog/lists.ts';
import { menuImportCalls } from './catalog/menuImport.ts';
import { packetReadCalls } from './catalog/packetRead.ts';
import { productCalls } from './catalog/products.ts';
import { pullCalls } from './catalog/pull.ts';
import { billCalls } from './counter/bills.ts';
import { receiptCalls } from './counter/receipts.ts';
import { sentReceiptCalls } from './counter/sentReceipts.ts';
import { counterCalls } from './counter/shifts.ts';
import { customerImportCalls } from './customers/customerImport.ts';
import { customerCalls } from './customers/customers.ts';
import { ledgerCalls } from './customers/ledger.ts';
import { offerAudienceCalls } from './customers/offerAudience.ts';
import type { Endpoint } from './endpoint.ts';
import { onlineBillingCalls } from './online/billing.ts';
import { inboxCalls } from './online/inbox.ts';
import { messageCreditCalls } from './online/messageCredits.ts';
import { onlineStoreCalls } from './online/store.ts';
import { storefrontCalls } from './online/storefront.ts';
import { whatsAppCalls } from './online/whatsApp.ts';
import { customerReportCalls } from './reports/customerReports.ts';
import { dailySummaryCalls } from './reports/dailySummary.ts';
import { dashboardCalls } from './reports/dashboard.ts';
import { goodsReportCalls } from './reports/goodsReports.ts';
import { moneyReportCalls } from './reports/moneyReports.ts';
import { reorderCalls } from './reports/reorderList.ts';
import { salesReportCalls } from './reports/salesReports.ts';
import { staffReportCalls } from './reports/staffReport.ts';
import { stockReportCalls } from './reports/stockReports.ts';
import { visitReportCalls } from './reports/visitReports.ts';
import { callBackCalls } from './support/callBack.ts';

export function allCalls(cloud: Cloud, releases: Releases, log: (line: string) => void): readonly Endpoint[] {
  const codes = createOneTimeCodes(cloud, log);
  return [
    ...updateCalls(releases),
    ...signInCalls(cloud, codes),
    ...accountCalls(cloud),
    ...ownAccountCalls(cloud, codes),
    ...auditCalls(cloud),
    ...pullCalls(cloud),
    ...billCalls(cloud),
    ...counterCalls(cloud),
    ...customerCalls(cloud),
    ...customerImportCalls(cloud),
    ...ledgerCalls(cloud),
    ...offerAudienceCalls(cloud),
    ...receiptCalls(cloud),
    ...sentReceiptCalls(cloud),
    ...listCalls(cloud),
    ...billOptionCalls(cloud),
    ...productCalls(cloud),
    ...packetReadCalls(cloud),
    ...menuImportCalls(cloud),
    ...settingCalls(cloud),
    ...staffCalls(cloud),
    ...onlineStoreCalls(cloud),
    ...storefrontCalls(cloud),
    ...inboxCalls(cloud),
    ...whatsAppCalls(cloud),
    ...messageCreditCalls(cloud),
    ...onlineBillingCalls(cloud),
    ...dashboardCalls(cloud),
    ...assistantCalls(cloud),
    ...dailySummaryCalls(cloud),
    ...goodsReportCalls(cloud),
    ...moneyReportCalls(cloud),
    ...salesReportCalls(cloud),
    ...stockReportCalls(cloud),
    ...reorderCalls(cloud),
    ...staffReportCalls(cloud),
    ...customerReportCalls(cloud),
    ...visitReportCalls(cloud),
    ...callBackCalls(),
  ];
}
