// Builds `zelmarDesktop`, the only connection between a page and the program. Each member sends one fixed kind of message; the
// main process checks the sender and the content. The function is sent to the page as text, so it uses nothing outside itself.

import type { DesktopChannel, HandoverChannel, IpcChannel, PrintIpcChannel } from '../../contracts/channels.ts';
import type {
  DesktopBridge,
  DiscardReply,
  HandoverBridge,
  PageSyncStatus,
  PageUpdateStatus,
  PrintBridge,
  Unsubscribe,
  UpdateBridge,
} from '../../contracts/desktopBridge.ts';
import type { PrintJobStatus } from '../../contracts/printing.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import type { PagePort } from '../../platform/pageScripts/port.ts';
import type { PageStorages } from './pageStorages.ts';

export interface Channels {
  readonly ipc: typeof IpcChannel;
  readonly desktop: typeof DesktopChannel;
  readonly print: typeof PrintIpcChannel;
  readonly handover: typeof HandoverChannel;
}

export interface StatusCleaners {
  readonly cleanStatus: (status: unknown) => PageSyncStatus | null;
  readonly cleanUpdate: (status: unknown) => PageUpdateStatus | null;
}

export function offerBridge(
  port: PagePort,
  { ipc, desktop, print: printing, handover: handing }: Channels,
  { flush, reseedLocal }: PageStorages,
  { cleanStatus, cleanUpdate }: StatusCleaners,
): void {
  /** The program itself answers, so its answers are not checked against the promised types. */
  const ask = <T>(channel: string, value: unknown = null) => port.call(channel, value) as Promise<T>;
  const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

  /** New listeners get the last status at once; one that throws doesn't affect the others. */
  function createListeners<T>() {
    const listeners = new Set<(status: T) => void>();
    const tell = (listener: (status: T) => void, status: T) => {
      try {
        listener(status);
      } catch {
        // the listener's own mistake
      }
    };
    return {
      tellAll: (status: T) => {
        for (const listener of [...listeners]) tell(listener, status);
      },
      add(listener: (status: T) => void, last: T | null): Unsubscribe {
        if (typeof listener !== 'function') return () => {};
        listeners.add(listener);
        if (last !== null) tell(listener, last);
        return () => {
          listeners.delete(listener);
        };
      },
    };
  }

  // ── Messages that the program sends by itself ──

  const syncListeners = createListeners<PageSyncStatus>();
  let lastSync: PageSyncStatus | null = null;
  port.on(ipc.DSK_SYNC, (given) => {
    const status = cleanStatus(given);
    if (!status) return;
    lastSync = status;
    syncListeners.tellAll(status);
  });

  const updateListeners = createListeners<PageUpdateStatus>();
  let lastUpdate: PageUpdateStatus | null = null;
  port.on(desktop.UPDATE_STATUS, (given) => {
    const status = cleanUpdate(given);
    if (!status) return;
    if (status.type === 'status') lastUpdate = status; // a request to open What's new is not repeated to later listeners
    updateListeners.tellAll(status);
  });

  const isPending = (field: 'uuid' | 'receiptNumber', wanted: unknown) => {
    const id = String(wanted || '');
    return id !== '' && lastSync?.pendingBills.some((bill) => bill[field] === id) === true;
  };

  // ── Calls of the page ──

  /** Messages are text, so the bytes of a file are sent in base64. */
  function withFileText(request: DesktopRequest): unknown {
    const file = isRecord(request) && isRecord(request.data) ? request.data.file : null;
    const given = isRecord(file) ? file.bytes : null;
    if (!isRecord(file) || !(given instanceof ArrayBuffer || ArrayBuffer.isView(given))) return request;
    const bytes =
      given instanceof ArrayBuffer ? new Uint8Array(given) : new Uint8Array(given.buffer, given.byteOffset, given.byteLength);
    const CHUNK = 0x8000; // a function call takes only a limited number of arguments
    let characters = '';
    for (let at = 0; at < bytes.length; at += CHUNK) characters += String.fromCharCode(...bytes.subarray(at, at + CHUNK));
    return { ...request, data: { ...(request.data as object), file: { ...file, bytes: { base64: btoa(characters) } } } };
  }

  /** A bill reaches the server as JSON text, so dates and unusual numbers are converted here as they would be there. */
  const asText = (request: unknown): unknown => JSON.parse(JSON.stringify(request) ?? 'null');

  /** When the answer says that another account was opened, the page gets that account's storage before it goes on. */
  async function withAccount<T>(answer: Promise<T>, replyOf: (answer: T) => RouterReply | null | undefined): Promise<T> {
    const given = await answer;
    const reply = replyOf(given);
    if (reply?.ok && reply.meta?.accountChanged === true) reseedLocal();
    return given;
  }

  const print = Object.freeze<PrintBridge>({
    printers: () => ask(desktop.PRINT_PRINTERS),
    print: (job) => ask(desktop.PRINT_JOB, job),
    action: (request) => ask(printing.DSK_PRINT, request),
    onStatus(listener) {
      if (typeof listener !== 'function') return () => {};
      return port.on(printing.DSK_PRINT_STATUS, (status) => {
        try {
          listener(status as PrintJobStatus);
        } catch {
          // the listener's own mistake
        }
      });
    },
  });

  const update = Object.freeze<UpdateBridge>({
    check: () => ask(desktop.UPDATE_CHECK),
    get: () => ask(desktop.UPDATE_GET),
    whatsNew: (version) => ask(desktop.UPDATE_WHATS_NEW, typeof version === 'string' ? version : null),
    markSeen: (version) => ask(desktop.UPDATE_SEEN, String(version)),
    download: () => ask(desktop.UPDATE_DOWNLOAD),
    about: () => ask(desktop.UPDATE_ABOUT),
    checkNow: () => ask(desktop.UPDATE_CHECK_NOW),
    onStatus: (listener) => updateListeners.add(listener, lastUpdate),
  });

  // An upload or a discard may complete the sign-in that was waiting, and so open another account.
  const handover = Object.freeze<HandoverBridge>({
    state: (options) => ask(handing.STATE, options?.open === 'signOut' ? { open: 'signOut' } : {}),
    async upload() {
      flush();
      return withAccount(ask<RouterReply>(handing.UPLOAD), (reply) => reply);
    },
    cancel: () => ask(handing.CANCEL),
    exportCopy: () => ask(handing.EXPORT),
    async discard() {
      flush();
      return withAccount(ask<DiscardReply>(handing.DISCARD), (reply) => reply?.next);
    },
  });

  const zelmarDesktop = Object.freeze<DesktopBridge>({
    async request(request) {
      flush(); // a held bill is stored before the request that follows it
      return withAccount(ask<RouterReply>(ipc.DSK_REQUEST, asText(withFileText(request))), (reply) => reply);
    },
    onSync: (listener) => syncListeners.add(listener, lastSync),
    syncNow: () => ask(ipc.DSK_SYNC_NOW),
    info: () => ask(ipc.DSK_INFO),
    unsentCount: () => lastSync?.unsent ?? 0,
    isPendingUpload: (uuid) => isPending('uuid', uuid),
    isPendingUploadReceipt: (receiptNumber) => isPending('receiptNumber', receiptNumber),
    flushStorage: flush,
    print,
    update,
    handover,
  });
  Object.defineProperty(window, 'zelmarDesktop', { value: zelmarDesktop, enumerable: true });
}
