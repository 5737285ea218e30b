// What the main process uses of printing. It may be absent: the till sells without it, and says that printing is not set up.

import type { PrintJob } from '../contracts/desktopBridge.ts';
import type { Log } from '../contracts/log.ts';
import type { StorageSnapshot } from '../contracts/pageStorage.ts';
import type { Printer, PrintJobStatus } from '../contracts/printing.ts';
import type { DesktopRequest, RouterReply } from '../contracts/requests.ts';
import type { Messages, PageWindow, Platform, PrintPopup, Sender } from '../platform/index.ts';
import type { AppDialogs } from './appDialogs.ts';
import type { MenuItem } from './appMenu.ts';

export interface MainPrinting {
  /** Serves the print channel to senders that pass the test. */
  registerIpc(messages: Pick<Messages, 'call'>, trusted: (from: Sender) => boolean): void;
  printers(): Promise<readonly Printer[]>;
  print(job: Required<PrintJob>): Promise<unknown>;
  /** Settles once the pop-up is no longer needed. */
  adoptPrintWindow(popup: PrintPopup): Promise<unknown>;
  /** These two stand around each forwarded request and only queue work. */
  beforeRequest(request: DesktopRequest): void;
  afterRequest(request: DesktopRequest, reply: RouterReply): unknown;
  menuItems(): readonly MenuItem[];
  /** The queue has run dry. */
  whenIdle(): Promise<unknown>;
  close(): unknown;
}

export interface PrintingDeps {
  readonly platform: Platform;
  readonly dialogs: AppDialogs;
  readonly userDataDir: string;
  /** What the pages keep: their printing settings and language. */
  readonly getKv: () => StorageSnapshot;
  /** A request of printing's own, under the same rules as a page's. */
  readonly rpcCall: (request: DesktopRequest) => Promise<RouterReply>;
  readonly getMainWindow: () => PageWindow | null;
  readonly sendStatus: (status: PrintJobStatus) => void;
  readonly log: Log;
}

export type CreatePrinting = (deps: PrintingDeps) => MainPrinting;
