// The window in which the shop sells. When its page crashes, nothing is lost: bills are in the database, and the one being made
// is in the page's storage. So the page is loaded again, but only a few times in a row.

import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { RpcType } from '../../core/rpc.ts';
import type { PageWindow, WindowOptions, Windows } from '../../platform/index.ts';
import type { AppDialogs } from '../appDialogs.ts';
import type { WorkerLink } from '../worker/workerLink.ts';
import { windowNotOpened } from './startRefused.ts';

export interface AppWindowDeps {
  readonly windows: Pick<Windows, 'open'>;
  readonly options: WindowOptions;
  readonly dialogs: Pick<AppDialogs, 'error'>;
  readonly call: WorkerLink['call'];
  /** Called after each load, so that the page's banners are right at once. */
  readonly tellStatus: (window: PageWindow) => void;
  readonly onFocus: () => void;
  readonly onCloseRequest: () => void;
  readonly onClosed: () => void;
  readonly clock: Clock;
  readonly log: Log;
}

export const ACTIVITY_PING_MS = 500;
const ACTIVITY_CALL_MS = 5_000;
const CRASHES_WITHIN_MS = 60_000;
const MOST_RELOADS = 3;

export const SCREEN_STOPPED = 'The screen stopped working. Close and open the app again. Your bills are safe on this computer.';

/** Settles when the page is shown, or is being loaded again. */
export async function openAppWindow(deps: AppWindowDeps): Promise<PageWindow> {
  const { dialogs, clock, log, tellStatus } = deps;
  const window = await deps.windows.open(deps.options).catch((error: unknown) => {
    throw windowNotOpened(error);
  });
  let rendererCrashes: number[] = []; // of the last minute
  let pingedAt = Number.NEGATIVE_INFINITY;

  /** Tells the data worker that the cashier is working, so that its background work waits. */
  function pingActivity(): void {
    const now = clock.elapsed();
    if (now - pingedAt < ACTIVITY_PING_MS) return;
    pingedAt = now;
    deps.call(RpcType.Activity, undefined, { timeoutMs: ACTIVITY_CALL_MS }).catch(() => {}); // the next tap pings again
  }

  function loadAgain(reason: 'crashed' | 'hung'): void {
    const now = clock.elapsed();
    rendererCrashes = [...rendererCrashes.filter((at) => now - at <= CRASHES_WITHIN_MS), now];
    log('page-stopped', { reason, crashes: rendererCrashes.length });
    if (rendererCrashes.length > MOST_RELOADS) dialogs.error(window, SCREEN_STOPPED).catch(() => {});
    else window.reload().catch((error: unknown) => log('page-not-reloaded', { error: String(error) }));
  }

  window.on('loaded', () => tellStatus(window));
  window.on('input', pingActivity);
  window.on('focus', deps.onFocus);
  window.on('crashed', () => loadAgain('crashed'));
  window.on('hung', () => loadAgain('hung'));
  window.on('closeRequest', deps.onCloseRequest);
  window.on('closed', deps.onClosed);
  tellStatus(window);
  if (window.dead) loadAgain('crashed'); // it crashed before anybody listened
  return window;
}
