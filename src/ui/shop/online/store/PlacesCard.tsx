import { Camera, MapPin, ReceiptText, ShoppingBag } from 'lucide-react';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

const SHARE_PLACES = [
  [<Camera key="icon" />, 'place1'],
  [<MapPin key="icon" />, 'place2'],
  [<ShoppingBag key="icon" />, 'place3'],
  [<ReceiptText key="icon" />, 'place4'],
] as const;

export function PlacesCard() {
  const { t } = useLanguage();
  return (
    <Sheet title={t('share.placesTitle')}>
      <ul className="places">
        {SHARE_PLACES.map(([icon, place]) => (
          <li key={place}>
            {icon}
            <span>
              <b>{t(`share.${place}`)}</b>
              <small>{t(`share.${place}Text`)}</small>
            </span>
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
