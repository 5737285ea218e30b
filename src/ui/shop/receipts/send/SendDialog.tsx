// The dialog that both ways to send a receipt share: it asks for an address, then says where the receipt went.

import { Check } from 'lucide-react';
import type { ReactNode, RefObject } from 'react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import './send.css';

export interface SendDialogProps {
  readonly show: boolean;
  readonly onClose: () => void;
  readonly title: string;
  readonly error: string;
  readonly isSending: boolean;
  readonly onSend: () => void;
  /** Where the receipt went, a line for each address; null until it is sent. */
  readonly sentTo: readonly string[] | null;
  /** The field that is most likely to be typed into, when it isn't the first. */
  readonly initialFocus?: RefObject<HTMLElement | null>;
  /** The dialog's input fields. */
  readonly children: ReactNode;
}

const takeFocus = (button: HTMLElement | null) => button?.focus(); // the button that had the focus is gone

export function SendDialog(props: SendDialogProps) {
  const { show, onClose, title, error, isSending, onSend, sentTo, initialFocus, children } = props;
  const { t } = useLanguage();
  if (!show) return null;
  if (sentTo) {
    const close = (
      <Button ref={takeFocus} onClick={onClose}>
        {t('common.close')}
      </Button>
    );
    return (
      <Dialog open width="small" onClose={onClose} title={title} footer={close}>
        <div className="receiptSent" role="status">
          <i aria-hidden="true">
            <Check />
          </i>
          <b>{t('payment.receiptSent')}</b>
          {sentTo.map((line) => (
            <p key={line}>{line}</p>
          ))}
        </div>
      </Dialog>
    );
  }
  return (
    <Dialog
      open
      width="small"
      onClose={onClose}
      title={title}
      onSubmit={onSend}
      {...(initialFocus && { initialFocus })}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" kind="next" busy={isSending} busyText={t('payment.sending')}>
            {t('payment.sendReceipt')}
          </Button>
        </>
      }
    >
      <div className="sendReceipt">
        {error && <ErrorAlert>{error}</ErrorAlert>}
        {children}
      </div>
    </Dialog>
  );
}
