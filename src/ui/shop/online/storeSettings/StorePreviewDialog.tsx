import type { StorePreview } from '../../../../rules/shop/online/store/storePreview.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { previewGroupsOf } from './storePreview.ts';

export interface StorePreviewDialogProps {
  readonly preview: StorePreview;
  readonly onClose: () => void;
}

export function StorePreviewDialog({ preview, onClose }: StorePreviewDialogProps) {
  const { t } = useLanguage();
  const { toFixedMoney } = useMoney();
  const { label, shop, products } = preview;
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
        <h3 dir="auto">{shop.name}</h3>
        <p>{t('addons.previewItems', { count: products.length })}</p>
        {previewGroupsOf(preview).map((group) => (
          <section key={group.id}>
            {group.name !== '' && <h4 dir="auto">{group.name}</h4>}
            <ul>
              {group.products.map(({ productId, name, price, compareAtPrice }) => (
                <li key={productId}>
                  <span dir="auto">{name}</span>
                  <b className="num">{toFixedMoney(compareAtPrice || price)}</b>
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    </Dialog>
  );
}
