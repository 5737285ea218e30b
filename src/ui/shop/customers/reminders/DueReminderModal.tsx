import { useRef } from 'react';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ServerFile } from '../../../base/serverFile.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { reminderPage } from './browser/reminderPage.ts';
import { createReminderDesk, type ReminderView } from './reminderDesk.ts';
import { pickReminderText, type ReminderText } from './reminderTexts.ts';
import './reminders.css';

export interface DueReminderModalProps {
  readonly show: boolean;
  readonly onClose: () => void;
  readonly customerName: string;
  /** Digits, with the country code. */
  readonly dial: string;
  readonly buildText: ReminderText;
  /** Loads the file that goes with the reminder: a statement, or the bill. */
  readonly loadPdf?: (() => Promise<ServerFile | null>) | undefined;
}

/** Shows a payment reminder as the customer will read it, and opens the chat with him. */
export function DueReminderModal({ show, ...rest }: DueReminderModalProps) {
  return show && <OpenReminder {...rest} />;
}

const hintOf = ({ canShare, pdf }: ReminderView) => {
  if (canShare) return 'dueReminder.twoStepHint';
  return pdf === 'ready' ? 'dueReminder.chatHint' : 'dueReminder.chatHintNoPdf';
};

function OpenReminder({ onClose, customerName, dial, buildText, loadPdf }: Omit<DueReminderModalProps, 'show'>) {
  const { t, dir } = useLanguage();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const { log } = useShop();
  const [desk, view] = useDesk(() => createReminderDesk({ page: reminderPage, dial, loadPdf, log, onClose }));
  const { pdf, file, canShare, isMessageSent, shareFailed } = view;
  const message = pickReminderText(buildText, false); // the chat can't carry a file
  const isLoading = pdf === 'loading';
  const cancelButton = useRef<HTMLButtonElement>(null); // so that a stray Enter sends nothing

  return (
    <Dialog
      open
      className="dueReminder"
      title={t('dueReminder.sheetTitle')}
      initialFocus={cancelButton}
      onClose={onClose}
      footer={
        <>
          <Button ref={cancelButton} kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          {file && (
            <Button kind="outline" onClick={desk.download}>
              {t('orders.downloadPdf')}
            </Button>
          )}
          <Button
            kind={isMessageSent ? 'outline' : 'next'}
            disabled={isLoading || message === ''}
            onClick={() => desk.sendMessage(message)}
          >
            {t(canShare ? 'dueReminder.stepMessage' : 'dueReminder.openChat')}
          </Button>
          {canShare && (
            <Button kind={isMessageSent ? 'next' : 'outline'} onClick={() => void desk.sendPdf()}>
              {t('dueReminder.stepPdf')}
            </Button>
          )}
        </>
      }
    >
      <p className="to">{t('dueReminder.sheetTo', { name: customerName || '—', phone: dial }).replace(`+${dial}`, isolate)}</p>
      <blockquote dir="auto">{message}</blockquote>
      {isLoading && <p role="status">{t('dueReminder.preparingPdf')}</p>}
      {file && <p role="status">{t('dueReminder.pdfReady', { name: file.name })}</p>}
      {(pdf === 'failed' || shareFailed) && <ErrorAlert>{t('dueReminder.pdfFailed')}</ErrorAlert>}
      {!isLoading && <p className="hint">{t(hintOf(view))}</p>}
    </Dialog>
  );
}
