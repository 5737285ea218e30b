// The message for a request that needs the internet while there is none. Changes of the shop's setup have a message of their own,
// and so have a few single requests.

import { OnlineModule, SETUP_MODULES } from './onlineModules.ts';
import { RouterText } from './routerTexts.ts';
import { routeOf } from './routeTable.ts';

export function isSetupWrite(method: string, url: string): boolean {
  const route = routeOf(method, url);
  return route !== null && route.method !== 'GET' && SETUP_MODULES.has(route.module);
}

export function needsInternetFor(method: string, url: string): { readonly message: string; readonly module: OnlineModule } {
  const usual = isSetupWrite(method, url) ? RouterText.NEEDS_INTERNET_WRITE : RouterText.NEEDS_INTERNET;
  return { message: offlineTextOf(method, url, usual), module: routeOf(method, url)?.module ?? OnlineModule.Other };
}

const NOT_OFFLINE: ReadonlySet<string> = new Set([RouterText.CHECK_CLOCK, RouterText.NOT_TRUSTED]);

/**
 * The request's own message, else `told`. When the connection exists but isn't safe, `told` is always kept, so that nobody looks
 * for a missing one.
 */
export function offlineTextOf(method: string, url: string, told: string): string {
  const own = NOT_OFFLINE.has(told) ? undefined : routeOf(method, url)?.offlineText;
  return own ? RouterText[own] : told;
}
