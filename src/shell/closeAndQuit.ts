// How the program ends. Whichever way the user closes it, he is asked first when items wait for upload. After that, nothing can
// delay the end for long, but the last upload, print, backup copy and held bill each get their time. The windows close first,
// because what a page stores while it closes still needs the open database.

import type { Timers } from '../contracts/clock.ts';
import { quietly } from '../core/quietly.ts';
import { RpcType } from '../core/rpc.ts';
import type { Dialogs, PageWindow, SystemEnd, Windows } from '../platform/index.ts';
import type { AppDialogs } from './appDialogs.ts';
import { type ChoicePlan, closeWarningPlan, waitingMessage } from './closeWarning.ts';
import type { MainPrinting } from './mainPrinting.ts';
import { QUIT_WAIT_MS, waitForIdle } from './waitForIdle.ts';
import type { WorkerLink } from './worker/workerLink.ts';

export interface QuittingLink extends Pick<WorkerLink, 'call' | 'shutDown' | 'close'> {
  readonly status: Pick<WorkerLink['status'], 'last' | 'online' | 'unsent'>;
}

export interface CloseAndQuitDeps {
  /** Null until the first worker is started; there is nothing to save or to ask about until then. */
  readonly link: () => QuittingLink | null;
  readonly windows: Pick<Windows, 'all'>;
  readonly appWindow: () => PageWindow | null;
  readonly dialogs: AppDialogs & Pick<Dialogs, 'progress'>;
  readonly systemEnd: Pick<SystemEnd, 'hold'>;
  readonly printing: () => Pick<MainPrinting, 'whenIdle' | 'close'> | null;
  /** Settles once no print pop-up is open whose receipt would be lost with it. */
  readonly popupsTaken: () => Promise<unknown>;
  /** The profile's switch for uploads, used until the first status arrives. */
  readonly pushEnabled: boolean;
  /** Called when the end can't be cancelled any more: a copy that starts now waits until this one has ended. */
  readonly onClosing: () => void;
  /** Ends the process. `again`: the program starts again afterwards. */
  readonly leave: (again: boolean) => Promise<void>;
  readonly timers: Timers;
}

export interface CloseAndQuit {
  /** Asks when necessary, and ends the program unless the user stays. May be called repeatedly. */
  quit(): Promise<void>;
  /** Doesn't ask, because the user has just agreed to the restart. */
  restart(): Promise<void>;
  /** True once the program is ending, when failures no longer matter. */
  isLeaving(): boolean;
  /** How many items wait for upload now; used in questions. */
  unsentNow(): Promise<number>;
  /** Tells the system in advance whether a shutdown has to wait for the user's answer. */
  statusChanged(): void;
  systemAsks(): Promise<void>;
  systemEnds(): Promise<void>;
  /** Closes everything that an installer needs closed. Only `endNow` may follow. */
  closeForInstall(): Promise<void>;
  endNow(again: boolean): Promise<void>;
}

export const PRINT_QUIT_WAIT_MS = 5_000;
export const EXIT_BACKUP_WAIT_MS = 20_000;
export const UPLOAD_NOW_WAIT_MS = 15_000;
const BACKUP_ANSWER_MS = 2_000; // on top of the backup's own deadline
const UNSENT_COUNT_MS = 2_000;
const WINDOWS_CLOSE_MS = 1_000;
const PROGRESS_AFTER_MS = 300;

