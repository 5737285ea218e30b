import { QrCode, Tv } from 'lucide-react';
import { STORE_PAGE_LABELS, type Storefront, storePageLabelOf } from '../../../../rules/shop/online/store/storefrontRecord.ts';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useLateProblem } from '../../../base/outcome/useLateProblem.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { ColourSwatches } from '../../../kit/choices/ColourSwatches.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { SettingsRow } from '../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../kit/choices/ToggleSwitch.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutScheme } from '../storeLook/storeCode.ts';
import type { StorefrontDesk, StorefrontView } from './storefrontDesk.ts';

export interface StorefrontCardProps {
  readonly desk: StorefrontDesk;
  readonly view: StorefrontView;
  readonly store: Storefront;
  readonly mayEdit: boolean;
  readonly onNavigate: OnNavigate;
}

const SLUG_EXAMPLE = 'green-mart';

/** The store's page: its address, its colours, and what it says about the shop. */
export function StorefrontCard({ desk, view, store, mayEdit, onNavigate }: StorefrontCardProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { showToast } = useToast();
  const { settings } = useShop();
  const { address, refusal, isChanged, isSaving, isPreviewing } = view;
  useLateProblem(desk, ({ refusal: late }) => (late ? say(late) : ''));

  const save = async () => {
    if (await desk.save()) showToast('success', t('settings.onlineStoreUpdated'));
  };
  const openPreview = async () => {
    const problem = await desk.openPreview();
    if (problem) showToast('error', say(problem));
  };

  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault();
        if (mayEdit) void save();
      }}
    >
      <Sheet title={t('settings.onlineStore')} flush>
        <SettingsRow label={t('settings.osEnabled')} helpText={t('settings.osEnabledHelp')}>
          <ToggleSwitch checked={store.isEnabled} onChange={(isEnabled) => desk.fill({ isEnabled })} />
        </SettingsRow>
        <SettingsRow label={t('addons.pageLabel')} helpText={t('addons.pageLabelHelp')}>
          <Select
            value={String(store.storePageLabel)}
            onChange={(label) => desk.fill({ storePageLabel: storePageLabelOf(label) ?? 0 })}
            options={STORE_PAGE_LABELS.map((label) => ({ value: String(label), text: t(`addons.label${label}`) }))}
            disabled={!mayEdit}
          />
        </SettingsRow>
        <SettingsRow label={t('settings.osSlug')} helpText={<bdi dir="ltr">{t('settings.osSlugHelp')}</bdi>}>
          <div className="slug">
            <TextInput
              dir="ltr"
              inputMode="text"
              placeholder={SLUG_EXAMPLE}
              value={store.slug}
              onChange={(slug) => desk.fill({ slug })}
            />
            {address !== '' && (
              <p className="address">
                <bdi dir="ltr">{withoutScheme(address)}</bdi>
              </p>
            )}
          </div>
        </SettingsRow>
        <SettingsRow label={t('settings.osWhatsapp')} helpText={t('settings.osWhatsappHelp')}>
          <TextInput
            type="tel"
            dir="ltr"
            placeholder={LEFT_TO_RIGHT + t('settings.osWhatsappPlaceholder', { code: settings.getCountryPhoneCode() })}
            value={store.whatsappNumber}
            onChange={(whatsappNumber) => desk.fill({ whatsappNumber })}
          />
        </SettingsRow>
        <SettingsRow label={t('settings.osTheme')}>
          <ColourSwatches
            colours={[]}
            value={null}
            onChange={() => undefined}
            own={{
              name: t('settings.osTheme'),
              colour: store.themeColor,
              start: store.themeColor,
              onChange: (themeColor) => desk.fill({ themeColor }),
            }}
          />
        </SettingsRow>
        <SettingsRow label={t('settings.osTags')} helpText={t('settings.osTagsHelp')}>
          <TextInput dir="auto" value={store.tags} onChange={(tags) => desk.fill({ tags })} />
        </SettingsRow>
        <SettingsRow label={t('settings.osAbout')}>
          <TextArea dir="auto" rows={2} value={store.about} onChange={(about) => desk.fill({ about })} />
        </SettingsRow>
        <SettingsRow label={t('settings.osHours')} helpText={t('settings.osHoursHelp')}>
          <TextArea
            dir="auto"
            rows={2}
            placeholder={t('settings.osHoursPh')}
            value={store.hours}
            onChange={(hours) => desk.fill({ hours })}
          />
        </SettingsRow>
        <SettingsRow label={t('share.qrSectionTitle')} helpText={t('share.designSub')}>
          <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.SETTINGS_SHARE)}>
            <QrCode />
            {t('settings.menuShare')}
          </Button>
        </SettingsRow>
        <footer className="ends">
          {refusal && <ErrorAlert>{say(refusal)}</ErrorAlert>}
          <Button kind="outline" size="form" onClick={() => onNavigate(ScreenId.SETTINGS_TV_MENU)}>
            <Tv />
            {t('settings.menuTvMenu')}
          </Button>
          <Button kind="outline" size="form" busy={isPreviewing} onClick={() => void openPreview()}>
            {t('addons.preview')}
          </Button>
          {mayEdit && (
            <Button
              type="submit"
              kind={isChanged ? 'next' : 'raised'}
              size="form"
              className="last"
              busy={isSaving}
              busyText={t('settings.saving')}
            >
              {t('common.save')}
            </Button>
          )}
        </footer>
      </Sheet>
    </form>
  );
}
