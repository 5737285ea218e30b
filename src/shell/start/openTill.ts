// Puts the whole main process together, in the order in which its parts need each other: the rules for pages before the browser,
// the key before the data, every channel before the page that calls it. Nothing here waits for the network.

import { randomBytes } from 'node:crypto';
import fs from 'node:fs';
import { join } from 'node:path';
import { DesktopChannel, IpcChannel, PrintIpcChannel } from '../../contracts/channels.ts';
import { RpcType } from '../../core/rpc.ts';
import { writeStamp } from '../../core/updates/dataStamp.ts';
import { APP_DIALOG_TITLE } from '../appDialogs.ts';
import { createAppMenu, type MenuItem } from '../appMenu.ts';
import { trusted } from '../channels/trustedCalls.ts';
import { isRouterReply } from '../checks/routerReply.ts';
import { type CloseAndQuit, createCloseAndQuit } from '../closeAndQuit.ts';
import { externalConfig, type GuardProfile, withExternal } from '../guards/guardProfile.ts';
import { readOtherApps } from '../guards/otherApps.ts';
import { createNotices } from '../notices.ts';
import { createOwnerSwitches } from '../ownerSwitches.ts';
import type { UpdateActions } from '../updates/updateActions.ts';
import { createUpdateRelay, type UpdateRelay } from '../updates/updateRelay.ts';
import { createKeyProvider, KEY_FILE_NAME, type KeyProvider } from '../worker/keyProvider.ts';
import { createWorkerStart, warmThreads } from '../worker/startWorker.ts';
import { createWorkerLink, type WorkerLink } from '../worker/workerLink.ts';
import { openAppWindow, SCREEN_STOPPED } from './appWindow.ts';
import { requireDeviceKey } from './deviceKey.ts';
import { makeUpdateActions, makeUpdater } from './makeUpdates.ts';
import { createPageSide, type PageSide } from './pageSide.ts';
import { serveChannels } from './serveChannels.ts';
import { dialogsOf, layerOf, nothingStands, type Standing } from './standing.ts';
import { dataNotOpened, messageOf } from './startRefused.ts';
import type { TillParts } from './tillParts.ts';

/**
 * Settles when the app page is shown, and also when the program ends before that, because the user has closed it or an update is
 * being installed. Fails with `StartRefused`.
 */
export async function openTill(parts: TillParts): Promise<void> {
  const standing = nothingStands();
  const closing = makeClosing(parts, standing);
  try {
    await standUp(parts, standing, closing);
  } catch (error) {
    if (!closing.isLeaving()) throw error;
  }
}

async function standUp(parts: TillParts, standing: Standing, closing: CloseAndQuit): Promise<void> {
  const { env, instance, clock, log, version } = parts;
  const dialogs = dialogsOf(standing);
  const profile = withExternal(parts.profile, externalConfig(env, parts.profile), readOtherApps(parts.pagesDir));
  const { userDataDir } = profile;
  const dataDir = join(userDataDir, 'data');

  const makeThread = warmThreads(parts.makeThread);
  const pages = createPageSide(parts, profile, standing, closing.quit);
  const platform = await parts.openPlatform(pages.layerOptions);
  standing.platform = platform;
  platform.systemEnd.on('asked', closing.systemAsks);
  platform.systemEnd.on('ending', closing.systemEnds);
  platform.windows.onAllClosed(closing.quit);
  instance.onSecond(() => void standing.appWindow?.show());

  const keys = createKeyProvider({
    keyStore: platform.keys,
    fs,
    keyFile: join(dataDir, KEY_FILE_NAME),
    randomBytes,
    ownerAllowsBasicText: env.ZELMAR_OWNER_BASIC_TEXT_OK === '1',
    log,
  });
  await requireDeviceKey({ keys, dialogs, dbFile: join(dataDir, 'pos-local.db'), now: clock.now });

  const relay = createUpdateRelay({
    version,
    toAppWindow: (status) => standing.appWindow?.push(DesktopChannel.UPDATE_STATUS, status),
  });
  const link = makeLink({ parts, makeThread, profile, standing, keys, dataDir, pages, relay, closing });
  await link.start().catch((error: unknown) => {
    throw dataNotOpened(error);
  });
  standing.link = link;
  closing.statusChanged();
  writeStamp(fs, userDataDir, version, clock.now);

  standing.updater = makeUpdater(parts, profile, link, closing);
  const actions = makeUpdateActions({ parts, profile, standing, link, closing, links: pages.links, relay });
  if (standing.updater.plan.enabled) await actions.installUpdate('start');
  if (closing.isLeaving()) return; // the installer is running, or this version starts again after an installer that did not start

  serveChannels({ parts, profile, standing, link, pages, updates: { relay, actions } });
  standing.printing = makePrinting(parts, profile, standing, link);
  standing.menu = makeMenu({ parts, profile, standing, pages, closing, actions });

  standing.appWindow = await openAppWindow({
    windows: platform.windows,
    options: pages.appWindow,
    dialogs,
    call: link.call,
    tellStatus(window) {
      const status = link.status.last();
      const update = relay.last();
      if (status) window.push(IpcChannel.DSK_SYNC, status);
      if (update) window.push(DesktopChannel.UPDATE_STATUS, update);
    },
    onFocus: pages.payments.askPaymentReturn,
    onCloseRequest: closing.quit,
    onClosed: () => {
      standing.appWindow = null;
    },
    clock,
    log,
  });
  log('till-open', { startedMs: Math.round(performance.now()) });
}

