import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

const SHARE_PLACES = [
  ['📸', 'place1'],
  ['📍', 'place2'],
  ['🛍️', 'place3'],
  ['🧾', 'place4'],
] as const;

export function PlacesCard() {
  const { t } = useLanguage();
  return (
    <Sheet title={t('share.placesTitle')}>
      <ul className="places">
        {SHARE_PLACES.map(([sign, place]) => (
          <li key={place}>
            <span aria-hidden="true">{sign}</span>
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
