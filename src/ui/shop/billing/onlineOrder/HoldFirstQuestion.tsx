import { useSettings } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface HoldFirstQuestionProps {
  /** No more bills can be open. */
  readonly isFull: boolean;
  readonly onCancel: () => void;
  readonly onHold: () => void;
}

export function HoldFirstQuestion({ isFull, onCancel, onHold }: HoldFirstQuestionProps) {
  const { t } = useLanguage();
  const keepsBills = useSettings().isSaveOrderEnabled();
  const canHold = keepsBills && !isFull;
  const buttons = (
    <>
      <Button kind="outline" onClick={onCancel}>
        {t('common.cancel')}
      </Button>
      {canHold && (
        <Button kind="next" onClick={onHold}>
          {onlineOrdersText(t, 'holdAndContinue')}
        </Button>
      )}
    </>
  );
  return (
    <Dialog open onClose={onCancel} title={onlineOrdersText(t, 'holdFirstAsk')} footer={buttons}>
      <p className="say">{onlineOrdersText(t, canHold ? 'holdFirstHelp' : keepsBills ? 'tooManyTabs' : 'cannotHold')}</p>
    </Dialog>
  );
}
