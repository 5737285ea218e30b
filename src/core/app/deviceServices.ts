// The data worker's services that belong to the computer and not to an account: pictures for the screens and receipts, and the
// check for a newer version. Both work before anybody signs in and outlive a change of account.

import type * as nodeFs from 'node:fs';
import { join } from 'node:path';
import type { UpdateChannel } from '../../contracts/autoUpdate.ts';
import type { Timers } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { Transport } from '../../contracts/transport.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import type { HttpClient } from '../net/httpClient.ts';
import { createImageCache, type ImageCache } from '../net/imageCache.ts';
import { RpcEvent, type RpcHandlers, RpcType } from '../rpc.ts';
import type { UpdateCheck, UpdateServices } from './updateServices.ts';

export interface DeviceServicesDeps {
  readonly profile: Pick<Profile, 'name' | 'apiOrigin'>;
  /** Where pictures may come from besides the API. */
  readonly imageOrigins?: readonly string[];
  readonly dataDir: string;
  readonly fs: Pick<typeof nodeFs, 'promises'>;
  readonly version: string;
  readonly channel: UpdateChannel;
  readonly makeTransport: () => Transport;
  readonly request: HttpClient;
  readonly isOnline: () => boolean;
  /** True during the wait after a failure of the server. */
  readonly isBackingOff: () => boolean;
  /** The language in which the notes on a new version are requested. */
  readonly language: () => string;
  readonly emit: (type: string, payload: unknown) => void;
  readonly log: Log;
  readonly timers: Timers;
  readonly now: () => number;
  /** Without it, nobody hears of newer versions. */
  readonly createUpdateCheck?: UpdateServices['createUpdateCheck'];
}

export interface DeviceServices {
  readonly updates: UpdateCheck | null;
  readonly images: ImageCache;
  start(): void;
  stop(): void;
  handlers(): RpcHandlers;
}

const UPDATE_STATE_FILE = 'update-state.json';

const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null);

/** Converts an update status to the form that the main process and the pages show; null when `status` isn't one. */
export function toMainUpdateStatus(status: unknown): JsonRecord | null {
  if (!isRecord(status)) return null;
  const current = textOrNull(status.currentVersion);
  return {
    available: status.updateAvailable === true,
    version: textOrNull(status.latestVersion),
    current,
    mustUpdate: status.mustUpdate === true,
    checkedAt: typeof status.checkedAt === 'number' ? status.checkedAt : null,
    downloadUrl: textOrNull(status.downloadUrl),
    showWhatsNew: status.whatsNewPending === true ? current : null,
    blocksSelling: false, // only the signed release itself ever stops new bills
  };
}

export function toMainWhatsNew(answer: unknown): JsonRecord | null {
  const note = isRecord(answer) ? answer.note : null;
  if (!isRecord(note)) return null;
  const items: unknown[] = Array.isArray(note.items) ? note.items : [];
  return {
    version: textOrNull(note.version),
    title: textOrNull(note.title),
    notes: items.filter((item) => typeof item === 'string'),
  };
}

export function createDeviceServices(deps: DeviceServicesDeps): DeviceServices {
  const { profile, dataDir, fs, isOnline, emit, log, timers, now } = deps;
  const origins = Object.freeze([...new Set([profile.apiOrigin, ...(deps.imageOrigins ?? [])])]);
  const images = createImageCache({ dataDir, fs, origins: () => origins, isOnline, request: deps.request, now, log });
  const updates =
    deps.createUpdateCheck?.({
      transport: deps.makeTransport(),
      stateFile: join(dataDir, UPDATE_STATE_FILE),
      currentVersion: deps.version,
      profile,
      channel: deps.channel,
      isOnline,
      isBackingOff: deps.isBackingOff,
      language: deps.language,
      timers,
      onStatus: (status) => emit(RpcEvent.UpdateStatus, toMainUpdateStatus(status)),
      log,
    }) ?? null;

  async function image(payload: unknown): Promise<unknown> {
    const url = isRecord(payload) ? textOrNull(payload.url) : null;
    const found = url === null ? null : await images.get({ url });
    // Copied first: a small picture lies in a shared block of the worker's memory, which would be sent along as a whole.
    return found && { ...found, bytes: Uint8Array.from(found.bytes) };
  }

  return Object.freeze({
    updates,
    images,
    start: () => updates?.start(),
    stop: () => updates?.stop(),
    handlers: () => ({
      [RpcType.ImageGet]: image,
      /** Null when the cloud gave no answer: the user must not be told then that this is the latest version. */
      async [RpcType.UpdateCheck]() {
        const answer = await updates?.checkNow();
        return answer?.checked ? toMainUpdateStatus(answer.status) : null;
      },
      [RpcType.UpdateGet]: () => toMainUpdateStatus(updates?.status()),
      [RpcType.UpdateWhatsNew]: () => toMainWhatsNew(updates?.whatsNew()),
      [RpcType.UpdateSeen]() {
        updates?.markWhatsNewSeen();
        return { ok: true };
      },
    }),
  } satisfies DeviceServices);
}
