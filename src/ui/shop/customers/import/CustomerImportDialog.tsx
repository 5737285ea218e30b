import { Button } from '../../../kit/keys/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface CustomerImportDialogProps {
  readonly show: boolean;
  readonly onClose: () => void;
  /** After it has closed, when any customer was added. */
  readonly onDone: (added: number) => void;
}

export function CustomerImportDialog({ show, onClose }: CustomerImportDialogProps) {
  const { t } = useLanguage();
  return (
    <Dialog
      open={show}
      onClose={onClose}
      title={t('customerImport.title')}
      footer={
        <Button kind="outline" onClick={onClose}>
          {t('common.cancel')}
        </Button>
      }
    >
      {null}
    </Dialog>
  );
}
