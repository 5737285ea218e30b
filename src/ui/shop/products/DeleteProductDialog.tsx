import type { ReactNode } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface DeleteProductDialogProps {
  readonly open: boolean;
  readonly isDeleting: boolean;
  /** Why the product could not be deleted. */
  readonly problem: string | null;
  /** Names the product, and says what is lost. */
  readonly children: ReactNode;
  readonly onDelete: () => void;
  readonly onClose: () => void;
}

export function DeleteProductDialog({ open, isDeleting, problem, children, onDelete, onClose }: DeleteProductDialogProps) {
  const { t } = useLanguage();
  return (
    <Dialog
      open={open}
      onClose={onClose}
      title={t('catalog.deleteProduct')}
      width="small"
      busy={isDeleting}
      footer={
        <>
          <Button kind="outline" disabled={isDeleting} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button danger busy={isDeleting} busyText={t('catalog.deleting')} onClick={onDelete}>
            {t('common.delete')}
          </Button>
        </>
      }
    >
      {problem !== null && <ErrorAlert>{problem}</ErrorAlert>}
      <p className="say">{children}</p>
    </Dialog>
  );
}
