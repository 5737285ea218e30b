// A few screens are answered by the server alone. Without it they would stand empty, so a card says why, and leads back to selling.

import type { PageEventDetails } from '../../base/pageEvents.ts';
import { ScreenId } from '../../base/screenId.ts';

export type OnlineModule = PageEventDetails['zelmar:needsInternet']['module'];

const NEEDS_INTERNET_SCREENS: ReadonlyMap<string, OnlineModule> = new Map([
  [ScreenId.REPORT_CUSTOMER_LEDGER_HISTORY, 'reports'],
  [ScreenId.REPORT_COLLECTIONS_DUE, 'reports'],
  [ScreenId.REPORT_ORDER_COUNT, 'reports'],
  [ScreenId.WHATSAPP_RECHARGE, 'online'],
]);

/** What the screen would ask for in vain; null when it works. */
export const missingOn = (screen: string, isOnline: boolean): OnlineModule | null =>
  isOnline ? null : (NEEDS_INTERNET_SCREENS.get(screen) ?? null);