export function createCloseAndQuit(deps: CloseAndQuitDeps): CloseAndQuit {
  const { link, windows, appWindow, dialogs, systemEnd, printing, timers } = deps;
  let closeConfirmed = false; // closing needs no question any more
  let shutdownWarned = false; // a shutdown is delayed only once in a run
  let systemWaits = false; // a delayed shutdown waits for the user's answer, and then for the end of the program
  let quitting = false; // a question is open
  let leaving = false; // the end can't be cancelled any more
  let startAgain = false;
  let heldFor: string | null = null;

  const wait = (work: () => unknown, ms: number) => waitForIdle(work, ms, timers);

  async function unsentNow(): Promise<number> {
    const worker = link();
    const count = await worker?.call(RpcType.UnsentCount, undefined, { timeoutMs: UNSENT_COUNT_MS }).catch(() => null);
    return typeof count === 'number' && Number.isFinite(count) ? count : (worker?.status.unsent() ?? 0);
  }

  async function ask(worker: QuittingLink): Promise<boolean> {
    for (;;) {
      const unsent = await unsentNow();
      const last = worker.status.last();
      const plan = closeWarningPlan({
        unsent,
        online: worker.status.online(),
        pushEnabled: last?.pushEnabled ?? deps.pushEnabled,
        connectivity: last?.connectivity,
      });
      if (!plan) return true;
      await appWindow()?.show();
      const action = await askPlan(dialogs, appWindow(), plan);
      if (action !== 'upload') return action === 'close';
      // SyncNow answers when the upload has ended. WhenIdle can't be used here, because no manual upload can start after it.
      await wait(() => worker.call(RpcType.SyncNow), UPLOAD_NOW_WAIT_MS);
    }
  }

  /** True when the program goes on closing. */
  async function confirmClose(worker: QuittingLink): Promise<boolean> {
    if (!closeConfirmed && (await ask(worker))) closeConfirmed = true;
    return closeConfirmed;
  }

  const closeWindows = () => wait(() => Promise.all(windows.all().map((window) => window.close())), WINDOWS_CLOSE_MS);

  /** Each step has its own time limit, and a step that fails doesn't stop the next. */
  async function windDown(worker: QuittingLink): Promise<void> {
    await wait(deps.popupsTaken, PRINT_QUIT_WAIT_MS);
    await closeWindows();
    const { say, end } = showProgress();
    await wait(() => worker.call(RpcType.WhenIdle, undefined, { timeoutMs: QUIT_WAIT_MS }), QUIT_WAIT_MS);
    say('Closing… The last receipt is printing.');
    await wait(() => printing()?.whenIdle(), PRINT_QUIT_WAIT_MS);
    quietly(() => printing()?.close());
    say('Closing… Your data is being backed up.');
    const backupMs = EXIT_BACKUP_WAIT_MS + BACKUP_ANSWER_MS;
    const backup = { deadlineMs: EXIT_BACKUP_WAIT_MS };
    await wait(() => worker.call(RpcType.BackupBeforeExit, backup, { timeoutMs: backupMs }), backupMs);
    say('Closing…');
    await worker.shutDown();
    end();
  }

  /** A small window that names the current step. It opens with a delay, because most ends are over before it could be read. */
  function showProgress(): ReturnType<Dialogs['progress']> {
    let text = 'Closing…';
    let shown: ReturnType<Dialogs['progress']> | null = null;
    const timer = timers.setTimeout(() => {
      shown = dialogs.progress(text);
    }, PROGRESS_AFTER_MS);
    return {
      say(next) {
        text = next;
        shown?.say(next);
      },
      end: () => timers.clearTimeout(timer),
    };
  }

  function beginLeaving(): void {
    leaving = true;
    closeConfirmed = true;
    hold();
  }

  async function end(): Promise<void> {
    link()?.close();
    await deps.leave(startAgain);
  }

  async function quit(): Promise<void> {
    if (leaving || quitting) return;
    const worker = link();
    if (!worker) {
      leaving = true;
      return end();
    }
    quitting = true;
    const hasWindow = () => windows.all().length > 0; // without a window, there is nothing to return to
    const isConfirmed = !hasWindow() || (await confirmClose(worker).catch(() => false)) || !hasWindow();
    quitting = false;
    if (leaving) return;
    if (!isConfirmed) {
      systemWaits = false;
      return hold();
    }
    beginLeaving();
    deps.onClosing();
    await windDown(worker);
    await end();
  }

  function hold(): void {
    if (systemWaits) return; // if the reason were withdrawn now, the system would end the program at once
    const mayAsk = !closeConfirmed && !shutdownWarned;
    const reason = mayAsk ? waitingMessage(link()?.status.unsent()) : null;
    if (reason === heldFor) return;
    heldFor = reason;
    systemEnd.hold(reason);
  }

  return Object.freeze<CloseAndQuit>({
    quit,
    async restart() {
      closeConfirmed = true;
      startAgain = true;
      await quit();
    },
    isLeaving: () => leaving,
    unsentNow,
    statusChanged: hold,
    async systemAsks() {
      shutdownWarned = true;
      systemWaits = true;
      await quit();
    },
    async systemEnds() {
      if (leaving) return;
      beginLeaving();
      deps.onClosing();
      await closeWindows();
      await link()?.shutDown();
      await end();
    },
    async closeForInstall() {
      await wait(() => printing()?.whenIdle(), PRINT_QUIT_WAIT_MS);
      // Without `onClosing`: a copy that waits for this one's end would open this version again and block the installer.
      beginLeaving();
      await closeWindows();
      await link()?.shutDown();
      link()?.close();
    },
    async endNow(again) {
      startAgain = again;
      leaving = true;
      await end();
    },
  });
}

/** "cancel" when the box was closed without pressing a button. */
export async function askPlan<Action extends string>(
  dialogs: Pick<AppDialogs, 'box'>,
  parent: PageWindow | null,
  { message, detail, buttons, defaultId, cancelId, actions }: ChoicePlan<Action>,
): Promise<Action | 'cancel'> {
  const box = { message, detail, buttons: [...buttons], defaultId, cancelId };
  return actions[await dialogs.box(parent, { type: 'warning', ...box })] ?? 'cancel';
}
