import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { TvCardProps } from './LookCard.tsx';

const TV_TOGGLES = ['showPrice', 'showDesc', 'showQr', 'showOffer', 'showClock', 'showNext'] as const;

export function ShownCard({ tv, onEdit }: TvCardProps) {
  const { t } = useLanguage();
  return (
    <Sheet title={t('tvMenu.showTitle')} flush>
      {TV_TOGGLES.map((name) => (
        <SettingsRow key={name} label={t(`tvMenu.${name}`)} helpText={name === 'showQr' && t('tvMenu.showQrHint')}>
          <ToggleSwitch checked={tv[name]} onChange={(on) => onEdit({ [name]: on })} />
        </SettingsRow>
      ))}
    </Sheet>
  );
}
