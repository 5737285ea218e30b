// What is said when a request can't be made without the internet: a change of the setup gets other words than everything else, and a few
// requests have words of their own.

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

/** The request's own words, else `told`. Who has a line and must not look for one is told so everywhere. */
export function offlineTextOf(method: string, url: string, told: string): string {
  const own = NOT_OFFLINE.has(told) ? undefined : routeOf(method, url)?.offlineText;
  return own ? RouterText[own] : told;
}
