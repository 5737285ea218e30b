// What the main process needs of printing. Printing may be missing: the till sells without it, and says that it is not set up.

import type { PrintJob } from '../contracts/desktopBridge.ts';
import type { Log } from '../contracts/log.ts';
import type { StorageSnapshot } from '../contracts/pageStorage.ts';
import type { Printer, PrintJobStatus } from '../contracts/printing.ts';
import type { DesktopRequest, RouterReply } from '../contracts/requests.ts';
import type { Messages, PageWindow, Platform, PrintPopup, Sender } from '../platform/index.ts';
import type { AppDialogs } from './appDialogs.ts';
import type { MenuItem } from './appMenu.ts';

export interface MainPrinting {
  /** Answers the print channel for senders that pass the test. */
  registerIpc(messages: Pick<Messages, 'call'>, trusted: (from: Sender) => boolean): void;
  printers(): Promise<readonly Printer[]>;
  print(job: Required<PrintJob>): Promise<unknown>;
  /** Settles once the pop-up is no longer needed. */
  adoptPrintWindow(popup: PrintPopup): Promise<unknown>;
  /** Called before and after each forwarded request; both only queue work. */
  beforeRequest(request: DesktopRequest): void;
  afterRequest(request: DesktopRequest, reply: RouterReply): unknown;
  menuItems(): readonly MenuItem[];
  /** Settles once the queue is empty. */
  whenIdle(): Promise<unknown>;
  close(): unknown;
}

export interface PrintingDeps {
  readonly platform: Platform;
  readonly dialogs: AppDialogs;
  readonly userDataDir: string;
  /** The pages' storage, with their printing settings and language. */
  readonly getKv: () => StorageSnapshot;
  /** Sends a request of printing's own, under the same rules as a page's. */
  readonly rpcCall: (request: DesktopRequest) => Promise<RouterReply>;
  readonly getMainWindow: () => PageWindow | null;
  readonly sendStatus: (status: PrintJobStatus) => void;
  readonly log: Log;
}

export type CreatePrinting = (deps: PrintingDeps) => MainPrinting;
