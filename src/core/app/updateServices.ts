// The interfaces by which the data worker uses program updates: the check for a newer version in the cloud, and the download of a
// signed one. Both belong to the computer and work before anybody signs in. A worker without them sells, uploads and pulls as
// ever; it only never learns of a new version.

import { AutoUpdateRpc, type UpdateChannel } from '../../contracts/autoUpdate.ts';
import type { Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { RouterReply } from '../../contracts/requests.ts';
import type { Transport } from '../../contracts/transport.ts';
import { isRecord } from '../../rules/values.ts';
import type { RpcHandlers } from '../rpc.ts';
import type { DataCore } from './dataCore.ts';

export interface UpdateCheck {
  /** From the stored state, without the network. */
  status(): unknown;
  /** `checked` is false when no answer came. */
  checkNow(): Promise<{ readonly checked: boolean; readonly status: unknown }>;
  whatsNew(): unknown;
  markWhatsNewSeen(): unknown;
  start(): void;
  stop(): void;
}

export interface UpdateCheckDeps {
  readonly transport: Transport;
  readonly stateFile: string;
  readonly currentVersion: string;
  readonly profile: Pick<Profile, 'name' | 'apiOrigin'>;
  readonly channel: UpdateChannel;
  readonly isOnline: () => boolean;
  readonly isBackingOff: () => boolean;
  readonly language: () => string;
  readonly timers: Timers;
  readonly onStatus: (status: unknown) => void;
  readonly log: Log;
}

export interface AutoUpdate {
  status(): unknown;
  run(options: { readonly manual: boolean }): Promise<unknown>;
  /** The verified folder of a newer version, or null. */
  ready(): unknown;
  /** A refusal when this version is too old for new bills; null for everything else. */
  newBillRefusal(request: unknown, online: boolean): RouterReply | null;
  start(): void;
  stop(): void;
}

export interface AutoUpdateDeps {
  readonly profile: Profile;
  readonly currentVersion: string;
  readonly channel: UpdateChannel;
  readonly stateFile: string;
  /** Where downloads are kept. */
  readonly dir: string;
  readonly isOnline: () => boolean;
  /** While the cashier is at work, the download waits. */
  readonly isPaused: () => boolean;
  readonly apiMinimum: () => string | null;
  readonly timers: Timers;
  readonly emit: (type: string, payload: unknown) => void;
  readonly log: Log;
}

export interface PrepareInstallDeps {
  readonly core: DataCore | null;
  readonly isOnline: () => boolean;
  readonly version?: string;
}

export interface UpdateServices {
  readonly createUpdateCheck: (deps: UpdateCheckDeps) => UpdateCheck;
  readonly createAutoUpdate: (deps: AutoUpdateDeps) => AutoUpdate;
  /** Uploads and backs up before a new version is installed. */
  readonly prepareInstall: (deps: PrepareInstallDeps) => Promise<unknown>;
}

const VERSION_MAX = 40; // characters

/** The calls of the main process to the automatic update. `prepare` runs the steps before an install. */
export function autoUpdateCalls(auto: AutoUpdate, prepare: (version: string | undefined) => Promise<unknown>): RpcHandlers {
  return {
    [AutoUpdateRpc.Status]: () => auto.status(),
    [AutoUpdateRpc.Run]: () => auto.run({ manual: true }),
    [AutoUpdateRpc.Ready]: () => auto.ready(),
    [AutoUpdateRpc.Prepare](payload) {
      const version = isRecord(payload) && typeof payload.version === 'string' ? payload.version : undefined;
      return prepare(version?.slice(0, VERSION_MAX));
    },
  };
}
