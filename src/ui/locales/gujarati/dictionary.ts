// Gujarati, as spoken at the counter. Money handed back is "છૂટા પરત", money still to be paid on this bill is "બાકી રકમ", money owed on credit is "ઉધાર બાકી": never one word for two.
// A customer who has paid ahead has "ગ્રાહકના જમા", one who owes has "ગ્રાહકનું ઉધાર"; the two sides of the ledger are જમા and ઉધાર.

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
import { labelprint } from './labelprint.ts';
import { menuImport } from './menuImport.ts';
import { notifications } from './notifications.ts';
import { offers } from './offers.ts';
import { onlineOrders } from './onlineOrders.ts';
import { orders } from './orders.ts';
import { packetPhoto } from './packetPhoto.ts';
import { payment } from './payment.ts';
import { payNames } from './payNames.ts';
import { receipt } from './receipt.ts';
import { releaseNotes } from './releaseNotes.ts';
import { reorder } from './reorder.ts';
import { reports } from './reports.ts';
import { security } from './security.ts';
import { settings } from './settings.ts';
import { settingsHome } from './settingsHome.ts';
import { settingsScreens } from './settingsScreens.ts';
import { shift } from './shift.ts';
import { sidebar } from './sidebar.ts';
import { signOutBlock } from './signOutBlock.ts';
import { staffReport } from './staffReport.ts';
import { subscription } from './subscription.ts';
import { support } from './support.ts';

export const dictionary = Object.freeze({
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
  labelprint,
  menuImport,
  notifications,
  offers,
  onlineOrders,
  orders,
  packetPhoto,
  payNames,
  payment,
  receipt,
  releaseNotes,
  reorder,
  reports,
  security,
  settings,
  settingsHome,
  settingsScreens,
  shift,
  sidebar,
  signOutBlock,
  staffReport,
  subscription,
  support,
});
