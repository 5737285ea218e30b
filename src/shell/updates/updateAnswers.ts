// The texts about new versions. Two sources know of them: the server's answer, and the automatic update, which downloads and
// verifies releases by itself. While the automatic update is on, it takes precedence.

import { AutoState } from '../../contracts/autoUpdate.ts';
import type { Timers } from '../../contracts/clock.ts';
import type { CheckNowKind } from '../../contracts/desktopBridge.ts';
import { backgroundTimers } from '../../core/clock/backgroundTimers.ts';
import { isRecord, type JsonRecord, recordOf, text } from '../../rules/values.ts';

export interface SettledCheck {
  /** The automatic update's newest status. */
  readonly auto: unknown;
  /** What the check has found; null while it still runs. */
  readonly result: unknown;
  readonly done: boolean;
}

export interface CheckFindings {
  /** The server's status; null when it gave none. */
  readonly server: unknown;
  readonly auto: unknown;
  /** The result of the automatic update's own check; missing until the check has ended. */
  readonly result?: unknown;
  /** The running version. */
  readonly current: string;
}

export interface CheckReply {
  readonly kind: CheckNowKind;
  readonly message: string;
  readonly detail: string;
}

export type WhatsNewPlan =
  { readonly inApp: true } | { readonly inApp: false; readonly message: string; readonly detail: string };

export const MANUAL_CHECK_WAIT_MS = 15_000; // the user is waiting for the answer
const LOOK_EVERY_MS = 250;

const FOUND_STATES: ReadonlySet<unknown> = new Set([AutoState.Downloading, AutoState.Waiting, AutoState.Ready]);

/** Empty when the automatic update is off. */
const enabledOf = (auto: unknown): JsonRecord => (isRecord(auto) && auto.enabled === true ? auto : {});
const readyVersionOf = (auto: JsonRecord) => text(recordOf(auto.ready).version);
const targetOf = (auto: JsonRecord) => (FOUND_STATES.has(auto.state) ? text(auto.target) : null);

/** The server's status, completed by what the automatic update knows. */
export function mergeAutoStatus(status: unknown, autoStatus: unknown): JsonRecord {
  const server = recordOf(status);
  const auto = enabledOf(autoStatus);
  if (auto.enabled !== true) return { ...server };
  const target = text(auto.target);
  return {
    ...server,
    available: server.available === true || target !== null,
    // A server that knows no newer version names the running one.
    version: (server.available === true ? text(server.version) : null) ?? target ?? text(server.version),
    current: text(server.current) ?? text(auto.currentVersion),
    mustUpdate: server.mustUpdate === true || auto.belowMinimum === true,
    readyVersion: readyVersionOf(auto),
    percent: auto.state === AutoState.Downloading ? auto.percent : null,
    blocksNewBills: auto.blocksNewBills === true,
    graceEndsAt: auto.graceEndsAt ?? null,
  };
}

/** Waits until the check has ended or a newer version is being downloaded, but never long. A failed check counts as ended. */
export function settleManualCheck(
  check: Promise<unknown> | null,
  autoStatus: () => unknown,
  timers: Timers = backgroundTimers,
): Promise<SettledCheck> {
  return new Promise((resolve) => {
    let waitedMs = 0;
    let timer: unknown = null;
    const settle = (result: unknown, done: boolean) => {
      timers.clearTimeout(timer);
      resolve({ auto: autoStatus(), result, done });
    };
    const look = () => {
      if (waitedMs >= MANUAL_CHECK_WAIT_MS || targetOf(enabledOf(autoStatus())) !== null) return settle(null, false);
      waitedMs += LOOK_EVERY_MS;
      timer = timers.setTimeout(look, LOOK_EVERY_MS);
    };
    look();
    Promise.resolve(check).then(
      (result) => settle(result ?? null, true),
      () => settle(null, true),
    );
  });
}

/** The last sentence of a detail; empty when the shop can't sell before it updates. */
export const saidOfSelling = (autoStatus: unknown): string =>
  recordOf(autoStatus).blocksNewBills === true ? '' : ' Selling is not affected.';

export function manualCheckReply({ server: status, auto: autoStatus, result, current }: CheckFindings): CheckReply {
  const server = recordOf(status);
  const auto = enabledOf(autoStatus);
  const must = server.mustUpdate === true || auto.belowMinimum === true;
  const blocked = auto.blocksNewBills === true;
  const sellingGoesOn = saidOfSelling(auto);

  const ready = readyVersionOf(auto);
  if (ready !== null) {
    return {
      kind: 'ready',
      message: `Zelmar POS ${ready} is ready`,
      detail: `You have version ${current}. Choose Restart to update when the shop is quiet. Nothing on this computer is deleted.`,
    };
  }
  const target = targetOf(auto);
  if (target !== null) {
    const soon = must ? ' Please update soon.' : '';
    return {
      kind: 'downloading',
      message: `New version ${target} is downloading${auto.state === AutoState.Downloading ? ` (${percentOf(auto)}%)` : ''}`,
      detail: `You have version ${current}. It downloads by itself; "Restart to update" shows when it is ready.${soon}${sellingGoesOn}`,
    };
  }
  if (server.available === true) {
    const soon = `Please update soon.${blocked ? ' Nothing' : ' You can keep selling; nothing'} on this computer is deleted.`;
    return {
      kind: 'download-page',
      message: `New version ${text(server.version) ?? ''} available`.replace('  ', ' '),
      detail: must ? soon : `You have version ${current}.`,
    };
  }
  const hasLatest = auto.enabled === true ? recordOf(result).result === 'up-to-date' : isRecord(status);
  if (hasLatest) return { kind: 'latest', message: 'You have the latest version.', detail: `Version ${current}` };
  return { kind: 'failed', message: 'Could not check for updates now.', detail: `Try again later.${sellingGoesOn}` };
}

const percentOf = ({ percent }: JsonRecord) => Math.min(99, Math.max(0, Math.floor(Number(percent) || 0)));

/** `notes` as the data worker gives them; null when it has none. */
export function whatsNewPlan(notes: unknown, current: string): WhatsNewPlan {
  const { notes: lines, version } = recordOf(notes);
  if (Array.isArray(lines) && lines.some((line) => text(line) !== null)) return { inApp: true };
  return { inApp: false, message: 'No notes for this version.', detail: `Version ${text(version) ?? current}`.trim() };
}
