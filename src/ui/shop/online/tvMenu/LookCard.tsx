import { isHexColour } from '../../../../rules/shop/online/store/colours.ts';
import {
  TV_EFFECTS,
  TV_MENU_LANGUAGES,
  TV_SPEEDS,
  TV_THEMES,
  type TvRecord,
} from '../../../../rules/shop/online/store/tvRecord.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { ColourSwatches } from '../../../kit/choices/ColourSwatches.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { TV_MENU_LANGUAGE_NAMES } from '../storeLook/tvWords.ts';
import { tvAccentColours, USUAL_ACCENT } from './slides/accentColours.ts';

export interface TvCardProps {
  readonly tv: TvRecord;
  readonly onEdit: (part: Partial<TvRecord>) => void;
}

const TV_PALETTE = ['#1f7a4d', '#c0392b', '#2d5bd3', '#7d3c98', '#d35400', '#1d2321'];

export function LookCard({ tv, onEdit, themeColor }: TvCardProps & { readonly themeColor: string }) {
  const { t } = useLanguage();
  const colour = tv.color.toLowerCase();
  const isOwn = colour !== '' && !TV_PALETTE.includes(colour);
  return (
    <Sheet title={t('tvMenu.look')} flush>
      <SettingsRow label={t('tvMenu.colour')} helpText={t('tvMenu.colourHint')}>
        <ColourSwatches
          colours={[
            { value: '', colour: isHexColour(themeColor) ? themeColor : USUAL_ACCENT, name: t('tvMenu.storeColour') },
            ...TV_PALETTE.map((value) => ({ value, colour: value, name: value })),
          ]}
          value={isOwn ? null : colour}
          onChange={(color) => onEdit({ color })}
          own={{
            name: t('tvMenu.ownColour'),
            colour: isOwn ? colour : null,
            start: tvAccentColours(tv, themeColor)['--accent'].toLowerCase(),
            onChange: (color) => onEdit({ color }),
          }}
        />
      </SettingsRow>
      <SettingsRow label={t('tvMenu.background')}>
        <SegmentedChoice
          label={t('tvMenu.background')}
          value={tv.theme}
          onChange={(theme) => onEdit({ theme })}
          options={TV_THEMES.map((value) => ({ value, text: t(`tvMenu.theme_${value}`) }))}
        />
      </SettingsRow>
      <SettingsRow label={t('tvMenu.speed')}>
        <SegmentedChoice
          label={t('tvMenu.speed')}
          value={String(tv.speed)}
          onChange={(chosen) => onEdit({ speed: TV_SPEEDS.find((speed) => String(speed) === chosen) ?? tv.speed })}
          options={TV_SPEEDS.map((speed) => ({ value: String(speed), text: t('tvMenu.seconds', { n: speed }) }))}
        />
      </SettingsRow>
      <SettingsRow label={t('tvMenu.effect')}>
        <SegmentedChoice
          label={t('tvMenu.effect')}
          value={tv.effect}
          onChange={(effect) => onEdit({ effect })}
          options={TV_EFFECTS.map((value) => ({ value, text: t(`tvMenu.effect_${value}`) }))}
        />
      </SettingsRow>
      <SettingsRow label={t('tvMenu.tvLanguage')} helpText={t('tvMenu.tvLanguageHint')}>
        <Select
          value={tv.lang || 'en'}
          onChange={(lang) => onEdit({ lang: lang === 'en' ? '' : lang })}
          options={TV_MENU_LANGUAGES.map((value) => ({ value, text: TV_MENU_LANGUAGE_NAMES[value] }))}
        />
      </SettingsRow>
    </Sheet>
  );
}
