// Decides where a page may go and what it may open. Outside pages never load in the program: a few kinds of links open in the
// system's browser after a question, and everything else is blocked.

import { isAppUrl, isExternalUrl, isHelpLink } from './addressKinds.ts';
import type { GuardProfile } from './guardProfile.ts';

/** `external` asks the user, `notice` tells him why nothing happens, and `stop` is silent. */
export type NavigationDecision = 'allow' | 'help' | 'external' | 'notice' | 'stop';

export const WindowOpenAction = Object.freeze({
  AllowPrint: 'allow-print',
  AllowApp: 'allow-app',
  ConfirmExternal: 'confirm-external',
  OpenHelp: 'open-help',
  Deny: 'deny',
});
export type WindowOpenAction = (typeof WindowOpenAction)[keyof typeof WindowOpenAction];

/** `pending`: pages of payment gateways that the server has just named. */
export function navigationDecision(address: string, profile: GuardProfile, pending: readonly string[] = []): NavigationDecision {
  if (isHelpLink(address)) return 'help';
  if (isAppUrl(address)) return 'allow';
  if (isExternalUrl(address, profile, pending)) return 'external';
  return /^https?:$/.test(URL.parse(address)?.protocol ?? '') ? 'notice' : 'stop';
}

export function windowOpenDecision(given: string, profile: GuardProfile, pending: readonly string[] = []): WindowOpenAction {
  const address = given.trim();
  if (address === '' || address === 'about:blank') return WindowOpenAction.AllowPrint;
  if (isHelpLink(address)) return WindowOpenAction.OpenHelp;
  if (isAppUrl(address)) return WindowOpenAction.AllowApp;
  return isExternalUrl(address, profile, pending) ? WindowOpenAction.ConfirmExternal : WindowOpenAction.Deny;
}
