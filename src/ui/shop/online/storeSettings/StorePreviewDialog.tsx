import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { StorePreview } from './storePreview.ts';

export interface StorePreviewDialogProps {
  readonly preview: StorePreview;
  readonly onClose: () => void;
}

export function StorePreviewDialog({ preview, onClose }: StorePreviewDialogProps) {
  const { t } = useLanguage();
  const { toFixedMoney } = useMoney();
  const { label, name, itemCount, groups } = preview;
  return (
    <Dialog
      open
      title={t('addons.previewTitle')}
      onClose={onClose}
      footer={
        <Button kind="outline" onClick={onClose}>
          {t('addons.previewClose')}
        </Button>
      }
    >
      <div className="store-preview">
        <small>{t(`addons.label${label}`)}</small>
        <h3 dir="auto">{name}</h3>
        <p>{t('addons.previewItems', { count: itemCount })}</p>
        {groups.map((group) => (
          <section key={group.id}>
            {group.name !== '' && <h4 dir="auto">{group.name}</h4>}
            <ul>
              {group.items.map((item) => (
                <li key={item.id}>
                  <span dir="auto">{item.title}</span>
                  <b className="num">{toFixedMoney(item.price)}</b>
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Dialog>
  );
}
