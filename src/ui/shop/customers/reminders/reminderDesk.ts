// A payment reminder before it is sent. The chat opens with the text filled in. It can't carry a file, so the file is shared through the
// system after the text, or saved for the cashier to attach. Nothing is sent without a press.

import type { Log } from '../../../../contracts/log.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { whatsAppNumberLink } from '../../../base/links/chatLink.ts';
import type { ServerFile } from '../../../base/serverFile.ts';

export interface ReminderView {
  /** "none": the reminder has no file. */
  readonly pdf: 'none' | 'loading' | 'ready' | 'failed';
  readonly file: ServerFile | null;
  /** True when the system can share the file. Otherwise it is saved, and attached by hand. */
  readonly canShare: boolean;
  /** The chat with the text was opened, and the file is next. */
  readonly isMessageSent: boolean;
  readonly shareFailed: boolean;
}

export interface ReminderPage {
  openLink(address: string): void;
  saveFile(file: ServerFile): void;
  canShare(file: ServerFile): boolean;
  /** Resolves to false when the user has cancelled. */
  share(file: ServerFile): Promise<boolean>;
}

export interface ReminderDeps {
  readonly page: ReminderPage;
  /** Digits, with the country code. */
  readonly dial: string;
  readonly loadPdf?: (() => Promise<ServerFile | null>) | undefined;
  readonly log: Log;
  readonly onClose: () => void;
}

export interface ReminderDesk extends Desk<ReminderView> {
  sendMessage(message: string): void;
  sendPdf(): Promise<void>;
  download(): void;
}

export function createReminderDesk({ page, dial, loadPdf, log, onClose }: ReminderDeps): ReminderDesk {
  const { change, view, subscribe } = createView<ReminderView>({
    pdf: loadPdf ? 'loading' : 'none',
    file: null,
    canShare: false,
    isMessageSent: false,
    shareFailed: false,
  });

  async function load(read: () => Promise<ServerFile | null>): Promise<void> {
    const file = await read().catch((error: unknown) => {
      log('reminder.noPdf', { error: String(error) });
      return null;
    });
    change({ pdf: file ? 'ready' : 'failed', file, canShare: file !== null && page.canShare(file) });
  }

  function download(): void {
    const { file } = view();
    if (file) page.saveFile(file);
  }

  return Object.freeze<ReminderDesk>({
    view,
    subscribe,
    open() {
      if (loadPdf) void load(loadPdf);
      return () => undefined;
    },
    download,
    sendMessage(message) {
      const { pdf, canShare } = view();
      if (pdf === 'loading' || message === '') return;
      if (!canShare) download();
      page.openLink(whatsAppNumberLink(dial, message));
      if (canShare) change({ isMessageSent: true });
      else onClose();
    },
    async sendPdf() {
      const { file } = view();
      if (!file) return;
      change({ shareFailed: false });
      try {
        if (await page.share(file)) onClose();
      } catch (error) {
        log('reminder.pdfNotShared', { error: String(error) });
        change({ shareFailed: true });
      }
    },
  });
}