function makeClosing(parts: TillParts, standing: Standing): CloseAndQuit {
  const { env, instance, exit, tellWithoutBrowser, timers, profile, log } = parts;
  return createCloseAndQuit({
    link: () => standing.link,
    windows: { all: () => standing.platform?.windows.all() ?? [] },
    appWindow: () => standing.appWindow,
    dialogs: dialogsOf(standing),
    systemEnd: { hold: (reason) => layerOf(standing).systemEnd.hold(reason) },
    printing: () => standing.printing,
    async popupsTaken() {
      while (standing.popups.size > 0) await Promise.all(standing.popups);
    },
    pushEnabled: profile.pushEnabled,
    onClosing: instance.closing,
    async leave(again) {
      const platform = layerOf(standing);
      if (standing.isScreenLost) {
        console.error(SCREEN_STOPPED);
        await tellWithoutBrowser(APP_DIALOG_TITLE, SCREEN_STOPPED);
      }
      await platform.close().catch((error: unknown) => log('layer-not-closed', { error: String(error) }));
      instance.release();
      if (again) platform.relaunch({ ...env });
      exit(0);
    },
    timers,
  });
}

interface LinkParts {
  readonly parts: TillParts;
  readonly makeThread: TillParts['makeThread'];
  readonly profile: GuardProfile;
  readonly standing: Standing;
  readonly keys: KeyProvider;
  readonly dataDir: string;
  readonly pages: PageSide;
  readonly relay: UpdateRelay;
  readonly closing: CloseAndQuit;
}

function makeLink({ parts, makeThread, profile, standing, keys, dataDir, pages, relay, closing }: LinkParts): WorkerLink {
  const { version, clock, timers, log } = parts;
  const dialogs = dialogsOf(standing);
  const notices = createNotices({
    dialogs,
    system: layerOf(standing).notices,
    appWindow: () => standing.appWindow,
    call: (...call) => link.call(...call),
    log,
  });
  const link: WorkerLink = createWorkerLink({
    startWorker: (onEvent) => createWorkerStart({ makeThread, keys, init: { profile, dataDir, version }, onEvent })(),
    toAppWindow(status) {
      standing.appWindow?.push(IpcChannel.DSK_SYNC, status);
      closing.statusChanged();
    },
    toProblemsWindow: (status) => pages.problems.current()?.push(IpcChannel.DSK_SYNC, status),
    news: {
      updateStatus: relay.publishUpdate,
      autoUpdateStatus: relay.onAutoStatus,
      accountLocked: notices.onAccountLocked,
      disk: notices.diskNotice,
      notice: notices.cashierNotice,
      clock: notices.clockNotice,
    },
    dialogs,
    log,
    clock,
    timers,
  });
  return link;
}

/** Null when printing is missing or could not be set up: the shop sells without it. */
function makePrinting({ createPrinting, log }: TillParts, { userDataDir }: GuardProfile, standing: Standing, link: WorkerLink) {
  if (!createPrinting) return null;
  const platform = layerOf(standing);
  try {
    const printing = createPrinting({
      platform,
      dialogs: dialogsOf(standing),
      userDataDir,
      getKv: link.storage.snapshot,
      async rpcCall(req) {
        const reply = await link.call(RpcType.Request, { req, confirmed: false });
        if (!isRouterReply(reply)) throw new Error('The data worker gave no answer.');
        return reply;
      },
      getMainWindow: () => standing.appWindow,
      sendStatus: (status) => standing.appWindow?.push(PrintIpcChannel.DSK_PRINT_STATUS, status),
      log,
    });
    printing.registerIpc(platform.messages, trusted);
    return printing;
  } catch (error) {
    log('print-bridge-failed', { message: messageOf(error) });
    return null;
  }
}

interface MenuParts {
  readonly parts: TillParts;
  readonly profile: GuardProfile;
  readonly standing: Standing;
  readonly pages: PageSide;
  readonly closing: CloseAndQuit;
  readonly actions: UpdateActions;
}

function makeMenu({ parts, profile, standing, pages, closing, actions }: MenuParts) {
  const { env, ownerFlagsFile, version, clock } = parts;
  const dialogs = dialogsOf(standing);
  const appWindow = () => standing.appWindow;
  const switches = createOwnerSwitches({
    profile,
    env,
    file: ownerFlagsFile,
    dialogs,
    appWindow,
    unsent: () => standing.link?.status.unsent() ?? 0,
    restart: closing.restart,
    now: clock.now,
  });
  const ownerItems: MenuItem[] = [
    { label: 'Server...', run: switches.chooseServer },
    { label: 'Uploading...', run: switches.togglePush },
  ];
  return createAppMenu({
    dialogs,
    appWindow,
    about: { version, profile: profile.name, apiOrigin: profile.apiOrigin },
    ownerItems: profile.bundled ? [] : ownerItems,
    elapsed: clock.elapsed,
    isSignedIn: () => Boolean(standing.link?.storage.snapshot().authToken),
    openSyncProblems: pages.problems.open,
    printItems: () => standing.printing?.menuItems() ?? [],
    updateItems: [
      { label: 'Check for updates...', run: actions.checkForUpdatesFromMenu },
      { label: 'Restart to update', run: () => actions.installUpdate('user') },
      { label: "What's new", run: actions.whatsNewFromMenu },
    ],
    async showApps() {
      const window = standing.appWindow;
      await window?.show();
      await window?.load(`${window.url().split('#', 1)[0]}#settingsOtherDevices`);
    },
  });
}
