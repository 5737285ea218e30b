// Everything of the program that a page uses: where its files and pictures come from, what it may load and open, and which keys
// belong to the program. It is set up before the browser starts and does not change afterwards.

import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { APP_ORIGIN } from '../../contracts/channels.ts';
import { ProfileName } from '../../contracts/profile.ts';
import { type RpcClient, RpcErrorCode, WorkerCallError } from '../../core/rpc.ts';
import type { PlatformOptions, PrintPopup, WindowOptions } from '../../platform/index.ts';
import { APP_DIALOG_TITLE } from '../appDialogs.ts';
import { menuKeys } from '../appMenu.ts';
import { cspFor } from '../guards/contentPolicy.ts';
import { createDownloads } from '../guards/downloads.ts';
import { type GuardProfile, imageOriginsOf, windowHardening } from '../guards/guardProfile.ts';
import { createOutsideLinks, type OutsideLinks } from '../guards/outsideLinks.ts';
import { createPageRules } from '../guards/pageRules.ts';
import { createPaymentReturn, type PaymentReturn } from '../guards/paymentReturn.ts';
import { PAGE_SCRIPT } from '../pageScript.ts';
import { createAppScheme, createImageScheme } from '../schemes.ts';
import { createProblemsWindow, type ProblemsWindow } from '../syncProblems/problemsWindow.ts';
import { look } from './look.ts';
import { dialogsOf, layerOf, type Standing } from './standing.ts';
import type { TillParts } from './tillParts.ts';

export interface PageSide {
  readonly layerOptions: PlatformOptions;
  readonly appWindow: WindowOptions;
  readonly problems: ProblemsWindow;
  readonly payments: PaymentReturn;
  readonly links: OutsideLinks;
}

/** The secure address under which the browser loads the pages; everywhere else, the program uses APP_ORIGIN. */
const INNER_ORIGIN = 'https://zelmar.invalid';

export function createPageSide(parts: TillParts, profile: GuardProfile, standing: Standing, quit: () => unknown): PageSide {
  const { clock, log, pagesDir, syncProblemsDir } = parts;
  const dialogs = dialogsOf(standing);
  const appWindow = () => standing.appWindow;
  const imageOrigins = imageOriginsOf(profile);
  const page = { pageScript: PAGE_SCRIPT };

  const payments = createPaymentReturn({ dialogs, appWindow, clock, log });
  const links = createOutsideLinks({
    profile,
    dialogs,
    outside: { openAddress: async (url) => layerOf(standing).outside.openAddress(url) },
    appWindow,
    // Before a sign-in, the server was not asked yet; the till counts as online then.
    isOnline: () => !standing.link?.status.last() || standing.link.status.online(),
    opened: payments.opened,
    clock,
    log,
  });
  const windows = { open: async (options: WindowOptions) => layerOf(standing).windows.open(options) };
  const problems = createProblemsWindow({ windows, page });
  const notOpened = (error: unknown) => log('window-not-opened', { error: String(error) });
  const openSyncProblemsWindow = () => problems.open().catch(notOpened);

  const appWindowOptions: WindowOptions = {
    ...page,
    url: `${APP_ORIGIN}/index.html`,
    title: APP_DIALOG_TITLE,
    width: 1366,
    height: 768,
    minWidth: 1024,
    minHeight: 700,
  };
  /**
   * Loads the page in the existing window. Two windows would each keep a list of held bills, and one could bring back a bill that
   * the other has sold.
   */
  function openAppPage(url: string): void {
    const window = appWindow();
    const notShown = (error: unknown) => log('page-not-shown', { error: String(error) });
    window?.load(url).then(window.show).catch(notShown);
  }

  /** Without printing, the pop-up opens its own print box. */
  function adoptPrintWindow(popup: PrintPopup): void {
    if (!standing.printing) return;
    const adoption = standing.printing
      .adoptPrintWindow(popup)
      .catch((error: unknown) => log('popup-not-printed', { error: String(error) }))
      .finally(() => standing.popups.delete(adoption));
    standing.popups.add(adoption);
  }

  const rules = createPageRules({
    profile,
    hasFonts: existsSync(join(pagesDir, 'fonts')),
    links,
    payments,
    downloads: createDownloads({ profile, dialogs, appWindow, downloadsDir: join(homedir(), 'Downloads') }),
    openProblems: openSyncProblemsWindow,
    openAppPage,
    adoptPrintWindow,
  });
  /** Fails until the data worker runs; pages open only after that. */
  const callWorker: RpcClient['call'] = async (type, payload, options) => {
    if (!standing.link) throw new WorkerCallError('Sync is restarting', RpcErrorCode.Closed);
    return standing.link.call(type, payload, options);
  };

  return Object.freeze<PageSide>({
    layerOptions: {
      ...windowHardening(profile),
      name: 'zelmar',
      title: APP_DIALOG_TITLE,
      dataDir: profile.userDataDir,
      appId: profile.appId ?? '',
      outer: APP_ORIGIN,
      inner: INNER_ORIGIN,
      icon: join(pagesDir, 'icon.png'),
      look,
      schemes: {
        app: createAppScheme({ pagesDir, syncProblemsDir, policy: cspFor(imageOrigins) }),
        'app-img': createImageScheme({ origins: imageOrigins, call: callWorker }),
      },
      rules,
      shortcuts: menuKeys({
        isDevelopment: profile.name === ProfileName.Dev,
        openMenu: () => standing.menu?.open(),
        openSyncProblems: () => standing.menu?.openSyncProblems().catch(notOpened),
        quit,
      }),
      lost: () => {
        standing.isScreenLost = true;
      },
      log,
    },
    appWindow: appWindowOptions,
    problems,
    payments,
    links,
  });
}
