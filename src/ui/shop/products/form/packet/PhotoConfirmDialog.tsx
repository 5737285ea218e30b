import { Button } from '../../../../kit/buttons/Button.tsx';
import { KeyValueList } from '../../../../kit/data/KeyValueList.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ConfirmLine } from './packetFields.ts';

interface PhotoConfirmDialogProps {
  readonly lines: readonly ConfirmLine[];
  readonly onClose: () => void;
  readonly onSave: () => void;
}

/** The last look at what a photo has filled in, before the product is saved. */
export function PhotoConfirmDialog({ lines, onClose, onSave }: PhotoConfirmDialogProps) {
  const { t } = useLanguage();
  const shown = ({ row, value, isFromPhoto }: ConfirmLine) => {
    if (row === 'picture') return t(value === 'yes' ? 'common.yes' : 'common.no');
    return (
      <>
        <bdi>{value || '—'}</bdi> {isFromPhoto && <span className="tag amber">{t('packetPhoto.fromPhotoShort')}</span>}
      </>
    );
  };
  return (
    <Dialog
      open
      width="small"
      title={t('packetPhoto.confirmTitle')}
      onClose={onClose}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('packetPhoto.confirmEdit')}
          </Button>
          <Button kind="next" onClick={onSave}>
            {t('packetPhoto.confirmSave')}
          </Button>
        </>
      }
    >
      <p>{t('packetPhoto.confirmText')}</p>
      <KeyValueList facts={lines.map((line) => ({ label: t(`packetPhoto.confirm_${line.row}`), value: shown(line) }))} />
    </Dialog>
  );
}
