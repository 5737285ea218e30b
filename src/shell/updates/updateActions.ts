// Installs updates, when a person asks or at a safe moment. Nothing is installed while a bill is open, and every install is
// confirmed, except at the start of the program. A version whose installer ran once is not tried again automatically: if the
// installer is blocked, the old version starts again and finds the same update ready, and no window would ever open.

import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { lost, quietly } from '../../core/quietly.ts';
import type { RpcClient } from '../../core/rpc.ts';
import type { BoxOptions, PageWindow } from '../../platform/index.ts';
import { parseRecord } from '../../rules/values.ts';
import type { AppDialogs } from '../appDialogs.ts';
import { cleanUpdateStatus, MainRpc } from '../checks/pageMessages.ts';
import { askPlan } from '../closeAndQuit.ts';
import { type ChoicePlan, waitingMessage } from '../closeWarning.ts';
import { writeSmallFile } from '../smallFile.ts';
import { type CheckReply, manualCheckReply, saidOfSelling, settleManualCheck, whatsNewPlan } from './updateAnswers.ts';
import type { UpdateRelay } from './updateRelay.ts';
import type { InstallReason, Updater } from './updater.ts';

export type ActionReply = { readonly ok: true } | { readonly ok: false; readonly code: string };

export type ManualCheck =
  | { readonly offline: true }
  | {
      readonly offline: false;
      readonly reply: CheckReply;
      readonly server: unknown;
      readonly auto: unknown;
    };

export interface UpdateActionsDeps {
  /** Null until the data worker has started. */
  readonly updater: () => Updater | null;
  readonly relay: UpdateRelay;
  readonly call: RpcClient['call'];
  readonly version: string;
  readonly userDataDir: string;
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly appWindow: () => PageWindow | null;
  readonly online: () => boolean;
  readonly pushEnabled: () => unknown;
  readonly unsentNow: () => Promise<number>;
  readonly uploadNow: () => void;
  readonly isDownloadPage: (url: string) => boolean;
  readonly openOutside: (url: string) => Promise<boolean>;
  readonly askPageForNotes: () => void;
}

export interface UpdateActions {
  installUpdate(reason: InstallReason): Promise<ActionReply>;
  /** Called after a shift was closed; asks only when a version is ready. */
  offerAtShiftClose(): Promise<void>;
  openUpdateDownload(): Promise<ActionReply>;
  runManualCheck(): Promise<ManualCheck>;
  checkForUpdatesFromMenu(): Promise<void>;
  whatsNewFromMenu(): Promise<void>;
}

const UPDATE_TRIED_FILE = 'update-tried.json';
const CHECK_MS = 20_000;
const NOTES_MS = 5_000;

/** Reasons after which the installer may have run; after any other, it has not. */
const TRIED_ALL_THE_SAME: ReadonlySet<unknown> = new Set(['apply-failed', 'busy']);

const NOT_UPDATED: Readonly<Record<string, string>> = Object.freeze({
  'bill-open': 'Finish or hold the open bill first, then choose Restart to update.',
  'bad-release': 'The downloaded update failed its safety check and was not installed. It downloads again by itself.',
});

export type DownloadAction = 'cancel' | 'upload' | 'continue';

export interface DownloadSituation {
  readonly unsent: unknown;
  readonly online: boolean;
  readonly pushEnabled: unknown;
}

/** Null when nothing waits to upload. */
export function updateDownloadPlan({ unsent, online, pushEnabled }: DownloadSituation): ChoicePlan<DownloadAction> | null {
  const message = waitingMessage(unsent);
  if (message === null) return null;
  const detail = 'We recommend uploading them before you install the new version. Installing keeps them on this computer.';
  if (online && pushEnabled === true) {
    const buttons = ['Cancel', 'Upload now', 'Continue'];
    return { message, detail, buttons, defaultId: 1, cancelId: 0, actions: ['cancel', 'upload', 'continue'] };
  }
  return { message, detail, buttons: ['Cancel', 'Continue'], defaultId: 0, cancelId: 0, actions: ['cancel', 'continue'] };
}

