// Connects the program's updates with the running till: what an update may close, and what pages and menu can ask of it.

import { spawn } from 'node:child_process';
import fs from 'node:fs';
import { DesktopChannel } from '../../contracts/channels.ts';
import { RpcType } from '../../core/rpc.ts';
import { trustedKeys } from '../../core/updates/publicKeys.ts';
import { verifyReleaseDir } from '../../core/updates/releaseFiles.ts';
import { openBillOf } from '../../rules/updates/openBill.ts';
import type { CloseAndQuit } from '../closeAndQuit.ts';
import type { GuardProfile } from '../guards/guardProfile.ts';
import { isDownloadPageUrl, type OutsideLinks } from '../guards/outsideLinks.ts';
import { createUpdateActions, type UpdateActions } from '../updates/updateActions.ts';
import type { UpdateRelay } from '../updates/updateRelay.ts';
import { createUpdater, startInstaller, type Updater, updaterPlan } from '../updates/updater.ts';
import type { WorkerLink } from '../worker/workerLink.ts';
import { dialogsOf, type Standing } from './standing.ts';
import type { TillParts } from './tillParts.ts';

export function makeUpdater({ env, log }: TillParts, profile: GuardProfile, link: WorkerLink, closing: CloseAndQuit): Updater {
  const plan = updaterPlan({ profile, env });
  log('updater', { enabled: plan.enabled, reason: plan.reason });
  const rule = { keys: trustedKeys(profile, env), appId: profile.appId ?? '', channel: plan.channel };
  return createUpdater({
    plan,
    rpc: link,
    verifyRelease: (dir) => verifyReleaseDir(fs, dir, rule),
    canInstallNow: () => !openBillOf(link.storage.snapshot()),
    shutdownWorker: closing.closeForInstall,
    applyUpdate: (installer) => startInstaller(spawn, installer),
    quit: () => void closing.endNow(false),
    restart: () => void closing.endNow(true),
    log,
  });
}

export interface UpdateActionParts {
  readonly parts: TillParts;
  readonly profile: GuardProfile;
  readonly standing: Standing;
  readonly link: WorkerLink;
  readonly closing: CloseAndQuit;
  readonly links: OutsideLinks;
  readonly relay: UpdateRelay;
}

export function makeUpdateActions({ parts, profile, standing, link, closing, links, relay }: UpdateActionParts): UpdateActions {
  const { call, status } = link;
  return createUpdateActions({
    updater: () => standing.updater,
    relay,
    call,
    version: parts.version,
    userDataDir: profile.userDataDir,
    dialogs: dialogsOf(standing),
    appWindow: () => standing.appWindow,
    online: status.online,
    pushEnabled: () => status.last()?.pushEnabled ?? profile.pushEnabled,
    unsentNow: closing.unsentNow,
    uploadNow: () => void call(RpcType.SyncNow).catch(() => {}), // the page's banner shows the progress
    isDownloadPage: (url) => isDownloadPageUrl(url, profile),
    openOutside: links.openExternalAfterConfirm,
    askPageForNotes: () => standing.appWindow?.push(DesktopChannel.UPDATE_STATUS, { type: 'openWhatsNew' }),
  });
}
