// The English texts of all screens, one file a section. They are in memory from the start: the first
// screen never waits for words, and every other language falls back to them key by key.

import type { KeysOf } from '../textKeys.ts';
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
import { dashboard } from './dashboard.ts';
import { downloadApps } from './downloadApps.ts';
import { dueReminder } from './dueReminder.ts';
import { itemDetail } from './itemDetail.ts';
import { itemLookup } from './itemLookup.ts';
import { labelprint } from './labelprint.ts';
import { loyaltyReport } from './loyaltyReport.ts';
import { menuImport } from './menuImport.ts';
import { orders } from './orders.ts';
import { packetPhoto } from './packetPhoto.ts';
import { payment } from './payment.ts';
import { payNames } from './payNames.ts';
import { pinLock } from './pinLock.ts';
import { receipt } from './receipt.ts';
import { releaseNotes } from './releaseNotes.ts';
import { reports } from './reports.ts';
import { security } from './security.ts';
import { settings } from './settings.ts';
import { settingsHome } from './settingsHome.ts';
import { settingsScreens } from './settingsScreens.ts';
import { share } from './share.ts';
import { shift } from './shift.ts';
import { sidebar } from './sidebar.ts';
import { signOutBlock } from './signOutBlock.ts';
import { subscription } from './subscription.ts';
import { tvMenu } from './tvMenu.ts';
import { webParity } from './webParity.ts';

export const ENGLISH = Object.freeze({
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
  dashboard,
  downloadApps,
  dueReminder,
  itemDetail,
  itemLookup,
  labelprint,
  loyaltyReport,
  menuImport,
  orders,
  packetPhoto,
  payNames,
  payment,
  pinLock,
  receipt,
  releaseNotes,
  reports,
  security,
  settings,
  settingsHome,
  settingsScreens,
  share,
  shift,
  sidebar,
  signOutBlock,
  subscription,
  tvMenu,
  webParity,
});

/** Every key that a screen can ask for; a slip fails the type check and not the cashier. */
export type TextKey = KeysOf<typeof ENGLISH>;
