import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { ConfirmDialog } from '../../../../kit/over/ConfirmDialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { PacketDesk, PacketView } from './packetDesk.ts';

interface PacketQuestionsProps {
  readonly desk: PacketDesk<File>;
  readonly asks: PacketView['asks'];
  readonly onOpenProduct: (product: Product) => void;
}

/** Asks whether a photo may replace what an earlier one has filled in, and whether to open the product that already has this barcode. */
export function PacketQuestions({ desk, asks, onOpenProduct }: PacketQuestionsProps) {
  const { t } = useLanguage();
  if (asks?.kind === 'replace') {
    const fields = asks.fields.map((field) => t(`packetPhoto.field_${field}`)).join(', ');
    return (
      <ConfirmDialog
        open
        danger={false}
        title={t('packetPhoto.replaceTitle')}
        cancel={t('packetPhoto.keep')}
        confirm={t('packetPhoto.replace')}
        onClose={desk.forgetQuestion}
        onConfirm={desk.replace}
      >
        {t('packetPhoto.replaceText', { fields })}
      </ConfirmDialog>
    );
  }
  if (asks?.kind !== 'exists') return null;
  const { product, code } = asks;
  return (
    <ConfirmDialog
      open
      danger={false}
      title={t('packetPhoto.existsTitle')}
      cancel={t('packetPhoto.keepAdding')}
      confirm={t('packetPhoto.openItem')}
      onClose={desk.forgetQuestion}
      onConfirm={() => onOpenProduct(product)}
    >
      {t('packetPhoto.existsText', { code, name: product.title })}
    </ConfirmDialog>
  );
}
