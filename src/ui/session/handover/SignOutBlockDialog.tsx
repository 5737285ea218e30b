import { ConfirmDialog } from '../../kit/over/ConfirmDialog.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface SignOutBlockDialogProps {
  /** All that is open: bills and what waits to upload. */
  readonly count: number;
  /** Some of the bills lie in another shop of the account. */
  readonly otherBusiness: boolean;
  /** Leads to the open bills. */
  readonly onOpen: () => void;
  readonly onClose: () => void;
}

export function SignOutBlockDialog({ count, onOpen, onClose }: SignOutBlockDialogProps) {
  const { t } = useLanguage();
  return (
    <ConfirmDialog
      open
      title={t('signOutBlock.title')}
      confirm={t('signOutBlock.open')}
      cancel={t('common.close')}
      danger={false}
      onConfirm={onOpen}
      onClose={onClose}
    >
      {t('signOutBlock.text', { count })}
    </ConfirmDialog>
  );
}