export function createUpdateActions(deps: UpdateActionsDeps): UpdateActions {
  const { updater, relay, call, version, dialogs, appWindow, online, unsentNow } = deps;
  const triedFile = join(deps.userDataDir, UPDATE_TRIED_FILE);

  const ask = (box: Omit<BoxOptions, 'buttons'> & { buttons?: string[] }) =>
    dialogs.box(appWindow(), { buttons: ['OK'], ...box });
  const tell = async (message: string, detail: string) => void (await ask({ type: 'info', message, detail }));

  const triedVersion = () => quietly(() => parseRecord(readFileSync(triedFile, 'utf8')).version, 'ENOENT');

  /** False when the file can't be written. */
  function noteTried(ready: string): boolean {
    try {
      writeSmallFile(triedFile, JSON.stringify({ version: ready }));
      return true;
    } catch {
      return false;
    }
  }

  async function confirmInstall(ready: string): Promise<boolean> {
    const unsent = await unsentNow();
    const kept =
      unsent > 0
        ? ` ${unsent} item${unsent === 1 ? '' : 's'} not uploaded yet stay safe on this computer and upload after the update.`
        : '';
    const answer = await ask({
      type: 'question',
      message: `Zelmar POS ${ready} is ready`,
      detail: `The app closes, updates and opens again (about a minute).${kept}`,
      buttons: ['Later', 'Restart to update'],
      defaultId: 1,
      cancelId: 0,
    });
    return answer === 1;
  }

  async function installUpdate(reason: InstallReason): Promise<ActionReply> {
    const current = updater();
    if (!current) return refusal('NO_UPDATE');
    const ready = await current.ready();
    if (!ready) {
      if (reason === 'user') {
        void current.checkNow().catch(lost(null)); // otherwise a failed download would be tried again only in some hours
        await tell(
          'The new version is still downloading.',
          `It downloads by itself while the app is open, and the app asks you to restart when it is ready.${saidOfSelling(relay.lastAuto())}`,
        );
      }
      return refusal('NOT_READY');
    }
    if (reason !== 'start' && !(await confirmInstall(ready.version))) return refusal('LATER');
    const mayTry = reason !== 'start' || triedVersion() !== ready.version;
    if (!mayTry || (!noteTried(ready.version) && reason === 'start')) return refusal('NOT_READY');

    const installed = await current.install({ reason });
    if (installed.ok) return { ok: true };
    if (!TRIED_ALL_THE_SAME.has(installed.reason)) quietly(() => rmSync(triedFile, { force: true }));
    if (reason !== 'start') {
      const why = NOT_UPDATED[installed.reason ?? ''] ?? 'The update could not start now. Your data is safe; try again later.';
      await tell('Not updated', why);
    }
    return refusal(installed.reason?.toUpperCase() ?? 'FAILED');
  }

  async function openUpdateDownload(): Promise<ActionReply> {
    const url = relay.last()?.downloadUrl;
    if (!url || !deps.isDownloadPage(url)) return refusal('NO_DOWNLOAD');
    const plan = updateDownloadPlan({ unsent: await unsentNow(), online: online(), pushEnabled: deps.pushEnabled() });
    const action = plan ? await askPlan(dialogs, appWindow(), plan) : 'continue';
    if (action === 'cancel') return refusal('CANCELLED');
    if (action === 'upload') {
      deps.uploadNow();
      return refusal('UPLOADING');
    }
    return (await deps.openOutside(url)) ? { ok: true } : refusal('CANCELLED');
  }

  async function runManualCheck(): Promise<ManualCheck> {
    if (!online()) return { offline: true };
    const check = updater()?.checkNow() ?? null;
    const answer = await call(MainRpc.UpdateCheck, { manual: true }, { timeoutMs: CHECK_MS }).catch(() => null);
    const server = cleanUpdateStatus(answer);
    relay.publishUpdate(server);
    const { auto, result, done } = await settleManualCheck(check, relay.lastAuto);
    const reply = manualCheckReply({ server, auto, ...(done && { result }), current: version });
    return { offline: false, reply, server, auto };
  }

  return Object.freeze<UpdateActions>({
    installUpdate,
    async offerAtShiftClose() {
      if (await updater()?.ready()) await installUpdate('shift-close');
    },
    openUpdateDownload,
    runManualCheck,

    async checkForUpdatesFromMenu() {
      const outcome = await runManualCheck();
      if (outcome.offline) return tell('Needs internet', 'Connect to the internet and try again.');
      const { kind, message, detail } = outcome.reply;
      if (kind === 'ready') return void (await installUpdate('user'));
      if (kind !== 'download-page') return tell(message, detail);
      const buttons = ['Later', 'Open download page'];
      const answer = await ask({ type: 'info', message, detail, buttons, defaultId: 1, cancelId: 0 });
      if (answer === 1) await openUpdateDownload();
    },

    async whatsNewFromMenu() {
      const notes = await call(MainRpc.UpdateWhatsNew, { version }, { timeoutMs: NOTES_MS }).catch(() => null);
      const plan = whatsNewPlan(notes, version);
      if (!plan.inApp) return tell(plan.message, plan.detail);
      if (appWindow()) return deps.askPageForNotes();
      return tell('No notes for this version.', `Version ${version}`);
    },
  });
}

const refusal = (code: string): ActionReply => ({ ok: false, code });
