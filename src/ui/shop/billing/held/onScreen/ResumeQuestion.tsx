import type { HeldBill } from '../../../../base/bills/storedBills.ts';
import { useSettings } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { onlineOrdersText } from '../../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

export interface ResumeQuestionProps {
  readonly bill: HeldBill;
  readonly onKeep: () => void;
  readonly onHoldAndOpen: () => void;
}

/** Asks what to do when a held bill is opened while another bill is on the screen. */
export function ResumeQuestion({ bill, onKeep, onHoldAndOpen }: ResumeQuestionProps) {
  const { t } = useLanguage();
  const canHold = useSettings().isSaveOrderEnabled();
  const buttons = (
    <>
      <Button kind="outline" onClick={onKeep}>
        {t('billing.resumeKeep')}
      </Button>
      {canHold && (
        <Button kind="next" onClick={onHoldAndOpen}>
          {t('billing.resumeHoldAndOpen')}
        </Button>
      )}
    </>
  );
  return (
    <Dialog
      open
      onClose={onKeep}
      title={t('billing.resumeAskTitle', { name: bill.title || String(bill.holdId) })}
      footer={buttons}
    >
      <p className="say">{canHold ? t('billing.resumeAskBody') : onlineOrdersText(t, 'cannotHold')}</p>
    </Dialog>
  );
}
