import { TriangleAlert } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type BillRefusal, billBlockedText } from '../../online/billRefusal.ts';

export interface BillBlockedDialogProps {
  readonly refusal: BillRefusal | null;
  /** The number that the cart knows: the refusal may not name one. */
  readonly orderNo: number | null | undefined;
  readonly onClose: () => void;
  readonly onClearCart: () => void;
}

/** The bill's online order was billed or closed meanwhile: there is nothing left to bill. */
export function BillBlockedDialog({ refusal, orderNo, onClose, onClearCart }: BillBlockedDialogProps) {
  const { t } = useLanguage();
  return (
    <Dialog
      open={refusal !== null}
      onClose={onClose}
      width="small"
      title={<TriangleAlert className="bad" />}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button onClick={onClearCart}>{onlineOrdersText(t, 'clearCart')}</Button>
        </>
      }
    >
      <p className="say">{refusal && billBlockedText(t, refusal, orderNo)}</p>
    </Dialog>
  );
}
