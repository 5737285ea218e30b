// Answers the desktop layer whenever a page wants to load, open or save something. The decisions are pure functions in other
// files; here they are carried out. A page never waits for the actions that follow from a decision.

import { quietly } from '../../core/quietly.ts';
import type { PrintPopup, Rules } from '../../platform/index.ts';
import { PAGE_PREFIX } from '../syncProblems/problemsWindow.ts';
import type { GuardProfile } from './guardProfile.ts';
import { navigationDecision, WindowOpenAction, windowOpenDecision } from './navigationGuard.ts';
import type { OutsideLinks } from './outsideLinks.ts';
import type { PaymentReturn } from './paymentReturn.ts';
import { requestDecision } from './requestGuard.ts';

export interface PageRulesDeps {
  readonly profile: GuardProfile;
  /** True when the pages contain their own fonts. */
  readonly hasFonts: boolean;
  readonly links: OutsideLinks;
  readonly payments: Pick<PaymentReturn, 'pages'>;
  readonly downloads: Pick<Rules, 'download' | 'downloaded'>;
  readonly openProblems: () => void;
  /** A page asked for another window on one of our own pages. */
  readonly openAppPage: (address: string) => void;
  /** A page opened an empty window, to print from it. */
  readonly adoptPrintWindow: (popup: PrintPopup) => void;
}

export function createPageRules(deps: PageRulesDeps): Rules {
  const { profile, hasFonts, links, payments, downloads, openProblems, openAppPage, adoptPrintWindow } = deps;

  return Object.freeze<Rules>({
    request(url, type) {
      const decision = requestDecision(url, profile, { hasFonts, type });
      return decision.action === 'redirect' ? { action: 'redirect', url: decision.redirectURL } : { action: decision.action };
    },

    navigate(url, { mainFrame }) {
      if (!mainFrame) return navigationDecision(url, profile) === 'allow'; // a frame can't open anything outside
      const decision = navigationDecision(url, profile, payments.pages());
      if (decision === 'help') links.openHelp();
      if (decision === 'external') links.openExternalAfterConfirm(url);
      if (decision === 'notice') links.blockedPageNotice();
      return decision === 'allow';
    },

    open(url) {
      if (url.toLowerCase().startsWith(PAGE_PREFIX)) {
        openProblems();
        return 'none';
      }
      const decision = windowOpenDecision(url, profile, payments.pages());
      if (decision === WindowOpenAction.AllowPrint) return 'print';
      if (decision === WindowOpenAction.AllowApp) openAppPage(url);
      if (decision === WindowOpenAction.ConfirmExternal) links.openExternalAfterConfirm(url.trim());
      if (decision === WindowOpenAction.OpenHelp) links.openHelp();
      return 'none';
    },

    popup: (popup) => quietly(() => adoptPrintWindow(popup)),
    ...downloads,
  });
}
