import { ChevronDown, ChevronUp, Palette } from 'lucide-react';
import { useState } from 'react';
import {
  DEFAULT_QR_DESIGN,
  isTooPale,
  LONGEST_CTA,
  POSTER_COLOURS,
  POSTER_NAMES,
  QR_BACKGROUNDS,
  QR_COLOURS,
  QR_CORNER_STYLES,
  QR_DOT_STYLES,
  type QrDesign,
} from '../../../../rules/shop/online/store/qrDesign.ts';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { ColourSwatches } from '../../../kit/choices/ColourSwatches.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import { DraftActions } from '../storeLook/DraftActions.tsx';
import type { Draft, DraftView } from '../storeLook/draft.ts';

export interface DesignCardProps {
  readonly draft: Draft<QrDesign>;
  readonly look: DraftView<QrDesign>;
  /** What the poster says when the shop has written nothing. */
  readonly usualCta: string;
}

export function DesignCard({ draft, look, usualCta }: DesignCardProps) {
  const { t } = useLanguage();
  const [isOpen, setOpen] = useState(false);
  const { edited: design } = look;
  const { edit } = draft;
  const isOwn = !QR_COLOURS.some((colour) => colour === design.fg);
  return (
    <Sheet flush>
      <button type="button" className="unfold" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <Palette />
        <span>
          <b>{withoutSign(t('share.designTitle'))}</b>
          <small>{t('share.designSub')}</small>
        </span>
        {isOpen ? <ChevronUp /> : <ChevronDown />}
      </button>
      {isOpen && (
        <>
          <SettingsRow label={t('share.qrColour')}>
            <ColourSwatches
              colours={QR_COLOURS.map((value) => ({ value: value as string, colour: value, name: value }))}
              value={isOwn ? null : design.fg}
              onChange={(fg) => edit({ fg })}
              own={{
                name: t('share.ownColour'),
                colour: isOwn ? design.fg : null,
                start: design.fg,
                onChange: (fg) => edit({ fg }),
              }}
            />
          </SettingsRow>
          <SettingsRow label={t('share.background')}>
            <SegmentedChoice
              label={t('share.background')}
              value={design.bg}
              onChange={(bg) => edit({ bg })}
              options={QR_BACKGROUNDS.map((value) => ({
                value: value as string,
                text: t(value === '#ffffff' ? 'share.bg_ffffff' : 'share.bg_fffdf6'),
              }))}
            />
          </SettingsRow>
          {isTooPale(design) && (
            <div className="pale">
              <ErrorAlert kind="warning">{withoutSign(t('share.lowContrast'))}</ErrorAlert>
            </div>
          )}
          <SettingsRow label={t('share.dots')}>
            <SegmentedChoice
              label={t('share.dots')}
              value={design.dots}
              onChange={(dots) => edit({ dots })}
              options={QR_DOT_STYLES.map((value) => ({ value, text: t(`share.dots_${value}`) }))}
            />
          </SettingsRow>
          <SettingsRow label={t('share.corners')}>
            <SegmentedChoice
              label={t('share.corners')}
              value={design.corners}
              onChange={(corners) => edit({ corners })}
              options={QR_CORNER_STYLES.map((value) => ({ value, text: t(`share.corners_${value}`) }))}
            />
          </SettingsRow>
          <SettingsRow label={t('share.initials')}>
            <ToggleSwitch checked={design.logo} onChange={(logo) => edit({ logo })} />
          </SettingsRow>
          <SettingsRow label={t('share.posterText')}>
            <TextInput
              dir="auto"
              size="form"
              maxLength={LONGEST_CTA}
              placeholder={usualCta}
              value={design.cta === DEFAULT_QR_DESIGN.cta ? '' : design.cta}
              onChange={(typed) => edit({ cta: typed.trim() === '' ? DEFAULT_QR_DESIGN.cta : typed })}
            />
          </SettingsRow>
          <SettingsRow label={t('share.posterColour')}>
            <ColourSwatches
              colours={POSTER_NAMES.map((value) => ({ value, colour: POSTER_COLOURS[value], name: t(`share.poster_${value}`) }))}
              value={design.poster}
              onChange={(poster) => edit({ poster })}
            />
          </SettingsRow>
          <div className="buttons">
            <DraftActions draft={draft} look={look} group="share" isBad={isTooPale(design)} />
          </div>
          <p className="hint">{t('share.testTip')}</p>
        </>
      )}
    </Sheet>
  );
}
