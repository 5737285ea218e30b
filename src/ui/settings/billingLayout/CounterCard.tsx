import { HomeLayoutType } from '../../base/settings/businessSettings.ts';
import { CARD_SIZES } from '../../base/settings/displayPreferences.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { PictureChoice } from '../../kit/choices/PictureChoice.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { SettingsRow } from '../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { BillingLayoutDesk, BillingLayoutView } from './billingLayoutDesk.ts';
import { More } from './More.tsx';

export interface CounterCardProps {
  readonly desk: BillingLayoutDesk;
  readonly view: BillingLayoutView;
}

/** These name the columns of the table, and read the same in every language. */
const TABLES = [
  { value: 'full', text: 'Full Columns — All columns — Item, Item Code, MRP, SP, Discount, Tax, Qty, Amount' },
  { value: 'compact', text: 'Compact — 6 columns — Disc/Tax as badges under item name' },
  { value: 'card', text: 'Card Rows — Card-style rows — modern POS feel' },
  { value: 'professional', text: 'Professional — Price × Qty merged column — clean professional look' },
] as const;

const TILE_PX = { small: 24, medium: 32, large: 40 };
const LINE_WIDTHS = { detailed: [100, 70, 50], comfort: [100, 60], compact: [100] };

const tile = (px: number) => <b className="tile" style={{ inlineSize: px, blockSize: px }} />;
const lines = (widths: readonly number[]) => (
  <span className="strokes">
    {widths.map((width) => (
      <b key={width} style={{ inlineSize: `${width}%` }} />
    ))}
  </span>
);

/** Settings that are stored on this computer and apply to this till only. */
export function CounterCard({ desk, view: { layout, counter } }: CounterCardProps) {
  const { t } = useLanguage();
  const isGrid = layout.homeScreenLayoutType === HomeLayoutType.GRID;
  const sizes = {
    small: t('settingsScreens.sizeSmall'),
    medium: t('settingsScreens.sizeMedium'),
    large: t('settingsScreens.sizeLarge'),
  };
  const bills = {
    detailed: t('settings.pickerDetailed'),
    comfort: t('settings.pickerComfort'),
    compact: t('settings.pickerCompact'),
  };
  const densities = ['detailed', 'comfort', 'compact'] as const;
  return (
    <Sheet title={t('settingsScreens.thisDeviceTitle')} note={t('settingsScreens.thisDeviceHelp')} flush>
      {isGrid ? (
        <>
          <SettingsRow
            label={t('settings.rightHandUX')}
            helpText={t('settings.rightHandUXHelp')}
            beside={<More about={t('settings.rightHandUX')}>{t('settings.rightHandUXNote')}</More>}
          >
            <ToggleSwitch checked={counter.rightHandUx} onChange={(on) => desk.setCounter({ rightHandUx: on })} />
          </SettingsRow>
          <SettingsRow
            label={t('settings.showProductImage')}
            helpText={t('settings.showProductImageHelp')}
            beside={<More about={t('settings.showProductImage')}>{t('settings.showProductImageNote')}</More>}
          >
            <ToggleSwitch checked={counter.showProductImage} onChange={(on) => desk.setCounter({ showProductImage: on })} />
          </SettingsRow>
          <SettingsRow
            label={t('settings.cardSize')}
            helpText={t('settings.cardSizeHelp')}
            beside={<More about={t('settings.cardSize')}>{t('settings.cardSizeNote')}</More>}
          >
            <PictureChoice
              options={CARD_SIZES.map((size) => ({ value: size, text: sizes[size], picture: tile(TILE_PX[size]) }))}
              value={counter.cardSize}
              onChange={(cardSize) => desk.setCounter({ cardSize })}
            />
          </SettingsRow>
          <SettingsRow
            label={t('settings.cartItemDensity')}
            helpText={t('settings.cartItemDensityHelp')}
            beside={<More about={t('settings.cartItemDensity')}>{t('settings.cartItemDensityNote')}</More>}
          >
            <PictureChoice
              options={densities.map((density) => ({
                value: density,
                text: bills[density],
                picture: lines(LINE_WIDTHS[density]),
              }))}
              value={counter.cartDisplay}
              onChange={(cartDisplay) => desk.setCounter({ cartDisplay })}
            />
          </SettingsRow>
          <SettingsRow label={t('settings.showImageInCart')} helpText={t('settings.showImageInCartHelp')}>
            <ToggleSwitch checked={counter.showCartImage} onChange={(on) => desk.setCounter({ showCartImage: on })} />
          </SettingsRow>
        </>
      ) : (
        <SettingsRow label={t('settings.tableLayout')} helpText={t('settings.tableLayoutHelp')}>
          <span className="whole-line" dir="ltr">
            <Select
              value={counter.counterTableLayout}
              onChange={(counterTableLayout) => desk.setCounter({ counterTableLayout })}
              options={TABLES}
            />
          </span>
        </SettingsRow>
      )}
      {!isGrid && layout.changeDueToast && (
        <SettingsRow label={t('settingsScreens.toastCorner')} helpText={t('settingsScreens.toastCornerHelp')}>
          <Select
            value={counter.changeDueToastCorner}
            onChange={(changeDueToastCorner) => desk.setCounter({ changeDueToastCorner })}
            options={[
              { value: 'top-right', text: t('settings.changeDueToastTopRight') },
              { value: 'top-left', text: t('settings.changeDueToastTopLeft') },
              { value: 'bottom-right', text: t('settings.changeDueToastBottomRight') },
              { value: 'bottom-left', text: t('settings.changeDueToastBottomLeft') },
            ]}
          />
        </SettingsRow>
      )}
    </Sheet>
  );
}
