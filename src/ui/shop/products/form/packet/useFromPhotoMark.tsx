import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ProductValues } from '../productValues.ts';
import type { PacketView } from './packetDesk.ts';
import { fieldsStillFromPhoto, type PhotoField } from './packetFields.ts';

/** The note under a field that a photo has filled in, or has left empty for a reason. */
export function useFromPhotoMark(values: ProductValues, { fromPhoto, priceReason }: PacketView) {
  const { t } = useLanguage();
  const still = fieldsStillFromPhoto(values, fromPhoto);
  return (field: PhotoField): string | null => {
    if (still.includes(field)) return t('packetPhoto.fromPhoto');
    if (field !== 'price' || priceReason === null || values.price !== '') return null;
    return t(priceReason === 'notFound' ? 'packetPhoto.priceNotFound' : 'packetPhoto.priceOtherCurrency');
  };
}
