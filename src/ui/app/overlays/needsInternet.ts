// A few screens get their data only from the server. Without it they would be empty, so a card says why and leads back to selling.

import type { PageEventDetails } from '../../base/pageEvents.ts';
import { ScreenId } from '../../base/screenId.ts';

export type OnlineModule = PageEventDetails['zelmar:needsInternet']['module'];

const NEEDS_INTERNET_SCREENS: ReadonlyMap<string, OnlineModule> = new Map([
  [ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY, 'reports'],
  [ScreenId.REPORT_COLLECTIONS_DUE, 'reports'],
  [ScreenId.REPORT_ORDER_COUNT, 'reports'],
  [ScreenId.WHATSAPP_RECHARGE, 'online'],
]);

/** The kind of data that the screen can't get now; null when the screen works. */
export const missingOn = (screen: string, isOnline: boolean): OnlineModule | null =>
  isOnline ? null : (NEEDS_INTERNET_SCREENS.get(screen) ?? null);
