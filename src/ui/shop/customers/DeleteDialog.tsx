import { ConfirmDialog, type ConfirmDialogProps } from '../../kit/over/ConfirmDialog.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface DeleteDialogProps extends Pick<ConfirmDialogProps, 'open' | 'title' | 'busy' | 'children'> {
  readonly desk: { deleteAsked(): Promise<unknown>; keep(): void };
}

/** Asks before an entry, or a whole customer, is deleted for good. */
export function DeleteDialog({ desk, ...question }: DeleteDialogProps) {
  const { t } = useLanguage();
  return (
    <ConfirmDialog
      {...question}
      confirm={t('common.delete')}
      cancel={t('common.cancel')}
      busyText={t('customers.deleting')}
      onConfirm={() => void desk.deleteAsked()}
      onClose={desk.keep}
    />
  );
}
