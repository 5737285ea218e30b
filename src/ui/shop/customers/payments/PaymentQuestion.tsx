import { type RefObject, useRef } from 'react';
import type { ExcessMode } from '../../../../rules/shop/customers/settlements.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

interface PaymentQuestionProps {
  /** Null while there is no question. */
  readonly asks: ExcessMode | null;
  /** The text that says why money stays as an advance. */
  readonly reason: TextKey;
  readonly words: { readonly name: string; readonly due: string; readonly extra: string };
  readonly onAnswer: (choice: ExcessMode) => void;
  readonly onClose: () => void;
  readonly amountField: RefObject<HTMLInputElement | null>;
}

/** Asks what to do with money that no ticked bill takes, so that an advance is never booked by mistake. */
export function PaymentQuestion({ asks, reason, words, onAnswer, onClose, amountField }: PaymentQuestionProps) {
  const { t } = useLanguage();
  const changeButton = useRef<HTMLButtonElement>(null);
  const isOfNext = asks === 'settleNext';
  return (
    <Dialog
      open={asks !== null}
      width={isOfNext ? 'medium' : 'small'}
      onClose={onClose}
      initialFocus={changeButton} // so that a second Enter doesn't book an advance
      finalFocus={amountField}
      title={isOfNext ? t('customers.overpayTitle') : t('customers.keepAdvanceTitle', words)}
      footer={
        <>
          <Button ref={changeButton} kind="outline" onClick={onClose}>
            {t('customers.changeAmount')}
          </Button>
          <Button kind={isOfNext ? 'outline' : 'next'} onClick={() => onAnswer('advance')}>
            {t('customers.keepAsAdvance')}
          </Button>
          {isOfNext && (
            <Button kind="next" onClick={() => onAnswer('settleNext')}>
              {t('customers.settleNextBill')}
            </Button>
          )}
        </>
      }
    >
      <p className="say">{t(isOfNext ? 'customers.overpayMessage' : reason, words)}</p>
    </Dialog>
  );
}
