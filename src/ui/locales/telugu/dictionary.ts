// Telugu as it is spoken at the counter: "చిల్లర" is change handed back, "మిగిలింది" is still to be paid on this bill, "బాకీ" is owed on credit.
// Loanwords keep U+200C before an ending (కస్టమర్‌కు), so that the letters do not join.

import { addons } from './addons.ts';
import { apps } from './apps.ts';
import { assistant } from './assistant.ts';
import { auth } from './auth.ts';
import { billing } from './billing.ts';
import { catalog } from './catalog.ts';
import { columns } from './columns.ts';
import { common } from './common.ts';
import { counter } from './counter.ts';
import { customerImport } from './customerImport.ts';
import { customers } from './customers.ts';
import { dailySummary } from './dailySummary.ts';
import { dashboard } from './dashboard.ts';
import { downloadApps } from './downloadApps.ts';
import { dueReminder } from './dueReminder.ts';
import { handover } from './handover.ts';
import { itemDetail } from './itemDetail.ts';
import { itemLookup } from './itemLookup.ts';
import { labelprint } from './labelprint.ts';
import { loyaltyReport } from './loyaltyReport.ts';
import { menuImport } from './menuImport.ts';
import { notifications } from './notifications.ts';
import { offers } from './offers.ts';
import { onlineOrders } from './onlineOrders.ts';
import { orders } from './orders.ts';
import { packetPhoto } from './packetPhoto.ts';
import { payment } from './payment.ts';
import { payNames } from './payNames.ts';
import { pinLock } from './pinLock.ts';
import { receipt } from './receipt.ts';
import { releaseNotes } from './releaseNotes.ts';
import { reorder } from './reorder.ts';
import { reports } from './reports.ts';
import { security } from './security.ts';
import { settings } from './settings.ts';
import { settingsHome } from './settingsHome.ts';
import { settingsScreens } from './settingsScreens.ts';
import { share } from './share.ts';
import { shift } from './shift.ts';
import { sidebar } from './sidebar.ts';
import { signOutBlock } from './signOutBlock.ts';
import { staffReport } from './staffReport.ts';
import { subscription } from './subscription.ts';
import { support } from './support.ts';
import { tvMenu } from './tvMenu.ts';
import { webParity } from './webParity.ts';

export const dictionary = Object.freeze({
  addons,
  apps,
  assistant,
  auth,
  billing,
  catalog,
  columns,
  common,
  counter,
  customerImport,
  customers,
  dailySummary,
  dashboard,
  downloadApps,
  dueReminder,
  handover,
  itemDetail,
  itemLookup,
  labelprint,
  loyaltyReport,
  menuImport,
  notifications,
  offers,
  onlineOrders,
  orders,
  packetPhoto,
  payNames,
  payment,
  pinLock,
  receipt,
  releaseNotes,
  reorder,
  reports,
  security,
  settings,
  settingsHome,
  settingsScreens,
  share,
  shift,
  sidebar,
  signOutBlock,
  staffReport,
  subscription,
  support,
  tvMenu,
  webParity,
});
